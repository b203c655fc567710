#include "events/challenges/ActiveChallenge.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "foundation/services/ServerTime.h"

namespace game {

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
  if (!*challengeData || (*challengeData)->missionType != EventMissionType::PopBubbles || !HasColor(color) ||
      !dynamic_cast<const shooter::ColoredBubbleBase*>(&bubble))
    return;
  const auto& wanted = (*challengeData)->color;
  const auto isMeant = [color](auto listed) { return IsColor(listed, color); };
  progress += wanted.empty() ? 1 : static_cast<int>(std::ranges::count_if(wanted, isMeant));
}

template <class Definition>
void ActiveChallenge<Definition>::SuperActivated(const std::string& superType) {
  CountSuper(EventMissionType::UseSuper, superType);
}

template <class Definition>
void ActiveChallenge<Definition>::WinLevel(const std::string& superType) {
  CountSuper(EventMissionType::WinLevels, superType);
}

template <class Definition>
void ActiveChallenge<Definition>::CountSuper(EventMissionType goal, const std::string& super) {
  if (!*challengeData || (*challengeData)->missionType != goal) return;
  const std::vector<std::string>& wanted = (*challengeData)->superType;
  progress += wanted.empty() ? 1 : static_cast<int>(std::ranges::count(wanted, super));
}

template <class Definition>
std::string ActiveChallenge<Definition>::ToString() const {
  return "challengeId '" + challengeId + "', timeRemaining '" + (timeRemaining() ? TimeRemainingText() : "") +
         "', progress '" + std::to_string(progress) + "', playerRank '" + std::to_string(*playerRank) + "'";
}

template struct ActiveChallenge<ChallengeModeData>;
template struct ActiveChallenge<AreaChallengeModeData>;

}  // namespace game
