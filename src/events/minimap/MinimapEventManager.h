#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/tables/ContentTable.h"
#include "engine/objects/Component.h"
#include "events/minimap/MinimapEventDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

class DownloadManager;
class VuvavedSaveService;
struct VuvavedPlayerData;

// Runs the timed event maps: chooses the player's from the schedule, fetches its files, and keeps the way
// through it in the record. An event stays the player's until it is completed, also past its end, until he is
// told of that. Nothing here saves; the callers do.
class MinimapEventManager : public engine::Component, public Singleton<MinimapEventManager> {
 public:
  // Stays good when a newer table comes.
  using EventPtr = std::shared_ptr<const MinimapEventData>;

  static constexpr const char* LEVEL_OUTCOME_WIN_KEY = "WIN";
  static constexpr const char* LEVEL_OUTCOME_LOSE_KEY = "LOSE";
  static constexpr const char* kSceneName = "VuvavedMiniMap";

  MinimapEventManager();
  static void CreateInstance(VuvavedSaveService* saveService, DownloadManager* downloadManager);
  void Init(VuvavedSaveService* saveService, DownloadManager* downloadManager);

  // With the table, the server's time and the constants. Until then there is no event.
  bool isInitialized() const;
  bool minimapDataLoaded() const { return static_cast<bool>(m_minimapEventDatabase); }

  // --- which event ---

  // Takes part in one that is open or announced, unless the player has one.
  static void Join();
  // The player's; null for none.
  EventPtr GetActiveOrUpcomingEvent();
  // The same, and null without the manager too.
  static EventPtr ShownEvent() { return Instance() ? Instance()->GetActiveOrUpcomingEvent() : nullptr; }
  // The same, unless it has run out of time.
  static EventPtr EventInTime();
  // Of the player's cohort, in the table's order.
  std::vector<EventPtr> GetAllMinimapEvents() const;
  // The first that is running or coming soon, unplayed and for the player's level. Chooses nothing.
  EventPtr FindCurrentAndLevelRequirementMetEvents() const;
  const MinimapEventData* FindCurrentEvent(const MinimapEventDatabase::Events& events) const;
  bool LevelRequirementMet(const MinimapEventData& event) const;
  bool DownloadRequirementMet(const MinimapEventData& event) const;
  // Those that aren't downloaded, built-in levels too.
  std::vector<std::string> GetMissingFiles(const MinimapEventData& event) const;

  // --- about the player's event; false or nothing without one ---

  bool isActive();
  bool isComingSoon();
  bool IsActiveEventRoguelike();
  bool MustShowReward();
  // All its levels are won, and its prize is still to be given.
  bool ShouldRewardUserForTheCurrentEvent();
  // Its time is up with levels left to win, and the player is to hear of it. One that is won has its prize
  // coming, however late.
  static bool HasRunOutOfTime();
  // Ends one that has run out of time.
  void GiveUp();
  std::optional<MinimapRewardCheckpointData> GetRewardCheckpointByLevelNumber(int levelNumber);

  // The first of its pool that the player lacks; empty when he has them all.
  std::string GetMissingPrize(const MinimapEventData& event) const;
  // That, else a random character; empty for none.
  std::string GetNpcReward(const MinimapEventData& event) const;
  // What stands in the village.
  std::vector<std::string> GetOwnedNpcs() const;

  // --- the record ---

  // The number of the last level won.
  int GetCurrentEventProgress() const;
  void RecordLevelWin(int levelNumber);
  void RecordLevelLoss();
  void TakeBackLevelLoss();
  // Forgets how the last level ended.
  void ResetLevelWinStatus();
  void ResetMinimapLevelProgress();
  bool IsFtuePopupShown() const;
  void SetFtuePopupShownToUserToTrue();
  bool IsTimeRunningOutPopupShown() const;
  void SetTimeRunningOutPopupShownToTrue();
  // Since the player first opened the map.
  engine::TimeSpan GetTimeSpent() const;
  // Ends the player's event for good.
  void CompleteCurrentEvent();
  // Leaves it so that it can be chosen again.
  void ClearActiveMinimapEvent();

  // --- art ---

  // The loading screen runs this before each scene while the event is active.
  engine::Routine LoadAtlasesBeforeMinimapEvent(std::string sceneName);
  // Enters the downloaded pair of files in the sprite library, as atlasName + ".png".
  engine::Routine DownloadAtlas(std::string atlasName);

  std::string cohort;
  ContentTable<MinimapEventDatabase> m_minimapEventDatabase;

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnPause(bool isPaused) override;

 private:
  VuvavedPlayerData& Record() const;
  EventPtr Shared(const MinimapEventData* event) const;
  bool IsDownloaded(const std::string& fileName) const;
  void SetOutcome(const char* outcome);
  void OnGameConstantsLoaded();
  void RequestDownloadOfRequiredFiles();

  engine::Ref<VuvavedSaveService> m_saveService;
  engine::Ref<DownloadManager> m_downloadManager;
};

}  // namespace game
