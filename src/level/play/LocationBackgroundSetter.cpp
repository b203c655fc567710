/*
 * Finds a background id for each loaded level, loads its sprite and shows either that or the
 * living backdrop. LevelDataLoaded runs on the initializer's event: it keeps the last id for the
 * same level or else asks Choose, and GetTexture turns the id into a sprite. An id without a
 * sprite is replaced by the castle for bosses and the valley for others. The last level and id are
 * kept outside the component, so a new component can still find them.
 */
#include "level/play/LocationBackgroundSetter.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "content/bundles/AssetBundleManager.h"
#include "content/constants/GameConstants.h"
#include "engine/base/PerRun.h"
#include "engine/data/Random.h"
#include "engine/objects/GameObject.h"
#include "engine/render/SpriteRenderer.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/bosses/Boss.h"

namespace game {

ENGINE_COMPONENT(LocationBackgroundSetter);
ENGINE_DATA_ASSET(LevelBackgroundDatabase);

namespace {

constexpr const char* kBundle = "bgtextures-v2";
constexpr const char* kValley = "villageLocation";
constexpr const char* kCastle = "Morvath's Castle";
constexpr const char* kLair = "Prowlix's Lair";

// What makes a level the same as the one before, whose picture it keeps.
struct Played {
  int levelIndex;
  bool isEventLevel, isEndless, isBossLevel;

  bool operator==(const Played&) const = default;
};
// Empty until a level has been handled, and an empty optional equals no level, so the first one
// goes through Choose.
engine::PerRun<std::optional<Played>> s_lastPlayed;
engine::PerRun<std::string> s_lastPlayedBackgroundId;

// Other event types, and no event at all, give an empty id.
std::string PictureOfEvent() {
  MinimapEventManager* events = MinimapEventManager::Instance();
  const auto event = events ? events->GetActiveOrUpcomingEvent() : nullptr;
  if (event && event->type == MinimapEventType::Halloween) return "Halloween";
  return event && event->type == MinimapEventType::Long ? "WumpleberriesHills" : "";
}

}  // namespace

void LevelBackgroundData::Fields(engine::Fields& f) {
  f("id", id);
  f("locationRequirement", locationRequirement);
  f("resourcePath", resourcePath);
  f("assetBundlePath", assetBundlePath);
}

LevelBackgroundData LevelBackgroundDatabase::GetData(const std::string& id) const {
  LevelBackgroundData data;
  TryGetData(id, data);
  return data;
}

bool LevelBackgroundDatabase::TryGetData(const std::string& id, LevelBackgroundData& data) const {
  const auto found = std::ranges::find(m_dataList, id, &LevelBackgroundData::id);
  if (found != m_dataList.end()) data = *found;
  return found != m_dataList.end();
}

bool LevelBackgroundDatabase::HasData(const std::string& id) const {
  return std::ranges::count(m_dataList, id, &LevelBackgroundData::id) > 0;
}

void LocationBackgroundSetter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_backgroundQuad", m_backgroundQuad);
  f("m_livingBackdrop", m_livingBackdrop);
  f("m_gameInitializer", m_gameInitializer);
  f("m_levelBackgroundDatabase", m_levelBackgroundDatabase);
  f("m_collectionLocationDatabase", m_collectionLocationDatabase);
}

void LocationBackgroundSetter::OnEnable() {
  if (m_gameInitializer)
    m_gameInitializer->LevelDataLoaded.Add(this, &LocationBackgroundSetter::LevelDataLoaded);
}

void LocationBackgroundSetter::OnDisable() {
  if (m_gameInitializer)
    m_gameInitializer->LevelDataLoaded.Remove(this, &LocationBackgroundSetter::LevelDataLoaded);
}

void LocationBackgroundSetter::LevelDataLoaded(int levelIndex, const FlatLevelData* level) {
  if (!level) return;
  using Initializer = shooter::BaseGameInitializer;
  const Played played{levelIndex, Initializer::isMinimapGame(), Initializer::isInfinityGame(),
                      FlatLevelData::GetIsBossLevel(level)};
  // Playing the same level again must not draw another random picture. The mode flags count too,
  // since the same index may mean a map level, an event level or an endless one.
  shownId_ =
      played == *s_lastPlayed ? *s_lastPlayedBackgroundId : Choose(levelIndex, *level, played.isEventLevel);
  auto picture = GetTexture(shownId_);
  // The fallback's id goes into shownId_ as well, so the record below and the valley test go by
  // the final choice.
  if (!picture) picture = GetTexture(shownId_ = played.isBossLevel ? kCastle : kValley);
  *s_lastPlayed = played;
  *s_lastPlayedBackgroundId = shownId_;
  // This holds for the valley too: without a loadable sprite for it, neither the quad nor the
  // backdrop is touched.
  if (!picture) return LogIt::Error(this, "Failed to load level background.");
  m_backgroundQuad->sprite = picture;
  m_backgroundQuad->SetEnabled(shownId_ != kValley);
  m_livingBackdrop->SetActive(shownId_ == kValley);
}

std::string LocationBackgroundSetter::Choose(int levelIndex, const FlatLevelData& level,
                                             bool isEventLevel) const {
  // Tested first, so a boss on an event level still has its own home behind it.
  if (GameMode mode{}; engine::ParseEnum(level.gameMode, mode) && IsBossGameMode(mode)) {
    const bool hasCaptive = LevelMetaDatabase::IsMissionLevel(levelIndex);
    return BossOf(mode, hasCaptive) == Boss::Morvath ? kCastle : kLair;
  }
  // Returns even without a picture for the event, so Choose does not go on to a random one; the
  // fallback in LevelDataLoaded decides then.
  if (isEventLevel) return PictureOfEvent();
  if (GameConstants::ConstantsLoaded() &&
      GameConstants::GetInt(GameConstantsKeys::RandomInGameBackground) == 1)
    return ChooseAtRandom();
  const std::string location = m_collectionLocationDatabase->GetLocationAtLevelIndex(levelIndex).Id;
  if (m_levelBackgroundDatabase->HasData(location)) return location;
  LogIt::Warn("Unable to get background for location: " + location);
  LogIt::Warn("Unable to get background for levelIndex = " + std::to_string(levelIndex) +
              ". Getting a random one...");
  return ChooseAtRandom();
}

// Of the locations that the player has left behind.
std::string LocationBackgroundSetter::ChooseAtRandom() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  const auto& unlocked = record->UnlockedCollectionLocations;
  std::vector<std::string> pool;
  std::optional<CollectionLocationData> newest;
  std::string newestPicture;
  for (const LevelBackgroundData& picture : m_levelBackgroundDatabase->GetAllData()) {
    if (std::ranges::count(unlocked, picture.locationRequirement) == 0) continue;
    // Boss homes stay out of the pool, yet their location still takes part in the search for the
    // newest below.
    if (picture.id != kCastle && picture.id != kLair) pool.push_back(picture.id);
    const auto location = m_collectionLocationDatabase->GetLocationData(picture.locationRequirement);
    // Keeps the greatest location by its own order; of two equal ones the first stays.
    if (!location || (newest && !(*newest < *location))) continue;
    newest = location;
    newestPicture = picture.id;
  }
  // The newest location is not left behind yet, so its picture is taken out. With A, B and C
  // unlocked and C the newest, the draw is between A and B.
  std::erase(pool, newestPicture);
  if (!pool.empty()) return pool[engine::Random::Shared().Int(0, static_cast<int>(pool.size()))];
  // Happens, for one, with a single unlocked location, whose picture is also the newest and has
  // just been taken out.
  LogIt::Error(this, "Random pool is empty.");
  return {};
}

std::shared_ptr<engine::Sprite> LocationBackgroundSetter::GetTexture(const std::string& id) const {
  LevelBackgroundData data;
  if (!m_levelBackgroundDatabase->TryGetData(id, data)) return nullptr;
  // The bundle is asked for only when the picture has a path in it. If the bundle or the asset is
  // not there, the built-in path gets its turn.
  const auto bundle = data.assetBundlePath.empty() ? nullptr : AssetBundleManager::LoadDownloaded(kBundle);
  if (auto picture = bundle ? bundle->LoadAsset<engine::Sprite>(data.assetBundlePath) : nullptr)
    return picture;
  return data.resourcePath.empty() ? nullptr : engine::Load<engine::Sprite>(data.resourcePath);
}

}  // namespace game
