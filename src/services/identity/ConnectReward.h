#pragma once

#include <functional>
#include <optional>

#include "engine/base/Ref.h"
#include "playerdata/currency/UnseenGoods.h"

namespace game {

class PurchaseSuccessPopup;

// The coins for connecting an account, which a player gets once, whichever account it is.
class ConnectReward : public engine::Trackable {
 public:
  static bool IsDue();

  // Pays, shows it, and calls back when the popup is closed. Without a popup it only calls back.
  void Open(std::function<void()> onClosed = {});
  void Close();

 private:
  void Grant();

  engine::Ref<PurchaseSuccessPopup> popup_;
  std::function<void()> onClosed_;
  std::optional<UnseenGoods> goods_;
};

}  // namespace game
