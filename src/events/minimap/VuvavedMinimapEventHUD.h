#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// The village's button for an event map.
class VuvavedMinimapEventHUD : public engine::Component {
 public:
  // Answers whether it shows an event.
  void Init(std::function<void(bool)> done) { done(false); }
  // Tells of an event that has ended or is about to, and calls back then.
  void CheckState(std::function<void()> done) { done(); }
  void HideHUD() {}

  virtual void OnClick() {}
};

}  // namespace game
