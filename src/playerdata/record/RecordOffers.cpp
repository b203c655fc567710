// The offers of a player's record.

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

using engine::DateTime;
using Offers = VuvavedPlayerData::Offers;

// These two answer whether the offer runs now, and note when it started.
bool RunByDates(SpecialSaleData& sale, DateTime now) {
  // Both dates are read as UTC, and an offer with one that can't be read doesn't run. The start
  // belongs to the offer's time, the end no longer does.
  const auto start = DateTime::Parse(sale.startDate, engine::Zone::Utc);
  const auto end = DateTime::Parse(sale.endDate, engine::Zone::Utc);
  if (!start || !end || now < *start || now >= *end) return false;
  sale.startedTime = start->Ticks();
  return true;
}

bool RunByMinutes(SpecialSaleData& sale, DateTime now) {
  // -1 stands for not yet started. The first call starts the clock, so merely asking for the
  // current offers does. With 30 minutes, one first asked for at 12:00 runs until just before
  // 12:30.
  if (sale.startedTime != -1)
    return now < DateTime(sale.startedTime, engine::Zone::Utc) +
                     engine::TimeSpan::FromMinutes(sale.durationInMinutes);
  sale.startedTime = now.Ticks();
  return true;
}

Offers::iterator FindOffer(Offers& offers, const std::string& id) {
  return std::find_if(offers.begin(), offers.end(), [&](const auto& offer) { return offer->offerId == id; });
}

}  // namespace

Offers VuvavedPlayerData::GetAllSpecialSales() const {
  // Only the pointers are copied. The offers are shared with the record, so a start time noted
  // through this list stays in it.
  Offers all = activeSpecialSales;
  all.insert(all.end(), temporalSpecialSales.begin(), temporalSpecialSales.end());
  return all;
}

Offers VuvavedPlayerData::GetAllCurrentSpecialSales() {
  const DateTime now = ServerTime::Now();
  Offers current;
  for (const auto& sale : GetAllSpecialSales()) {
    if (Contains(boughtSpecialSales, sale->offerId)) continue;
    if (OwnsAnyOf(*this, sale->npcUnlock, sale->costumes)) continue;
    // The first level has the index -1, so the index plus 2 is the number of levels completed: 0
    // for a new game, 10 after index 8, which opens an offer with levelToUnlock 10. The LL keeps
    // the sum from overflowing an int.
    const bool isUnlocked = sale->isTimeOffer && highestLevelCompletedIndex + 2LL >= sale->levelToUnlock;
    // General offers ask for no level. For the others isUnlocked must come first, or the minutes
    // of a locked offer would start to run.
    if (sale->isGeneralOffer ? RunByDates(*sale, now) : isUnlocked && RunByMinutes(*sale, now))
      current.push_back(sale);
  }
  return current;
}

void VuvavedPlayerData::AddSpecialSale(const std::shared_ptr<SpecialSaleData>& sale) {
  if (!sale || Contains(boughtSpecialSales, sale->offerId)) return;
  if (OwnsAnyOf(*this, sale->npcUnlock, sale->costumes)) return;
  Offers& offers = sale->isTimeOffer ? activeSpecialSales : temporalSpecialSales;
  // Offers without an id are not compared, so several can stand side by side. Only the list that
  // the offer would join is searched.
  if (!sale->offerId.empty() && FindOffer(offers, sale->offerId) != offers.end()) return;
  offers.push_back(sale);
  OnSaleAdded(sale);
}

bool OwnsAnyOf(const VuvavedPlayerData& record, const std::vector<std::string>& placeables,
               const std::vector<std::string>& costumes) {
  return std::ranges::any_of(placeables,
                             [&](const std::string& id) {
                               return id.find("Decor") == std::string::npos && record.OwnsWumple(id);
                             }) ||
         std::ranges::any_of(costumes,
                             [&](const std::string& id) { return Contains(record.ownedCostumes, id); });
}

// The id is a copy, for the caller's may be that of the offer that goes.
void VuvavedPlayerData::RemoveSpecialSale(std::string saleId) {
  for (Offers* offers : {&activeSpecialSales, &temporalSpecialSales})
    if (auto offer = FindOffer(*offers, saleId); offer != offers->end()) offers->erase(offer);
}

void VuvavedPlayerData::BuySpecialSale(std::string saleId) {
  // The id is noted as bought before it is moved into the removal; afterwards saleId can't be
  // relied on.
  if (AddOnce(boughtSpecialSales, saleId)) RemoveSpecialSale(std::move(saleId));
}

}  // namespace game
