/** The server's endpoints by name. */
export * from '@/types/endpoints'
