#include "events/challenges/ActiveChallenge.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "foundation/services/ServerTime.h"

namespace game {

int ChallengeDeed::PointsIn(const ChallengeModeData& challenge) const {
  if (challenge.missionType != mission) return 0;
  const bool isPop = mission == EventMissionType::PopBubbles;
  if (isPop ? challenge.color.empty() : challenge.superType.empty()) return 1;
  const auto isMeant = [this](auto listed) { return IsColor(listed, color); };
  return static_cast<int>(isPop ? std::ranges::count_if(challenge.color, isMeant)
                                : std::ranges::count(challenge.superType, superType));
}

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
  const shooter::BubbleColorMask color = bubble.GetBubbleColorMask();
  if (HasColor(color) && dynamic_cast<const shooter::ColoredBubbleBase*>(&bubble))
    Count({.mission = EventMissionType::PopBubbles, .color = color});
}

template <class Definition>
void ActiveChallenge<Definition>::SuperActivated(const std::string& superType) {
  Count({.mission = EventMissionType::UseSuper, .superType = superType});
}

template <class Definition>
void ActiveChallenge<Definition>::WinLevel(const std::string& superType) {
  Count({.mission = EventMissionType::WinLevels, .superType = superType});
}

template <class Definition>
void ActiveChallenge<Definition>::Count(ChallengeDeed deed) {
  if (*challengeData) progress += deed.PointsIn(**challengeData);
  deeds.push_back(std::move(deed));
}

template <class Definition>
int ActiveChallenge<Definition>::PointsIn(const ChallengeModeData& other) const {
  int points = 0;
  for (const ChallengeDeed& deed : deeds) points += deed.PointsIn(other);
  return points;
}

template <class Definition>
std::string ActiveChallenge<Definition>::ToString() const {
  return "challengeId '" + challengeId + "', timeRemaining '" + (timeRemaining() ? TimeRemainingText() : "") +
         "', progress '" + std::to_string(progress) + "', playerRank '" + std::to_string(*playerRank) + "'";
}

template struct ActiveChallenge<ChallengeModeData>;
template struct ActiveChallenge<AreaChallengeModeData>;

}  // namespace game
