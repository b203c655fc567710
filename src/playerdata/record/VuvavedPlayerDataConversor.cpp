/*
 * Reads a saved player record from JSON, in today's layout or the older one. IsCurrentLayout
 * chooses by the version in the record. An older record is first rewritten by tables that pair its
 * member names with today's keys, then goes through the same reader as a current one, and last
 * Complete fills in what that layout left unsaid. Input without a usable record object gives an
 * empty optional, while problems with single fields are only logged.
 */
#include "playerdata/record/VuvavedPlayerDataConversor.h"

#include <span>

#include "content/placeables/WumpleDatabase.h"
#include "engine/device/Version.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::Json;

// A member of the older layout, its key today, and what its value needs on the way.
struct Member {
  // Looked up in the older object; if it isn't there, the key isn't written either.
  const char* name;
  const char* key;
  // Null if the value is taken over unchanged. A plain function pointer, so a converter can't
  // carry any state of its own.
  Json (*convert)(Json value) = nullptr;
};

// Builds a new object from the listed members alone, so what no table names is dropped. With
// kQuestStatus, an object with id q and progress 3 becomes one with id q and p 3, and no s.
Json Convert(const Json& older, std::span<const Member> members) {
  Json record = Json::MakeObject();
  for (const Member& member : members)
    if (const Json* value = older.Find(member.name))
      record.Set(member.key, member.convert ? member.convert(*value) : *value);
  return record;
}

// Of a list or a map; a map also loses what stands under an empty key.
Json WithoutNulls(Json entries) {
  // Lists keep their values in Elements and maps in Members, so both are swept and callers needn't
  // say which they have.
  std::erase_if(entries.Elements(), [](const Json& entry) { return entry.IsNull(); });
  std::erase_if(entries.Members(),
                [](const Json::Member& entry) { return entry.first.empty() || entry.second.IsNull(); });
  return entries;
}

// Drops the entries without text and answers an array in any case, since the result is built anew.
Json Ids(Json list) {
  std::erase_if(list.Elements(), [](const Json& id) { return id.AsText().empty(); });
  return Json::MakeArray(std::move(list.Elements()));
}

// The table is a template argument, as Member::convert takes only the value: Each<kQuestCount> is
// thus a function of its own that fits there. It handles a list of records as well as a map of
// them, whose keys stay.
template <const auto& kMembers>
Json Each(Json records) {
  // Nulls go first, so that Convert doesn't turn them into empty records.
  records = WithoutNulls(std::move(records));
  for (Json& record : records.Elements()) record = Convert(record, kMembers);
  for (auto& [key, record] : records.Members()) record = Convert(record, kMembers);
  return records;
}

constexpr Member kQuestStatus[] = {{"id", "id"}, {"progress", "p"}, {"seen", "s"}};
constexpr Member kQuestCount[] = {{"id", "id"}, {"count", "c"}};
constexpr Member kLevelScore[] = {{"score", "s"}};
// The older layout has one date for a purchase, which fills both d and t; Convert allows a name to
// be listed twice.
constexpr Member kPurchase[] = {
    {"date", "d"}, {"date", "t"}, {"sku", "s"}, {"price", "p"}, {"rewardAmount", "rA"}};
constexpr Member kDecorRequest[] = {
    {"requestorLocationId", "rLId"}, {"requestedDecorId", "rDId"}, {"isFulfilled", "iF"}};
constexpr Member kPlacement[] = {{"uniqueNpcId", "uNId"}, {"npcId", "nId"},       {"tilePosition", "tP"},
                                 {"location", "l"},       {"wasPurchased", "wP"}, {"wasRefunded", "wR"}};
// Stands after kPlacement, which it needs for the placements nested in it.
constexpr Member kPlacemat[] = {{"npcs", "n", Each<kPlacement>}, {"TileSpacesHaveBeenAssigned", "tSHBA"}};

// The placemat is a single object with a list inside, so it is converted directly and not through
// Each.
Json Placemat(Json placemat) {
  return Convert(placemat, kPlacemat);
}

// The layout of versions up to 2.13 (VuvavedPlayerData213), without the members that are gone since.
constexpr Member kRecord[] = {
    {"highestLevelCompletedIndex", "highestLevelCompletedIndex"},
    {"hearts", "hearts"},
    {"extraHearts", "extraHearts"},
    {"heartReplenishStartTime", "heartReplenishStartTime"},
    {"unlimitedHeartsEndTime", "unlimitedHeartsEndTime"},
    {"playerId", "playerId"},
    {"isTester", "iT"},
    {"unlimitedHeartsEventTimeStamp", "uHETS"},
    {"currentUnlimitedHeartsEvent", "cUHE"},
    {"coinTransactions", "cT", WithoutNulls},
    {"wumpleBerryTransactions", "wBT", WithoutNulls},
    {"currentMissionId", "cMId"},
    {"levelIndexOfLastCollectedMissionReward", "lILCMR"},
    {"lastLevelCompleted", "lLC"},
    {"currentLevelAttempts", "cLA"},
    {"boosterInventoryUpdatedOn", "bIU"},
    {"boosterInventory", "bI"},
    {"missionProgress", "mP"},
    {"recentHeartsRecieved", "rHR", WithoutNulls},
    {"facebookId", "facebookId"},
    {"earnedFacebookIncent", "eFbI"},
    {"earnedFacebookLikeIncent", "eFbLI"},
    {"hasSeenQuestFtue", "hSQF"},
    {"currentQuestStatusList", "cQSL", Each<kQuestStatus>},
    {"lastQuestRefreshTime", "lQRT"},
    {"lastQuestChangeTime", "lQCT"},
    {"encounteredQuests", "eQ", Each<kQuestCount>},
    {"dailyGiftLastTimeAwarded", "dGLTA"},
    {"completedFtues", "cF", WithoutNulls},
    {"usedFreebeeSecondChance", "uFSC"},
    {"seenFTUESecondChance", "sFSC"},
    {"dailyGiftStreak", "dGS"},
    {"totalBoostersUsed", "tBU"},
    {"timeOfInstall", "tOI"},
    {"rvViewsToday", "rvVT"},
    {"rvLastViewTime", "rvLVT"},
    {"rvViewsTodayDoubleBerries", "rvVTDB"},
    {"rvLastViewTimeDoubleBerries", "rvLVTDB"},
    {"rvCollectionViews", "rvCV"},
    {"rvLastViewTimeCollection", "rvLVTC\t"},
    {"interstitialViewsToday", "iVT"},
    {"interstitialPlaysSinceView", "iPSV"},
    {"interstitialLastViewTime", "iLVT"},
    {"interstitialGracePeriodEndDate", "iGPE"},
    {"UnlockedInfinityMode", "uIM"},
    {"highestInfinityLevelCompleted", "hILC"},
    {"currentInfinityLevelInfo", "cILI"},
    {"activeChallengeId", "aCId"},
    {"challengeProgress", "cP"},
    {"challengeRewardCollected", "cRC"},
    {"allLevelsCompletedPopupShown", "aLCPS"},
    {"challengeCrownsAcquired", "cCA"},
    {"infinityLevelsPlayed", "iLP"},
    {"seasonalEventsPlayed", "sEP", Ids},
    {"activeSeasonalEventId", "aSE"},
    {"activeSeasonalEventCohort", "aSEC"},
    {"activeSeasonalEventCohortName", "aSECN"},
    {"activeSeasonalEventProgress", "aSEP"},
    {"activeSeasonalEventSeenProgress", "aSESP"},
    {"activeSeasonalEventPlayerHasSeen", "aSEPHS"},
    {"activeSeasonalEventPaidToWin", "aSEPTW"},
    {"activeSeasonalEventPlayerStartTime", "aSEPST"},
    {"vuvavedSeenInventory", "aWI", Ids},
    {"decorationsSeenInventory", "dSI", Ids},
    {"locationsSeenInventory", "lSI", Ids},
    {"locationsSeenFirstTimeInventory", "lSFTI", Ids},
    {"activeMinimapEventId", "aMEId"},
    {"activeMinimapEventProgress", "aMEP"},
    {"shopFTUEPopupShown", "sFPS"},
    {"coinShopFTUEPopupShown", "cSFPS"},
    {"activeMinimapEventFTUEPopupShown", "aMEFPS"},
    {"activeMinimapEventTimeOutPopupShown", "aMETOPS"},
    {"activeMinimapEventStartTime", "aMEST"},
    {"activeMinimapEventLastLevelOutcome", "aMELLO"},
    {"activeMinimapLastLevelOutcomeDate", "aMLLOD"},
    {"activeMinimapEventIntroAnimShown", "aMEIAS"},
    {"activeMinimapEventRewardsGiven", "aMERG"},
    {"minimapEventsPlayed", "mEP", Ids},
    {"CurrentCollectionLocationId", "cCLId"},
    {"UnlockedCollectionLocations", "uCL", Ids},
    {"NewLocationIdForSale", "nLIdFS"},
    {"NewLocationSaleEndTime", "nLSET"},
    {"discontinuedBoostersCreditGiven", "dBCG"},
    {"currentStreakEventId", "cSEId"},
    {"currentStreakProgress", "cSP"},
    {"userViewedStreakProgress", "uVSP"},
    {"hasOptedInForTargetedAds", "hOIFTA"},
    {"wumpleBerriesLastCollectedTime", "wBLCT"},
    {"highScore", "hS"},
    {"wumpleberryFTUEShown", "wFS"},
    {"wumpleberryDecorationsFTUEShown", "wDFS"},
    {"wumpleberryCoinConverted", "wCS"},
    {"wumpleRequestFTUEShown", "wRFS"},
    {"wumpleLastRequestTime", "wLRT"},
    {"levelScores", "lS", Each<kLevelScore>},
    {"wumpleDecorRequests", "wDR", Each<kDecorRequest>},
    {"adWumpleberryReward", "adWR"},
    {"adCoinReward", "adCR"},
    {"RewardedDecorationLocations", "rDL", Ids},
    {"placementStorageFTUEShown", "pSFS"},
    {"rewardedAdsFTUEShown", "rAFS"},
    {"carouselFTUEShown", "cFS"},
    {"hardDifficultyFTUEShown", "hDFS"},
    {"pendingOfferwallRewards", "pOR"},
    {"brunkosChallengeLog", "bCL"},
    {"adFreePointsAccumulated", "adFPA"},
    {"activeSpecialSales", "aSS"},
    {"temporalSpecialSales", "tSS"},
    {"boughtSpecialSales", "bSS", WithoutNulls},
    {"placematPositions", "pP", Placemat},
    {"iapPurchaseHistory", "iapPH", Each<kPurchase>},
    {"unlockedNPCs", "uNPC", Ids},
    {"swrveIds", "sIds", Ids},
    {"playerLanguage", "pL"},
};

// What went without saying then.
void Complete(VuvavedPlayerData& converted) {
  // An older record without rewarded locations counts all that are unlocked as rewarded. A list
  // that has entries is left alone.
  if (converted.RewardedDecorationLocations.empty())
    converted.RewardedDecorationLocations = converted.UnlockedCollectionLocations;
  // May be null; then nothing below counts as a decoration, and each thing that lacks a unique id
  // gets its npcId for one.
  const WumpleDatabase* placeables = WumpleDatabase::Instance();
  std::vector<NpcPlacematData>& things = converted.placematPositions.Edit();
  // Done before the loop, which makes unique ids from npcId and so needs one that isn't empty.
  // GoldBox is matched anywhere in the id.
  std::erase_if(things, [](const NpcPlacematData& thing) {
    return thing.npcId.empty() || thing.npcId.find("GoldBox") != std::string::npos;
  });
  for (NpcPlacematData& thing : things) {
    if (thing.location.empty()) thing.location = kDefaultLocation;
    // A unique id that differs from npcId is kept. One that is empty or merely repeats npcId is
    // set anew: for a decoration to that of its first copy, for others to npcId.
    if (!thing.uniqueNpcId.empty() && thing.uniqueNpcId != thing.npcId) continue;
    const bool isDecoration = placeables && placeables->GetNpcType(thing.npcId) == NpcType::DECORATION;
    thing.uniqueNpcId = isDecoration ? NpcPlacematData::FirstUniqueId(thing.npcId) : thing.npcId;
  }
  // It has counts and no book. Those of the device and of the cloud are the same.
  WriteBook(converted, "before");
}

}  // namespace

std::optional<VuvavedPlayerData> VuvavedPlayerDataConversor::ConvertToVuvavedPlayerData(
    std::string_view playerDataJson) {
  Json record;
  // Text that can't be parsed is answered like one that holds no object: with nothing.
  try {
    record = Json::Parse(playerDataJson);
  } catch (const engine::JsonError&) {
    return {};
  }
  if (!record.IsObject()) return {};
  return IsCurrentLayout(record) ? ReadCurrentLayout(record) : ReadOlderLayout(record);
}

// Takes a container that holds the record under playerdata, itself possibly stored as text, which
// is parsed and then read the same way. An error from that parsing passes on to the caller.
std::optional<VuvavedPlayerData> VuvavedPlayerDataConversor::GetPlayerDataContainer(const Json& container) {
  // Older versions stored it so.
  if (container.IsText()) return GetPlayerDataContainer(Json::Parse(container.AsText()));
  const Json& record = container["playerdata"];
  if (!record.IsObject()) return {};
  return IsCurrentLayout(record) ? ReadCurrentLayout(record) : ReadOlderLayout(record);
}

// A record without a version is of the older layout, while one whose version can't be parsed
// counts as current. Otherwise the version must be at least VALID_DATA_VERSION, which must itself
// be parseable, as it is used without a check.
bool VuvavedPlayerDataConversor::IsCurrentLayout(const Json& record) {
  const Json* text = record.Find("version");
  if (!text) return false;
  const auto version = engine::Version::Parse(text->AsText());
  return !version || *version >= *engine::Version::Parse(VALID_DATA_VERSION);
}

// A problem with a field doesn't reject the record: it is logged, and the caller gets what was
// read.
VuvavedPlayerData VuvavedPlayerDataConversor::ReadCurrentLayout(const Json& record) {
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  VuvavedPlayerData read;
  engine::FieldType<VuvavedPlayerData>::Read(read, record, reader);
  for (const std::string& problem : reader.Problems()) LogIt::Warn("VuvavedPlayerData", problem);
  return read;
}

VuvavedPlayerData VuvavedPlayerDataConversor::ReadOlderLayout(const Json& record) {
  // Calls the reader directly, without asking IsCurrentLayout again: kRecord takes over no
  // version, so the rewritten record would count as older once more.
  VuvavedPlayerData converted = ReadCurrentLayout(Convert(record, kRecord));
  const VuvavedPlayerData* inPlay = VuvavedSaveService::Record();
  // Only a missing id is filled in, and only if a record is in play; else it stays empty.
  if (converted.playerId.empty() && inPlay) converted.playerId = inPlay->firebaseId;
  Complete(converted);
  return converted;
}

// Unwraps JSON that was sent as a quoted string: "{\"a\":1}" becomes {"a":1}. The backslashes go
// first, then the first and last characters, whatever they are. If fewer than two characters are
// left, the answer is empty.
std::string VuvavedPlayerDataConversor::FormatJsonFromAzure(std::string newJson) {
  std::erase(newJson, '\\');
  return newJson.size() < 2 ? std::string() : newJson.substr(1, newJson.size() - 2);
}

}  // namespace game
