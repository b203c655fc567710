/*
 * Stands between the event map's screen and the player's stored state: the screen reads and sets
 * its progress through this interface, asks for saves, and leaves by it for a level or the
 * village. All of it is pure virtual, so an implementation has to supply every method.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/data/DateTime.h"

namespace game {

// All that the map's screen knows of the player, and the ways out of it.
class IMinimapModel {
 public:
  // Lets an implementation be deleted through a pointer to the interface.
  virtual ~IMinimapModel() = default;

  virtual int HeartsRemaining() const = 0;
  virtual int LevelNumberCompleted() const = 0;
  virtual void SetLevelNumberCompleted(int levelNumber) = 0;
  virtual std::string LastLevelOutcome() const = 0;
  virtual void SetLastLevelOutcome(const std::string& outcome) = 0;
  virtual engine::DateTimeOffset LastLevelOutcomeTime() const = 0;
  virtual void SetLastLevelOutcomeTime(engine::DateTimeOffset time) = 0;
  virtual bool RewardsGivenForActiveEvent() const = 0;
  virtual void SetRewardsGivenForActiveEvent(bool areGiven) = 0;
  virtual std::string ActiveEventId() const = 0;
  virtual void SetActiveEventId(const std::string& id) = 0;
  virtual bool FtuePopupShown() const = 0;
  virtual void SetFtuePopupShown(bool isShown) = 0;
  virtual bool RanOutOfTimePopupShown() const = 0;
  virtual void SetRanOutOfTimePopupShown(bool isShown) = 0;
  virtual bool HasVisitedMinimapScene() const = 0;
  virtual void SetHasVisitedMinimapScene(bool hasVisited) = 0;
  virtual engine::DateTimeOffset TimePlayerStartedEvent() const = 0;
  virtual void SetTimePlayerStartedEvent(engine::DateTimeOffset time) = 0;
  // The list comes by value, so changing it doesn't touch the model; RecordEventIdAsComplete() is
  // the way to add an id.
  virtual std::vector<std::string> CompletedEventIds() const = 0;
  // Has no setter, unlike LevelNumberCompleted(), so the screen can only read it.
  virtual int HighestMainGameLevelNumberCompleted() const = 0;
  virtual std::string Cohort() const = 0;

  // Saves.
  virtual void RecordEventIdAsComplete(const std::string& currentEventId) = 0;
  virtual void Save(bool shouldSync) = 0;
  // Does nothing for a level that the device lacks. Levels are numbered from 1.
  virtual void PlayLevel(const std::string& levelFilename, int levelNumber, const std::string& wumpleId) = 0;
  // For the village.
  virtual void LeaveMinimapScene() = 0;
};

// Keeps the reset out of reach of code that holds a plain IMinimapModel.
class BaseMinimapModel : public IMinimapModel {
 public:
  virtual void EditorCheatResetCompletedEvents() = 0;
};

}  // namespace game
