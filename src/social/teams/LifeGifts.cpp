#include "social/teams/LifeGifts.h"

#include <algorithm>

#include "engine/machine/Device.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/PreferencesBatch.h"
#include "engine/machine/Random.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/UnansweredCalls.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"
#include "social/statistics/PfLeaderboards.h"
#include "social/teampane/RequestInfo.h"
#include "social/teams/PfClan.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

using engine::Preferences;

namespace {

using Requests = std::vector<ClanRequestUser>;

std::string ReceiptOf(const ClanRequestUser& requester) {
  return requester.ProfileId + "_" + std::to_string(requester.Expires);
}

// An older version kept it beside the record.
std::string OlderKeyOf(const ClanRequestUser& requester) {
  return "UnansweredGift_" + PfUserDataClass::PlayerId() + "_" + ReceiptOf(requester);
}

bool IsUnanswered(const ClanRequestUser& requester) {
  return std::ranges::count(kSentLives.Receipts(), ReceiptOf(requester)) > 0 ||
         Preferences::Has(OlderKeyOf(requester));
}

// Those of a day have one mark together.
std::string GrantIdOf(const ClanRequestUser& requester) {
  const std::int64_t day = requester.Expires / engine::TimeSpan::kDay;
  return "SentLives:" + std::to_string(day) + kSharedMark + ReceiptOf(requester);
}

// Whether the life was still without an answer.
bool Settle(const ClanRequestUser& requester) {
  const bool wasUnanswered = IsUnanswered(requester);
  Preferences::Delete(OlderKeyOf(requester));
  kSentLives.Settle(ReceiptOf(requester));
  return wasUnanswered;
}

// The requests that the player has answered, as long as they stand.
Requests AnsweredRequests() {
  Requests answered = VuvavedSaveService::Instance()
                          ->LoadFromCache<Requests>(PfConstants::SendHeartsFile)
                          .value_or(Requests());
  std::erase_if(answered, std::mem_fn(&ClanRequestUser::IsExpired));
  return answered;
}

void Pay(int coins) {
  if (auto* panes = CollectionPanesController::Instance()) return panes->AddCoins(coins);
  WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION);
}

// Once: the list of requests may tell of the gift before its own answer comes.
void MarkAndReward(const ClanRequestUser& requester) {
  const engine::PreferencesBatch together;
  if (!Settle(requester)) return;
  Requests answered = AnsweredRequests();
  answered.push_back(requester);
  VuvavedSaveService::Instance()->SaveToCache(PfConstants::SendHeartsFile, answered, false);

  GrantUnlessMarked(*VuvavedSaveService::Record(), GrantIdOf(requester), [] {
    if (const int coins = LifeGifts::GetRandomCoinAmount(); coins > 0) Pay(coins);
  });
  VuvavedSaveService::Instance()->Save(false);
}

// The server only says that it won't take the life; the list says why.
void FindOutWhy(const std::string& requesterId, std::function<void(LifeGifts::Outcome)> done) {
  PfModule::Get<PfClan>().GetRequestLives([=](const GetRequestLivesResult& standing) {
    using enum LifeGifts::Outcome;
    const auto request = std::ranges::find(standing.Requests, requesterId, &ClanRequestUser::ProfileId);
    if (request == standing.Requests.end()) return done(TooLate);
    // Another device of the player's has sent it, and was paid.
    if (request->IsAnswered) return done(Arrived);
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
  counted.IsNewGift = !IsUnanswered(request.Profile);
  // Nothing is asked, so another device may send it, and is paid for it.
  if (counted.IsNewGift && !engine::Device::Instance().isOnline()) return done(Outcome::Unanswered);
  kSentLives.Add(ReceiptOf(request.Profile));
  VuvavedSaveService::Instance()->Save(false);
  Preferences::Save();
  PfModule::Get<PfClan>().SendHeartToPlayer(
      counted, [requester = request.Profile, done = std::move(done)](const SendHeartResult& result) {
        if (result.Error.IsRefusal()) {
          Settle(requester);
          return FindOutWhy(requester.ProfileId, done);
        }
        if (!result.IsSuccess) return done(Outcome::Unanswered);
        MarkAndReward(requester);
        PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(
            requester.ProfileId, {{PfConstants::HeartsToAdd, 1}},
            [done](const auto&) { done(Outcome::Arrived); });
      });
}

// Who has changed the team may ask again before the earlier request would have expired.
bool LifeGifts::WasHelped(const ClanRequestUser& requester) {
  return requester.IsAnswered ||
         std::ranges::any_of(AnsweredRequests(), [&](const ClanRequestUser& answered) {
           return answered.ProfileId == requester.ProfileId && answered.Expires == requester.Expires;
         });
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
