import { onBeforeUnmount, ref } from 'vue'

/** Counts the seconds between two codes by SMS: 60 means no pause, then they go down. */
export function useCountdown() {
  const seconds = ref(60)
  let timer: ReturnType<typeof setInterval> | undefined

  function start(from = 60) {
    clearInterval(timer)
    seconds.value = from
    timer = setInterval(() => {
      if (--seconds.value > 0) return
      clearInterval(timer)
      seconds.value = 60
    }, 1000)
  }
  onBeforeUnmount(() => clearInterval(timer))

  return { seconds, start }
}
