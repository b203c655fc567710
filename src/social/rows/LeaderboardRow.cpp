/*
 * Writes score entries into labels, for a plain row and for a place on the podium. Both leave
 * their labels alone when there is no entry. The podium's Refresh is a task because the player's
 * own name may have to be fetched first.
 */
#include "social/rows/LeaderboardRow.h"

#include <charconv>

#include "events/boards/LeaderboardController.h"
#include "online/GameServices.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(LeaderboardRow);
ENGINE_COMPONENT(LeaderboardPodiumItem);

namespace {

// With no more digits than it takes.
std::string ScoreText(double score) {
  // Room for any finite double: the largest has 309 digits in fixed notation. A score of 1200
  // gives "1200", without a decimal point.
  char digits[400];
  return {digits, std::to_chars(digits, std::end(digits), score, std::chars_format::fixed).ptr};
}

engine::Task<std::string> OwnName() {
  const std::string name = online::GameServices::Instance().PlayerName();
  if (!name.empty() || !LeaderboardController::Instance()) co_return name;
  co_return (co_await LeaderboardController::Instance()->GetPlayerNameScore()).value_or("");
}

}  // namespace

void LeaderboardRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("rankText", rankText);
  f("nameText", nameText);
  f("scoreText", scoreText);
}

void LeaderboardRow::Refresh(const std::optional<online::ScoreEntry>& entry) {
  if (!entry) return;
  // Ranks arrive counted from 0, so 0 is shown as 1.
  SetLabel(rankText, std::to_string(entry->rank + 1));
  SetLabel(nameText, entry->playerName);
  SetLabel(scoreText, ScoreText(entry->score));
}

void LeaderboardPodiumItem::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("nameText", nameText);
  f("scoreText", scoreText);
}

engine::Task<> LeaderboardPodiumItem::Refresh(std::optional<online::ScoreEntry> entry) {
  if (!entry) co_return;
  // Cuts at the first '#': "Ann#12" becomes "Ann", and a name without one stays whole.
  std::string name = entry->playerName.substr(0, entry->playerName.find('#'));
  if (entry->playerId == online::GameServices::Instance().PlayerId()) name = co_await OwnName();
  SetLabel(nameText, name);
  SetLabel(scoreText, ScoreText(entry->score));
}

}  // namespace game
