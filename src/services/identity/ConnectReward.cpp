#include "services/identity/ConnectReward.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PurchaseSuccessPopup.h"

namespace game {
namespace {

int Amount() {
  return GameConstants::GetInt(GameConstantsKeys::FacebookConnectReward);
}

}  // namespace

bool ConnectReward::IsDue() {
  return !VuvavedSaveService::Record()->earnedFacebookIncent && Amount() > 0;
}

void ConnectReward::Open(std::function<void()> onClosed) {
  onClosed_ = std::move(onClosed);
  popup_ = NewPopupService::Instance()->GetPopup<PurchaseSuccessPopup>("FacebookLoginRewardPopup");
  if (!popup_) return Close();
  Grant();
  popup_->CloseEvent.AddIfNew(this, &ConnectReward::Close);
  popup_->SetQuantity(Amount());
  NewPopupService::Instance()->OpenAndGoToFrontOfQueue(popup_.Get());
}

void ConnectReward::Grant() {
  if (std::exchange(VuvavedSaveService::Record()->earnedFacebookIncent, true)) return;
  goods_.emplace([] { WumpleInventory::AddCoins(Amount(), CoinEffector::GIFTFBCONNECT, "ConnectReward"); });
}

void ConnectReward::Close() {
  if (PurchaseSuccessPopup* popup = std::exchange(popup_, nullptr).Get()) {
    popup->CloseEvent.Remove(this, &ConnectReward::Close);
    NewPopupService::Instance()->ClosePopup(popup);
  }
  goods_.reset();
  if (auto onClosed = std::exchange(onClosed_, {})) onClosed();
}

}  // namespace game
