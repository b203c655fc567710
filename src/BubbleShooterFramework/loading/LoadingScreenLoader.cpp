/*
 * Runs a scene change as one routine: block touches, cover the old scene, pass through EmptyScene,
 * fetch what the next scene needs, open it and uncover it. LoadLevel starts Load, which awaits
 * MovePopup, OpenScene and Prepare in turn. The waits for the popup and for the preparations have
 * deadlines, so a stuck animation or download can't hold them up forever. While load_ runs, a
 * second call is refused.
 */
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/base/PerRun.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/World.h"
#include "engine/render/LatePictures.h"
#include "engine/render/Painter.h"
#include "engine/resources/Asset.h"
#include "foundation/logging/LogIt.h"
#include "ui/menus/LoadingPopup.h"

namespace shooter {

using engine::Routine;
using game::LogIt;

ENGINE_COMPONENT(LoadingScreenLoader);

namespace {

// isOpen lives in the awaiting Load, which stays suspended until this ends, so the reference
// holds.
Routine OpenScene(std::string name, bool& isOpen) {
  auto load = engine::World::Instance().LoadScene(std::move(name));
  co_await engine::Until([&] { return load->done; });
  isOpen = !load->failed;
}

}  // namespace

void LoadingScreenLoader::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("popup", popup);
  f("uiBlocker", uiBlocker);
}

void LoadingScreenLoader::OnCreate() {
  static engine::Ref<LoadingScreenLoader> instance;
  // A later copy destroys itself before it subscribes or touches uiBlocker; the first one stays.
  if (instance) return engine::Destroy(&Object());
  instance = this;
  engine::KeepAcrossScenes(Object());
  if (uiBlocker) uiBlocker->SetBlocksTouches(false);
  if (!popup) return;
  popup->IntroEndEvent.Add(this, &LoadingScreenLoader::OnPopupMoved);
  popup->OutroEndEvent.Add(this, &LoadingScreenLoader::OnPopupMoved);
}

std::vector<LoadingScreenLoader::Preparation>& LoadingScreenLoader::Preparations() {
  static engine::PerRun<std::vector<Preparation>> preparations;
  return *preparations;
}

void LoadingScreenLoader::AddPreparation(Preparation preparation) {
  Preparations().push_back(std::move(preparation));
}

void LoadingScreenLoader::LoadLevel(const std::string& sceneName) {
  if (IsLoading())
    return LogIt::Warn(this, "You cannot load multiple levels simultaneously. YOU ARE DOING IT WRONG.");
  load_ = StartRoutine(Load(sceneName));
}

Routine LoadingScreenLoader::Load(std::string sceneName) {
  const std::string before = engine::World::Instance().ActiveSceneName();
  if (uiBlocker) uiBlocker->SetBlocksTouches(true);
  if (popup) popup->SetAsDefaultScreen();
  co_await MovePopup(true);
  PreLoadLevelEvent();

  // Two scenes never share the memory.
  bool isOpen = false;
  co_await OpenScene("EmptyScene", isOpen);
  // Whoever had locked it has gone with the old scene, perhaps before its time.
  InputLocker::Reset();
  engine::UnloadUnusedAssets();
  if (engine::Painter* painter = engine::Painter::Latest()) painter->Trim();
  co_await Prepare(sceneName);
  co_await OpenScene(sceneName, isOpen);
  // When the wanted scene fails to open, the one from the start is opened again, so the player
  // isn't left in EmptyScene.
  if (!isOpen) co_await OpenScene(before, isOpen);

  // Under the popup the new scene is drawn already.
  co_await engine::WaitForLatePictures();
  co_await MovePopup(false);
  if (uiBlocker) uiBlocker->SetBlocksTouches(false);
  LoadingScreen::LevelLoadedEvent(sceneName);
}

Routine LoadingScreenLoader::MovePopup(bool isOn) {
  if (!popup) co_return;
  constexpr double kMostSeconds = 2;
  const double end = engine::Time::Real() + kMostSeconds;
  // Set before SetIsOn, since a popup that finishes at once clears the flag inside that call. Set
  // afterwards, it would stay true and cost the full 2 seconds.
  isPopupMoving_ = true;
  popup->SetIsOn(isOn);
  co_await engine::Until([&] { return !isPopupMoving_ || engine::Time::Real() >= end; });
  if (isPopupMoving_) popup->EndTransition();
}

Routine LoadingScreenLoader::Prepare(std::string sceneName) {
  constexpr double kMostSeconds = 10;
  // One deadline for all: if the first preparation takes 7 seconds, the others share the remaining
  // 3.
  const double end = engine::Time::Real() + kMostSeconds;
  // A copy, because AddPreparation may grow the list while this routine waits.
  for (const Preparation& prepare : std::vector<Preparation>(Preparations())) {
    engine::RoutineHandle preparation = StartRoutine(prepare(sceneName));
    co_await engine::Until([&] { return !preparation.IsRunning() || engine::Time::Real() >= end; });
    if (!preparation.IsRunning()) continue;
    LogIt::Warn(this, "The art for " + sceneName + " takes too long. Going on without it.");
    preparation.Stop();
  }
}

}  // namespace shooter
