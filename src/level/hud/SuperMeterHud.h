#pragma once

#include "engine/objects/Component.h"

namespace game {

// Shows how full the super meter is. The particles of popped bubbles fly to its orb.
class SuperMeterHud : public engine::Component {
 public:
  // The scene's; null if it has none.
  static SuperMeterHud* Current() { return current_.Get(); }

  // A place in the world, like the bubbles'.
  virtual engine::GameObject* MeterOrbLocationTransform() const { return m_meterOrb.Get(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { current_ = this; }

 private:
  static inline engine::Ref<SuperMeterHud> current_;
  engine::Ref<engine::GameObject> m_meterOrb;
};

}  // namespace game
