/*
 * Leads the player from the win to his next scene. ShowInTurn is a routine that waits out each
 * popup before the next and ends with the mission tally, whose buttons answer through handlers.
 * These hand their destination to LeaveTally, which closes the tally, tells of a new decoration,
 * plays an interstitial and only then goes onwards. On endless levels the close button leads to a
 * leaderboard first. A rewarded video can double the berries; once watched, it takes the same way
 * out as the close button.
 */
#include "level/attempt/VictoryPopups.h"

#include <algorithm>
#include <utility>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/placeables/WumpleDatabase.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/seasonal/SeasonalEventVictoryFlowPopup.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "level/attempt/LevelVictory.h"
#include "level/play/VuvavedActualGame.h"
#include "level/play/WumpleGameInitializer.h"
#include "level/popups/BossBeatenPopup.h"
#include "level/popups/DecorationUnlockedPopup.h"
#include "level/popups/MissionTallyPopup.h"
#include "online/GameServices.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "social/challenges/ChallengeLeaderboardPopups.h"

namespace game {

namespace {

constexpr AdLocation kDoubling = AdLocation::POSTLEVELDOUBLEWUMPLEBERRY;

// What only levels of the main map bring into the shop.
const DecorationData* NewDecoration(const VuvavedActualGame& attempt) {
  if (attempt.isInfinityLevel || attempt.isMinimapLevel) return nullptr;
  return attempt.m_wumpleDatabase->GetDecorationUnlockedAtLevel(attempt.LevelIndex());
}

}  // namespace

ENGINE_COMPONENT(VictoryPopups);

void VictoryPopups::OnCreate() {
  // Taken before play, so that ShowSeason can tell what this level has added. Without a season the
  // progress stays 0.
  m_didStartGameWithSeasonalQuestCompleted = SeasonalEventManager::HasCompletedSeasonalEvent();
  if (const auto season = SeasonalEventManager::GetCurrentSeasonalEventState())
    m_pSeasonalEventProgressBeforeLevel = season->progress;
}

void VictoryPopups::Begin() {
  StartRoutine(ShowInTurn());
}

engine::Routine VictoryPopups::ShowInTurn() {
  const VuvavedActualGame& attempt = Attempt();
  // The wait depends on whether there is a decoration to announce, though its popup comes only
  // after the tally.
  co_await engine::Seconds(NewDecoration(attempt) ? attempt.m_winPopupDelayWithDecorationUnlock
                                                  : attempt.m_winPopupDelayWithoutDecorationUnlock);
  if (attempt.IsBossLevel()) co_await ShowBeatenBoss();
  if (!attempt.isMinimapLevel) {
    if (const auto season = SeasonalEventManager::GetCurrentSeasonalEventState())
      co_await ShowSeason(*season);
    if (StreakEventsManager::GetActiveEvent()) co_await ShowStreak();
  }
  OpenMissionTally();
}

// --- what only tells something ---

engine::Routine VictoryPopups::ShowBeatenBoss() {
  const VuvavedActualGame& attempt = Attempt();
  auto* popup = attempt.Popups().GetPopup<BossBeatenPopup>("BossBeatenPopup");
  popup->SetData(*attempt.LevelData(), attempt.LevelIndex(), attempt.isInfinityLevel, attempt.isMinimapLevel);
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
}

engine::Routine VictoryPopups::ShowSeason(ActiveSeasonalEvent season) {
  auto* popup = Attempt().Popups().GetPopup<SeasonalEventVictoryFlowPopup>("SeasonalEventVictoryFlowPopup");
  popup->PopulateData(season, m_pSeasonalEventProgressBeforeLevel, m_didStartGameWithSeasonalQuestCompleted);
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
}

engine::Routine VictoryPopups::ShowStreak() {
  auto* popup = Attempt().Popups().GetPopup<StreakEventPopupView>("StreakEventPopup");
  // The popup gets a pointer to this local model. It lives in the routine's frame, which stays
  // until ShowUntilClosed is through, so the model must not move into a shorter scope.
  StreakEventPopupViewModel model(false, false, Attempt().m_iconDatabase,
                                  [popup] { popup->DispatchCloseEvent(); });
  popup->SetViewModel(&model);
  co_await ShowUntilClosed(popup);
}

// --- the tally ---

void VictoryPopups::OpenMissionTally() {
  const VuvavedActualGame& attempt = Attempt();
  const LevelVictory& victory = The<LevelVictory>();
  GameMode mode{};
  engine::ParseEnum(attempt.LevelData()->gameMode, mode);
  auto* popup = tally_.Take<MissionTallyPopup>(attempt.Popups(), "MissionTallyPopup");
  Save(false);
  popup->Init({.levelNumber = attempt.LevelIndex() + 1,
               .isOnMainMap = !attempt.isMinimapLevel && !attempt.isInfinityLevel,
               .isMissionLevel = attempt.Shooter()->hasRainbowChest(),
               .isHard = LevelReward::IsHard(attempt.LevelData()->targetWinRate),
               .mode = mode,
               .streakLevel = attempt.StreakLevel(),
               .berries = victory.Reward().Berries(),
               .totalScore = victory.Reward().totalScore,
               .isHighScore = victory.IsHighScore()});
  popup->OfferVideo(Advertising::IsVideoOffered(kDoubling));
  tally_.Hear(popup->CloseEvent, this, &VictoryPopups::OnMissionTallyCloseClicked);
  tally_.Hear(popup->GoToCollectionEvent, this, &VictoryPopups::OnMissionTallyCloseClicked);
  tally_.Hear(popup->PlayButtonClickedEvent, this, &VictoryPopups::OnMissionTallyNextClicked);
  tally_.Hear(popup->WatchAdClickedEvent, this, &VictoryPopups::OnWatchAdClicked);
  tally_.Open();
}

void VictoryPopups::OnUpdate() {
  // Whether a video is ready can change while the tally is open, so the offer is renewed on each
  // update. During the doubling it is left alone.
  if (auto* tally = dynamic_cast<MissionTallyPopup*>(tally_.Get()); tally && !isDoublingBerries_)
    tally->OfferVideo(Advertising::IsVideoOffered(kDoubling));
}

void VictoryPopups::OnMissionTallyCloseClicked() {
  LeaveTally([this] {
    // The banner stays up for the ranking, whose home handler takes it down.
    if (Attempt().isInfinityLevel) return OpenBrunkosLeaderboard();
    Advertising::DestroyAdBanner();
    Attempt().GoToWorldMap();
  });
}

void VictoryPopups::OnMissionTallyNextClicked() {
  LeaveTally([this] { HasNextLevel() ? Attempt().GoToNextLevel() : Attempt().GoToCollectionScene(); });
}

// A video's end leads here too, and may come when the player has left already.
void VictoryPopups::LeaveTally(std::function<void()> onwards) {
  // A second answer finds no tally, or the scene already leaving, and is dropped; otherwise
  // onwards could run twice.
  if (!tally_.Get() || Attempt().IsLeaving()) return;
  tally_.Close();
  StartRoutine(TellWhatIsNew(std::move(onwards)));
}

engine::Routine VictoryPopups::TellWhatIsNew(std::function<void()> onwards) {
  if (const auto* decoration = NewDecoration(Attempt()))
    co_await DecorationUnlockedPopup::Announce(*decoration);
  Advertising::PlayInterstitial(1);
  onwards();
}

bool VictoryPopups::HasNextLevel() const {
  // Plus 1 for the number of this level and plus 1 for the next: at index 4 that is 6, which is
  // within a highest number of 6 but not of 5.
  const int next = Attempt().LevelIndex() + 2;
  // The highest number is remote, and can promise more levels than this copy of the game has.
  return next <= MaxPlayableLevel::MaxLevelNumber() && WumpleGameInitializer::GetRealLevelData(next);
}

void VictoryPopups::OnWatchAdClicked() {
  // The exchange comes last: it sets the flag only when a placement is ready, and a second click
  // while a video runs finds it true and returns.
  if (!Advertising::IsPlacementReady(kDoubling) || std::exchange(isDoublingBerries_, true)) return;
  // The berries are read now because the level may be gone when the video ends; for the same
  // reason self is a Ref, which can turn null.
  const auto finished = [self = engine::Ref(this),
                         berries = The<LevelVictory>().Reward().Berries()](bool didWatch) {
    // Promised before the look at self: PromiseDoubling is static, so a player who has left the
    // level still gets his berries.
    if (didWatch) PromiseDoubling(berries);
    if (!self) return;
    // Stays true after a watched video, so that the same win is not doubled twice; one broken off
    // allows another try.
    self->isDoublingBerries_ = didWatch;
    if (didWatch) self->OnMissionTallyCloseClicked();
  };
  // When no video starts, the callback is called here to clear the flag.
  if (!Advertising::PlayRewardedVideo(kDoubling, "wumpleberries", finished)) finished(false);
}

// Not before the video was seen, or who ends the game meanwhile is paid without it. The village pays it out.
void VictoryPopups::PromiseDoubling(int berries) {
  // Added, not set, so that a promise not yet paid out is kept: 30 waiting and 40 now make 70.
  Record().adWumpleberryReward += berries;
  Save(false);
}

// --- the ranking of endless levels ---

void VictoryPopups::OpenBrunkosLeaderboard() {
  auto* popup =
      ranking_.Take<BrunkosChallengeLeaderboardPopup>(Attempt().Popups(), "BrunkosChallengeLeaderboardPopup");
  for (engine::Event<>* home :
       {&popup->CloseEvent, &popup->HomeButtonClickedEvent, &popup->CollectButtonClickedEvent})
    ranking_.Hear(*home, this, &VictoryPopups::HandleHomeButtonClickBrunkosLeaderboard);
  ranking_.Hear(popup->PlayButtonClickedEvent, this, &VictoryPopups::HandlePlayButtonClickBrunkosLeaderboard);
  popup->InitPopup(ChallengeManager::GetCurrentChallengeState(), online::GameServices::Instance().PlayerId(),
                   true);
  popup->DailyGiveActive = Record().GetDailyGiftDay().value_or(0);
  ranking_.Open();
}

void VictoryPopups::HandlePlayButtonClickBrunkosLeaderboard() {
  ranking_.Close();
  Attempt().GoToNextLevel();
}

void VictoryPopups::HandleHomeButtonClickBrunkosLeaderboard() {
  Advertising::DestroyAdBanner();
  ranking_.Close();
  Attempt().GoToCollectionScene();
}

}  // namespace game
