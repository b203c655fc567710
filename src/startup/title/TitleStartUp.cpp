// The title's way from its first frame to Play.

#include "account/backend/PfAuth.h"
#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/login/BackendLogin.h"
#include "account/login/FirebaseManager.h"
#include "account/login/GPGSManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/teambattle/TeamBattleManager.h"
#include "foundation/texts/Localization.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestManager.h"
#include "services/analytics/Analytics.h"
#include "services/consent/AgeGatePopup.h"
#include "services/consent/CoppaCompliance.h"
#include "services/consent/PlayerConsent.h"
#include "services/consent/UPMManager.h"
#include "social/teampane/CheckStatisticsController.h"
#include "startup/title/TitleScreenController.h"
#include "store/flow/MetaLogicController.h"
#include "story/links/SceneLinks.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::Routine;
using engine::Time;

// In real seconds, for who has no game on this device; Patience() has the others'. Readiness counts from
// the start of the sync.
constexpr double kSignInBudget = 15;
constexpr double kSyncBudget = 20;
constexpr double kReadinessBudget = 40;
constexpr double kChallengesBudget = 3;
// After so long the player is told what holds things up.
constexpr double kSlow = 3;
constexpr double kRetryInterval = 3;

bool IsOnline() {
  return MetaLogicController::Instance().IsInternetReady();
}

bool IsLoggedInToBackend() {
  return PfModule::Get<PfAuth>().IsInitialized();
}

bool IsNewHere() {
  return VuvavedSaveService::Record()->highestLevelCompletedIndex == -2;
}

// Who has a game on this device can go on without an answer: what comes later is made up for.
double Patience(double budget) {
  constexpr double kOfPlayers = 3;
  return IsNewHere() ? budget : kOfPlayers;
}

// Nobody is called new because a server could not be asked.
bool MayHaveAGameElsewhere() {
  return IsNewHere() && (IsLoggedInToBackend() || BackendLogin::Instance()->IsUnderWay()) &&
         RemoteConfigController::GetConfigDataFromBool(PfConstants::ReadPlayerDataFromAzure);
}

// Goes on when the title has stopped waiting for it.
engine::Task<> SetUpChallenges() {
  if (auto* brunkos = ChallengeManager::Instance()) co_await brunkos->InitInstance();
  if (auto* area = AreaChallengeManager::Instance()) co_await area->InitInstance();
  co_await TeamBattleManager::InitInstance();
  if (auto* brunkos = ChallengeManager::Instance()) brunkos->StartInstance();
  if (auto* area = AreaChallengeManager::Instance()) area->StartInstance();
}

}  // namespace

void TitleScreenController::Init() {
  // Shown by itself, as in a preview, the title has no service to wait for.
  if (!RemoteConfigController::Instance()) return ShowButtons();
  sequence_.Stop();
  asking_.Stop();
  CloseNeedInternetPopUp();
  FirebaseManager::Instance()->OnLoggedIn.AddIfNew(this, &TitleScreenController::OnIdentityResult);
  sequence_ = StartRoutine(StartEvent());
}

Routine TitleScreenController::StartEvent() {
  buttonsContent->SetActive(false);
  SetPlayShown(false);
  if (m_loadingText) m_loadingText->Object().SetActive(false);
  co_await ShowAgeGate();

  m_loadingIndicator->SetActive(true);
  co_await SignIn();
  co_await engine::NextFrame();

  VuvavedSaveService& saveService = *VuvavedSaveService::Instance();
  asking_ = StartRoutine(AskCloud());
  saveService.playerData.temporalSpecialSales.clear();
  Analytics::Funnel_event(FunnelEvents::GAME_LAUNCHED);

  const double start = Time::Real();
  double syncEnd = start + Patience(kSyncBudget);
  co_await WaitForSync(syncEnd);
  // Whoever signs in only while the rest gets ready can ask the cloud only then.
  if (!IsLoggedInToBackend()) syncEnd = start + Patience(kReadinessBudget);
  co_await WaitUntilReadyToPlay(start);
  co_await WaitForSync(syncEnd, MayHaveAGameElsewhere());

  QuestManager::Initialize();
  const engine::Task<> challenges = SetUpChallenges();
  const double end = Time::Real() + kChallengesBudget;
  while (!challenges.IsDone() && IsLoggedInToBackend() && IsOnline() && Time::Real() < end)
    co_await engine::NextFrame();
  ShowButtons();
  CheckStatisticsController::Instance()->Initialize();
  DeepLinks::OnTitleReady();
}

void TitleScreenController::ShowButtons() {
  buttonsContent->SetActive(true);
  m_socialButton->Object().SetActive(false);
  m_loadingIndicator->SetActive(false);
  if (m_loadingText) m_loadingText->Object().SetActive(false);
  SetPlayShown(true);
}

// --- the age ---

Routine TitleScreenController::ShowAgeGate() {
  if (!CoppaCompliance::IsToBeAsked()) co_return;
  _ageGateShowed = false;
  IPopupService& popups = *NewPopupService::Instance();
  const engine::Ref<AgeGatePopup> popup = popups.GetPopup<AgeGatePopup>("AgeGatePopup");
  popup->AgeReceived.AddIfNew(this, &TitleScreenController::HandleAgeReceived);
  if (popups.ActivePopup() != popup.Get()) popups.OpenAndGoToFrontOfQueue(popup.Get());
  co_await engine::Until([this] { return _ageGateShowed; });
  popup->AgeReceived.Remove(this, &TitleScreenController::HandleAgeReceived);
  popups.ClosePopup(popup.Get());
}

void TitleScreenController::HandleAgeReceived(int age) {
  if (std::exchange(_ageGateShowed, true)) return;
  PlayerConsent::TakeAge(age);
  Analytics::SetUserAge();
}

// --- consent, identity, settings and the back-end ---

// Each step is started whatever became of the one before; they share one budget.
Routine TitleScreenController::SignIn() {
  SetStatus("Splash_Connecting", "Signing in...");
  waitingSince_ = Time::Real();
  const auto inTime = [this](std::function<bool()> isOver) {
    return engine::Until([this, isOver = std::move(isOver), last = Time::Real()]() mutable {
      const double passed = Time::Real() - std::exchange(last, Time::Real());
      if (engine::FindFirst<online::PlatformSheet>()) waitingSince_ += passed;
      ShowStatusIfSlow();
      return isOver() || !IsOnline() || Time::Real() - waitingSince_ >= Patience(kSignInBudget);
    });
  };

  UPMManager::Init();
  co_await inTime(UPMManager::FinishInitialized);
  co_await inTime([this] { return FirebaseManager::Instance()->isLoggedIn || hasIdentityFailed_; });

  RemoteConfigController& remoteConfig = *RemoteConfigController::Instance();
  const engine::RoutineHandle loading = remoteConfig.StartRoutine(remoteConfig.Init());
  co_await inTime([&] { return !loading.IsRunning(); });
  co_await inTime([&] { return !BackendLogin::Instance()->IsUnderWay(); });
}

void TitleScreenController::OnIdentityResult(const FbLoginResult& result) {
  hasIdentityFailed_ = !result.IsSuccess;
}

// --- progress and readiness ---

// Until it has answered. The save service would go on by itself, but with long pauses, and here the player
// waits.
Routine TitleScreenController::AskCloud() {
  VuvavedSaveService& saveService = *VuvavedSaveService::Instance();
  while (true) {
    saveService.SyncPlayerData();
    co_await engine::Until([&] { return !saveService.isSyncingPlayerData; });
    if (*VuvavedSaveService::cloudSyncSuccessful) co_return;
    co_await engine::RealSeconds(IsLoggedInToBackend() ? kRetryInterval : 0);
    co_await engine::Until(
        [] { return IsLoggedInToBackend() && RemoteConfigController::Instance()->IsInitialized(); });
  }
}

Routine TitleScreenController::WaitForSync(double end, bool isAnswerNeeded) {
  SetStatus("Splash_Syncing", "Syncing player data...");
  const auto isUnderWay = [&] {
    return VuvavedSaveService::Instance()->isSyncingPlayerData || (isAnswerNeeded && asking_.IsRunning());
  };
  while (isUnderWay() && IsOnline() && Time::Real() < end) {
    // The sync itself waits for an identity, which is not coming.
    if (hasIdentityFailed_ && !FirebaseManager::Instance()->isLoggedIn) break;
    co_await engine::NextFrame();
    ShowStatusIfSlow();
  }
}

Routine TitleScreenController::WaitUntilReadyToPlay(double start) {
  const MetaLogicController& gates = MetaLogicController::Instance();
  RemoteConfigController& remoteConfig = *RemoteConfigController::Instance();
  SetStatus("Splash_LoadingResources", "Loading resources...");
  bool hasWarned = false;
  double nextTry = Time::Real() + kRetryInterval;
  while (!gates.IsReadyToPlay() && Time::Real() - start < Patience(kReadinessBudget)) {
    ShowStatusIfSlow();
    if (Time::Real() - start >= kSlow && !std::exchange(hasWarned, true)) OpenNeedInternetPopUp();
    if (IsOnline() && gates.IsVEZReady()) {
      SetStatus("Splash_Shop", "Waiting for store catalog...");
    } else if (IsOnline() && Time::Real() >= nextTry) {
      nextTry = Time::Real() + kRetryInterval;
      remoteConfig.StartRoutine(remoteConfig.Init());
    }
    co_await engine::RealSeconds(0.05);
  }
  CloseNeedInternetPopUp();
}

void TitleScreenController::SetStatus(const std::string& textId, const std::string& otherwise) {
  if (m_loadingText)
    m_loadingText->SetText(Localization::HasTextId(textId) ? Localization::GetText(textId) : otherwise);
}

void TitleScreenController::ShowStatusIfSlow() {
  if (m_loadingText && Time::Real() - waitingSince_ > kSlow) m_loadingText->Object().SetActive(true);
}

}  // namespace game
