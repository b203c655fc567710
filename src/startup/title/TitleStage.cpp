#include "startup/title/TitleStage.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/objects/Methods.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(TitleStage);

void TitleStage::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("nextScene", nextScene);
  f("music", music);
}

void TitleStage::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Play", &TitleStage::Play);
}

void TitleStage::OnStart() {
  AudioManager::Instance().PlayBackgroundMusic(music);
}

void TitleStage::Play() {
  if (!shooter::LoadingScreen::IsLoading()) shooter::LoadingScreen::LoadLevel(nextScene);
}

}  // namespace game
