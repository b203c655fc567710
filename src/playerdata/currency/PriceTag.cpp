/*
 * Keeps the price it last put on a label and later charges exactly that amount, or nothing if the
 * balance is lower.
 */
#include "playerdata/currency/PriceTag.h"

#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void PriceTag::Show(const engine::Ref<engine::Text>& label, int coins) {
  coins_ = coins;
  SetLabel(label, Localization::ConvertInt(coins));
}

bool PriceTag::Pay(CoinEffector reason, const std::string& details, const std::string& transactionId) const {
  // A balance equal to the price is enough: 100 coins pay for 100.
  if (WumpleInventory::CoinCount() < coins_) return false;
  WumpleInventory::RemoveCoins(coins_, reason, details, transactionId);
  return true;
}

}  // namespace game
