#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {

class CollectionPanesController;
class IconDatabase;

// One visit to the coin store. There is no store yet, so every visit fails at once.
class CoinStoreFlowController : public engine::Trackable {
 public:
  engine::Event<> FinishEvent, FailEvent;

  explicit CoinStoreFlowController(CollectionPanesController* = nullptr) {}
  void StartFlow(std::shared_ptr<IconDatabase>, CoinStorePopupV2::ViewLocation,
                 const std::string& /*showBundleId*/) {
    FailEvent();
  }
};

}  // namespace game
