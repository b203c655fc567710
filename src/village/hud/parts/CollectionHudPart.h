#pragma once

#include "engine/objects/Component.h"

namespace game {

class CollectionHudManager;

// One concern of the village's hub, on the hub's own object.
class CollectionHudPart : public engine::Component {
 protected:
  CollectionHudManager& Hub() const;
  // One list for binding and unbinding, so that the two can't drift apart.
  virtual void Subscribe(bool /*on*/) {}

  void OnEnable() override { Subscribe(true); }
  void OnDisable() override { Subscribe(false); }
};

}  // namespace game
