#pragma once

#include "engine/base/Event.h"

namespace game {

// An effect that plays once and is gone.
class IOneShotAnimation {
 public:
  virtual ~IOneShotAnimation() = default;
  engine::Event<IOneShotAnimation&> StartEvent;
  engine::Event<IOneShotAnimation&> EndEvent;

  virtual void Play() = 0;
  virtual bool isPlaying() const = 0;
};

}  // namespace game
