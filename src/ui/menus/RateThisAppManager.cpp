/*
 * Keeps in the preferences whether the player may be asked for a rating. Each run of the game
 * raises a count of starts once; CanPrompt reads that count and two flags, and the answers write
 * them. Counting starts over when the store is opened or the question put off.
 */
#include "ui/menus/RateThisAppManager.h"

#include "engine/base/PerRun.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Methods.h"
#include "ui/widgets/StorePage.h"

namespace game {

ENGINE_COMPONENT(RateThisAppManager);

using engine::Preferences;

namespace {

constexpr const char* kDontAskAgain = "rate_dontAskAgain";
constexpr const char* kAppOpenCount = "rate_appOpenCount";
constexpr const char* kHasRated = "rate_hasRated";
constexpr int kOpenCountBeforePrompt = 2;

engine::PerRun<bool> isCounted;  // This start of the game.

}  // namespace

void RateThisAppManager::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Prompt", &RateThisAppManager::Prompt);
  m("RemindMeLater", &RateThisAppManager::RemindMeLater);
  m("NeverAskAgain", &RateThisAppManager::NeverAskAgain);
  m("Rate", &RateThisAppManager::Rate);
}

void RateThisAppManager::OnCreate() {
  // A manager may be created many times in one run; exchange hands back the old flag, so that only
  // the first of them counts the start.
  if (!std::exchange(*isCounted, true))
    Preferences::SetInt(kAppOpenCount, Preferences::GetInt(kAppOpenCount) + 1);
}

// A phone may start the game again in the same process.
void RateThisAppManager::OnQuit() {
  *isCounted = false;
}

bool RateThisAppManager::CanPrompt() {
  // From a count of 0 the first start gives 1 and the second gives 2, which is enough.
  return Preferences::GetInt(kDontAskAgain) != 1 && Preferences::GetInt(kHasRated) != 1 &&
         Preferences::GetInt(kAppOpenCount) >= kOpenCountBeforePrompt;
}

void RateThisAppManager::Prompt() {
  engine::Device::Instance().openUrl(StorePage());
  Preferences::SetInt(kAppOpenCount, 0);
}

// Who has answered isn't asked again after a crash, either.
void RateThisAppManager::RemindMeLater() {
  // Takes back an earlier refusal too.
  Preferences::SetInt(kDontAskAgain, 0);
  Preferences::SetInt(kAppOpenCount, 0);
  Preferences::SaveSoon();
}

void RateThisAppManager::NeverAskAgain() {
  Preferences::SetInt(kDontAskAgain, 1);
  Preferences::SaveSoon();
}

void RateThisAppManager::Rate() {
  Preferences::SetInt(kHasRated, 1);
}

}  // namespace game
