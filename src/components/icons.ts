/** Line drawings on a field of 24 by 24, all of one stroke. */
export const icons = {
  back: 'M15 4.5 7.5 12l7.5 7.5',
  forward: 'M9 4.5l7.5 7.5L9 19.5',
  down: 'M5 9l7 7 7-7',
  close: 'M6 6l12 12M18 6 6 18',
  add: 'M12 5v14M5 12h14',
  check: 'M5 12.5l4.5 4.5L19 7.5',
  star: 'M12 3.8l2.5 5.2 5.7.8-4.1 4 1 5.7L12 16.8l-5.1 2.7 1-5.7-4.1-4 5.7-.8z',
  filter: 'M4 5h16l-6.2 7.4V19l-3.6-1.9v-4.7z',
  search: 'M10.8 4a6.8 6.8 0 1 0 0 13.6 6.8 6.8 0 0 0 0-13.6zM15.8 15.8 20 20',
  tip: 'M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM12 11v5.5M12 7.6v.2',
  scan: 'M4 8.5V4h4.5M15.5 4H20v4.5M20 15.5V20h-4.5M8.5 20H4v-4.5M6.5 12h11',
  fullscreen: 'M14 4h6v6M20 4l-7 7M10 20H4v-6M4 20l7-7',
  attach:
    'M19 11.5l-7.3 7.3a4.6 4.6 0 0 1-6.5-6.5l7.8-7.8a3.1 3.1 0 0 1 4.4 4.4l-7.7 7.7a1.6 1.6 0 0 1-2.2-2.2l7-7',
  camera: 'M4 7.5h3.8L9.5 5h5l1.7 2.5H20V19H4zM12 9.8a3.4 3.4 0 1 0 0 6.8 3.4 3.4 0 0 0 0-6.8z',
  home: 'M4 11l8-6.8L20 11v8.5h-5.5v-6h-5v6H4z',
  contacts:
    'M5.5 4H18a1.5 1.5 0 0 1 1.5 1.5v13A1.5 1.5 0 0 1 18 20H5.5zM3.5 8.5h4M3.5 15.5h4M12.8 7.8a2.2 2.2 0 1 0 0 4.4 2.2 2.2 0 0 0 0-4.4zM9 16.5c.4-2.2 2-3 3.8-3s3.4.8 3.8 3',
  message: 'M4 5.5h16v11.5h-9L6.5 20.5V17H4zM8 9.5h8M8 13h5',
  user: 'M12 4a4 4 0 1 0 0 8 4 4 0 0 0 0-8zM4.5 20c.6-4 3.6-5.5 7.5-5.5s6.9 1.5 7.5 5.5',
} satisfies Record<string, string>

/**
 * The names come from the keys of `icons`, so a new drawing extends this union by itself, and a
 * removed or renamed key makes uses of the old name fail type checking. This works because
 * `satisfies` checks that each value is a string but keeps the exact keys. With the annotation
 * `Record<string, string>` instead, `keyof` would give `string`, and a misspelt name such as 'bak'
 * would pass.
 */
export type IconName = keyof typeof icons
