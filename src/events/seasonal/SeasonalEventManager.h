#pragma once

#include <optional>
#include <string>

#include "content/tables/ContentTable.h"
#include "engine/objects/Component.h"
#include "events/seasonal/ActiveSeasonalEvent.h"
#include "events/seasonal/SeasonalEventDatabase.h"
#include "foundation/services/Singleton.h"

namespace game {

struct RewardData;

// Keeps the table of seasonal events, starts one for the player, and answers all questions about it. The
// player's event stands in their record until its reward is paid, or until he is told that its time has run
// out. None ever returns. Without a manager or a record every answer is "none".
class SeasonalEventManager : public engine::Component, public Singleton<SeasonalEventManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);
  static std::string currentCohort();

  // --- the table ---

  // Null for one that the table lacks.
  std::shared_ptr<const SeasonalEventData> GetSeasonalEventData(
      const std::string& seasonalId, const std::string& cohort = currentCohort()) const;
  // The running one, or else the first that begins within so many days. One without an id for none.
  static SeasonalEventData GetNextSeasonalEventInDays(int days);
  // The same, but never the running one.
  static SeasonalEventData GetComingSeasonalEventInDays(int days);
  // Whether it runs, and the player has come far enough for it. Null stands for the current one.
  static bool IsSeasonalEventInProgress(const SeasonalEventData* data);

  // --- the player's event ---

  // Starts an event when the player has none.
  static void Init();
  // Also makes its definition the current one.
  static std::optional<ActiveSeasonalEvent> GetCurrentSeasonalEventState();
  // Whether there is a current definition, and whether it runs. Either may hold after the reward.
  static bool HasCurrentEvent() { return ActiveSeasonalEvent::Definition() != nullptr; }
  static bool seasonalEventInProgress();
  static bool HasCompletedSeasonalEvent();
  // Its time has run out short of the goal, and the player is to hear of it.
  static bool HasMissedGoal();
  // Ends such a one.
  static void GiveUp();
  // The player's event, unless it was missed.
  static std::optional<ActiveSeasonalEvent> GoalInTime();
  static bool ShouldRewardPlayerIfSeasonalEventComplete() { return HasCompletedSeasonalEvent(); }
  // Whether it is new to the player, reached or over.
  static bool HasUpdates();
  // Writes such a copy back into the record, and saves. One of another event begins that.
  static void SetNewSeasonalEventData(const ActiveSeasonalEvent& active, bool shouldSync);
  static void ResetSeasonalEventData();

  // The share of the goal that a meter showed last.
  static float GetUserViewedProgress();
  static void UpdateUserViewedProgress();

  // Each call draws anew.
  static RewardData GetReward();
  // Grants it and ends the event; the caller saves. Nothing unless the goal is reached.
  static void CollectReward(const RewardData& reward);

  ContentTable<SeasonalEventDatabase> m_seasonalEventDatabase{
      {.fileName = SeasonalEventDatabase::DEFAULT_JSON_FILENAME,
       .builtIn = SeasonalEventDatabase::DEFAULT_JSON_FILENAME},
      SeasonalEventDatabase::Parse};

 private:
  // Null unless there is a manager, with a table and a record.
  static SeasonalEventManager* Ready();
  // The player's cohort is known, too.
  static bool CanOffer();

  // Keeps the table alive that the row stands in.
  std::shared_ptr<const SeasonalEventData> Hold(const SeasonalEventData* row) const;
  std::shared_ptr<const SeasonalEventData> FindInAnyCohort(const std::string& seasonalId) const;
  void StartFirstOpenEvent();
  void StartEvent(const SeasonalEventData& event);
  bool HasFiles(const SeasonalEventData& event) const;
  void RequestMissingFiles();

  engine::Ref<DownloadManager> downloads_;
};

}  // namespace game
