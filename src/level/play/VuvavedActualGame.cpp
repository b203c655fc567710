/*
 * Runs a real attempt at a level from the info popup to the scene change that ends it. Init
 * prepares the statistics and opens the popup or goes straight to StartPlay, where the base class
 * takes over. Win, loss, pause and gifts are passed on to components on the same object, which
 * therefore must be there. The ways out go through BeginLeaving, which sets the replay flag that
 * Init reads the next time. Statistics are shared through the static UserLevelStats, which
 * BeginStatistics prepares before play starts.
 */
#include "level/play/VuvavedActualGame.h"

#include <algorithm>
#include <cstdlib>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "events/calendar/RunningEvents.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/logging/LogIt.h"
#include "level/attempt/LevelGifts.h"
#include "level/attempt/LevelLoss.h"
#include "level/attempt/LevelPause.h"
#include "level/attempt/LevelVictory.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "level/play/InfinityModeLevelDatabase.h"
#include "level/play/LevelReward.h"
#include "level/play/WumpleGameInitializer.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/FirebaseConstants.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/LinkPopup.h"

namespace game {

namespace {

using Initializer = WumpleGameInitializer;
using Stats = UserLevelStats;

constexpr const char* kReporter = "VuvavedActualGame";

// Keeps two counters equal. The queue's event tells of changes, so InitializeBubbleShooter also
// calls this once for the starting count.
void NoteShotsLeft(int shots, bool /*hasBeenLow*/) {
  *Stats::bubblesRemaining = *FirebaseConstants::BubbleRemaining = shots;
}

}  // namespace

ENGINE_COMPONENT(VuvavedActualGame);

void VuvavedActualGame::Fields(engine::Fields& f) {
  Game::Fields(f);
  f("m_wumpleDatabase", m_wumpleDatabase);
  f("m_iconDatabase", m_iconDatabase);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_sfxCelebration", m_sfxCelebration);
  f("winTransitionFade", winTransitionFade);
  f("m_winPopupDelayWithoutDecorationUnlock", m_winPopupDelayWithoutDecorationUnlock);
  f("m_winPopupDelayWithDecorationUnlock", m_winPopupDelayWithDecorationUnlock);
}

// --- the attempt ---

int VuvavedActualGame::CrownsAtStake() const {
  const auto event = StreakEventsManager::GetActiveEvent();
  // Nothing is at stake without a streak event, on minimap levels or where the booster check
  // holds.
  if (!event || isMinimapLevel || m_boosterDatabase->IsSuperOrBoosterFtueAtLevelNumber(levelIndex)) return 0;
  const int crowns = VuvavedSaveService::Record()->currentStreakProgress;
  // With 3 crowns, OneDrop risks 1 and other types risk 3; with none, min keeps it at 0.
  return event->m_streakLoseType == StreakLoseType::OneDrop ? std::min(crowns, 1) : crowns;
}

// Counts the crowns on minimap levels too, unlike CrownsAtStake, so the two are not
// interchangeable.
int VuvavedActualGame::StreakLevel() {
  return StreakEventsManager::GetActiveEvent() ? VuvavedSaveService::Record()->currentStreakProgress : 0;
}

bool VuvavedActualGame::IsRoguelikeEvent() {
  return MinimapEventManager::Instance() && MinimapEventManager::Instance()->IsActiveEventRoguelike();
}

// The last level is exempt, however late it is: of 10 levels, index 8 gives 9 < 10 and the clock
// counts, index 9 gives 10 < 10 and it does not.
bool VuvavedActualGame::HasMapEnded() const {
  const auto event = isMinimapLevel ? MinimapEventManager::ShownEvent() : nullptr;
  return event && levelIndex + 1 < event->numberOfLevels() &&
         MinimapEventManager::Instance()->HasRunOutOfTime();
}

bool VuvavedActualGame::IsBossLevel() const {
  return ILevelData::GetIsBossLevel(m_levelData.get());
}

// Either sign will do. The shooter must exist, so this is for the time after
// InitializeBubbleShooter has run.
bool VuvavedActualGame::HasShot() const {
  return vuvavedShooter->MadeMove() || vuvavedShooter->GetBubbleLauncher()->LastBubbleShot();
}

// Takes the shots left from the live queue and not from the statistics, so it needs a shooter and
// can change until play is over.
LevelReward VuvavedActualGame::ComputeReward() const {
  return LevelReward::For(m_levelData->targetWinRate, *Stats::bubblesRemoved, *Stats::collectedItems,
                          vuvavedShooter->GetBubbleQueue()->BubbleCount());
}

void VuvavedActualGame::HandleEndLevelTracking(LevelOutcome outcome, bool retried) {
  const LevelReward reward = ComputeReward();
  *Stats::totalScore = reward.totalScore;
  *Stats::difficultyBonus = reward.scoreMultiplier;
  *Stats::wumpleberriesWon = reward.Berries();
  Stats::FinishTracking(outcome, retried);
}

// --- the way in ---

void VuvavedActualGame::Init(int index, const Level& levelData, HeartService* hearts, IPopupService* popups,
                             VuvavedGameplayHud* gameplayHud) {
  // Index and hearts are stored before the base class runs, so that whatever it calls back into
  // finds them set.
  levelIndex = index;
  heartService = hearts;
  Game::Init(levelData, popups, gameplayHud);
}

void VuvavedActualGame::Init(const Level& levelData) {
  LogIt::Log("VuvavedActualGame.Init()");
  m_levelData = levelData;
  // Assigned rather than added, so starting further levels does not pile up handlers.
  VuvavedSaveService::Record()->boosterInventory.onInventoryUpdated = &Analytics::UpdateBoosterInventory;
  BeginStatistics();

  // Index -1 is a new player's first level. That and a replay skip the popup, and with it the
  // choice of boosters.
  if (levelIndex == -1 || Initializer::GetLevelConfiguration(Initializer::isReplayKey, false))
    return StartPlay();
  OpenLevelInfoPopup();
}

// Index -1 gives mission number 0. The endless details come from the text that loading the level
// left behind, so the level must have been loaded first.
void VuvavedActualGame::BeginStatistics() {
  Stats::BeginTracking();
  *Stats::missionNumber = levelIndex + 1;
  *Stats::isBrunkoLevel = isInfinityLevel;
  *Stats::isMinimapLevel = isMinimapLevel;
  *Stats::isTutorial = FtueManager::IsCurrentLevelFtue();
  if (isInfinityLevel) {
    const std::string& info = *InfinityModeLevelDatabase::loadedInfinityLevelInfo;
    // "Medium,7" gives Medium and 7. Without a comma, find returns npos and npos + 1 wraps to 0,
    // so both parts are the whole text, and atoi makes 0 of one that does not start with a number.
    const std::size_t comma = info.find(',');
    *Stats::brunkoLevelDifficulty = info.substr(0, comma);
    *Stats::brunkoLevelNumber = std::atoi(info.substr(comma + 1).c_str());
  }
  if (!isMinimapLevel) return;
  *Stats::minimapLevelNumber = levelIndex + 1;
  const auto event = MinimapEventManager::ShownEvent();
  if (!event) return LogIt::Error(kReporter, "null eData when an active minimap event was expected.");
  *Stats::minimapId = event->ID;
}

void VuvavedActualGame::OpenLevelInfoPopup() {
  // A target rate of 20 opens the hard popup, 21 the plain one.
  const bool isHard = LevelReward::IsHard(m_levelData->targetWinRate);
  auto* popup =
      infoPopup_.Take<WumpleLevelInfoPopup>(*popupService, isHard ? "HardLevelInfoPopup" : "LevelInfoPopup");
  if (!popup) return LogIt::Error(kReporter, "Received a null WumpleLevelInfoPopup.");
  infoPopup_.Hear(popup->CancelEvent, this, &VuvavedActualGame::HandleLevelInfoCancelEvent);
  infoPopup_.Hear(popup->PlayEvent, this, &VuvavedActualGame::HandleLevelInfoPlayEvent);
  popup->SetLevelIndex(levelIndex);
  popup->UpdateLevelInfoPopupData(*m_levelData, StreakLevel(), isInfinityLevel, isMinimapLevel);
  // Cleared before binding, so that the popup does not start with a booster chosen earlier.
  m_boosterHelper.ChooseNone();
  m_boosterHelper.BindTo(*popup, *popupService, m_iconDatabase);
  infoPopup_.Open();
  LevelInfoPopupOpened(*popup);
  Analytics::Funnel_event(FunnelEvents::PRELEVELPOPUP_LOADED);
}

void VuvavedActualGame::CloseLevelInfoPopup() {
  // Needs the popup from OpenLevelInfoPopup; the reference cast would throw std::bad_cast on
  // another type. The helper is unbound while the popup is still held.
  auto& popup = dynamic_cast<WumpleLevelInfoPopup&>(*infoPopup_.Get());
  m_boosterHelper.UnbindFrom(popup);
  infoPopup_.Close();
  LevelInfoPopupClosed(popup);
}

void VuvavedActualGame::HandleLevelInfoCancelEvent() {
  CloseLevelInfoPopup();
  GoToWorldMap();
}

void VuvavedActualGame::HandleLevelInfoPlayEvent(int) {
  Analytics::Funnel_event(FunnelEvents::PRELEVELPOPUP_PLAYCLICKED);
  CloseLevelInfoPopup();
  // Asked on the click and not on opening, since the event may run out while the popup is open.
  HasMapEnded() ? GoToWorldMap() : StartPlay();
}

// Reached from the popup or straight from Init. Boosters are settled before the base class starts,
// because InitializeBubbleShooter counts them.
void VuvavedActualGame::StartPlay() {
  JoinRunningEvents();  // The popup may have stood open for hours.
  // Who starts with a full meter anyway keeps the booster for it.
  if (CrownsAtStake() > 0 &&
      std::ranges::count(StreakEventsManager::GetActiveEvent()->BoostersAt(StreakLevel()),
                         BoosterType::SuperFill))
    StartBoosters::Set(BoosterType::SuperFill, false);
  *StartBoosters::haveBegun = false;
  // The qualified call runs the base version. A plain Init would come back to the override above
  // and open the popup or call StartPlay again.
  Game::Init(m_levelData);
  if (engine::World::Instance().ActiveSceneName() == "VuvavedGameplay")
    Analytics::Custom_Event(Stats::EventNameForLevel("missionStarted"), StartRecord());
}

shooter::BubbleShooter* VuvavedActualGame::InitializeBubbleShooter(const Level& levelData) {
  LogIt::Log("currentLevelData.gameMode: " + levelData->gameMode);
  // The result has to be a VuvavedBubbleShooter: the cast gives null for another type, and the
  // lines below use it at once.
  vuvavedShooter = dynamic_cast<VuvavedBubbleShooter*>(MakeShooter(levelData, levelIndex, false));
  FtueManager::SetBubbleShooter(vuvavedShooter.Get());
  shooter::BubbleQueue& queue = *vuvavedShooter->GetBubbleQueue();
  *Stats::bubblesBeginning = queue.BubbleCount();
  NoteShotsLeft(queue.BubbleCount(), false);
  queue.BubbleCountChangeEvent.Add(&NoteShotsLeft);
  // Comes after vuvavedShooter is set, as CountPrelevelBooster notes the booster on it too.
  for (BoosterType booster : StartBoosters::All()) CountPrelevelBooster(booster);
  return vuvavedShooter.Get();
}

// Two boosters are flags and SuperFill is a count. An unknown one is logged and returns early, so
// the shooter does not count it either.
void VuvavedActualGame::CountPrelevelBooster(BoosterType booster) {
  switch (booster) {
    case BoosterType::StarShower:
      *Stats::boostersUsed_starShower = true;
      break;
    case BoosterType::MoreBubbles:
      *Stats::boostersUsed_extraBubbles = true;
      break;
    case BoosterType::SuperFill:
      ++*Stats::boostersUsed_superfill;
      break;
    default:
      return LogIt::Error(kReporter, "VuvavedActualGame doesn't know how to deal with pre-level booster " +
                                         std::string(engine::EnumName(booster)));
  }
  vuvavedShooter->IncrementUsedBooster(booster);
}

engine::Json::Object VuvavedActualGame::StartRecord() const {
  engine::Json::Object start{{"elementName", "levelStarted"},
                             {"isBrunkoLevel", isInfinityLevel},
                             {"isMinimapLevel", isMinimapLevel}};
  const auto add = [&](const char* key, engine::Json value) { start.emplace_back(key, std::move(value)); };
  if (isInfinityLevel) {
    add("brunkoLevelNumer", *Stats::brunkoLevelNumber);
    add("brunkoLevelDifficulty", *Stats::brunkoLevelDifficulty);
  } else if (isMinimapLevel) {
    add("miniMapLevelNumber", levelIndex + 1);
  }
  // Text, unlike the numbers above: endless level 7 becomes "7", and index 4 elsewhere becomes
  // "5".
  add("missionName", std::to_string(isInfinityLevel ? *Stats::brunkoLevelNumber : levelIndex + 1));
  if (isMinimapLevel) add("minimapId", *Stats::minimapId);
  add("startingBubble", *Stats::bubblesBeginning);
  add("isTutorial", FtueManager::IsCurrentLevelFtue());
  // An empty group is left out here, while the structure group is sent whenever it is set.
  if (auto group = GameConstants::TryGetString(GameConstantsKeys::LevelDataGroup); group && !group->empty())
    add("levelDataGroup", *group);
  if (auto group = GameConstants::TryGetString(GameConstantsKeys::LevelStructureGroup))
    add("levelStructureGroup", *group);
  return start;
}

void VuvavedActualGame::Bind() {
  vuvavedShooter->WinEventStart.AddIfNew(this, &VuvavedActualGame::HandleWinEventStart);
  Game::Bind();
}

void VuvavedActualGame::Unbind() {
  if (vuvavedShooter) vuvavedShooter->WinEventStart.Remove(this, &VuvavedActualGame::HandleWinEventStart);
  Game::Unbind();
}

void VuvavedActualGame::HandleWinEventStart() {
  // A new player's first level counts as the first of the map once it is won.
  levelIndex = std::max(levelIndex, 0);
  Object().Get<LevelVictory>()->HandleWinEventStart();
}

void VuvavedActualGame::Win() {
  Object().Get<LevelVictory>()->Win();
  IAM::Request("iam.game.levelEnd");
}

void VuvavedActualGame::Lose() {
  Object().Get<LevelLoss>()->Lose();
}

void VuvavedActualGame::Pause() {
  Object().Get<LevelPause>()->Pause();
}

void VuvavedActualGame::OnUpdate() {
  if (IsBackKeyForLevel()) Pause();
}

// --- the ways out ---

void VuvavedActualGame::BeginLeaving(bool isReplay) {
  isLeaving_ = true;
  // The level's end may have pushed a link's popup aside.
  *deeplinkPopupOpen = false;
  // Keeps the player from shooting while the next scene loads. Cancelling the info popup gets here
  // before a shooter has been made.
  if (vuvavedShooter) vuvavedShooter->SetInputEnabled(false);
  Initializer::SetLevelConfiguration(Initializer::isReplayKey, isReplay);
  // A replay keeps the chosen boosters, since it skips the popup where they are chosen.
  if (!isReplay) StartBoosters::Clear();
}

void VuvavedActualGame::GoToWorldMap() {
  isMinimapLevel ? GoToVuvavedMiniMapScene() : GoToCollectionScene();
}

void VuvavedActualGame::GoToCollectionScene() {
  BeginLeaving(false);
  *Stats::retryAmount = 0;
  StartRoutine(IAM::CheckSpecialSales());
  shooter::LoadingScreen::LoadLevel(kVillageScene);
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::GAME_COLLECTION);
}

void VuvavedActualGame::GoToVuvavedMiniMapScene() {
  BeginLeaving(false);
  shooter::LoadingScreen::LoadLevel(kMinimapScene);
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::GAME_MINIMAP);
}

void VuvavedActualGame::Replay() {
  // In a roguelike event a replay leads back to the map instead. That way out calls BeginLeaving
  // itself, with the replay flag off.
  if (isMinimapLevel && IsRoguelikeEvent()) return GoToVuvavedMiniMapScene();
  BeginLeaving(true);
  LogIt::Log("Want to make this not reload the scene.");
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::GAME_GAME);
  Game::Replay();
}

// Reloads the active scene with the replay flag off and the boosters cleared, so Init opens the
// info popup again unless the index is -1.
void VuvavedActualGame::StartAnew() {
  BeginLeaving(false);
  shooter::LoadingScreen::LoadLevel(engine::World::Instance().ActiveSceneName());
}

void VuvavedActualGame::GoToNextLevel() {
  BeginLeaving(false);
  if (hud) hud->Finish();
  vuvavedShooter->Finish();
  int nextIndex = levelIndex + 1;
  if (isInfinityLevel) {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    // The empty text names nothing to resume, so a new level is picked and noted as played in the
    // record.
    if (!InfinityModeLevelDatabase::GetInfinityLevel(record.highestInfinityLevelCompleted,
                                                     record.infinityLevelsPlayed, {}))
      LogIt::Error(kReporter, "Infinity Leveldata is null");
    // Recorded and saved before the scene changes, so the level can be resumed from its text.
    record.currentInfinityLevelInfo = *InfinityModeLevelDatabase::loadedInfinityLevelInfo;
    VuvavedSaveService::Instance()->Save(false);
    // An endless level does not move the player along the map, so the index passed on is the
    // highest completed one.
    nextIndex = record.highestLevelCompletedIndex;
  }
  Initializer::Choose({.levelIndex = nextIndex, .isEndless = isInfinityLevel});
  LogIt::Warn("Reloading Gameplay scene. TODO: Reuse the current scene.");
  shooter::LoadingScreen::LoadLevel(engine::World::Instance().ActiveSceneName());
}

// --- for others ---

void VuvavedActualGame::OpenCoinStorePopup() {
  // Held in a member, because a local pointer would give up its hold on the controller as soon as
  // this returns.
  m_coinStoreFlowController = std::make_shared<CoinStoreFlowController>();
  m_coinStoreFlowController->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::Normal, {});
}

void VuvavedActualGame::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  Object().Get<LevelGifts>()->OpenBoosterGrantedPopup(rewardType, rewardAmount);
}

void VuvavedActualGame::OpenAdBoosterReward(BoosterType rewardType) {
  Object().Get<LevelGifts>()->OpenAdBoosterReward(rewardType);
}

void VuvavedActualGame::OpenPurchaseFailedPopup() {
  Object().Get<LevelGifts>()->OpenPurchaseFailedPopup();
}

}  // namespace game
