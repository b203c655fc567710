/*
 * Scores bubbles and supers against the wanted ones, names the fields of the list entries, and
 * finds the kind of Brunko's challenge for a date. The scores and the kind depend on the arguments
 * alone. The kind rests on CountTuesdays, which moves on at the weekly change.
 */
#include "events/challenges/ChallengeLists.h"

#include <algorithm>
#include <array>

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

namespace game {

ENGINE_DATA_ASSET(AreaChallengeListWrapper);
ENGINE_DATA_ASSET(BrunkoChallengeListWrapper);

int PointsFor(const shooter::IBubble& bubble, const std::vector<shooter::BubbleColorMask>& wanted) {
  const shooter::BubbleColorMask color = bubble.GetBubbleColorMask();
  if (!HasColor(color) || !dynamic_cast<const shooter::ColoredBubbleBase*>(&bubble)) return 0;
  // Matches are counted, not just found, so a colour listed twice brings 2 points.
  const auto isMeant = [color](auto listed) { return IsColor(listed, color); };
  return wanted.empty() ? 1 : static_cast<int>(std::ranges::count_if(wanted, isMeant));
}

int PointsFor(const std::string& super, const std::vector<std::string>& wanted) {
  return wanted.empty() ? 1 : static_cast<int>(std::ranges::count(wanted, super));
}

void BrunkoChallengeData::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("challengeId", challengeId);
  f("minVersion", minVersion);
  f("missionType", missionType);
  f("blurbId", blurbId);
  f("color", color);
}

void AreaChallengeData::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("zone", zone);
  f("minLevel", minLevel);
  f("maxLevel", maxLevel);
  f("minVersion", minVersion);
  f("missionType", missionType);
  f("rewardPool", rewardPool);
  f("blurbId", blurbId);
}

std::string BrunkoChallengeListWrapper::GetBrunkoChallengeByDate(engine::DateTime date) {
  static constexpr std::array kKinds = {"GreenBubbles", "PurpleBubbles", "YellowBubbles", "BlueBubbles",
                                        "RedBubbles",   "OrangeBubbles", "Super",         "PopAllBubbles"};
  // Tuesday 2 March 2027 at 23:00 gives (1 + 3 - 1) % 8 = 3, BlueBubbles; an hour earlier it is
  // still 2, YellowBubbles.
  return std::string("BrunkosChallenge_") + kKinds[(CountTuesdays(date) + date.Month() - 1) % kKinds.size()];
}

int BrunkoChallengeListWrapper::CountTuesdays(engine::DateTime date) {
  constexpr int kTuesday = 2;
  constexpr engine::TimeSpan kChange(22 * engine::TimeSpan::kHour + 15 * engine::TimeSpan::kMinute);
  // Adding 7 keeps the remainder from going negative: Monday gives (1 - 2 + 7) % 7 = 6.
  const int daysSince = (date.Weekday() - kTuesday + 7) % 7;
  const bool isStillToCome = daysSince == 0 && date.TimeOfDay() < kChange;
  const int lastTuesday = date.Day() - (isStillToCome ? 7 : daysSince);
  // Before the month's first change lastTuesday lies between -6 and 0, which gives 0. The 2nd
  // gives 8 / 7 = 1, the 9th 15 / 7 = 2.
  return (lastTuesday + 6) / 7;
}

}  // namespace game
