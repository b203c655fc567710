#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "rules/bosses/Boss.h"

namespace game {

class BossAnimationController;

// The place of the boss in the scene; loads his figure on request, one at a time.
class BossAnimationLoader : public engine::Component {
 public:
  // With null when the figure couldn't be loaded.
  using Callback = std::function<void(BossAnimationController*)>;

  // The answer comes in a later frame; null at once while another figure is being loaded.
  void LoadBossAnimation(Callback finishedCallback, Boss bossType);
  bool IsLoading() const { return loading_.IsRunning(); }
  BossAnimationController* bossAnim() const { return bossAnim_.Get(); }

  void Fields(engine::Fields& f) override;

 private:
  engine::Routine LoadBossAnimationRoutine(Callback finishedCallback, std::string path);

  std::string m_morvathResourcesPath = "BossAnims/Morvath";
  std::string m_prowlixResourcesPath = "BossAnims/Prowlix";
  std::string m_quibbResourcesPath = "BossAnims/Quibb";
  engine::Ref<BossAnimationController> bossAnim_;
  engine::RoutineHandle loading_;
};

}  // namespace game
