/*
 * Ties the tutorial step's enums and fields to the names they have in the data, and answers three
 * questions about a step: what closes it, which cohorts see it and which inputs it leaves open.
 * The step itself holds only data and some counters, while FtueManager decides when it is due.
 */
#include "level/tutorials/Ftue.h"

#include <algorithm>

#include "engine/base/Fields.h"

namespace shooter {

using Inputs = InputLocker::Inputs;
ENGINE_ENUM(Inputs, NONE, BOOST, PAUSE, SHOOT, SUPER, SWAP, PLAY_LEVEL, OTHER, RAINBOWINGAME,
            HORIZONTALZAPINGAME, VERTICALZAPINGAME, COLORCLEARINGAME, STARSHOWERPREGAME, SUPERFILLPREGAME,
            MOREBUBBLESPREGAME, DECORATIONPURCHASE)

}  // namespace shooter

namespace game {

using OpenCondition = Ftue::OpenCondition;
using CloseCondition = Ftue::CloseCondition;
ENGINE_ENUM(OpenCondition, START, TURN, FOLLOWUP, SUPER_FULL, FREEZE, LOW_BUBBLES, SECOND_CHANCE,
            SUPER_ACTIVATED, MORE_BUBBLES_INGAME_SHOWN, HIGHEST_ROW_DESTROYED)
ENGINE_ENUM(CloseCondition, ACTION, FIRST_ACTION, SUPERFILLTOGGLE, STARSHOWERTOGGLE, MOREBUBBLESTOGGLE, TAP,
            TIMEOUT, TURN_END, TAP_SUPER, SUPER_FULL, HIGHEST_ROW_DESTROYED)

void Ftue::FtueTuple::Fields(engine::Fields& f) {
  f("target", target);
  f("data", data);
}

// These names are the keys of the step data, so renaming one here means renaming it in the data as
// well.
void Ftue::Fields(engine::Fields& f) {
  f("name", name);
  f("checkIfDisabled", checkIfDisabled);
  f("stepNumber", stepNumber);
  f("prefabName", prefabName);
  f("textKeys", textKeys);
  f("placements", placements);
  f("images", images);
  f("showScrim", showScrim);
  f("levelNumber", levelNumber);
  f("ftueDescriptionForAnalytics", ftueDescriptionForAnalytics);
  f("maxLevelToShow", maxLevelToShow);
  f("shown", shown);
  f("shownCount", shownCount);
  f("openCondition", openCondition);
  f("openConditionParam", openConditionParam);
  f("closeConditions", closeConditions);
  f("allowedInputs", allowedInputs);
  f("addBooster", addBooster);
  f("addBoosters", addBoosters);
  f("amountOfBoostersToAdd", amountOfBoostersToAdd);
  f("saveCompleteImmediately", saveCompleteImmediately);
  f("ftueCohort", ftueCohort);
  f("obstacleId", obstacleId);
}

bool Ftue::ClosesOn(CloseCondition condition) const {
  return std::ranges::count(closeConditions, condition) > 0;
}

// "ALL" matches whatever cohort is asked for, even the empty one. A step with an empty list is for
// nobody.
bool Ftue::IsFor(const std::string& cohort) const {
  return std::ranges::any_of(ftueCohort,
                             [&](const std::string& own) { return own == cohort || own == "ALL"; });
}

// Joins the inputs into one bit mask: values 4 and 8 would give 12. An empty list gives 0.
int Ftue::AllowedInputs() const {
  int all = 0;
  for (int input : allowedInputs) all |= input;
  return all;
}

}  // namespace game
