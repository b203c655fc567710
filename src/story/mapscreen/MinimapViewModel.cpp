/*
 * Runs the event map from arrival to departure. OnStart finds the event, builds its look and
 * starts RunScene, which plays the intro on the first visit, starts the animations of the last
 * outcome and then counts down beside them. An outcome is settled and saved before its animations
 * play out, so leaving early costs only the show. `m_buttonAnimationsDone` opens the Play button,
 * while `isLeaving_` and `m_eventEnded` keep levels from being opened once the scene is on its way
 * out.
 */
#include "story/mapscreen/MinimapViewModel.h"

#include <algorithm>

#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "events/calendar/RunningEvents.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/minimap/MinimapEventPopups.h"
#include "events/minimap/VuvavedMinimapModel.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/AuxiliarTitleLoad.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "level/hud/HudToolTip.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "story/mapscreen/CheckpointPrize.h"
#include "story/mapscreen/MinimapPrefab.h"
#include "story/mapscreen/MinimapView.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(MinimapViewModel);

namespace {

using engine::Routine;
using engine::TimeSpan;

constexpr const char* kWin = MinimapEventManager::LEVEL_OUTCOME_WIN_KEY;
constexpr const char* kLose = MinimapEventManager::LEVEL_OUTCOME_LOSE_KEY;
constexpr int kAlertHours = 3;

MinimapEventManager& Events() {
  return *MinimapEventManager::Instance();
}

// While this holds, the countdown goes on below zero without ending the event.
bool IsTitleInCharge() {
  return AuxiliarTitleLoad::Instance() && AuxiliarTitleLoad::Instance()->isTitle;
}

}  // namespace

void MinimapTypePrefab::Fields(engine::Fields& f) {
  f("type", type);
  f("prefab", prefab);
}

void MinimapViewModel::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_view", m_view);
  f("m_hudView", m_hudView);
  f("m_heartService", m_heartService);
  f("m_mapParent", m_mapParent);
  f("m_titleText", m_titleText);
  f("m_eventTimerText", m_eventTimerText);
  timerColors_.Fields(f);
  f("m_prizePopupDelay", m_prizePopupDelay);
  f("minimapPrefabs", minimapPrefabs);
  f("defaultEventPrefab", defaultEventPrefab);
  f("m_defaultMusic", m_defaultMusic);
}

// --- arriving ---

void MinimapViewModel::OnStart() {
  // A preview has no player.
  if (!VuvavedSaveService::Record()) return;
  // Needed even for the early way out below, which ends in a call on Model.
  Model = std::make_shared<VuvavedMinimapModel>(VuvavedSaveService::Instance());
  m_currentEvent = MinimapEventManager::ShownEvent();
  if (m_view) m_view->SetViewModel(this);
  // Another device may have finished the event while a level of it was played here.
  if (!m_currentEvent || Events().isComingSoon()) return GoToVillage();
  const GameMusicAudioClips::Clip music = GameMusicAudioClips::GetMusicForMinimapScene();
  AudioManager::Instance().PlayBackgroundMusic(music ? music : m_defaultMusic);
  if (!m_currentEvent->header_id.empty())
    m_titleText->SetText(Localization::GetText(m_currentEvent->header_id));
  ShowLayout();
  StartRoutine(RunScene());
}

void MinimapViewModel::ShowLayout() {
  // The default look serves both a type that isn't listed and a listed one whose template doesn't
  // load.
  const auto look = std::ranges::find(minimapPrefabs, m_currentEvent->type, &MinimapTypePrefab::type);
  auto prefab = look != minimapPrefabs.end() ? engine::Load<engine::Template>(look->prefab) : nullptr;
  if (!prefab) prefab = engine::Load<engine::Template>(defaultEventPrefab);
  selectedEvent = engine::Instantiate(prefab, m_mapParent.Get()).Get<MinimapPrefab>();
  selectedEvent->Init(m_currentEvent, this);
}

Routine MinimapViewModel::RunScene() {
  // CountDown starts only after the intro, so the clock gets its first text here.
  if (const auto end = m_currentEvent->parsedEndTime())
    ShowTimeLeft(*end - ServerTime::GetCurrentServerDateTime());
  if (!IsFinished() && !Model->HasVisitedMinimapScene()) {
    // Noted before the wait, so that leaving during the intro doesn't lose it.
    Model->SetHasVisitedMinimapScene(true);
    Model->SetTimePlayerStartedEvent(ServerTime::GetCurrentServerDateTime());
    selectedEvent->SetIntBgAnimator("Intro", 1);
    co_await engine::Seconds(selectedEvent->introAnimationDelay);
  }
  selectedEvent->SetIntBgAnimator("Intro", 2);
  // After a loss the buttons wait for TriggerAvatarAnimations, because settling the loss may reset
  // the progress and rebuild them.
  if (const std::string outcome = Model->LastLevelOutcome(); outcome != kLose)
    selectedEvent->TriggerInitialButtonAnimations(outcome, LevelsWon(), true);
  // Not awaited, so the clock keeps running while the animations and a prize are shown.
  StartRoutine(TriggerAvatarAnimations());
  co_await CountDown();
}

// --- how the last level ended ---

Routine MinimapViewModel::TriggerAvatarAnimations() {
  const std::string outcome = Model->LastLevelOutcome();
  // With 3 levels won, a win puts the avatar on 3, and "Next" follows when the outcome is settled.
  // In the other cases it stands on 4, the level to play. It never gets a number below 1 there.
  selectedEvent->SetIntAvatarAnimator("TranNum",
                                      outcome == kWin ? LevelsWon() : std::max(LevelsWon() + 1, 1));
  if (outcome.empty()) {
    m_buttonAnimationsDone = true;
    co_return;
  }
  std::optional<CheckpointPrize> prize = SettleOutcome(outcome);
  // LevelsWon is asked again, since settling a loss may have set it back.
  selectedEvent->TriggerInitialButtonAnimations({}, LevelsWon(), true);

  co_await engine::Seconds(selectedEvent->buttonAnimationsDelay);
  // Play stays shut on this way out. A prize has been granted by now, and only its popup is
  // skipped.
  if (isLeaving_ || m_eventEnded) co_return;
  selectedEvent->TriggerInitialButtonAnimations({}, LevelsWon(), false);
  // A finished event never opens the Play button, as there is no level left to play.
  if (IsFinished()) {
    co_await Celebrate();
    co_return;
  }
  m_buttonAnimationsDone = true;
  if (prize) co_await CheckpointPrize::Show(std::move(*prize));
}

// What follows from the outcome is saved together with its clearing, and so happens exactly once.
std::optional<CheckpointPrize> MinimapViewModel::SettleOutcome(const std::string& outcome) {
  // `outcome` is the caller's own copy, so it outlives this clearing.
  Events().ResetLevelWinStatus();
  std::optional<CheckpointPrize> prize;
  if (outcome == kWin) {
    selectedEvent->SetTriggerAvatarAnimator("Next");
    // A checkpoint on the last level pays nothing, since by then the event is finished and its own
    // prize is due.
    const auto checkpoint = Events().GetRewardCheckpointByLevelNumber(LevelsWon());
    if (checkpoint && !checkpoint->rewardId.empty() && !IsFinished())
      prize.emplace(CheckpointPrize::Grant(*checkpoint));
  } else if (outcome == kLose && m_currentEvent->isRoguelike) {
    Analytics::Minimap_Event(MinimapEffector::SENT_BACK);
    selectedEvent->SetTriggerAvatarAnimator("Fallback");
    // Must come before Init, which reads the progress to choose the checkpoints that get a panel.
    Events().ResetMinimapLevelProgress();
    selectedEvent->Init(m_currentEvent, this);  // The checkpoints lie ahead again.
  }
  Model->Save(prize && prize->IsChest());
  return prize;
}

Routine MinimapViewModel::Celebrate() {
  Analytics::Minimap_Event(MinimapEffector::WON);
  selectedEvent->SetTriggerBgAnimator("Win");
  selectedEvent->SetTriggerLoseToMorvath();
  co_await engine::Seconds(m_prizePopupDelay);
  // The player may have left during the delay, and the popup must not open over that.
  if (isLeaving_) co_return;
  co_await ShowUntilClosed(GetPopup<ClosePopup>("VuvavedMinimapEventCollectPrizePopup"),
                           Opening::CloseOthers);
  GoToVillage();
}

// --- the time ---

Routine MinimapViewModel::CountDown() {
  const std::optional<engine::DateTime> end = m_currentEvent->parsedEndTime();
  if (!end) co_return;
  // The wait is the loop's step, so the first pass shows the time at once and later ones follow
  // frame by frame.
  for (;; co_await engine::NextFrame()) {
    const TimeSpan left = *end - ServerTime::GetCurrentServerDateTime();
    ShowTimeLeft(left);
    // Who has won every level has the prize coming, however late.
    if (left <= TimeSpan() && !IsFinished() && !IsTitleInCharge() && !isLeaving_) break;
  }
  co_await EndEvent();
}

void MinimapViewModel::ShowTimeLeft(TimeSpan left) {
  m_eventTimerText->SetText(ToClockString(left));
  // 2 hours and 59 minutes is painted as an alert, exactly 3 hours is not. Time that has run out
  // is an alert too.
  timerColors_.Paint(*m_eventTimerText, left.TotalHours() < kAlertHours);
}

Routine MinimapViewModel::EndEvent() {
  // Set before the popup, so that no level can be opened while the player is being told.
  m_eventEnded = true;
  co_await TellOfMissedMap();
  GoToVillage();
}

// --- leaving ---

void MinimapViewModel::HandlePlayButtonClicked() {
  // Only Play waits for the animations. The buttons on the trail call OpenLevel directly, so
  // whatever must hold for both is checked there.
  if (!m_buttonAnimationsDone) return;
  if (!Model) return LogIt::Error(this, "null Model");
  if (!IsFinished()) OpenLevel(LevelsWon() + 1);
}

void MinimapViewModel::OpenLevel(int levelNumber) {
  // While the loading screen still shows this scene's arrival, it would refuse the level.
  if (!m_currentEvent || isLeaving_ || m_eventEnded || shooter::LoadingScreen::IsLoading()) return;
  // A look may have more places than the event has levels.
  if (!IsUserAllowedToPlayLevel(levelNumber) || IsFinished())
    return ExplainLevel(levelNumber, IsCompletedLevel(levelNumber) ? "MissionTally_Level_Complete"
                                                                   : "MiniMapEvent_LevelLockedText");
  // Comes before the hearts are checked, so a player without any joins as well.
  JoinRunningEvents();
  // The model counts neither extra lives nor unlimited ones.
  if (Model->HeartsRemaining() < 1 && !m_heartService->HasHearts()) {
    if (m_hudView) m_hudView->OpenNoHeartsPopup();
    return Analytics::Basic_Event("collection_play_noHearts");
  }
  // Level 4 is entry 3 of the list. The check above has to keep the number within it, as nothing
  // here does.
  Model->PlayLevel(m_currentEvent->levelsFileList[static_cast<std::size_t>(levelNumber - 1)], levelNumber,
                   m_currentEvent->playableWumpleId);
  // The loading screen is the sign that the level has started. If it isn't up, the player stays on
  // the map, gets a hint and can try again.
  isLeaving_ = shooter::LoadingScreen::IsLoading();
  if (!isLeaving_) ExplainLevel(levelNumber, "MiniMapEvent_LevelOnItsWay");
}

void MinimapViewModel::ExplainLevel(int levelNumber, const std::string& textId) const {
  const engine::GameObject* pivot = selectedEvent->PivotOf(levelNumber);
  if (!pivot) return;
  const engine::Vec3 place = pivot->transform.Position();
  OpenHudToolTip("Text", textId, {place.x, place.y});
}

void MinimapViewModel::GoToVillage() {
  // Only the first call starts the departure, and none does once a level is loading. The flag is
  // set before the wait, which keeps levels shut until the scene changes.
  if (!std::exchange(isLeaving_, true)) StartRoutine(LeaveOnceLoaded());
}

// The loading screen takes no new scene while it still shows this one's arrival.
Routine MinimapViewModel::LeaveOnceLoaded() {
  co_await engine::Until([] { return !shooter::LoadingScreen::IsLoading(); });
  Model->LeaveMinimapScene();
}

}  // namespace game
