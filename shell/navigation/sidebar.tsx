/*
 * Shares one open-or-closed flag for the side menu through a context, so that whatever opens it
 * and whatever draws it use the same state.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';

type Sidebar = { isOpen: boolean; open: () => void; close: () => void };

/**
 * Without a provider, opening and closing do nothing and throw nothing.
 */
const nothing = () => {};
const SidebarContext = createContext<Sidebar>({ isOpen: false, open: nothing, close: nothing });

/** Whether the side menu is open; outside the provider it stays closed. */
export const useSidebar = () => useContext(SidebarContext);

export function SidebarProvider({ children }: { children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  const sidebar = { isOpen, open: () => setOpen(true), close: () => setOpen(false) };
  return <SidebarContext value={sidebar}>{children}</SidebarContext>;
}
