#include "social/teampane/CheckStatisticsController.h"

#include <algorithm>
#include <cstdlib>

#include "engine/machine/Preferences.h"
#include "engine/machine/PreferencesBatch.h"
#include "engine/machine/Random.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/UnansweredCalls.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"
#include "social/statistics/FabLeaderboard.h"
#include "ui/screens/AnswerOf.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudLives.h"
#include "village/hud/parts/CollectionHudMailbox.h"

namespace game {

ENGINE_COMPONENT(CheckStatisticsController);

using engine::Preferences;

namespace {

constexpr int kShortestInterval = 10;
constexpr int kEnoughLives = 5;

int GiftIn(const online::PlayerProfile& profile) {
  const auto found =
      std::ranges::find(profile.statistics, PfConstants::HeartsToAdd, &online::Statistic::name);
  return found == profile.statistics.end() ? 0 : found->value;
}

// An older version kept it beside the record.
void TakeUpFromOlder() {
  const std::string key = "TakenLives_" + PfUserDataClass::PlayerId();
  if (!Preferences::Has(key)) return;
  const engine::PreferencesBatch together;
  kTakenLives.Add(Preferences::GetText(key));
  Preferences::Delete(key);
  VuvavedSaveService::Instance()->Save(false);
}

// The lives and the end of their receipt reach the disk together. Lives that are too many are lost.
void Close(const std::string& receipt, int lives) {
  if (!kTakenLives.Settle(receipt)) return;
  {
    const engine::PreferencesBatch together;
    const auto add = [&] {
      while (lives > 0 && HeartService::Any().AddHeart()) --lives;
    };
    if (lives > 0) GrantUnlessMarked(*VuvavedSaveService::Record(), "TakenLives:" + receipt, add);
    VuvavedSaveService::Instance()->Save(false);
  }
  Preferences::SaveSoon();
}

}  // namespace

bool IsShortOfLives() {
  const CollectionHudManager* hud = CollectionHudManager::Instance();
  return hud && engine::World::Instance().ActiveSceneName() == "Collection" &&
         hud->lives->GetCurrentHearts() < kEnoughLives;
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
    if (!IsShortOfLives() || PfUserDataClass::PlayerId().empty()) continue;
    CollectionHudManager::Instance()->mailbox->InitializeInbox();
    co_await CheckHearts();
  }
}

engine::Routine CheckStatisticsController::CheckHearts() {
  TakeUpFromOlder();
  if (kTakenLives.Receipts().empty()) {
    const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
        [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
    if (!profile || GiftIn(*profile) < 1) co_return;
    kTakenLives.Add(std::to_string(GiftIn(*profile)) + ":" + engine::NewGuid());
    VuvavedSaveService::Instance()->Save(false);
    Preferences::Save();
  }

  // The back-end adds this to what it has, so a life that was sent meanwhile stays for the next look. Another
  // of the player's devices may have been first; then it refuses.
  for (const std::string& receipt : kTakenLives.Receipts()) {
    const int lives = std::atoi(receipt.c_str());
    using Answer = std::optional<online::FunctionAnswer>;
    const auto answer = co_await AnswerOf<Answer>([&](auto done) {
      FabExecuter::Get<FabLeaderboard>().UpdateStatisticListByPlayerID(
          PfUserDataClass::PlayerId(),
          {{.StatisticName = PfConstants::HeartsToAdd, .StatisticValue = -lives, .Receipt = receipt}}, done,
          [done](const online::BackendError&) { done(std::nullopt); });
    });
    if (answer) Close(receipt, answer->error ? 0 : lives);
    // More than fit would be lost.
    if (!answer || !IsShortOfLives()) co_return;
  }
}

}  // namespace game
