#include "playerdata/record/ChallengeFields.h"

#include <cstdlib>
#include <utility>

#include "foundation/services/ServerTime.h"
#include "playerdata/record/ChallengeIds.h"
#include "playerdata/record/PaidPrize.h"

namespace game {
namespace {

const engine::TimeSpan kRound = engine::TimeSpan::FromDays(7);

engine::DateTime DateOfEnd(std::string_view id) {
  return engine::DateTime::Parse(std::string(EndOf(id)) + "Z", engine::Zone::Utc)
      .value_or(engine::DateTime());
}

// One from a server whose clock ran ahead may be yet to begin.
bool HasBegun(std::string_view round) {
  const engine::DateTime end = DateOfEnd(round);
  return end && end - kRound <= ServerTime::BestGuess();
}

// Each round has the number after the last one's, so it follows from that of another. Less than 1 for one
// from before the server's first.
std::int64_t NumberOf(std::string_view round, const std::string& other) {
  const std::size_t mark = other.find(kRoundMark);
  const int number = mark == std::string::npos ? 0 : std::atoi(&other[mark + kRoundMark.size()]);
  return number + (DateOfEnd(round) - DateOfEnd(other)).Ticks() / kRound.Ticks();
}

}  // namespace

bool IsRoundSettled(const VuvavedPlayerData& record, std::string_view round) {
  const std::string id = std::string(round) + std::string(kRoundMark);
  return WasPaid(record, id) || WasMissed(record, id);
}

bool TakeOldestChallenge(VuvavedPlayerData& record, const ChallengeFields& fields) {
  std::string& id = record.*fields.id;
  const bool isFree = id.empty() || record.*fields.isCollected;
  std::pair<std::string, int> oldest;
  for (const auto& [round, points] : record.*fields.next) {
    const bool isFirst = oldest.first.empty() || EndOf(round) < EndOf(oldest.first);
    const bool isOnServer = HasBegun(round) && NumberOf(round, id) > 0;
    if (isFirst && isOnServer && !IsRoundSettled(record, round)) oldest = {round, points};
  }
  const auto& [round, points] = oldest;
  int& progress = record.*fields.progress;
  // Of the same week's, in two areas, the one with points.
  const bool isOlder = EndOf(round) < EndOf(id) || (EndOf(round) == EndOf(id) && progress == 0);
  if (round.empty() || !(isFree || isOlder)) return false;
  if (!isFree && progress > 0) (record.*fields.next)[std::string(WithoutRoundNumber(id))] = progress;
  (record.*fields.next).Erase(round);
  id = round + std::string(kRoundMark) + std::to_string(NumberOf(round, id));
  progress = points;
  record.*fields.isCollected = false;
  return true;
}

}  // namespace game
