#include "social/teams/LifeGifts.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/data/Random.h"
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

// Those that the player has sent a life for, as long as they stand. One that isn't answered yet may have been
// sent in vain, or its answer was lost.
Requests SentFor() {
  Requests requests = VuvavedSaveService::Instance()
                          ->LoadFromCache<Requests>(PfConstants::SendHeartsFile)
                          .value_or(Requests());
  std::erase_if(requests, std::mem_fn(&ClanRequestUser::IsExpired));
  return requests;
}

auto IsSameAs(const ClanRequestUser& request) {
  return [&](const ClanRequestUser& other) {
    return other.ProfileId == request.ProfileId && other.Expires == request.Expires;
  };
}

bool HasSentFor(const ClanRequestUser& request, bool isAnswered) {
  return std::ranges::any_of(SentFor(), [&](const ClanRequestUser& sent) {
    return IsSameAs(request)(sent) && sent.IsAnswered == isAnswered;
  });
}

void Note(ClanRequestUser request, bool isAnswered) {
  Requests requests = SentFor();
  std::erase_if(requests, IsSameAs(request));
  request.IsAnswered = isAnswered;
  requests.push_back(std::move(request));
  VuvavedSaveService::Instance()->SaveToCache(PfConstants::SendHeartsFile, requests, false);
}

void Pay(int coins) {
  if (auto* panes = CollectionPanesController::Instance()) return panes->AddCoins(coins);
  WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION);
}

// Once: the list of requests may tell of the gift before its own answer comes.
void Reward(const ClanRequestUser& request) {
  if (!HasSentFor(request, false)) return;
  Note(request, true);
  if (const int coins = LifeGifts::GetRandomCoinAmount(); coins > 0) Pay(coins);
  VuvavedSaveService::Instance()->Save(false);
}

// The server only says that it won't take the life; the list says why.
void FindOutWhy(const std::string& requesterId, std::function<void(LifeGifts::Outcome)> done) {
  PfModule::Get<PfClan>().GetRequestLives([=](const GetRequestLivesResult& standing) {
    using enum LifeGifts::Outcome;
    const auto request = std::ranges::find(standing.Requests, requesterId, &ClanRequestUser::ProfileId);
    if (request == standing.Requests.end()) return done(TooLate);
    done(request->Lives >= PfClan::kMaxRequestedLives ? NotNeeded : TooLate);
  });
}

}  // namespace

void CoinRange::Fields(engine::Fields& f) {
  f("minWeeklyCoinsReward", minWeeklyCoinsReward);
  f("maxWeeklyCoinsReward", maxWeeklyCoinsReward);
}

void LifeGifts::Send(const RequestInfo& request, std::function<void(Outcome)> done) {
  Note(request.Profile, false);
  RequestInfo counted = request;  // The module counts the life in it, whether or not it arrives.
  PfModule::Get<PfClan>().SendHeartToPlayer(
      counted, [requester = request.Profile, done = std::move(done)](const SendHeartResult& result) {
        if (result.Error.IsRefusal()) return FindOutWhy(requester.ProfileId, done);
        if (!result.IsSuccess) return done(Outcome::Unanswered);
        Reward(requester);
        PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(
            requester.ProfileId, {{PfConstants::HeartsToAdd, 1}},
            [done](const auto&) { done(Outcome::Arrived); });
      });
}

// Who has changed the team may ask again before the earlier request would have expired.
bool LifeGifts::WasHelped(const ClanRequestUser& requester) {
  return requester.IsAnswered || HasSentFor(requester, true);
}

void LifeGifts::RewardLateGift(const ClanRequestUser& requester) {
  if (requester.IsAnswered) Reward(requester);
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
