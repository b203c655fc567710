/*
 * Builds reward lists from coin packs and store items, and parses the text from which booster and
 * decoration amounts come. Attribute names pass through GetBoosterTypeFromString, and both parsers
 * store what they find through AddOnce. The parsers skip an entry whose number can't be read, but
 * a repeated key throws and ends the whole parse. Between calls only the table of booster names is
 * kept.
 */
#include "content/records/GameConstantsUtils.h"

#include <unordered_map>

#include "content/constants/ConstantsRecords.h"
#include "content/records/StoreItemData.h"
#include "engine/data/Format.h"
#include "engine/device/Settings.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

template <class K>
void AddOnce(engine::OrderedMap<K, int>& quantities, const K& key, int quantity, const std::string& name) {
  // Has must come before the subscript, which would overwrite the earlier quantity and hide the
  // repeat.
  if (quantities.Has(key)) throw engine::DataError(name + " is there twice");
  quantities[key] = quantity;
}

}  // namespace

std::vector<BoosterTouple> GameConstantsUtils::CreateBoosterToupleInIapResource(const IapResource& pack) {
  const std::pair<BoosterType, int> quantities[] = {
      {BoosterType::MoreBubbles, pack.moreBubbles}, {BoosterType::RainbowBubble, pack.rainbowBubble},
      {BoosterType::SuperFill, pack.superFill},     {BoosterType::UnlimitedHearts, pack.unlimitedHearts},
      {BoosterType::ExtraHearts, pack.extraHearts}, {BoosterType::HorizontalZap, pack.horizontalZap},
      {BoosterType::VerticalZap, pack.verticalZap}, {BoosterType::ColorClear, pack.colorClear},
      {BoosterType::StarShower, pack.starShower},
  };
  std::vector<BoosterTouple> rewards;
  // Amounts of 0 or less give no entry, and the rewards follow the order of the array above.
  for (auto [type, quantity] : quantities)
    if (quantity > 0) rewards.emplace_back(type, quantity, "");
  if (!pack.npcUnlock.empty()) rewards.emplace_back(BoosterType::NPCUnlock, 1, pack.npcUnlock);
  return rewards;
}

std::vector<BoosterTouple> GameConstantsUtils::CreateBoosterToupleInStoreItemData(const StoreItemData& item) {
  std::vector<BoosterTouple> rewards;
  for (const auto& [type, quantity] : item.boosterQuantityData) rewards.emplace_back(type, quantity, "");
  // A count becomes that many entries of one each: a count of 3 gives three NPCUnlock rewards with
  // the same id. A count of 0 or less gives none.
  for (const auto& [id, count] : item.decorationIdList)
    for (int i = 0; i < count; ++i) rewards.emplace_back(BoosterType::NPCUnlock, 1, id);
  for (const std::string& id : item.wumpleIdList) rewards.emplace_back(BoosterType::NPCUnlock, 1, id);
  for (const std::string& id : item.costumesIdList) rewards.emplace_back(BoosterType::NpcCostume, id);
  return rewards;
}

BoosterType GameConstantsUtils::GetBoosterTypeFromString(std::string_view name) {
  // Each start asks this of every attribute of some hundred bundles, and few of them are boosters.
  static const std::unordered_map<std::string, BoosterType> types = [] {
    std::unordered_map<std::string, BoosterType> byName;
    // Keys are lowered here and the name is lowered again at the lookup, so both sides must use
    // the same ToLower.
    for (const auto& [typeName, value] : EnumTableOf(BoosterType()).Entries())
      byName.emplace(ToLower(std::string(typeName)), static_cast<BoosterType>(value));
    return byName;
  }();
  const auto known = types.find(ToLower(std::string(name)));
  if (known != types.end()) return known->second;
  const std::optional<int> number = engine::ParseInt(name);
  // A number counts only if the enum has a name for it, so the cast below can't yield a value
  // outside the enum.
  if (!number || EnumTableOf(BoosterType()).NameOf(*number).empty()) return BoosterType::None;
  return static_cast<BoosterType>(*number);
}

engine::OrderedMap<BoosterType, int> GameConstantsUtils::GetBoostersQuantityFromDictionary(
    const engine::OrderedMap<std::string, std::string>& attributes) {
  engine::OrderedMap<BoosterType, int> quantities;
  for (const auto& [name, text] : attributes) {
    BoosterType type = GetBoosterTypeFromString(name);
    int quantity = engine::ParseInt(text).value_or(0);
    // Unreadable text has become 0 by now and is dropped with real zeros. This runs before
    // AddOnce, so a zero entry never counts as a repeat. A booster given once by name and once by
    // number does, as both lead to the same type.
    if (type == BoosterType::None || type == BoosterType::NPCUnlock || quantity == 0) continue;
    AddOnce(quantities, type, quantity, name);
  }
  return quantities;
}

engine::OrderedMap<std::string, int> GameConstantsUtils::GetDecorationQuantityFromString(
    std::string_view text) {
  engine::OrderedMap<std::string, int> quantities;
  for (const std::string& entry : SplitList(text)) {
    // "TulipPeachDecor(12)" loses its ")" and splits at "(" into the id and "12";
    // "BigLanternDecor" stays one part and counts as 1. An entry with an unreadable count or a
    // second "(" is skipped.
    std::vector<std::string> parts = SplitList(Without(entry, ")"), '(');
    std::optional<int> count = parts.size() == 2 ? engine::ParseInt(parts[1]) : 1;
    if (parts.empty() || parts.size() > 2 || !count) continue;
    AddOnce(quantities, parts[0], *count, parts[0]);
  }
  return quantities;
}

bool GameConstantsUtils::TryGetProductIdSuffix(CorvaneLog::Source source, const std::string& productId,
                                               std::string& suffix) {
  suffix = productId;
  if (productId.empty()) {
    CorvaneLog::Error(source, "Received null or empty productId");
    return false;
  }
  std::string prefix = engine::Settings::Get("STORE_PACKAGE") + ".";
  // An id without the prefix still answers true, with the whole id as suffix and its letter case
  // unchanged; only a recognized one is lowered.
  if (productId.find(prefix) == productId.npos) {
    CorvaneLog::Error(source, "Unable to recognize productId " + productId);
  } else {
    suffix = ToLower(Without(productId, prefix));
  }
  return true;
}

}  // namespace game
