#include "social/teams/LifeGifts.h"

#include <algorithm>
#include <set>

#include "engine/base/PerRun.h"
#include "engine/machine/Random.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/statistics/PfLeaderboards.h"
#include "social/teampane/RequestInfo.h"
#include "social/teams/PfClan.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using Requests = std::vector<ClanRequestUser>;

// To whom a life was sent without an answer so far.
engine::PerRun<std::set<std::string>> unansweredGifts;

// The requests that the player has answered, as long as they stand.
Requests AnsweredRequests() {
  Requests answered = VuvavedSaveService::Instance()
                          ->LoadFromCache<Requests>(PfConstants::SendHeartsFile)
                          .value_or(Requests());
  std::erase_if(answered, std::mem_fn(&ClanRequestUser::IsExpired));
  return answered;
}

// Once: the list of requests may tell of the gift before its own answer comes.
void MarkAndReward(const ClanRequestUser& requester) {
  if (unansweredGifts->erase(requester.ProfileId) == 0) return;
  Requests answered = AnsweredRequests();
  answered.push_back(requester);
  VuvavedSaveService::Instance()->SaveToCache(PfConstants::SendHeartsFile, answered, false);

  const int coins = LifeGifts::GetRandomCoinAmount();
  if (coins == 0) return;
  if (auto* panes = CollectionPanesController::Instance()) return panes->AddCoins(coins);
  WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION);
}

}  // namespace

void CoinRange::Fields(engine::Fields& f) {
  f("minWeeklyCoinsReward", minWeeklyCoinsReward);
  f("maxWeeklyCoinsReward", maxWeeklyCoinsReward);
}

void LifeGifts::Send(const RequestInfo& request, std::function<void(Outcome)> done) {
  unansweredGifts->insert(request.Profile.ProfileId);
  RequestInfo counted = request;  // The module counts the life in it, whether or not it arrives.
  PfModule::Get<PfClan>().SendHeartToPlayer(
      counted, [requester = request.Profile, done = std::move(done)](const SendHeartResult& result) {
        if (!result.IsSuccess) return done(result.Error.IsRefusal() ? Outcome::TooLate : Outcome::Unanswered);
        MarkAndReward(requester);
        PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(
            requester.ProfileId, {{PfConstants::HeartsToAdd, 1}},
            [done](const auto&) { done(Outcome::Arrived); });
      });
}

bool LifeGifts::WasHelped(const std::string& profileId) {
  return std::ranges::count(AnsweredRequests(), profileId, &ClanRequestUser::ProfileId) > 0;
}

void LifeGifts::RewardLateGift(const ClanRequestUser& requester) {
  if (requester.IsAnswered) MarkAndReward(requester);
}

CoinRange LifeGifts::GetCoinRange() {
  return engine::FromJson<CoinRange>(
      RemoteConfigController::GetConfigDataFromJson(PfConstants::WeeklyRewardCoinRangeKey));
}

int LifeGifts::GetRandomCoinAmount() {
  const CoinRange range = GetCoinRange();
  const int most = std::max(range.maxWeeklyCoinsReward, 0);
  return engine::Random::Shared().Int(std::clamp(range.minWeeklyCoinsReward, 0, most), most + 1);
}

}  // namespace game
