#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Buys from the platform's store.
class PurchaseService : public engine::Component, public Singleton<PurchaseService> {
 public:
  // Whether something can be bought now.
  bool PurchaseEnabled() const { return false; }
};

}  // namespace game
