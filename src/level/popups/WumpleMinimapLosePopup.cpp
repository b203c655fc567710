/*
 * Plays the lose music as a sting when the popup starts its intro, then shows one of two content
 * objects, depending on whether a roguelike event is running. SetEnding picks the words
 * separately, and both the retry button and the confirm button end in OnConfirmClicked.
 */
#include "level/popups/WumpleMinimapLosePopup.h"

#include "engine/objects/Methods.h"
#include "level/play/VuvavedActualGame.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WumpleMinimapLosePopup);

void WumpleMinimapLosePopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_loseMusic", m_loseMusic);
  f("roguelikeContent", roguelikeContent);
  f("noRoguelikeContent", noRoguelikeContent);
  f("words", words);
}

void WumpleMinimapLosePopup::Methods(engine::Methods& m) {
  ConfirmCancelPopup::Methods(m);
  m("RetryButtonClick", &WumpleMinimapLosePopup::RetryButtonClick);
}

void WumpleMinimapLosePopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  int soundId = 0;
  AudioManager::Instance().PlaySoundEffect(m_loseMusic, AudioClipConfiguration{.isSting = true}, soundId);
  const bool isRoguelike = VuvavedActualGame::IsRoguelikeEvent();
  // The two calls get opposite flags, so whichever content the template left switched on, just one
  // of them is meant to show.
  SetShown(roguelikeContent, isRoguelike);
  SetShown(noRoguelikeContent, !isRoguelike);
}

}  // namespace game
