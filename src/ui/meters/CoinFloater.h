#pragma once

#include "engine/animation/Curve.h"
#include "engine/base/Event.h"
#include "engine/objects/GameObject.h"
#include "foundation/pool/BasePoolable.h"

namespace game {

// How a coin flies: it springs out, rests, and goes to its target, along x and y by a curve each.
struct CoinFlight {
  float burstDuration = 0;
  float floatDelay = 0;
  float floatDuration = 0;
  engine::Curve xCurve;
  engine::Curve yCurve;
};

// One coin on its way to a counter.
class CoinFloater : public shooter::BasePoolable {
 public:
  // It has arrived.
  engine::Event<CoinFloater&> DoneFloater;

  // The gain that it belongs to.
  long long FloatId() const { return floatId_; }
  void InitFloater(long long floatId, engine::Vec2 burst, engine::GameObject& target,
                   const CoinFlight& flight);

  void OnDespawn() override;

 private:
  engine::Routine Fly(engine::Vec2 burst, engine::Ref<engine::GameObject> target, CoinFlight flight);
  void MoveTo(engine::Vec2 place);

  long long floatId_ = 0;
};

}  // namespace game
