// What Analytics tells of the player. What comes from the record is left out while there is none.

#include "content/placeables/WumpleDatabase.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/consent/PlayerConsent.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

using engine::Json;
using std::to_string;

// The methods below that report player attributes all end here, with their values already turned
// into text.
void Update(const XALSDK::Attributes& attributes) {
  VEZManager::Instance().SDK.UserUpdate(attributes);
}

}  // namespace

void Analytics::SetUserLevel(int level) {
  Update({{"userCurrentLevel", to_string(level)}});
}

void Analytics::SetUserAge() {
  Update({{"isMinor", PlayerConsent::IsMinor() ? "True" : "False"}});
}

// Sends the unlocked ids as one comma-joined text, along with how many of them the table knows.
// With a, b and c unlocked and only a and c in the table, it sends "a,b,c" and "2". Without a
// table the ids still go out and the count is "0".
void Analytics::UpdatePlayerInventory() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  const WumpleDatabase* table = WumpleDatabase::Instance();
  std::string ids;
  int characters = 0;
  for (const std::string& id : record->unlockedNPCs) {
    // The comma goes in front of an id and only once there is text, so the list neither starts nor
    // ends with one.
    ids.append(ids.empty() ? "" : ",").append(id);
    if (table && table->HasWumpleData(id)) ++characters;
  }
  Update({{"playerInventory", ids}, {"Wumple_Count", to_string(characters)}});
}

// This one changes the record as well as reading it, hence the pointer that isn't const. The time
// is set in UTC seconds on each call, whether or not a count has changed since the last.
void Analytics::UpdateBoosterInventory() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  record->boosterInventoryUpdatedOn = static_cast<int>(engine::DateTime::UtcNow().UnixSeconds());
  using enum BoosterType;
  XALSDK::Attributes counts;
  // Each name is built from the enumerator's own, so three of ColorClear go out as
  // "Booster_ColorClear_Count" with "3". Renaming an enumerator would rename the attribute too.
  for (BoosterType type :
       {ColorClear, HorizontalZap, VerticalZap, RainbowBubble, StarShower, SuperFill, MoreBubbles})
    counts.emplace_back("Booster_" + engine::EnumName(type) + "_Count",
                        to_string(record->boosterInventory.GetQuantity(type)));
  Update(counts);
}

void Analytics::UpdateCoinCurrency() {
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    Update({{"coins", to_string(record->GetCoins())}});
}

void Analytics::UpdateWumpleberryCurrency() {
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    Update({{"wumpleberries", to_string(record->GetWumpleBerries())}});
}

// The session's counters don't live in the record, so they are sent even while there is none.
void Analytics::UpdateLevelSession() {
  Update({{"winLevels", to_string(*UserLevelStats::sessionWin)},
          {"loseLevels", to_string(*UserLevelStats::sessionLose)},
          {"loseSameLevel", to_string(*UserLevelStats::sessionSameLevelLose)}});
}

// Without a record the payload has just its first two fields, so a reader can't count on the rest.
// The level is the one after the last completed: 11 gives 12.
Json Analytics::GetStandardPayload() const {
  Json payload = Json::MakeObject({{"clientVersion", CurrentBundleVersion::Version()}, {"useCheats", false}});
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record()) {
    payload.Set("userLives", record->hearts);
    payload.Set("userCoins", record->GetCoins());
    payload.Set("userWumpleberries", record->GetWumpleBerries());
    payload.Set("levelNumber", record->lastLevelCompleted + 1);
  }
  return payload;
}

// With 200 coins in the record and a coinsReward of 50, a chest event carries 250. Only the
// payload is raised; the record keeps its 200.
Json Analytics::ModifyStandardPayload(const Json& eventData) const {
  Json payload = GetStandardPayload();
  // A chest is reported before its coins are booked.
  if (eventData["eventName"].AsText() == "chestEvent" && eventData.Has("coinsReward"))
    payload.Set("userCoins", payload["userCoins"].AsInt() + eventData["coinsReward"].AsInt());
  return payload;
}

}  // namespace game
