/*
 * Finds sprites by a text id in a table that is built from the authored list at the first lookup
 * and kept from then on. The getters for boosters, coins, streaks and chests only choose an id and
 * go through that same lookup. Sprites loaded from the folder join the table, so it grows while
 * the game runs.
 */
#include "content/tables/IconDatabase.h"

#include "engine/render/Sprite.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_DATA_ASSET(IconDatabase);

std::shared_ptr<engine::Sprite> IconDatabase::GetIcon(const std::string& iconId) const {
  Table& table = BuiltTable();
  if (iconId.empty()) {
    LogIt::Error(this, "Cannot GetIcon of a null or empty iconId");
    return nullptr;
  }
  // An entry without a picture counts as found too: it gives null, and the folder isn't tried.
  if (auto found = table.find(iconId); found != table.end()) return found->second;
  auto sprite = engine::Load<engine::Sprite>("MissionItemSprites/" + iconId);
  if (!sprite) {
    LogIt::Warn("Could not GetIcon(" + iconId + ")");
    // A failure isn't remembered, so the next call for this id tries to load it again.
    return nullptr;
  }
  LogIt::Warn("Getting icon " + iconId + " from resources!");
  return table[iconId] = sprite;
}

std::shared_ptr<engine::Sprite> IconDatabase::GetIcon(BoosterType booster) const {
  return GetIcon(engine::EnumName(booster));
}

std::shared_ptr<engine::Sprite> IconDatabase::GetCoinIcon(int amount) const {
  // Each limit belongs to the larger picture: 1'999 is still "CoinsTiny", while 2'000 is
  // "CoinsVerySmall" and 100'000 is "CoinsMedium".
  if (amount < 2'000) return GetIcon("CoinsTiny");
  if (amount < 30'000) return GetIcon("CoinsVerySmall");
  return GetIcon(amount < 100'000 ? "CoinsSmall" : "CoinsMedium");
}

std::shared_ptr<engine::Sprite> IconDatabase::GetIconForStreak(int streakLevel) const {
  // A level outside 1 to 3 has no crown and gives null without a line in the log; level 2 asks for
  // "Streak2Crown".
  if (streakLevel < 1 || streakLevel > 3) return nullptr;
  return GetIcon("Streak" + std::to_string(streakLevel) + "Crown");
}

std::shared_ptr<engine::Sprite> IconDatabase::GetIconForChest(ChestType chestType) const {
  switch (chestType) {
    case ChestType::Wood:
      return GetIcon("WoodChest");
    case ChestType::Silver:
      return GetIcon("SilverChest");
    case ChestType::Gold:
      return GetIcon("GoldChest");
    case ChestType::Rainbow:
      return GetIcon("RainbowChest");
    case ChestType::Jeweled:
      return GetIcon("EventChest");
    case ChestType::Brunko1:
    case ChestType::Brunko2:
    case ChestType::Brunko3:
      return GetIcon("BrunkoChest");
    default:
      LogIt::Error(this, "Icon for chest type not found :" + engine::EnumName(chestType));
      return nullptr;
  }
}

IconDatabase::Table& IconDatabase::BuiltTable() const {
  if (m_iconDictionary) return *m_iconDictionary;
  // From here on the table counts as built, even if it stays empty, so the errors below are logged
  // once and not at every lookup.
  Table& table = m_iconDictionary.emplace();
  if (icons.empty()) LogIt::Error(this, "Received a null or empty icons");
  for (const IconData& data : icons) {
    if (data.id.empty()) {
      LogIt::Error(this, "Encountered a null or empty id.");
    } else {
      // Of two entries with one id the later one stays.
      table[data.id] = data.icon;
    }
  }
  return table;
}

void IconDatabase::Fields(engine::Fields& f) {
  f("icons", icons);
}

void IconData::Fields(engine::Fields& f) {
  f("id", id);
  f("icon", icon);
}

}  // namespace game
