import { type Href, Redirect } from 'expo-router';
import type { ReactNode } from 'react';
import { useAuth } from '#/shell/session/session';

/** Shows a screen of the console to administrators, or to super administrators only; sends all others away. */
export function ConsoleGate(props: { superOnly?: boolean; otherwise: Href; children: ReactNode }) {
  const { ready, profileLoading, profile } = useAuth();
  // An administrator who opens the console by a link must not be sent away before he is known.
  if (!ready || (!profile && profileLoading)) return null;
  const role = profile?.app_role;
  const admitted = role === 'super_admin' || (role === 'admin' && !props.superOnly);
  return admitted ? props.children : <Redirect href={props.otherwise} />;
}
