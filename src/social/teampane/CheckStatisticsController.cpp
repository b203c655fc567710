#include "social/teampane/CheckStatisticsController.h"

#include <algorithm>

#include "foundation/constants/RemoteConfigController.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/lives/HeartService.h"
#include "social/players/PfUserDataClass.h"
#include "social/screens/AnswerOf.h"
#include "social/statistics/PfLeaderboards.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(CheckStatisticsController);

namespace {

constexpr int kShortestInterval = 10;
constexpr int kEnoughLives = 5;

int GiftIn(const online::PlayerProfile& profile) {
  const auto found =
      std::ranges::find(profile.statistics, PfConstants::HeartsToAdd, &online::Statistic::name);
  return found == profile.statistics.end() ? 0 : found->value;
}

}  // namespace

bool IsShortOfLives() {
  const CollectionHudManager* hud = CollectionHudManager::Instance();
  return hud && engine::World::Instance().ActiveSceneName() == "Collection" &&
         hud->GetCurrentHearts() < kEnoughLives;
}

void CheckStatisticsController::Initialize() {
  if (polling_) return;
  _interval = std::max(kShortestInterval,
                       RemoteConfigController::GetConfigDataFromInt(PfConstants::CheckStatisticsInterval));
  polling_ = StartRoutine(CheckStatistics());
}

// One look at a time: two would both find the same gift.
engine::Routine CheckStatisticsController::CheckStatistics() {
  while (true) {
    co_await engine::Seconds(_interval);
    if (IsShortOfLives() && !PfUserDataClass::PlayerId().empty()) co_await CheckHearts();
  }
}

engine::Routine CheckStatisticsController::CheckHearts() {
  const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
      [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
  if (!profile) co_return;
  const int waiting = GiftIn(*profile);
  // Nobody but this poll takes lives away, so fewer than before were taken by the write without an answer.
  if (const int before = std::exchange(unanswered_, 0); waiting < before) Grant(before);
  if (waiting < 1) co_return;

  // The back-end adds this to what it has, so a life that was sent meanwhile stays for the next look.
  const auto taken = co_await AnswerOf<BaseResult>([&](auto done) {
    PfModule::Get<PfLeaderboards>().UpdatePlayerStatisticList({{PfConstants::HeartsToAdd, -waiting}}, done);
  });
  taken.IsSuccess ? Grant(waiting) : void(unanswered_ = waiting);
}

// Those that are too many are lost.
void CheckStatisticsController::Grant(int lives) {
  while (lives > 0 && HeartService::Any().AddHeart()) --lives;
}

}  // namespace game
