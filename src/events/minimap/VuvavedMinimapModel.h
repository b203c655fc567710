/*
 * Gives the map's code a plain interface to the player's saved minimap state and keeps the save
 * service behind it. Values are read and set one at a time, straight on the record, and a call of
 * Save() must follow a group of changes to have them written. The level and scene calls hand
 * control to the shooter's loading code.
 */
#pragma once

#include "engine/objects/Component.h"
#include "events/minimap/IMinimapModel.h"

namespace game {

// Forward declarations are enough here, since only the .cpp file looks inside these types.
class VuvavedSaveService;
struct VuvavedPlayerData;

// The map's view of the player's record. Without one, it answers defaults and logs what it can't set.
class VuvavedMinimapModel : public BaseMinimapModel {
 public:
  explicit VuvavedMinimapModel(VuvavedSaveService* saveService);

  // The answers are read from the record at each call; this class caches nothing.
  int HeartsRemaining() const override;
  int LevelNumberCompleted() const override;
  void SetLevelNumberCompleted(int levelNumber) override;
  std::string LastLevelOutcome() const override;
  void SetLastLevelOutcome(const std::string& outcome) override;
  engine::DateTimeOffset LastLevelOutcomeTime() const override;
  void SetLastLevelOutcomeTime(engine::DateTimeOffset time) override;
  bool RewardsGivenForActiveEvent() const override;
  void SetRewardsGivenForActiveEvent(bool areGiven) override;
  std::string ActiveEventId() const override;
  void SetActiveEventId(const std::string& id) override;
  bool FtuePopupShown() const override;
  void SetFtuePopupShown(bool isShown) override;
  bool RanOutOfTimePopupShown() const override;
  void SetRanOutOfTimePopupShown(bool isShown) override;
  bool HasVisitedMinimapScene() const override;
  void SetHasVisitedMinimapScene(bool hasVisited) override;
  engine::DateTimeOffset TimePlayerStartedEvent() const override;
  void SetTimePlayerStartedEvent(engine::DateTimeOffset time) override;
  // A copy, so changing it leaves the record alone. RecordEventIdAsComplete() is the way to add an
  // id.
  std::vector<std::string> CompletedEventIds() const override;
  int HighestMainGameLevelNumberCompleted() const override;
  std::string Cohort() const override;

  void RecordEventIdAsComplete(const std::string& currentEventId) override;
  void Save(bool shouldSync) override;
  void PlayLevel(const std::string& levelFilename, int levelNumber, const std::string& wumpleId) override;
  void LeaveMinimapScene() override;
  void EditorCheatResetCompletedEvents() override {}

 private:
  // Null without one; then the complaint, if there is any, is logged.
  VuvavedPlayerData* Record(const char* complaint = nullptr) const;

  engine::Ref<VuvavedSaveService> _mSaveService;
};

}  // namespace game
