/** The box takes the colours and type of the page it stands in; pages without them get those of a dark room. */
export const BOX_STYLE = `
  dialog.shell-box {
    box-sizing: border-box; width: min(34rem, calc(100vw - 3rem)); max-height: calc(100vh - 3rem); margin: auto; padding: 0;
    border: 1px solid var(--line, #3a4744); border-radius: 12px; background: var(--surface, #1b2422); color: var(--ink, #f6f4ea);
    font: 1rem/1.5 "Atkinson Hyperlegible Next", system-ui, sans-serif; box-shadow: var(--shadow, 0 18px 48px #000a);
    display: flex; flex-direction: column; overflow: hidden; cursor: default;
    /* A page under a dialog of its own takes no presses, and its boxes would inherit that. */
    pointer-events: auto;

    &::backdrop { background: var(--shade, #000b); }
    header { padding: 1.25rem 1.5rem 0; color: var(--muted, #b9c4bd); font-size: .875rem; }
    main { padding: .5rem 1.5rem 1.5rem; overflow: auto; overflow-wrap: anywhere; white-space: pre-wrap; user-select: text; }
    h1 { margin: 0; font-size: 1.125rem; line-height: 1.5; font-weight: 700; }
    p { margin: .75rem 0 0; color: var(--muted, #b9c4bd); }
    &.warning h1 { color: var(--warning-ink, #f0b27a); }
    &.error h1 { color: var(--danger-ink, #f5a097); }
    footer { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: .75rem; padding: 1rem 1.5rem;
      border-top: 1px solid var(--line, #3a4744); }
    button { min-height: 2.75rem; padding: .5rem 1.25rem; border: 1px solid var(--edge, #87938f); border-radius: 8px; font: inherit;
      font-weight: 600; background: transparent; color: inherit; }
    button:hover { background: var(--raised, #28322f); }
    button.default { background: var(--accent, #f5c542); border-color: var(--accent-edge, #f5c542); color: var(--on-accent, #2a2205); }
    button.default:hover { background: var(--accent-strong, #ffd75e); }
    button:focus { outline: 3px solid var(--focus, #fffbe0); outline-offset: 2px; }
  }
`;
