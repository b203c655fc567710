#include "rules/boosters/BoosterSales.h"

#include <algorithm>

#include "foundation/logging/LogIt.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/currency/PriceTag.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/popups/PurchaseSuccessPopup.h"

namespace game {
namespace {

using enum BoosterType;

struct Sale {
  BoosterType booster;
  CoinEffector reason;
};
constexpr Sale kSales[] = {{RainbowBubble, CoinEffector::BUYRAINBOWBUBBLE},
                           {HorizontalZap, CoinEffector::BUYHORIZONTALZAP},
                           {VerticalZap, CoinEffector::BUYVERTICALZAP},
                           {ColorClear, CoinEffector::BUYCOLORCLEAR},
                           {SuperFill, CoinEffector::BUYSUPERFILL},
                           {SuperFillInLevel, CoinEffector::BUYSUPERFILLINLEVEL},
                           {MoreBubbles, CoinEffector::BUYEXTRABUBBLES},
                           {StarShower, CoinEffector::BUYSTARSHOWER},
                           {MoreBubblesInGame, CoinEffector::BUYMOREBUBBLESINGAME},
                           {QueueExtend, CoinEffector::BUYEXTRASWAP}};

}  // namespace

bool PayForBooster(BoosterType booster, const PriceTag& price) {
  const Sale* sale = std::ranges::find(kSales, booster, &Sale::booster);
  return sale != std::end(kSales) && price.Pay(sale->reason);
}

engine::Routine ShowBoosterGot(std::shared_ptr<engine::Sprite> picture) {
  auto* popup = NewPopupService::Instance()->GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  if (!popup) {
    LogIt::Error("BoosterHelper", "Unable to get PurchaseSuccessPopup");
    co_return;
  }
  popup->SetProductIcon(std::move(picture));
  popup->SetQuantity(1);
  co_await ShowUntilClosed(popup);
}

}  // namespace game
