/*
 * Loads the figure of a boss from a resource path, puts it under this object in place of the
 * previous one and hands its controller to the caller. The handle of the running routine is what
 * marks the loader as busy, so requests aren't queued.
 */
#include "rules/bosses/BossAnimationLoader.h"

#include "engine/objects/World.h"
#include "engine/resources/LoadAsync.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossAnimationController.h"

namespace game {

ENGINE_COMPONENT(BossAnimationLoader);

void BossAnimationLoader::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_morvathResourcesPath", m_morvathResourcesPath);
  f("m_prowlixResourcesPath", m_prowlixResourcesPath);
  f("m_quibbResourcesPath", m_quibbResourcesPath);
}

void BossAnimationLoader::LoadBossAnimation(Callback finishedCallback, Boss bossType) {
  if (IsLoading()) {
    LogIt::Error(this, "LoadMorvathAnimationRoutine is already running");
    if (finishedCallback) finishedCallback(nullptr);
    return;
  }
  // A boss that is neither Quibb nor Prowlix gets the Morvath path. The routine takes callback and
  // path by value, as it outlives this call.
  loading_ = StartRoutine(LoadBossAnimationRoutine(std::move(finishedCallback),
                                                   bossType == Boss::Quibb     ? m_quibbResourcesPath
                                                   : bossType == Boss::Prowlix ? m_prowlixResourcesPath
                                                                               : m_morvathResourcesPath));
}

engine::Routine BossAnimationLoader::LoadBossAnimationRoutine(Callback finishedCallback, std::string path) {
  const auto figure = co_await engine::LoadAsync<engine::Template>(path);
  // The old figure stays until the load has ended, then goes even if the new one failed; bossAnim_
  // is null in that case.
  if (bossAnim_) engine::DestroyNow(&bossAnim_->Object());
  bossAnim_ = figure ? engine::Instantiate(figure).Get<BossAnimationController>() : nullptr;
  if (bossAnim_) {
    bossAnim_->Object().SetParent(&Object(), false);
    bossAnim_->Object().transform.Reset();
  } else {
    LogIt::Error(this, "Null prefabFromResources");
  }
  if (finishedCallback) finishedCallback(bossAnim_.Get());
}

}  // namespace game
