import { type Href, router } from 'expo-router';
import { createContext } from 'react';

/** Where a calculator opens another: on the navigator, unless the tool sheet holds it. */
export const OpenPage = createContext((href: Href) => router.push(href));
