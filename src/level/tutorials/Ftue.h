#pragma once

#include <string>
#include <vector>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/base/Enum.h"

namespace engine {
class Fields;
}

namespace game {

// One step of a tutorial inside a level, as Data/Resources/FtueData.json has it.
struct Ftue {
  enum class OpenCondition {
    START,     // Over the popup before the level.
    TURN,      // The parameter is its number, from 1.
    FOLLOWUP,  // When the step closes that the parameter names.
    SUPER_FULL,
    FREEZE,       // A boss was hit, or strikes back.
    LOW_BUBBLES,  // The parameter is the number of shots left.
    SECOND_CHANCE,
    SUPER_ACTIVATED,
    MORE_BUBBLES_INGAME_SHOWN,
    HIGHEST_ROW_DESTROYED,  // The parameter is the row. In whatever level that happens first.
  };
  enum class CloseCondition {
    ACTION,
    FIRST_ACTION,
    SUPERFILLTOGGLE,
    STARSHOWERTOGGLE,
    MOREBUBBLESTOGGLE,
    TAP,
    TIMEOUT,
    TURN_END,
    TAP_SUPER,
    SUPER_FULL,
    HIGHEST_ROW_DESTROYED,
  };
  // A place in the popup, and what goes there.
  struct FtueTuple {
    std::string target = "missing";
    std::string data = "missing";

    void Fields(engine::Fields& f);
  };
  static constexpr int kEveryLevel = -1;

  std::string name;
  bool checkIfDisabled = false;
  int stepNumber = -1;  // For the analytics.
  std::string prefabName = "FtueOnePanelPopup";
  std::vector<FtueTuple> textKeys;    // Text ids.
  std::vector<FtueTuple> placements;  // Templates, such as the hand.
  std::vector<FtueTuple> images;
  bool showScrim = false;
  int levelNumber = 0;
  std::string ftueDescriptionForAnalytics;
  int maxLevelToShow = 0;  // From this level on, each showing counts as a first one.
  bool shown = false;      // Since the game was started.
  int shownCount = 0;
  OpenCondition openCondition = OpenCondition::TURN;
  std::string openConditionParam;
  std::vector<CloseCondition> closeConditions{CloseCondition::TAP, CloseCondition::TIMEOUT};
  std::vector<shooter::InputLocker::Inputs> allowedInputs;
  std::string addBooster;                // Topped up to 2.
  std::vector<std::string> addBoosters;  // Each topped up to amountOfBoostersToAdd, where 0 means 2.
  int amountOfBoostersToAdd = 1;
  bool saveCompleteImmediately = false;  // And not only when the level is won.
  std::vector<std::string> ftueCohort{"CONTROL"};
  int obstacleId = 0;  // A kind of bubble: the step opens at a turn's start, if the level has one.

  bool ClosesOn(CloseCondition condition) const;
  bool IsFor(const std::string& cohort) const;
  int AllowedInputs() const;

  void Fields(engine::Fields& f);
};

}  // namespace game
