/*
 * Makes challenge records from the built-in lists, works out the crowns a final rank earns and
 * names the fields for reading and writing. Describe fills in what both kinds share from the list
 * entry and the board's round; each Parse method then adds what only its own kind has.
 */
#include "events/challenges/ChallengeModeData.h"

namespace game {
namespace {

constexpr int kRanksWithACrown = 100;

void Describe(ChallengeModeData& challenge, const IChallenge& entry, const ChallengeRound& round) {
  // Reset time and version are part of the id, so the same entry gets a new id when its turn comes
  // round again.
  challenge.ID = entry.GetChallengeZone() + "_" + round.nextReset.Format(engine::kRoundTripPattern) + "_V" +
                 round.version;
  // The texts would otherwise keep their kUnsetEventDate default; the end is taken from the board
  // below, with nothing to parse.
  challenge.startDateTime.clear();
  challenge.endDateTime.clear();
  challenge.parsedEndTime = round.nextReset;
  challenge.blurbId = entry.GetChallengeBlurbId();
  challenge.numberOfPlayersToGetCrown = 0;
  challenge.missionType = entry.GetChallengeMissionType();
  challenge.MinVersion = entry.GetChallengeMinVersion();
}

}  // namespace

void RewardDataForCrowns::Fields(engine::Fields& f) {
  f("from", from);
  f("to", to);
  f("amount", amount);
}

ChallengeModeData ChallengeModeData::ParseChallengeData(const BrunkoChallengeData& entry,
                                                        const ChallengeRound& round) {
  ChallengeModeData challenge;
  Describe(challenge, entry, round);
  challenge.color = entry.GetColor();
  return challenge;
}

int ChallengeModeData::CrownsFor(int rank) const {
  if (rewards.empty()) return rank <= kRanksWithACrown ? 1 : 0;
  int crowns = 0;
  // Where bands overlap the last one wins: with 1 to 100 for one crown, then 1 to 10 for three,
  // rank 5 earns three. In the other order it would earn one.
  for (const RewardDataForCrowns& band : rewards)
    if (band.from <= rank && rank <= band.to) crowns = band.amount;
  return crowns;
}

void ChallengeModeData::Fields(engine::Fields& f) {
  f("ID", ID);
  f("drawer", drawer);
  f("startDateTime", startDateTime);
  f("endDateTime", endDateTime);
  f("blurbId", blurbId);
  f("numberOfPlayersToGetCrown", numberOfPlayersToGetCrown);
  f("missionType", missionType);
  f("color", color);
  f("superType", superType);
  f("superSelect", superSelect);
  f("rewards", rewards);
  f("MinVersion", MinVersion);
}

// A key that names no zone has the default one's picture and title.
AreaChallengeModeData AreaChallengeModeData::ParseAreaChallengeData(const AreaChallengeData& entry,
                                                                    const ChallengeRound& round) {
  AreaChallengeModeData challenge;
  Describe(challenge, entry, round);
  challenge.minLevelToApply = entry.minLevel;
  challenge.maxLevelToApply = entry.maxLevel;
  challenge.rewardPool = static_cast<int>(entry.rewardPool);
  // Takes what follows the first underscore, so "A_B_C" gives "B_C". Without one, find returns
  // npos, adding 1 wraps to 0 and the whole key is used.
  engine::ParseEnum(entry.zone.substr(entry.zone.find('_') + 1), challenge.zone);
  return challenge;
}

void AreaChallengeModeData::Fields(engine::Fields& f) {
  // This hides the base's method rather than overriding it, so the shared fields are listed only
  // through this call.
  ChallengeModeData::Fields(f);
  f("minLevelToApply", minLevelToApply);
  f("maxLevelToApply", maxLevelToApply);
  f("zone", zone);
  f("rewardPool", rewardPool);
}

}  // namespace game
