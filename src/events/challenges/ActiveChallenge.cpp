/*
 * Holds what the challenge kinds share: replacing the current definition, telling the time left
 * and counting progress from play. Each play event adds points only if Counts accepts its mission
 * type.
 */
#include "events/challenges/ActiveChallenge.h"

#include "engine/data/Format.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"

namespace game {

template <class Definition>
void ActiveChallenge<Definition>::SetCurrent(Definition challenge) {
  // Compared before the assignment, which moves the new definition in; afterwards the ids would
  // always match. Fresh data for the same id is taken over without raising ChangedEvent.
  const bool isAnother = !*challengeData || (*challengeData)->ID != challenge.ID;
  *challengeData = std::move(challenge);
  if (isAnother) ChangedEvent();
}

template <class Definition>
std::optional<engine::TimeSpan> ActiveChallenge<Definition>::timeRemaining() {
  return *challengeData ? TimeUntil((*challengeData)->parsedEndTime) : std::nullopt;
}

template <class Definition>
std::optional<engine::DateTime> ActiveChallenge<Definition>::endTime() {
  // Has an end only while timeRemaining has a value, so the two agree.
  if (!timeRemaining()) return std::nullopt;
  return (*challengeData)->parsedEndTime;
}

template <class Definition>
std::string ActiveChallenge<Definition>::TimeRemainingText() {
  const engine::TimeSpan left = timeRemaining().value_or(engine::TimeSpan());
  // Days and hours are used only when both are at least 1: 2 days and 5 hours give 2 and 05 with
  // their abbreviations. With 20 hours left, or 3 days and 20 minutes, the clock form is used.
  if (left.Days() < 1 || left.Hours() < 1) return ToClockString(left);
  return engine::Format("{0}{1} {2:00}{3}", left.Days(), Localization::GetText("DaysAbbreviation"),
                        left.Hours(), Localization::GetText("HoursAbbreviation"));
}

template <class Definition>
void ActiveChallenge<Definition>::BubblePopped(const shooter::IBubble& bubble) {
  // The definition is dereferenced only after Counts has agreed; keep that order here and in the
  // two methods below.
  if (Counts(EventMissionType::PopBubbles)) progress += PointsFor(bubble, (*challengeData)->color);
}

template <class Definition>
void ActiveChallenge<Definition>::SuperActivated(const std::string& superType) {
  if (Counts(EventMissionType::UseSuper)) progress += PointsFor(superType, (*challengeData)->superType);
}

template <class Definition>
void ActiveChallenge<Definition>::WinLevel(const std::string& superType) {
  if (Counts(EventMissionType::WinLevels)) progress += PointsFor(superType, (*challengeData)->superType);
}

template <class Definition>
std::string ActiveChallenge<Definition>::ToString() const {
  // Asks timeRemaining first, so that no time left prints as an empty text and not as a clock at
  // zero.
  return "challengeId '" + challengeId + "', timeRemaining '" + (timeRemaining() ? TimeRemainingText() : "") +
         "', progress '" + std::to_string(progress) + "', playerRank '" + std::to_string(*playerRank) + "'";
}

// The member templates are defined in this source file, so each definition type has to be
// instantiated here; using another one elsewhere would fail to link.
template struct ActiveChallenge<ChallengeModeData>;
template struct ActiveChallenge<AreaChallengeModeData>;

}  // namespace game
