/*
 * Adds the game's rules to the framework's shooter: when a level is won, how its end is staged,
 * and what follows from bubbles being shot, popped or dropped. LoadRules sets the mode, the goal
 * and the super for a level, and the overridden callbacks then feed the counters. Popped and
 * dropped bubbles both pass through CountRemoved, which tells reports_ and may set off the
 * fireworks. CountCollected moves the total that IsGameWon compares with the goal. WinSequence and
 * LoseSequence are routines that wait frame by frame, so objects they hold may vanish meanwhile.
 */
#include "rules/shooter/VuvavedBubbleShooter.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/kinds/GumBubble.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/queue/BubbleQueueLowWarning.h"
#include "account/players/PfUserDataClass.h"
#include "content/tables/BoosterDatabase.h"
#include "engine/animation/Tween.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"
#include "rules/blasts/PlusBubble.h"
#include "rules/rescues/NpcBubble.h"
#include "rules/shooter/LevelEnding.h"
#include "rules/shooter/WeeklyScoresData.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/FirebaseConstants.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/audio/AudioManager.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;

ENGINE_COMPONENT(VuvavedBubbleShooter);

namespace {

int CountOf(const ILevelData& level, BubbleType type) {
  return static_cast<int>(std::ranges::count(level.bubbles, type, &BubbleTypeBubbleDataPair::bubbleType));
}

int CollectionGoalOf(const ILevelData& level) {
  // With NpcBubbles the goal is 1 however many the level lists, since CountRemoved counts only the
  // centre one of them. Seven NpcBubbles give 1; five ItemBubbles and no NpcBubble give 5.
  return CountOf(level, BubbleType::NpcBubble) > 0 ? 1 : CountOf(level, BubbleType::ItemBubble);
}

}  // namespace

void VuvavedBubbleShooter::Fields(engine::Fields& f) {
  PlaymakerBubbleShooter::Fields(f);
  f("m_superManager", m_superManager);
  f("m_fireworksVFX", m_fireworksVFX);
  f("m_fireworksShortSFX", m_fireworksShortSFX);
  f("m_bigBubbleDropScreenshakeIntensity", m_bigBubbleDropScreenshakeIntensity);
  f("m_weeklyScoresData", m_weeklyScoresData);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_superActivateLoopSfx", m_superActivateLoopSfx);
  f("m_rainbowBubbleActivationSfx", m_rainbowBubbleActivationSfx);
  f("m_horizontalZapActivationSfx", m_horizontalZapActivationSfx);
  f("m_verticalZapActivationSfx", m_verticalZapActivationSfx);
  f("m_colorClearActivationSfx", m_colorClearActivationSfx);
  f("missSfx", missSfx);
  f("dropSfx", dropSfx);
}

void VuvavedBubbleShooter::Initialize() {
  PlaymakerBubbleShooter::Initialize();
  AddBubbleManager(std::make_unique<ColorClearBoosterBubbleManager>());
  // Holds a Ref instead of a bare this, so a launcher that outlives the shooter gets false and no
  // dangling pointer.
  GetBubbleLauncher()->IsWasted = [self = engine::Ref(this)](const shooter::TrajectoryData& path) {
    return self && self->IsWasted(path);
  };
  if (auto* warning = GetBubbleLauncher()->Object().GetInChildren<shooter::BubbleQueueLowWarning>())
    warning->BindTo(this);
  m_freeBubbles.clear();
  ForgetUnplayed();
  // AddIfNew keeps this to one subscription if Initialize runs again; a second one would report a
  // win twice.
  WinEventStart.AddIfNew(this, &VuvavedBubbleShooter::WinEventVuvaved);
  if (!m_superManager) return;
  m_superManager->Init(GetBubbleQueue(), GetBubbleLauncher());
  if (auto* board = dynamic_cast<WumpleBoard*>(Board.Get()))
    board->SuperActivated.AddIfNew(m_superManager.Get(), &SuperManager::PlaySuperAnim);
  else
    LogIt::Error(this, "VuvavedBubbleShooter should have a WumpleBoard assigned.");
}

void VuvavedBubbleShooter::UnBind() {
  StopSuperLoopSfx();
  PlaymakerBubbleShooter::UnBind();
}

void VuvavedBubbleShooter::Load(const Level& levelData, int levelIndex, bool testing) {
  // The rules come first, so the goal and the collected total are set before the base class loads
  // the level.
  LoadRules(*levelData, levelIndex);
  PlaymakerBubbleShooter::Load(levelData, levelIndex, testing);
}

void VuvavedBubbleShooter::LoadRules(const ILevelData& levelData, int levelIndex) {
  // Reset before parsing, so that a name that doesn't parse can't leave the previous level's mode
  // in force.
  gameMode_ = {};
  engine::ParseEnum(levelData.gameMode, gameMode_);
  levelIndex_ = levelIndex;
  *FirebaseConstants::BubbleCountBeginning = levelData.bubbleCount;
  // Needs gameMode_ from above, as isCollectionLevel reads it. Other modes get a goal of 0, which
  // IsGameWon never looks at.
  m_collectionGoalCount = isCollectionLevel() ? CollectionGoalOf(levelData) : 0;
  m_totalCollectionCollected = 0;
  SetupDataForModes();
  if (m_superManager)
    m_superManager->LoadSuperStuff(levelData, dynamic_cast<WumpleBoard*>(Board.Get()), levelIndex);
}

// --- the super ---

void VuvavedBubbleShooter::OnBubbleParticlesReachedMeter(IBubble* bubble) {
  // The meter rises when the particles arrive, not when the bubble pops.
  if (m_superManager) m_superManager->IncrementSuperIfNeeded(*bubble, SuperManager::PopOrDrop::Pop);
}

SuperCharacter VuvavedBubbleShooter::Character() const {
  const auto* board = dynamic_cast<const WumpleBoard*>(Board.Get());
  // On another kind of board the character is null, and Cheer, Sulk and Leave cope with that.
  return SuperCharacter(board ? board->wumpleAnim.Get() : nullptr);
}

void VuvavedBubbleShooter::CheckBubbleActionsAfterPoppingAll() {
  shooter::BoardSnapshot(*Board).Tell<shooter::IHandleBubbleActionAfterPoppingAll>(
      [](auto& bubble) { bubble.OnBubbleActionAfterPoppingAll(); });
}

void VuvavedBubbleShooter::HideWumple() {
  Character().Leave();
}

// --- winning and losing ---

bool VuvavedBubbleShooter::IsGameWon() const {
  // Outside collection levels only bubbles that have to go stand in the way, so the board needn't
  // be empty.
  if (!isCollectionLevel())
    return isWinCheatActivated || std::ranges::none_of(shooter::BoardSnapshot(*Board), &IBubble::HasToGo);
  // An empty board wins when the last Pombles are home.
  return m_totalCollectionCollected >= m_collectionGoalCount || isWinCheatActivated ||
         (Board->GetSize() == 0 && PomblesInTheAir() == 0);
}

// Says yes earlier than IsGameWon by counting falling Pombles as home. With a goal of 3, two home
// and one in the air, the win is certain, but the level isn't won until that one has arrived.
bool VuvavedBubbleShooter::IsWinCertain() const {
  if (IsGameWon()) return true;
  return isCollectionLevel() &&
         (Board->GetSize() == 0 || m_totalCollectionCollected + PomblesInTheAir() >= m_collectionGoalCount);
}

int VuvavedBubbleShooter::PomblesInTheAir() const {
  return CountDropping(BubbleType::ItemBubble);
}

bool VuvavedBubbleShooter::hasRainbowChest() const {
  return CountOf(*LevelData(), BubbleType::NpcBubble) > 0;
}

bool VuvavedBubbleShooter::IsWonByPopping() const {
  return gameMode_ == GameMode::PopBubbles;
}

engine::Routine VuvavedBubbleShooter::LoseSequence() {
  StopSuperLoopSfx();
  TriggerNewBubblesPoppedQuest();
  if (auto* saves = VuvavedSaveService::Instance()) saves->Save(false);  // As the player is shown it.
  const engine::Ref<shooter::BubbleQueue> queue = GetBubbleQueue();
  // A copy, because RemoveBubble changes the queue as pops end, which can happen while this loop
  // still runs.
  const std::vector<IBubble*> waiting = queue->Bubbles();
  for (auto bubble = waiting.rbegin(); bubble != waiting.rend(); ++bubble) {
    // The pop of a hidden one is over at once.
    (*bubble)->PopEndEvent.Add(queue.Get(), &shooter::BubbleQueue::RemoveBubble);
    (*bubble)->Pop();
  }
  const auto isSulking = Character().Sulk();
  constexpr double kLongestWait = 3;
  const double end = engine::Time::Now() + kLongestWait;
  // Goes on once the clip is over and the queue has no active bubble, or after 3 seconds at the
  // latest. The queue is tested each time, since it may be destroyed between frames.
  while ((*isSulking || (queue && queue->ActiveBubble())) && engine::Time::Now() < end)
    co_await engine::NextFrame();
  // Takes away what is left when the time limit ended the wait.
  if (queue) queue->ClearQueue();
  co_await PlaymakerBubbleShooter::LoseSequence();
}

void VuvavedBubbleShooter::WinEventVuvaved() {
  GameIsOver = true;
  const int weeklyScore = m_weeklyScoresData ? m_weeklyScoresData->GetScoreForPlayer(
                                                   PfUserDataClass::GetPlayerLevel(), *LevelData())
                                             : 0;
  reports_.LevelWon(m_superManager ? m_superManager->superType : std::string(), weeklyScore);
}

engine::Routine VuvavedBubbleShooter::WinSequence() {
  StopSuperLoopSfx();
  // Published before the first wait, so the quests have the win even when a tap cuts the show
  // short.
  reports_.PublishWin(gameMode_);
  Character().Cheer();
  const LeftoverFireworks fireworks(*GetBubbleQueue(), FireworkLauncher());
  const ImpatientTap tap;
  constexpr double kWordsAreRead = 2, kSumIsRead = 0.5;
  // The least time the show lasts without a tap; the loop below can only move it later.
  double end = engine::Time::Now() + kWordsAreRead;
  do {
    fireworks.CountDown();
    // While anything falls or flies, the end stays at least 0.5 s ahead. Fireworks that stop after
    // 3 s end the show at about 3.5 s; if they stop after 1 s, the first 2 s still hold.
    if (BubblesAreDropping() || fireworks.AreUnderWay())
      end = std::max(end, engine::Time::Now() + kSumIsRead);
    co_await engine::NextFrame();
  } while (!tap.HasCome() && engine::Time::Now() < end);
  // After a tap the label may still show shots, so it is set to 0 here.
  fireworks.End();
}

// --- how a turn feels ---

engine::Routine VuvavedBubbleShooter::StartTurnSequence() {
  bubblesDroppedOrPoppedThisTurn_ = 0;
  nonThrownBubblesPoppedThisTurn_ = 0;
  // Allows one more show of bonus fireworks; ActivateBonusFireworks sets it.
  hasFireworksThisTurn_ = false;
  co_return;
}

// A butterfly neither shakes nor passes the shake on to the second ring.
std::vector<IBubble*> VuvavedBubbleShooter::GetBubblesToJiggle(int originCol, int originRow) const {
  const auto origin = shooter::VectorHex::FromColumnRowCoordinates(originCol, originRow);
  std::vector<IBubble*> bubbles = PlaymakerBubbleShooter::GetBubblesToJiggle(originCol, originRow);
  std::erase_if(bubbles,
                [](IBubble* bubble) { return bubble->GetBubbleType() == BubbleType::ButterflyBubble; });
  // Holds the origin and those of its neighbours that are no butterflies. A bubble of the second
  // ring stays only if it touches one of these, so one linked to the origin through butterflies
  // alone is left out.
  std::vector<shooter::VectorHex> shaken = {origin};
  for (const IBubble* bubble : bubbles)
    if (bubble->Position().IsNeighbor(origin)) shaken.push_back(bubble->Position());
  std::erase_if(bubbles, [&](IBubble* bubble) {
    return std::ranges::none_of(shaken, [&](auto cell) { return cell.IsNeighbor(bubble->Position()); });
  });
  return bubbles;
}

void VuvavedBubbleShooter::OnBubbleLauncherStartedThrow(IBubble* thrownBubble) {
  // The count towards the fireworks starts anew with the shot. The other two counters of the turn
  // are reset in StartTurnSequence only.
  bubblesDroppedOrPoppedThisTurn_ = 0;
  // Kept for CountRemoved, which tells the shot itself from the bubbles it brings down.
  lastShotId_ = thrownBubble->Id();
  RestoreAllBubblesToOriginalLayer();
  reports_.BubbleShot(*thrownBubble);
  StopSuperLoopSfx();
  PlaymakerBubbleShooter::OnBubbleLauncherStartedThrow(thrownBubble);
  // Boosters and coins used since the last shot are settled by this one. They are forgotten before
  // the save, and a shot without any writes no save.
  if (!HasUnplayed()) return;
  ForgetUnplayed();
  if (auto* saves = VuvavedSaveService::Instance()) saves->Save(false);
}

void VuvavedBubbleShooter::OnBubbleLauncherFinishedThrow(IBubble* thrownBubble, IBubble* hitBubble) {
  PlaymakerBubbleShooter::OnBubbleLauncherFinishedThrow(thrownBubble, hitBubble);
  // Asked after the base class has dealt with the hit, so pops it has started keep the miss sound
  // silent.
  if (!BubblesArePopping()) AudioManager::Instance().PlaySoundEffect(missSfx);
}

void VuvavedBubbleShooter::OnBubbleAddedOnBoard(IBubble* bubble) {
  PlaymakerBubbleShooter::OnBubbleAddedOnBoard(bubble);
  // Bubbles are pooled and may come onto a board again, hence AddIfNew: a second subscription
  // would fill the meter twice for one bubble.
  bubble->ParticlesReachedMeterEvent.AddIfNew(this, &VuvavedBubbleShooter::OnBubbleParticlesReachedMeter);
  if (auto* gum = dynamic_cast<shooter::GumBubble*>(bubble)) gum->ResolveDependency(GetBubbleQueue());
  if (auto* colored = dynamic_cast<shooter::ColoredBubbleBase*>(bubble))
    colored->WouldTriggerBigDropEvent.AddIfNew(this, &VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop);
}

void VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop(IBubble* bubble) {
  ScreenShake::Screenshake(m_bigBubbleDropScreenshakeIntensity);
  // One shake for each time the bubble is put on the board. The cast can't fail, as only a
  // ColoredBubbleBase was subscribed.
  dynamic_cast<shooter::ColoredBubbleBase&>(*bubble).WouldTriggerBigDropEvent.Remove(
      this, &VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop);
}

// --- what leaves the board ---

void VuvavedBubbleShooter::OnBubblePopped(IBubble* bubble) {
  // A Pomble counts when its pop has ended, not when it begins. Subscribed before the base class
  // is called, so that an early end isn't missed.
  if (bubble->GetBubbleType() == BubbleType::ItemBubble)
    bubble->PopEndEvent.AddIfNew(this, &VuvavedBubbleShooter::OnPombleArrived);
  if (const auto* plus = dynamic_cast<PlusBubble*>(bubble)) AddShotsOf(*plus);
  CountRemoved(*bubble);
  PlaymakerBubbleShooter::OnBubblePopped(bubble);
}

void VuvavedBubbleShooter::OnBubbleDropped(IBubble* bubble) {
  AudioManager::Instance().PlaySoundEffect(dropSfx);
  // As with a pop, a falling Pomble counts on arrival; until then PomblesInTheAir has it.
  if (bubble->GetBubbleType() == BubbleType::ItemBubble)
    bubble->DropEndEvent.AddIfNew(this, &VuvavedBubbleShooter::OnPombleArrived);
  CountRemoved(*bubble);
  PlaymakerBubbleShooter::OnBubbleDropped(bubble);
}

void VuvavedBubbleShooter::OnBubbleSwapped() {
  ++*UserLevelStats::colorChanges;
  PlaymakerBubbleShooter::OnBubbleSwapped();
}

void VuvavedBubbleShooter::CountRemoved(const IBubble& bubble) {
  constexpr int kEnoughForFireworks = 10;
  const bool isCaptive = NpcBubble::IsCenter(&bubble);
  // A captive counts at once, unlike a Pomble, which is counted on arrival.
  if (isCaptive) CountCollected();
  reports_.BubbleRemoved(bubble);
  // Before the first shot lastShotId_ is empty and equals no id, so each bubble counts as not
  // thrown.
  if (bubble.Id() != lastShotId_) ++nonThrownBubblesPoppedThisTurn_;
  // Pops and drops add up: 3 popped and 7 dropped reach ten with the last drop. A captive is
  // enough by itself.
  if (++bubblesDroppedOrPoppedThisTurn_ >= kEnoughForFireworks || isCaptive) ActivateBonusFireworks();
}

void VuvavedBubbleShooter::CountCollected() {
  ++m_totalCollectionCollected;
  // Raised after the total has changed, so listeners read the new one.
  CollectionCountUpdated();
}

void VuvavedBubbleShooter::AddShotsOf(const PlusBubble& plus) {
  constexpr int kShots = 3;
  constexpr float kFlightSeconds = 0.5f;
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  // Taken before the shots are added, as it tells whether the row had a gap. From 0 the count goes
  // to 3 and a bubble is dealt here; from 5 it goes to 8 and none is.
  const int before = queue.BubbleCount();
  queue.SetBubbleCount(before + kShots);
  // The turn deals one bubble only, which doesn't fill a row that had run out.
  const bool isExtended = queue.size > shooter::BubbleQueue::kDefaultQueueSize;
  if ((before == 0 || (isExtended && before == 2)) && queue.GenerateNextBubble()) queue.Reposition();

  const engine::Ref<engine::GameObject> trail = plus.GetVFX();
  // The shots are already added; without an effect only the flight is left out.
  if (!trail) return;
  const auto* label = queue.Object().GetInChildren<shooter::BubbleCounterLabel>();
  // Flies to the counter label, or else to the fireworks' spawn point, or else to the queue
  // itself.
  const engine::GameObject* target = label ? &label->Object() : queue.bubbleFireworkSpawnPoint.Get();
  trail->transform.SetPosition(plus.Object().transform.Position());
  engine::MoveTo(*trail, (target ? *target : queue.Object()).transform.Position(), kFlightSeconds)
      .OnEnd([trail] {
        // Tested, since the trail may have been destroyed during its flight.
        if (trail) shooter::PoolManager::PoolObject(trail.Get());
      });
}

void VuvavedBubbleShooter::ActivateBonusFireworks() {
  // Without an effect the flag stays unset and the event isn't raised either.
  if (hasFireworksThisTurn_ || !m_fireworksVFX) return;
  hasFireworksThisTurn_ = true;
  shooter::PoolManager::GetInstance(m_fireworksVFX);
  BonusFireworksStartedEvent();
  AudioManager::Instance().PlaySoundEffect(m_fireworksShortSFX);
}

}  // namespace game
