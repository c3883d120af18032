/**
 * Services that the phone or a partner provides to the app. The native app around it, the phone shell, assigns its
 * implementation to `window.varnoloShell` before the app starts. In a browser most services are simulated.
 */
import type { ShareChannel } from '@/types/payment'
import type { UploadCredentials, VodInfo } from '@/types/videoUpload'

export interface WeChatIdentity {
  access_token: string
  openid: string
  unionid: string
}

/** Session of the user's WeChat account. */
export interface SessionKeys {
  session_key: string
  openid: string
  unionid?: string
}
/** Data that WeChat has encrypted for the server. */
export interface EncryptedData {
  encryptedData: string
  iv: string
}

/** Page of a mini program. `id` is the account of the program, `type` the version to open: 0 is the released one. */
interface ProgramPage {
  id: string
  type: number
  path: string
}
/** Shared card that opens a page of the mini program. A browser shares a link to the web app instead. */
interface ChatCard {
  title: string
  summary: string
  picture?: string
  program: ProgramPage
  /** Web page that the card opens on phones without the mini program. */
  fallbackUrl: string
}

/** Functions available only if the app runs as a mini program inside WeChat. */
interface MiniProgram {
  fetchSession: () => Promise<SessionKeys>
  /** Returns a code by which the server can identify the user's WeChat account. */
  fetchLoginCode: () => Promise<string>
  /** Requests the user's profile. Rejects with WeChat's message if the user declines. */
  requestProfile: (purpose: string) => Promise<EncryptedData>
  /** Requests the user's phone number. Resolves to undefined if the user declines. */
  requestPhoneNumber: () => Promise<EncryptedData | undefined>
}

/** Parameters of a WeChat payment, signed by the server. */
export interface SignedPayment {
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

/** Response of the map web service. Status 0 means success; any other status comes with a message for the user. */
export interface MapResponse<Result> {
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

/** Place that the user has chosen on the map. `address` begins with the province. */
export interface ChosenPlace {
  name: string
  address: string
  position?: Position
}

export interface MapService {
  reverseGeocoder: (position: Position) => Promise<MapResponse<Place>>
  geocoder: (address: string) => Promise<MapResponse<Place>>
  /** `mode` is the way to measure, e.g. "straight". */
  calculateDistance: (
    from: Position,
    to: Position[],
    mode: string,
  ) => Promise<MapResponse<{ elements: { distance: number }[] }>>
}

export interface VideoUpload {
  file: File
  /** Account and region at the cloud service. */
  service: VodInfo
  /**
   * Requests credentials for a new video or, with `videoId`, for resuming an upload. Resolves to undefined if there are
   * none.
   */
  fetchCredentials: (videoId?: string) => Promise<UploadCredentials | undefined>
  signal: AbortSignal
}

export interface ChatMessage {
  id: string
  /** One of `MessageKind`. */
  type: string
  /** Received or sent by the user. */
  flow: 'in' | 'out'
  payload: { text?: string; url?: string; imageInfoArray?: { url: string }[] }
}

/** Connection of a user to the messaging service, for chats with doctors. Its methods reject if they fail. */
export interface MessagingClient {
  logout: () => Promise<void>
  /** `repeatLogin` is true if the user was already logged in. */
  login: (userID: string, userSig: string) => Promise<{ repeatLogin: boolean }>
  /** Registers a callback that runs when the client has logged in and can send and receive. */
  onReady: (ready: () => void) => void
  /** Registers a callback for new messages, in chronological order. */
  onMessages: (receive: (messages: ChatMessage[]) => void) => void
  /** Sends a message. The first text is its content, the second the id of the consultation. */
  send: (to: string, texts: string[]) => Promise<ChatMessage>
  /** Returns the newest messages of a conversation in chronological order. */
  messages: (conversationID: string, count: number) => Promise<ChatMessage[]>
  markRead: (conversationID: string) => Promise<void>
}

export interface PhoneServices {
  platform: () => 'android' | 'ios' | 'other'
  /** Number by which WeChat reports where the user has opened the app, e.g. in a chat or a video. */
  launchScene: () => number
  /** Push id of the device. Never resolves on phones without push notifications. */
  pushClientId: () => Promise<string>
  /** Registers a callback for when a new version of the app is ready. `restart` starts the new version. */
  onUpdateReady: (offerUpdate: (restart: () => void) => void | Promise<void>) => void
  /** Called when the home page opens. The shell can then check whether there is a new version of the shell itself. */
  checkUpgrade: () => void
  /**
   * Called when a file of the app can't be loaded: checks whether a new release has replaced it on the server. If so,
   * the callback of `onUpdateReady` runs.
   */
  checkRelease: () => void

  /** Explains the purpose (`PermissionPurpose`) and requests the permission. Resolves to true if it is granted. */
  checkPermission: (name: string, purpose: number) => Promise<boolean>
  /**
   * Requests a permission without explaining the purpose. Resolves to 1 if it is granted, to 0 if it is denied this
   * time, and to any other value if it is permanently denied.
   */
  requestPermission: (name: string) => Promise<number>
  openPermissionSettings: () => void
  areNotificationsOn: () => Promise<boolean>
  /** Turns notifications on or off, or opens the phone's settings for them. */
  switchNotifications: (areWanted: boolean) => void

  /** Resolves to undefined if the position is unavailable. */
  getPosition: () => Promise<Position | undefined>
  createMapService: (key: string) => MapService
  /**
   * Lets the user choose a place on a map. Resolves to undefined if they go back without one, and to 'not-allowed' if
   * the map requires the location permission.
   */
  choosePlace: () => Promise<ChosenPlace | 'not-allowed' | undefined>
  /** Opens the settings for the location permission. Resolves to true if the user has granted it. */
  openLocationSettings: () => Promise<boolean>
  /** Scans a bar code or QR code. Resolves to undefined if the user goes back without one. */
  scanCode: () => Promise<string | undefined>
  choosePictures: (maxCount: number) => Promise<File[]>
  /** Lets the user choose a video, or record one of at most `maxSeconds`. */
  chooseVideo: (maxSeconds: number) => Promise<File | undefined>
  /** Uploads a video to the cloud service. Resolves to its id there, or to undefined if the upload fails. */
  uploadVideo: (upload: VideoUpload) => Promise<string | undefined>
  /**
   * Saves a picture to the album. Resolves to whether that has succeeded, or to undefined if the phone has already
   * shown the result. Set to undefined if the phone can't save pictures.
   */
  savePicture?: (url: string) => Promise<boolean | undefined>
  dial: (number: string) => void
  openBrowser: (address: string) => void
  /** Opens a document in the phone's viewer, where the user can print or share it. */
  openDocument: (address: string) => void
  copy: (text: string) => Promise<boolean>
  /** Shares the card for a channel: `chosenChannel` or, without it, the one that the user selects. */
  share: (createCard: (channel: ShareChannel) => ChatCard, chosenChannel?: ShareChannel) => Promise<void>

  /** Connects to the messaging service. `sdkAppID` is the id of the application registered there. */
  createMessagingClient: (sdkAppID: string) => MessagingClient

  hasWeChat: () => boolean
  /** Resolves to undefined if the user cancels or the sign-in fails. */
  signInWithWeChat: () => Promise<WeChatIdentity | undefined>
  miniProgram?: MiniProgram
  openMiniProgram: (program: ProgramPage) => Promise<void>
  /** Returns the user's WeChat `openId`, which payments require. In a mini program, the session contains it instead. */
  fetchOpenId: () => Promise<string>
  /** Opens the payment sheet. Resolves to true if the user has paid. */
  payInSheet: (payment: SignedPayment) => Promise<boolean>
  /** Asks the user to allow service messages. Also resolves if the user declines. */
  subscribeMessages: (templateIds: string[]) => Promise<void>
}

declare global {
  interface Window {
    varnoloShell?: Partial<PhoneServices>
  }
}
