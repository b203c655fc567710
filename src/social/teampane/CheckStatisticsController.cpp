#include "social/teampane/CheckStatisticsController.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/FabLeaderboard.h"
#include "engine/objects/World.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/screens/AnswerOf.h"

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
  return engine::World::Instance().ActiveSceneName() == "Collection" &&
         HeartService::Any().HeartsRemaining() < kEnoughLives;
}

void CheckStatisticsController::Initialize() {
  if (polling_) return;
  _interval = std::max(kShortestInterval,
                       RemoteConfigController::GetConfigDataFromInt(PfConstants::CheckStatisticsInterval));
  polling_ = StartRoutine(CheckStatistics());
}

engine::Routine CheckStatisticsController::CheckStatistics() {
  while (true) {
    co_await engine::Seconds(_interval);
    if (!IsShortOfLives()) continue;
    Looking();
    // One look at a time: two would both find the same gift.
    if (!look_ && !PfUserDataClass::PlayerId().empty()) look_ = StartRoutine(CheckHearts());
  }
}

// The back-end adds this to what it has, so a life that was sent meanwhile stays for the next look, like
// those that don't fit. Another of the player's devices may have been first; then it refuses.
engine::Routine CheckStatisticsController::CheckHearts() {
  const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
      [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
  const HeartService& own = HeartService::Any();
  int lives = profile ? std::min(GiftIn(*profile), own.MaxHearts() - own.HeartsRemaining()) : 0;
  if (lives < 1) co_return;
  const auto answer = co_await AnswerOf<std::optional<online::FunctionAnswer>>([&](auto done) {
    FabExecuter::Get<FabLeaderboard>().UpdateStatisticListByPlayerID(
        PfUserDataClass::PlayerId(), {{.StatisticName = PfConstants::HeartsToAdd, .StatisticValue = -lives}},
        done, [done](const online::BackendError&) { done(std::nullopt); });
  });
  if (!answer || answer->error) co_return;
  while (lives > 0 && HeartService::Any().AddHeart()) --lives;
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
