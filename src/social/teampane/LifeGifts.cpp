/*
 * Sends a life to a team mate and, if that succeeds, pays the sender a random number of coins
 * within a configured range. The payment and the save come before the caller's callback runs. The
 * range is read again for each gift.
 */
#include "social/teampane/LifeGifts.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/teams/PfClan.h"
#include "account/teams/RequestInfo.h"
#include "engine/base/Fields.h"
#include "engine/data/Random.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

void CoinRange::Fields(engine::Fields& f) {
  f("minWeeklyCoinsReward", minWeeklyCoinsReward);
  f("maxWeeklyCoinsReward", maxWeeklyCoinsReward);
}

void LifeGifts::Send(const RequestInfo& request, std::function<void(bool)> done) {
  RequestInfo counted = request;  // The module counts the life in it, whether or not it arrives.
  PfModule::Get<PfClan>().SendHeartToPlayer(counted, [done = std::move(done)](const SendHeartResult& result) {
    if (result.IsSuccess) {
      if (const int coins = GetRandomCoinAmount(); coins > 0)
        WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION, {}, true);
      VuvavedSaveService::Instance()->Save(false);
    }
    // A refusal counts as an answer too, so true doesn't mean that the life arrived.
    done(result.IsSuccess || result.Error.IsRefusal());
  });
}

CoinRange LifeGifts::GetCoinRange() {
  return engine::FromJson<CoinRange>(
      RemoteConfigController::GetConfigDataFromJson(PfConstants::WeeklyRewardCoinRangeKey));
}

int LifeGifts::GetRandomCoinAmount() {
  const CoinRange range = GetCoinRange();
  const int most = std::max(range.maxWeeklyCoinsReward, 0);
  // A range of 5 to 10 asks for Int(5, 11); 20 to 10 gives Int(10, 11), and a negative maximum
  // gives Int(0, 1). Keeping most at 0 or more also keeps clamp's bounds in order.
  return engine::Random::Shared().Int(std::clamp(range.minWeeklyCoinsReward, 0, most), most + 1);
}

}  // namespace game
