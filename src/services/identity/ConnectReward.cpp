/*
 * Pays a one-time coin reward and shows it in a popup. The flag earnedFacebookIncent in the save
 * record joins the two halves: IsDue reads it, and Grant sets it.
 */
#include "services/identity/ConnectReward.h"

#include <utility>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/popups/PurchaseSuccessPopup.h"

namespace game {
namespace {

int Amount() {
  return GameConstants::GetInt(GameConstantsKeys::FacebookConnectReward);
}

PurchaseSuccessPopup* Popup() {
  return NewPopupService::Instance()->GetPopup<PurchaseSuccessPopup>("FacebookLoginRewardPopup");
}

void Grant() {
  // Reads the old flag and sets it in one step, so a second call adds no coins.
  if (!std::exchange(VuvavedSaveService::Record()->earnedFacebookIncent, true))
    WumpleInventory::AddCoins(Amount(), CoinEffector::GIFTFBCONNECT, "ConnectReward");
}

}  // namespace

bool ConnectReward::IsDue() {
  return !VuvavedSaveService::Record()->earnedFacebookIncent && Amount() > 0;
}

engine::Task<> ConnectReward::Open() {
  PurchaseSuccessPopup* popup = Popup();
  if (!popup) co_return;
  // As a local of the coroutine, it lives until the popup has been closed.
  const UnseenGoods goods(Grant);
  popup->SetQuantity(Amount());
  co_await ShowUntilClosed(popup);
}

void ConnectReward::Close() {
  if (PurchaseSuccessPopup* popup = Popup()) popup->CloseEvent();
}

}  // namespace game
