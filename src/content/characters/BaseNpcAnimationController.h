#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

namespace game {

// How a character beside the board reacts to the game, whatever draws it.
class BaseNpcAnimationController : public engine::Component {
 public:
  using Callback = std::function<void()>;

  virtual void SetSkin(const std::string& skinName) = 0;
  virtual void Idle() = 0;
  virtual void Hit() = 0;
  virtual void Miss() = 0;
  virtual void Super() = 0;
  virtual void Win() = 0;
  // The callbacks come at the end of the clip, or at once where there is none. A later call replaces the
  // callback of an earlier one.
  virtual void Lose(Callback finishedCallback) = 0;
  virtual void LoopSuperWumpleAnim(const std::string& animClipName) = 0;
  virtual void PlaySuperWumpleAnim(const std::string& animClipName, Callback finishedCallback) = 0;
};

}  // namespace game
