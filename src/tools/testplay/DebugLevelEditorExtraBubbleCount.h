#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}
namespace shooter {
class BubbleFireworkLauncher;
class BubbleQueue;
}  // namespace shooter

namespace game {

// Shows by how many the shots have changed since it began to count, until the fireworks use them up. Hidden
// until then.
class DebugLevelEditorExtraBubbleCount : public engine::Component {
 public:
  void StartCounting(shooter::BubbleQueue& bubbleQueue, shooter::BubbleFireworkLauncher& fireworksLauncher);
  void StopCounting();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::Text> m_bubbleCount;

  engine::Ref<shooter::BubbleQueue> queue_;
  engine::Ref<shooter::BubbleFireworkLauncher> fireworks_;
  int startCount_ = 0;
};

}  // namespace game
