/*
 * Plays the title's music and, once Play is called, leads out of the scene. Leave fades music and
 * curtain together, waits for both, then loads the next scene. If the load ends and this object
 * still exists, the same steps run backwards and the title is as before.
 */
#include "foundation/title/TitleStage.h"

#include "engine/animation/Tween.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "ui/AudioManager.h"

namespace game {

namespace {
constexpr float kFade = 0.35f;
}

ENGINE_COMPONENT(TitleStage);

void TitleStage::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("nextScene", nextScene);
  f("curtain", curtain);
  f("music", music);
  f("musicVolume", musicVolume);
}

void TitleStage::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Play", &TitleStage::Play);
}

void TitleStage::OnStart() {
  PlayMusic();
}

void TitleStage::PlayMusic() {
  AudioManager::Instance().PlayBackgroundMusic(music, musicVolume);
}

void TitleStage::Play() {
  // Keeps a second press from starting another departure while one is under way.
  if (!leaving_) leaving_ = StartRoutine(Leave());
}

engine::Routine TitleStage::Leave() {
  AudioManager::Instance().StopBackgroundMusic(kFade);
  FadeCurtain(1);
  co_await engine::Seconds(kFade);
  auto load = engine::World::Get().LoadScene(nextScene);
  auto isDone = [load] { return load->done; };
  co_await engine::Until(isDone);

  // Still here: the scene didn't open, and the player can try again.
  PlayMusic();
  FadeCurtain(0);
  co_await engine::Seconds(kFade);
  // Waits for the fade, which switching off at once would cut short.
  if (curtain) curtain->Object().SetActive(false);
}

void TitleStage::FadeCurtain(float alpha) {
  if (!curtain) return;
  curtain->Object().SetActive(true);
  AlphaTo(*curtain, alpha, kFade);
}

}  // namespace game
