/*
 * Hands the clip from the "music" field to the shared AudioManager once the component starts.
 */
#include "startup/title/TitleStage.h"

#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(TitleStage);

void TitleStage::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("music", music);
}

void TitleStage::OnStart() {
  AudioManager::Instance().PlayBackgroundMusic(music);
}

}  // namespace game
