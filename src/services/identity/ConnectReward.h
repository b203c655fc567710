#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace game {

class PurchaseSuccessPopup;

// The coins for connecting an account, which a player gets once, whichever account it is.
class ConnectReward : public engine::Trackable {
 public:
  static bool IsDue();

  // Closing the popup pays, and then calls back. So does a popup that cannot be had, without paying.
  void Open(std::function<void()> onClosed = {});
  void Grant();
  void Close();

 private:
  engine::Ref<PurchaseSuccessPopup> popup_;
  std::function<void()> onClosed_;
};

}  // namespace game
