#include "social/teampane/CheckStatisticsController.h"

#include <algorithm>
#include <cstdlib>

#include "engine/machine/Preferences.h"
#include "engine/machine/PreferencesBatch.h"
#include "engine/machine/Random.h"
#include "engine/machine/Settings.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/lives/HeartService.h"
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

std::string Server() {
  return engine::Settings::Get("SERVER_HOST");
}

std::string OlderKey() {
  return "TakenLives_" + PfUserDataClass::PlayerId();
}

// It stays until there is an answer, also when the game ends before, or the player's account is found.
std::string Receipt() {
  const std::string* kept = VuvavedSaveService::Record()->copy.takenLives.Find(Server());
  return kept ? *kept : Preferences::GetText(OlderKey());
}

// The lives and the end of their receipt reach the disk together. Lives that are too many are lost.
void Close(const std::string& receipt, int lives) {
  // Somebody else's game may be in play by now.
  if (Receipt() != receipt) return;
  {
    const engine::PreferencesBatch together;
    Preferences::Delete(OlderKey());
    VuvavedSaveService::Record()->copy.takenLives.Erase(Server());
    while (lives > 0 && HeartService::Any().AddHeart()) --lives;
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
  std::string receipt = Receipt();
  if (receipt.empty()) {
    const auto profile = co_await AnswerOf<std::optional<online::PlayerProfile>>(
        [](auto done) { PfModule::Get<PfProfile>().GetPlayerProfile(done); });
    if (!profile || GiftIn(*profile) < 1) co_return;
    receipt = std::to_string(GiftIn(*profile)) + ":" + engine::NewGuid();
    VuvavedSaveService::Record()->copy.takenLives[Server()] = receipt;
    VuvavedSaveService::Instance()->Save(false);
    Preferences::Save();
  }

  // The back-end adds this to what it has, so a life that was sent meanwhile stays for the next look. Another
  // of the player's devices may have been first; then it refuses.
  const int lives = std::atoi(receipt.c_str());
  using Answer = std::optional<online::FunctionAnswer>;
  const auto answer = co_await AnswerOf<Answer>([&](auto done) {
    FabExecuter::Get<FabLeaderboard>().UpdateStatisticListByPlayerID(
        PfUserDataClass::PlayerId(),
        {{.StatisticName = PfConstants::HeartsToAdd, .StatisticValue = -lives, .Receipt = receipt}}, done,
        [done](const online::BackendError&) { done(std::nullopt); });
  });
  if (answer) Close(receipt, answer->error ? 0 : lives);
}

}  // namespace game
