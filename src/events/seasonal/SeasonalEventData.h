#pragma once

#include <string>
#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/data/DateTime.h"
#include "events/challenges/ChallengeLists.h"
#include "events/schedule/EventDates.h"

namespace game {

// A goal that ordinary levels count towards for a few days.
struct SeasonalEventData {
  std::string ID;
  std::string headerLocID;
  std::string objectiveIcon;
  std::string blurbID;  // Its {0} is the amount.
  EventMissionType missionType = EventMissionType::PopBubbles;
  int requiredLevel = 0;
  // Those that count; without any, all do.
  std::vector<std::string> superType;
  std::vector<shooter::BubbleColorMask> color;
  std::string startDateTime = kUnsetEventDate;
  std::string endDateTime = kUnsetEventDate;
  engine::DateTime parsedStartTime;
  engine::DateTime parsedEndTime;
  int amount = 0;
  int basePayToWinCost = 0;                  // Coins, without any progress.
  std::vector<std::string> filesToDownload;  // It doesn't start without them.
  std::string assetBundleName;

  // A text that is no date changes nothing.
  void ParseDates();
  // Neither end of the window belongs to it.
  bool RunsAt(engine::DateTime time) const { return parsedStartTime < time && time < parsedEndTime; }
  // Above 1 beyond the goal.
  float ShareOfGoal(int progress) const;
  std::string ToString() const;

  void Fields(engine::Fields& f);
};

}  // namespace game
