#include "rules/shooter/VuvavedBubbleShooter.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/queue/BubbleQueueLowWarning.h"
#include "engine/machine/Input.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/pool/PoolManager.h"
#include "level/data/FlatLevelData.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/FirebaseConstants.h"
#include "ui/audio/AudioManager.h"
#include "ui/screen/ScreenShake.h"
#include "village/characters/BaseNpcAnimationController.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;

ENGINE_COMPONENT(VuvavedBubbleShooter);

namespace {

bool HasToGo(const IBubble* bubble) {
  switch (bubble->GetBubbleType()) {
    case BubbleType::NormalColored:
    case BubbleType::CoverBubble:
    case BubbleType::IceBubble:
    case BubbleType::ButterflyBubble:
    case BubbleType::GhostBubble:
    case BubbleType::DoubleColorBubble:
    case BubbleType::FloatingFlower:
    case BubbleType::DuplicatorBubble:
      return true;
    default:
      return false;
  }
}

int CountOf(const ILevelData& level, BubbleType type) {
  return static_cast<int>(std::ranges::count(level.bubbles, type, &BubbleTypeBubbleDataPair::bubbleType));
}

// Boosters and supers come on top of the level's shots.
bool CostsAShot(shooter::BubbleType type) {
  using enum shooter::BubbleType;
  for (auto extra : {RainbowBubble, SuperBubble, BounceSuper, NorthSuper, VSplit, HorizontalZapBubble,
                     ColorClearBooster, VerticalZapBubble})
    if (type == extra) return false;
  return true;
}

}  // namespace

void VuvavedBubbleShooter::Fields(engine::Fields& f) {
  PlaymakerBubbleShooter::Fields(f);
  f("m_superManager", m_superManager);
  f("m_fireworksVFX", m_fireworksVFX);
  f("m_fireworksShortSFX", m_fireworksShortSFX);
  f("m_bigBubbleDropScreenshakeIntensity", m_bigBubbleDropScreenshakeIntensity);
  f("missSfx", missSfx);
  f("dropSfx", dropSfx);
}

void VuvavedBubbleShooter::Initialize() {
  PlaymakerBubbleShooter::Initialize();
  *FirebaseConstants::BubbleRemaining = GetBubbleQueue()->BubbleCount();
  if (auto* warning = GetBubbleLauncher()->Object().GetInChildren<shooter::BubbleQueueLowWarning>())
    warning->BindTo(this);
  if (!m_superManager) return;
  m_superManager->Init(GetBubbleQueue(), GetBubbleLauncher());
  if (auto* board = dynamic_cast<WumpleBoard*>(Board.Get()))
    board->SuperActivated.AddIfNew(m_superManager.Get(), &SuperManager::PlaySuperAnim);
}

void VuvavedBubbleShooter::Load(const Level& levelData, int levelIndex, bool testing) {
  LoadRules(*levelData, levelIndex);
  PlaymakerBubbleShooter::Load(levelData, levelIndex, testing);
}

void VuvavedBubbleShooter::LoadRules(const ILevelData& levelData, int levelIndex) {
  gameMode_ = {};
  engine::ParseEnum(levelData.gameMode, gameMode_);
  if (m_superManager)
    m_superManager->LoadSuperStuff(levelData, dynamic_cast<WumpleBoard*>(Board.Get()), levelIndex);
}

// --- the super ---

void VuvavedBubbleShooter::OnBubbleParticlesReachedMeter(IBubble* bubble) {
  if (m_superManager) m_superManager->IncrementSuperIfNeeded(*bubble, SuperManager::PopOrDrop::Pop);
}

BaseNpcAnimationController* VuvavedBubbleShooter::Character() const {
  const auto* board = dynamic_cast<const WumpleBoard*>(Board.Get());
  return board ? board->wumpleAnim.Get() : nullptr;
}

// --- winning ---

bool VuvavedBubbleShooter::IsGameWon() const {
  if (PlaymakerBubbleShooter::IsGameWon()) return true;
  // Characters or things are to be freed, however much is popped.
  return !isCollectionLevel() && std::ranges::none_of(shooter::BoardSnapshot(*Board), HasToGo);
}

int VuvavedBubbleShooter::collectionGoalCount() const {
  return hasRainbowChest() ? 1 : CountOf(*LevelData(), BubbleType::ItemBubble);
}

bool VuvavedBubbleShooter::hasRainbowChest() const {
  return CountOf(*LevelData(), BubbleType::NpcBubble) > 0;
}

bool VuvavedBubbleShooter::IsWonByPopping() const {
  return gameMode_ == GameMode::PopBubbles;
}

int VuvavedBubbleShooter::CountBubblesThatHaveToGo() const {
  return static_cast<int>(std::ranges::count_if(shooter::BoardSnapshot(*Board), HasToGo));
}

engine::Routine VuvavedBubbleShooter::LoseSequence() {
  if (Character()) Character()->Lose(nullptr);
  co_await PlaymakerBubbleShooter::LoseSequence();
}

engine::Routine VuvavedBubbleShooter::WinSequence() {
  const shooter::BubbleQueue& queue = *GetBubbleQueue();
  const int shotsLeft = queue.isBubbleInfinite ? 0 : queue.BubbleCount();
  const engine::Ref<shooter::BubbleFireworkLauncher> show = shotsLeft > 0 ? FireworkLauncher() : nullptr;
  // Only the label counts down: the queue keeps its count for the bonus.
  const engine::Ref<shooter::BubbleCounterLabel> label =
      queue.Object().GetInChildren<shooter::BubbleCounterLabel>();
  if (show) show->StartBubbleFireworks(shotsLeft);
  // A tap doesn't wait for the end of it, but one that comes too soon was meant for another shot.
  constexpr double kSurprise = 0.8;
  const double begin = engine::Time::Now();
  auto isHurried = [=] { return engine::Input::WasPressed() && engine::Time::Now() - begin > kSurprise; };
  do {
    if (show && label) label->SetBubbleCount(show->BubbleCount());
    co_await engine::NextFrame();
  } while (!isHurried() &&
           (BubblesAreDropping() || (show && (show->IsPlaying() || show->HasBubblesInTheAir()))));
  if (show && label) label->SetBubbleCount(0);
}

// --- how a turn feels ---

engine::Routine VuvavedBubbleShooter::StartTurnSequence() {
  bubblesDroppedOrPoppedThisTurn_ = 0;
  hasFireworksThisTurn_ = false;
  co_return;
}

void VuvavedBubbleShooter::OnBubbleLauncherStartedThrow(IBubble* thrownBubble) {
  bubblesDroppedOrPoppedThisTurn_ = 0;
  if (CostsAShot(thrownBubble->GetBubbleType())) --*FirebaseConstants::BubbleRemaining;
  PlaymakerBubbleShooter::OnBubbleLauncherStartedThrow(thrownBubble);
}

void VuvavedBubbleShooter::OnBubbleLauncherFinishedThrow(IBubble* thrownBubble, IBubble* hitBubble) {
  PlaymakerBubbleShooter::OnBubbleLauncherFinishedThrow(thrownBubble, hitBubble);
  if (!BubblesArePopping()) AudioManager::Instance().PlaySoundEffect(missSfx);
}

void VuvavedBubbleShooter::OnBubbleAddedOnBoard(IBubble* bubble) {
  PlaymakerBubbleShooter::OnBubbleAddedOnBoard(bubble);
  bubble->ParticlesReachedMeterEvent.AddIfNew(this, &VuvavedBubbleShooter::OnBubbleParticlesReachedMeter);
  if (auto* colored = dynamic_cast<shooter::ColoredBubbleBase*>(bubble))
    colored->WouldTriggerBigDropEvent.AddIfNew(this, &VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop);
}

void VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop(IBubble* bubble) {
  ScreenShake::Screenshake(m_bigBubbleDropScreenshakeIntensity);
  dynamic_cast<shooter::ColoredBubbleBase&>(*bubble).WouldTriggerBigDropEvent.Remove(
      this, &VuvavedBubbleShooter::OnBubbleWouldTriggerLargeDrop);
}

void VuvavedBubbleShooter::OnBubblePopped(IBubble* bubble) {
  CountForBonusFireworks();
  PlaymakerBubbleShooter::OnBubblePopped(bubble);
}

void VuvavedBubbleShooter::OnBubbleDropped(IBubble* bubble) {
  AudioManager::Instance().PlaySoundEffect(dropSfx);
  CountForBonusFireworks();
  PlaymakerBubbleShooter::OnBubbleDropped(bubble);
}

void VuvavedBubbleShooter::CountForBonusFireworks() {
  constexpr int kEnough = 10;
  if (++bubblesDroppedOrPoppedThisTurn_ < kEnough || hasFireworksThisTurn_ || !m_fireworksVFX) return;
  hasFireworksThisTurn_ = true;
  shooter::PoolManager::GetInstance(m_fireworksVFX);
  BonusFireworksStartedEvent();
  AudioManager::Instance().PlaySoundEffect(m_fireworksShortSFX);
}

}  // namespace game
