#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Template;
class TextMesh;
}  // namespace engine

namespace shooter {
class BubbleShooter;
class IBubble;
}  // namespace shooter

namespace game {

class BaseLocalizer;

// Praises a win, the more for one with the last shot, and counts up its berries under the words: what the
// level pays, and what each shot that is left brings as it bursts.
class WinPraise : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  void OnShooterMade(shooter::BubbleShooter* shooter);
  void OnWinStart();
  void OnShotBurst(shooter::IBubble* shot);
  void Count(int berries);

  engine::Ref<BaseLocalizer> words;
  engine::Ref<engine::TextMesh> sum;
  std::shared_ptr<engine::Template> gain;  // Flies from a shot to the sum.

  engine::Ref<shooter::BubbleShooter> shooter_;
  int berries_ = 0;
};

}  // namespace game
