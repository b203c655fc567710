#include "social/teams/LifeGifts.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/data/Random.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/teampane/RequestInfo.h"
#include "social/teams/PfClan.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

namespace {

void Pay(int coins) {
  if (auto* panes = CollectionPanesController::Instance()) return panes->AddCoins(coins);
  WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION);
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
  RequestInfo counted = request;  // The module counts the life in it, whether or not it arrives.
  PfModule::Get<PfClan>().SendHeartToPlayer(counted, [requesterId = request.Profile.ProfileId,
                                                      done = std::move(done)](const SendHeartResult& result) {
    if (result.Error.IsRefusal()) return FindOutWhy(requesterId, done);
    if (!result.IsSuccess) return done(Outcome::Unanswered);
    if (const int coins = GetRandomCoinAmount(); coins > 0) Pay(coins);
    VuvavedSaveService::Instance()->Save(false);
    done(Outcome::Arrived);
  });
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
