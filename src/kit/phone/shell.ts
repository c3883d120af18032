/**
 * What a phone or a partner does for the app. In a browser most of it is played by stand-ins that let a person walk on;
 * a phone shell puts its real services into `window.varnoloShell` before the app starts, and no page changes.
 */
import type { ShareChannel } from '@/types/payment'
import type { UploadCredentials, VodInfo } from '@/types/videoUpload'

export interface WeChatIdentity {
  access_token: string
  openid: string
  unionid: string
}

/** The keys of the messaging platform's own sign-in. */
export interface SessionKeys {
  session_key: string
  openid: string
  unionid?: string
}
/** What the platform has sealed for the shop's server. */
export interface Sealed {
  encryptedData: string
  iv: string
}

/** A page of a mini program, by the program's account. */
interface ProgramPage {
  id: string
  type: number
  path: string
}
/** A shared page as it leaves the app. Where there are no chat cards, its link leads to the same path of the web app. */
interface ChatCard {
  title: string
  picture?: string
  program: ProgramPage
}

/** What only a shell inside the messaging platform can do. */
interface MiniProgram {
  session: () => Promise<SessionKeys>
  /** Asks for the user's profile; a refusal rejects with the platform's message. */
  profile: (purpose: string) => Promise<Sealed | undefined>
  /** Asks for the user's number; nothing when the user declines. */
  phoneNumber: () => Promise<Sealed | undefined>
}

export interface PaymentSheet {
  timeStamp?: string
  nonceStr?: string
  package?: string
  signType?: string
  paySign?: string
}

export interface Position {
  latitude: number
  longitude: number
}

/** An answer of the map web service: status 0 is success, any other comes with a message for the user. */
export interface MapAnswer<Result> {
  status: number
  message?: string
  result?: Result
}
export interface Place {
  address: string
  ad_info: { province: string; city: string; district: string; adcode: string }
  address_component: { province: string; city: string; district: string }
  location: { lat: number; lng: number }
}

/** A place as the user has found it on the map; its address begins with the province. */
export interface ChosenPlace {
  name: string
  address: string
  position?: Position
}

export interface MapService {
  reverseGeocoder: (position: Position) => Promise<MapAnswer<Place>>
  geocoder: (address: string) => Promise<MapAnswer<Place>>
  calculateDistance: (
    from: Position,
    to: Position[],
    mode: string,
  ) => Promise<MapAnswer<{ elements: { distance: number }[] }>>
}

/** A video on its way to the cloud service. */
export interface VideoUpload {
  file: File
  service: VodInfo
  /** Asks for credentials: for a new video, or for one whose upload goes on. Nothing when there are none to be had. */
  admit: (videoId?: string) => Promise<UploadCredentials | undefined>
  signal: AbortSignal
}

/** A message of the messaging service. */
export interface ChatMessage {
  id: string
  /** See MessageKind. */
  type: string
  flow: 'in' | 'out'
  payload: { text?: string; url?: string; imageInfoArray?: { url: string }[] }
}

/** One user's connection to the messaging service. Whatever can't be done is rejected. */
export interface MessagingClient {
  logout: () => Promise<void>
  /** `repeatLogin`: the user was logged in already. */
  login: (userID: string, userSig: string) => Promise<{ repeatLogin: boolean }>
  /** Called back once, when a logged-in client can send and receive. */
  onReady: (ready: () => void) => void
  /** What has come since the client is ready, in its order. */
  onMessages: (receive: (messages: ChatMessage[]) => void) => void
  /** Several texts travel in one message; the first is what people read. */
  send: (to: string, texts: string[]) => Promise<ChatMessage>
  /** The newest messages of a conversation, the oldest of them first. */
  messages: (conversationID: string, count: number) => Promise<ChatMessage[]>
  markRead: (conversationID: string) => Promise<void>
}

export interface PhoneServices {
  platform: () => 'android' | 'ios' | 'other'
  /** How the app was started: the scene number of the messaging platform. */
  launchScene: () => number
  /** The device's push id; a phone without push never answers. */
  pushClientId: () => Promise<string>
  /** Calls back when a new version of the app is ready; `apply` restarts the app with it. */
  onUpdateReady: (ready: (apply: () => void) => void | Promise<void>) => void
  checkUpgrade: () => void
  /** A file of the app can't be had: where they come from a server, a new release may have taken its place. */
  checkRelease: () => void

  /** Shows the purpose, then asks for the permission; true when granted. */
  checkPermission: (name: string, purpose: number) => Promise<boolean>
  /** 1 granted, 0 refused this time, anything else refused for good. */
  requestPermission: (name: string) => Promise<number>
  openPermissionSettings: () => void
  /** Whether the phone shows the app's notifications. */
  showsNotifications: () => Promise<boolean>
  /** Turns them on or off, or leads the user to where the phone lets them do it. */
  switchNotifications: (on: boolean) => void

  /** The device's position, or nothing when there is none to be had. */
  position: () => Promise<Position | undefined>
  map: (key: string) => MapService
  /** Lets the user choose a place on a map; nothing when they go back without one. Some maps need to know where the user is. */
  choosePlace: () => Promise<ChosenPlace | 'not-allowed' | undefined>
  /** Leads to the settings in which the user can allow that; true when they have. */
  allowPosition: () => Promise<boolean>
  /** The text of a bar code or the like that the user holds before the camera; nothing when they go back without one. */
  scanCode: () => Promise<string | undefined>
  choosePictures: (most: number) => Promise<File[]>
  /** Lets the user choose a video, or record one of at most so many seconds. */
  chooseVideo: (longest: number) => Promise<File | undefined>
  /** Brings a video to the cloud service, and gives the id that it has there; nothing when that failed. */
  uploadVideo: (upload: VideoUpload) => Promise<string | undefined>
  /**
   * Saves a picture to the album; false when that failed, nothing when the phone has asked the user and told them the rest.
   * A shell that can't do it at all sets it to `undefined`.
   */
  savePicture?: (path: string) => Promise<boolean | undefined>
  dial: (number: string) => void
  openBrowser: (address: string) => void
  /** Shows a document with what the phone offers for it: to print it, to pass it on. */
  openDocument: (address: string) => void
  copy: (text: string) => Promise<boolean>
  /** Lets the user choose where a page goes, unless they have, and asks for its card then. */
  share: (cardFor: (channel: ShareChannel) => ChatCard, chosen?: ShareChannel) => Promise<void>

  /** A connection to the messaging service, for an application registered there. */
  messaging: (sdkAppID: string) => MessagingClient

  hasWeChat: () => boolean
  /** Nothing when the user cancels or the sign-in fails. */
  signInWithWeChat: () => Promise<WeChatIdentity | undefined>
  /** Absent in the app. */
  miniProgram?: MiniProgram
  openMiniProgram: (program: ProgramPage) => Promise<void>
  /** Whom the payment provider knows the payer as, where there is no mini program that says so. */
  payerId: () => Promise<string>
  /** True when the user has paid, false when not. */
  payInSheet: (sheet: PaymentSheet) => Promise<boolean>
  /** Asks for the consent to service messages; settles whatever the user answers. */
  subscribeMessages: (templateIds: string[]) => Promise<void>
}

declare global {
  interface Window {
    varnoloShell?: Partial<PhoneServices>
  }
}
