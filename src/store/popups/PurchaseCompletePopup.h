#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

struct StoreItemData;

// Shows what an item of the store has given.
class PurchaseCompletePopup : public ClosePopup {
 public:
  void SetData(const StoreItemData& /*storeItemData*/) {}
};

}  // namespace game
