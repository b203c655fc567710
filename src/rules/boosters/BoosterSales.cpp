/*
 * Takes payment for boosters and shows the player the one that was got. A payment looks up the
 * booster's row in one constant table, which supplies the reason passed on with the price and the
 * statistic to change, so a booster without a row can't be sold. Showing the booster is a separate
 * routine that lasts until its popup is closed; neither function calls the other.
 */
#include "rules/boosters/BoosterSales.h"

#include <algorithm>

#include "foundation/logging/LogIt.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/currency/PriceTag.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/popups/PurchaseSuccessPopup.h"

namespace game {
namespace {

using enum BoosterType;
using Stats = UserLevelStats;

struct Sale {
  BoosterType booster;
  CoinEffector reason;
  // A row has a count, a flag or neither; null means that PayForBooster leaves that statistic
  // alone.
  engine::PerRun<int>* count = nullptr;
  engine::PerRun<bool>* wasBought = nullptr;
};
constexpr Sale kSales[] = {
    {RainbowBubble, CoinEffector::BUYRAINBOWBUBBLE, &Stats::boostersPurchased_rainbowBubble},
    {HorizontalZap, CoinEffector::BUYHORIZONTALZAP, &Stats::boostersPurchased_horizontalZap},
    {VerticalZap, CoinEffector::BUYVERTICALZAP, &Stats::boostersPurchased_verticalZap},
    {ColorClear, CoinEffector::BUYCOLORCLEAR, &Stats::boostersPurchased_colorClear},
    {SuperFill, CoinEffector::BUYSUPERFILL, &Stats::boostersPurchased_superfill},
    {SuperFillInLevel, CoinEffector::BUYSUPERFILLINLEVEL, &Stats::boostersPurchased_superfill_ingame},
    {MoreBubbles, CoinEffector::BUYEXTRABUBBLES, nullptr, &Stats::boostersPurchased_extraBubbles},
    {StarShower, CoinEffector::BUYSTARSHOWER, nullptr, &Stats::boostersPurchased_starShower},
    {MoreBubblesInGame, CoinEffector::BUYMOREBUBBLESINGAME},
    {QueueExtend, CoinEffector::BUYEXTRASWAP}};

}  // namespace

bool PayForBooster(BoosterType booster, const PriceTag& price) {
  const Sale* sale = std::ranges::find(kSales, booster, &Sale::booster);
  // The lookup comes before Pay, so an unlisted booster costs nothing, and the statistics below
  // change only once Pay has succeeded.
  if (sale == std::end(kSales) || !price.Pay(sale->reason)) return false;
  // The first star follows the pointer, the second reaches the value inside PerRun.
  if (sale->count) ++**sale->count;
  if (sale->wasBought) **sale->wasBought = true;
  return true;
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
