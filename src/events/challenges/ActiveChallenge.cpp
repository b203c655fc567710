#include "events/challenges/ActiveChallenge.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "foundation/services/ServerTime.h"

namespace game {
namespace {

int PointsForSuper(const ChallengeModeData& challenge, EventMissionType mission,
                   const std::string& superType) {
  if (challenge.missionType != mission) return 0;
  return challenge.superType.empty() ? 1
                                     : static_cast<int>(std::ranges::count(challenge.superType, superType));
}

int PointsForBubble(const ChallengeModeData& challenge, const shooter::IBubble& bubble) {
  const shooter::BubbleColorMask color = bubble.GetBubbleColorMask();
  if (challenge.missionType != EventMissionType::PopBubbles || !HasColor(color)) return 0;
  if (!dynamic_cast<const shooter::ColoredBubbleBase*>(&bubble)) return 0;
  if (challenge.color.empty()) return 1;
  return static_cast<int>(
      std::ranges::count_if(challenge.color, [color](auto listed) { return IsColor(listed, color); }));
}

}  // namespace

std::optional<engine::TimeSpan> TimeUntilEnd(const ChallengeModeData& challenge) {
  if (!ServerTime::isServerTimeFetched()) return std::nullopt;
  return challenge.parsedEndTime - ServerTime::GetCurrentServerDateTime();
}

template <class Definition>
void ActiveChallenge<Definition>::SetCurrent(Definition challenge) {
  const bool isAnother = !*challengeData || (*challengeData)->ID != challenge.ID;
  *challengeData = std::move(challenge);
  if (isAnother) ChangedEvent();
}

template <class Definition>
std::optional<engine::TimeSpan> ActiveChallenge<Definition>::timeRemaining() {
  return *challengeData ? TimeUntilEnd(**challengeData) : std::nullopt;
}

template <class Definition>
std::optional<engine::DateTime> ActiveChallenge<Definition>::endTime() {
  if (!timeRemaining()) return std::nullopt;
  return (*challengeData)->parsedEndTime;
}

template <class Definition>
void ActiveChallenge<Definition>::BubblePopped(const shooter::IBubble& bubble) {
  if (*challengeData) progress += PointsForBubble(**challengeData, bubble);
}

template <class Definition>
void ActiveChallenge<Definition>::SuperActivated(const std::string& superType) {
  if (*challengeData) progress += PointsForSuper(**challengeData, EventMissionType::UseSuper, superType);
}

template <class Definition>
void ActiveChallenge<Definition>::WinLevel(const std::string& superType) {
  if (*challengeData) progress += PointsForSuper(**challengeData, EventMissionType::WinLevels, superType);
}

template <class Definition>
std::string ActiveChallenge<Definition>::ToString() const {
  return "challengeId '" + challengeId + "', timeRemaining '" + (timeRemaining() ? TimeRemainingText() : "") +
         "', progress '" + std::to_string(progress) + "', playerRank '" + std::to_string(*playerRank) + "'";
}

template struct ActiveChallenge<ChallengeModeData>;
template struct ActiveChallenge<AreaChallengeModeData>;

}  // namespace game
