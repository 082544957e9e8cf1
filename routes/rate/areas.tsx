import { router } from 'expo-router';
import { AreaList } from '#/pricing/rates/screens/AreaList';
import { Txt } from '#/ui/kit';

export default function SavedAreas() {
  return (
    <AreaList
      top={
        <Txt kind="muted">
          Aapke saved rate areas. Kisi par tap karke use current rates ke roop me load kijiye.
        </Txt>
      }
      empty='Abhi koi saved area nahi hai. Hub par rates set karke "Save area" kijiye.'
      // A link may have opened the app here, with no screen to go back to.
      onOpened={() => (router.canGoBack() ? router.back() : router.replace('/rate/edit'))}
    />
  );
}
