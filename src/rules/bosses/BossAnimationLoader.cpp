#include "rules/bosses/BossAnimationLoader.h"

#include "engine/objects/World.h"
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
  if (bossAnim_) engine::DestroyNow(&bossAnim_->Object());
  const auto figure = engine::Load<engine::Template>(bossType == Boss::Quibb     ? m_quibbResourcesPath
                                                     : bossType == Boss::Prowlix ? m_prowlixResourcesPath
                                                                                 : m_morvathResourcesPath);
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
