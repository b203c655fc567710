#pragma once

#include <optional>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "engine/objects/Component.h"

namespace shooter {
class BubbleLauncher;
class IBubble;
}  // namespace shooter

namespace game {

// The level's super: which bubbles fill its meter.
class SuperManager : public engine::Component {
 public:
  // How a bubble left the board.
  enum class PopOrDrop { Unknown, Pop, Drop };

  // The scene's; null if it has none.
  static SuperManager* Current() { return current_.Get(); }

  void Init(shooter::BubbleLauncher& bubbleLauncher);

  bool supersAreEnabled = false;
  shooter::BubbleColorMask superColor = shooter::BubbleColorMask::colorless;
  void SetSuperBlock(bool isBlocked) { isFillBlocked_ = isBlocked; }

  bool CanFillSuperMeter(const shooter::IBubble& bubble, PopOrDrop popOrDrop) const;

 protected:
  void OnCreate() override { current_ = this; }

 private:
  // As it was thrown: by the time that the last of its match pops, its object may be another shot.
  struct Shot {
    shooter::BubbleType type;
    shooter::BubbleColorMask color;
  };

  void OnBubbleThrown(shooter::IBubble* bubble);
  // Pops caused by a super don't fill the next one.
  bool IsLastShotOrdinary() const;
  bool ColorMatchesDoubleColorBubble(const shooter::IBubble& bubble, PopOrDrop popOrDrop) const;

  static inline engine::Ref<SuperManager> current_;
  std::optional<Shot> lastShot_;
  bool isFillBlocked_ = false;
};

}  // namespace game
