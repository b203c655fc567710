/*
 * Answers what a store item contains, whether it is on offer and whether this device has a mark of
 * its purchase. The mark is a preference stored under the bundle's id with the sale's id as its
 * value, so a new sale of the same bundle isn't covered by an old mark.
 */
#include "content/records/StoreItemData.h"

#include <algorithm>
#include <iterator>

#include "engine/device/Settings.h"
#include "engine/files/Preferences.h"

namespace game {
namespace {

// As a sale's id: the bundle can be bought again and again.
constexpr const char* SALE_ID_IGNORE = "*";

std::string MarkOf(const StoreItemData& item) {
  return "LTO_BUNDLE/" + item.id;
}

}  // namespace

std::string ProductIdOf(const std::string& skuSuffix) {
  return engine::Settings::Get("STORE_PACKAGE") + "." + skuSuffix;
}

std::vector<std::string> StoreItemData::CharacterIds() const {
  std::vector<std::string> ids;
  // Keeps the order and any repeats; with DecorationIds it splits wumpleIdList in two without
  // loss.
  std::ranges::remove_copy_if(wumpleIdList, std::back_inserter(ids), IsDecoration);
  return ids;
}

std::vector<std::string> StoreItemData::DecorationIds() const {
  std::vector<std::string> ids;
  std::ranges::copy_if(wumpleIdList, std::back_inserter(ids), IsDecoration);
  return ids;
}

bool StoreItemData::HasOwnedWumple(const std::vector<std::string>& unlockedNpcs) {
  const auto fill = [&](std::size_t slot) {
    for (const std::vector<std::string>& candidates : wumpleIdBackups) {
      if (slot >= candidates.size()) continue;
      // Written before the ownership test, so a slot whose candidates are all owned ends up with
      // the last one tried.
      wumpleIdList[slot] = candidates[slot];
      if (std::ranges::count(unlockedNpcs, candidates[slot]) == 0) return true;
    }
    return false;
  };
  if (wumpleIdBackups.empty()) return false;
  // Stops at the first slot that can't be filled: earlier slots are already changed, later ones
  // are untouched.
  for (std::size_t slot = 0; slot < wumpleIdList.size(); ++slot)
    if (!fill(slot)) return true;
  return false;
}

bool StoreItemData::IsOnOffer(engine::DateTime utcNow) const {
  // The start belongs to the period and the end doesn't, so back-to-back offers never overlap.
  return limitedTimeOfferStartTime.ToUtc() <= utcNow && utcNow < limitedTimeOfferEndTime.ToUtc();
}

bool StoreItemData::IsMarkedAsBought() const {
  return saleId != SALE_ID_IGNORE && engine::Preferences::GetText(MarkOf(*this)) == saleId;
}

void StoreItemData::MarkAsBought() const {
  if (dataType == DataType::LTO_BUNDLE && saleId != SALE_ID_IGNORE)
    engine::Preferences::SetText(MarkOf(*this), saleId);
}

}  // namespace game
