#include "social/teampane/CheckStatisticsController.h"

#include <algorithm>

#include "engine/machine/Random.h"
#include "foundation/constants/RemoteConfigController.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/lives/HeartService.h"
#include "social/players/PfUserDataClass.h"
#include "social/screens/AnswerOf.h"
#include "social/statistics/FabLeaderboard.h"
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
  if (taking_.lives < 1) {
    const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
        [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
    if (!profile || GiftIn(*profile) < 1) co_return;
    taking_ = {GiftIn(*profile), engine::NewGuid()};
  }

  // The back-end adds this to what it has, so a life that was sent meanwhile stays for the next look. Another
  // of the player's devices may have been first; then it refuses.
  using Answer = std::optional<online::FunctionAnswer>;
  const auto answer = co_await AnswerOf<Answer>([this](auto done) {
    FabExecuter::Get<FabLeaderboard>().UpdateStatisticListByPlayerID(
        PfUserDataClass::PlayerId(),
        {{.StatisticName = PfConstants::HeartsToAdd,
          .StatisticValue = -taking_.lives,
          .Receipt = taking_.receipt}},
        done, [done](const online::BackendError&) { done(std::nullopt); });
  });
  if (!answer) co_return;
  const int lives = std::exchange(taking_, {}).lives;
  if (!answer->error) Grant(lives);
}

// Those that are too many are lost.
void CheckStatisticsController::Grant(int lives) {
  while (lives > 0 && HeartService::Any().AddHeart()) --lives;
}

}  // namespace game
