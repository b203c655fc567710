#include <cmath>

#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/World.h"
#include "rules/aiming/WumpleLine.h"

namespace game {

// Lets the aim line be seen through a panel that lies between the sling and the board. Needs a CanvasGroup.
class FadeWhileAiming : public engine::Component {
 protected:
  void OnEnable() override { line_ = engine::FindFirst<WumpleLine>(engine::Inactive::Include); }

  void OnLateUpdate() override {
    constexpr float kFaint = 0.2f, kEagerness = 14;
    auto* group = Object().Get<engine::CanvasGroup>();
    if (!group) return;
    const float goal = line_ && !line_->LineSegments().empty() ? kFaint : 1;
    group->SetAlpha(std::lerp(goal, group->Alpha(), std::exp(-kEagerness * engine::Time::Delta())));
  }

 private:
  engine::Ref<WumpleLine> line_;
};

ENGINE_COMPONENT(FadeWhileAiming);

}  // namespace game
