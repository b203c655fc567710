#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// The village's button for a seasonal event.
class SeasonalEventHUD : public engine::Component {
 public:
  // Each calls back when the player has seen what it had to show.
  static void Initialize(std::function<void()> done) { done(); }
  static void CheckEvent(std::function<void()> done) { done(); }
  void OpenRewardSequencePopup(std::function<void()> closed) { closed(); }

  virtual void OnClick() {}
};

}  // namespace game
