/*
 * Tells which mission comes next, whether its reward is collected, and which villager it frees, if
 * any. Progress is read from the player's record, while the drawn captive is kept in the device's
 * preferences so that the icon and the reward agree from call to call. The icon follows that path:
 * next mission, its captive, then a portrait or a general picture. The record is used without a
 * null check, so it must exist before these methods are called.
 */
#include "progression/missions/MissionService.h"

#include <algorithm>

#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(MissionService);

namespace {

using engine::Preferences;

// These three belong together: a stored captive counts only for the level and the user it was
// drawn for.
constexpr const char* kRolledLevelKey = "missionService_rolledNpcRewardLevelIndex";
constexpr const char* kRolledNpcKey = "missionService_cachedNpcReward";
constexpr const char* kRolledUserKey = "missionService_rolledNpcRewardUserId";
constexpr const char* kChest = "RainbowChest";
// Beyond it, rescues and chests take turns.
constexpr int kLastIndexOfRescuesInARow = 328;

// Each is freed at a fixed level, and is therefore kept out of the random draw.
constexpr std::pair<std::string_view, int> kStoryCharacters[] = {
    {"Zinnet", MissionService::ZinnetUnlockLevelIndex},
    {"BrunkoWumple", MissionService::BrunkoUnlockLevelIndex},
    {"QuilloWumple", MissionService::QuilloUnlockLevelIndex},
    {"TumboWumple", MissionService::TumboUnlockLevelIndex}};

struct SeasonalCharacter {
  std::string_view id;
  int heldBackToLevel;
  std::string_view location;
};
constexpr SeasonalCharacter kSeasonalCharacters[] = {{"WinterZinnet", 35, "winterLocation"},
                                                     {"BeachTuvoWumple", 100, "beachLocation"},
                                                     {"JungleBrunkoWumple", 200, "jungleLocation"},
                                                     {"TheatreTumboWumple", 300, "theatreLocation"},
                                                     {"MoonAlienWumple", 400, "moonLocation"}};

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

bool IsStoryCharacter(std::string_view id) {
  for (const auto& [character, levelIndex] : kStoryCharacters)
    if (character == id) return true;
  return false;
}

// The default tells "never drawn" apart from an empty id, which is the result of a draw without a
// captive.
std::string RolledNpc() {
  return Preferences::GetText(kRolledNpcKey, "uninitialized");
}

// Each player on this device has their own.
bool HasRolledFor(int levelIndex) {
  // The default -2 stands for no stored level. A roll without a stored user is taken as the
  // anonymous player's.
  return levelIndex == Preferences::GetInt(kRolledLevelKey, -2) &&
         VuvavedSaveService::Instance()->UserId() ==
             Preferences::GetText(kRolledUserKey, VuvavedSaveService::anonymousUserId);
}

// By how many have come since, and not by what this device has seen of them.
bool IsChestsTurn(int levelIndex) {
  const std::vector<LevelMetaData>* levels = LevelMetaDatabase::GetAllLevelMetaData();
  const auto isBetween = [&](const LevelMetaData& level) {
    return level.isMissionLevel && level.levelIndex > kLastIndexOfRescuesInARow &&
           level.levelIndex < levelIndex;
  };
  // An odd count means a chest. With mission levels at 330, 340 and 350, the counts are 0, 1 and
  // 2: a rescue, a chest, a rescue. Without level data it is no chest's turn.
  return levels && std::ranges::count_if(*levels, isBetween) % 2 == 1;
}

// Empty for nobody.
std::string DrawAmong(const std::vector<std::string>& candidates) {
  const WumpleData* drawn = WumpleDatabase::Instance()->DrawWumple(
      [&](const WumpleData& it) { return Contains(candidates, it.id); });
  return drawn ? drawn->id : "";
}

std::string DrawCaptive(int levelIndex, const MissionService::Ids& owned) {
  return IsChestsTurn(levelIndex) ? "" : DrawAmong(MissionService::GetPossibleWumpleRewards(owned));
}

}  // namespace

void MissionService::CreateInstance() {
  auto made = engine::Load<engine::Template>("MissionService");
  if (!made) return LogIt::Error("MissionService", "There is no template MissionService");
  engine::Instantiate(made).Get<MissionService>()->BecomeInstance();
}

void MissionService::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_iconDatabase", m_iconDatabase);
}

// --- levels ---

bool MissionService::IsMissionLevel(int levelIndex) {
  return LevelMetaDatabase::IsMissionLevel(levelIndex);
}

bool MissionService::HasCollectedLastMissionReward() {
  return HasCollectedMissionReward(Record().highestLevelCompletedIndex);
}

bool MissionService::HasCollectedMissionReward(int levelIndex) {
  // One index covers all earlier missions: after collecting at 20, both 10 and 20 count as
  // collected, and 21 does not.
  return Record().levelIndexOfLastCollectedMissionReward >= levelIndex;
}

// Asks only about the highest won level, so the answer turns false once a further level without a
// mission is won.
bool MissionService::IsRewardDue() {
  return IsMissionLevel(Record().highestLevelCompletedIndex) && !HasCollectedLastMissionReward();
}

// Changes the record only; saving is left to the caller.
void MissionService::SetMissionRewardCollected(int levelIndex) {
  Record().levelIndexOfLastCollectedMissionReward = levelIndex;
}

// Starts from the last collected reward and not from the last won level, so a mission whose reward
// still waits remains the next one.
std::optional<int> MissionService::GetNextMissionLevelIndex() {
  const std::vector<LevelMetaData>* levels = LevelMetaDatabase::GetAllLevelMetaData();
  if (!levels) return std::nullopt;
  const int maxLevelNumber = MaxPlayableLevel::MaxLevelNumber();
  const int collected = Record().levelIndexOfLastCollectedMissionReward;
  for (const LevelMetaData& level : *levels) {
    // Ends the search at the first level beyond the map, which relies on ascending order. With 500
    // levels, index 499 still passes and index 500 stops it.
    if (level.levelIndex + 1 > maxLevelNumber) break;
    if (level.isMissionLevel && level.levelIndex > collected) return level.levelIndex;
  }
  return std::nullopt;
}

// --- who is freed ---

bool MissionService::IsStillInBubble(const std::string& npcId) {
  const int won = Record().highestLevelCompletedIndex;
  const bool isFirstWinAhead = won < -1;
  // True before the first win, for which the index lies below -1, and again while the reward of
  // her own mission waits.
  return npcId == "Zinnet" && (isFirstWinAhead || (won <= ZinnetUnlockLevelIndex && IsRewardDue()));
}

bool MissionService::ComesInChest(const std::string& npcId) {
  constexpr std::string_view kCreatures[] = {"DragonflyWumple", "Skimlet", "TarropNpc", "Kovrin"};
  return Contains(kCreatures, npcId) || !WumpleDatabase::Instance()->HasWumpleData(npcId);
}

// Story characters come first, then the stored draw. A new draw is made only for another level,
// another user or a captive who is owned by now, so repeated calls give the same answer.
std::string MissionService::GetNpcRewardForMission(int levelIndex) {
  // The first level tells of her rescue, though a new record has her in the village already.
  if (levelIndex <= ZinnetUnlockLevelIndex) return "Zinnet";
  const Ids owned = GetOwnedNpcs();
  // A story character who is already owned is passed over, and the level falls back to the draw.
  for (const auto& [character, index] : kStoryCharacters)
    if (levelIndex == index && !owned.contains(std::string(character))) return std::string(character);
  // Who was drawn may have been won elsewhere since.
  if (!HasRolledFor(levelIndex) || owned.contains(RolledNpc())) {
    // There is room for one roll, so asking about another level replaces it, and coming back to
    // the first level draws again.
    Preferences::SetText(kRolledNpcKey, DrawCaptive(levelIndex, owned));
    Preferences::SetInt(kRolledLevelKey, levelIndex);
    Preferences::SetText(kRolledUserKey, VuvavedSaveService::Instance()->UserId());
    Preferences::SaveSoon();
  }
  return RolledNpc();
}

MissionService::Ids MissionService::GetOwnedNpcs() {
  const auto owned = Record().GetOwnedNpcs();
  return {owned.begin(), owned.end()};
}

// Beyond index 328 this gives nobody while the stored roll names a known villager, as that one is
// to be rescued. Unlike GetNpcRewardForMission, it stores nothing.
std::string MissionService::RollForRandomNpc(const Ids& owned) {
  const bool isRescueNext = Record().highestLevelCompletedIndex > kLastIndexOfRescuesInARow &&
                            WumpleDatabase::Instance()->HasWumpleData(RolledNpc());
  return isRescueNext ? "" : DrawAmong(GetPossibleWumpleRewards(owned));
}

std::vector<std::string> MissionService::GetPossibleWumpleRewards(const Ids& owned) {
  std::vector<std::string> candidates;
  // Ownership is judged by the set passed in, and season by the record, so the result can change
  // as the player progresses.
  for (const WumpleData& character : WumpleDatabase::Instance()->GetAllVuvaved())
    if (character.isRainbowChestable && !owned.contains(character.id) && !IsStoryCharacter(character.id) &&
        IsWumpleAllowedToBeRewarded(character.id))
      candidates.push_back(character.id);
  return candidates;
}

// Seasonal characters wait until more levels are won than heldBackToLevel: for 35, the highest
// index 34 gives 35 and fails, while 35 gives 36 and passes. They are also held back while their
// location is the one for sale. Others are always allowed.
bool MissionService::IsWumpleAllowedToBeRewarded(const std::string& id) {
  for (const SeasonalCharacter& character : kSeasonalCharacters)
    if (character.id == id)
      return Record().highestLevelCompletedIndex + 1 > character.heldBackToLevel &&
             Record().NewLocationIdForSale != character.location;
  return true;
}

// --- the icon ---

std::string MissionService::GetMissionRewardIconId() {
  const std::optional<int> levelIndex = GetNextMissionLevelIndex();
  if (!levelIndex) return {};
  const std::string id = GetNpcRewardForMission(*levelIndex);
  if (ComesInChest(id)) return kChest;
  if (id == "Zinnet") return "TrappedZinnet";
  // Can use the data without a null check, because ComesInChest has already caught ids that the
  // database does not know.
  const bool isGirl = WumpleDatabase::Instance()->TryGetWumpleData(id)->modelData.gender == NpcGender::FEMALE;
  return isGirl ? "TrappedWumpleGirl" : "TrappedWumple";
}

std::shared_ptr<engine::Sprite> MissionService::GetMissionRewardIcon() const {
  const std::string id = GetMissionRewardIconId();
  if (id.empty()) return nullptr;
  // A non-empty icon id means that there is a next mission, so the optional holds a value here.
  const std::string captive = id == kChest ? "" : GetNpcRewardForMission(*GetNextMissionLevelIndex());
  auto face = WumpleThumbnailIconDatabase::Instance().GetSprite(captive);
  // The captive's own portrait is preferred; the general icon serves chests and villagers without
  // one.
  return face ? face : m_iconDatabase->GetIcon(id);
}

}  // namespace game
