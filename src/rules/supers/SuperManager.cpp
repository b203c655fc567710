/*
 * Takes the level's super from an empty meter to a bubble in the queue. LoadSuperStuff sets its
 * type, colour and need, and OnBubbleThrown notes each shot. Bubbles that pop or drop are judged
 * against that shot by CanFillSuperMeter before they count, and ActivateSuper trades the full
 * meter for a super bubble. Init has to come before LoadSuperStuff, because it clears the
 * container together with the need.
 */
#include "rules/supers/SuperManager.h"

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "rules/shooter/LevelReports.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/SuperBubbles.h"
#include "rules/supers/SuperFillBubble.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBubble;

ENGINE_COMPONENT(SuperManager);

void SuperManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("fillMultiplier", fillMultiplier);
  f("m_superSfx", m_superSfx);
}

void SuperManager::OnCreate() {
  current_ = this;
  superContainer_.SuperFillChanged.Add(this, [this](float fillValue) { SuperValueUpdated(fillValue); });
}

void SuperManager::Init(shooter::BubbleQueue* bubbleQueue, shooter::BubbleLauncher* bubbleLauncher) {
  superContainer_ = {};
  // Without a shot IsLastShotOrdinary is false, so nothing that pops before the first throw fills
  // the meter.
  lastShot_.reset();
  bubbleQueue_ = bubbleQueue;
  bubbleLauncher->BubbleThrownEvent.AddIfNew(this, &SuperManager::OnBubbleThrown);
}

void SuperManager::LoadSuperStuff(const FlatLevelData& levelData, WumpleBoard* board, int levelIndex) {
  constexpr int kFirstTimerLevel = -1;
  const VuvavedLevelData& level = levelData.vuvavedData;
  using Initializer = shooter::BaseGameInitializer;
  // A type from the level configuration goes before the level's own, which is used only if the
  // first is empty.
  superType = Initializer::GetLevelConfiguration(Initializer::customSuperType, std::string());
  if (superType.empty()) superType = level.superType;
  wumpleBoard_ = board;
  if (board && !superType.empty() && superType != SuperType::none) board->ShowSuperWumpleAnim(superType);

  // Level -1 has supers even without a type. In other levels an empty type and none both switch
  // them off.
  supersAreEnabled = levelIndex == kFirstTimerLevel || (!superType.empty() && superType != SuperType::none);
  if (supersAreEnabled && !engine::ParseEnum(level.superColor, superColor))
    LogIt::Warn("How are supers enabled but we have no super color? Old level?");
  // The need is set before the reset, so that the event from Reset carries a value that belongs to
  // the new level.
  superContainer_.SetBubblesNeededForSuper(level.superBubblesRequired);
  superContainer_.Reset();
}

// --- filling ---

void SuperManager::OnBubbleThrown(IBubble* bubble) {
  lastShot_ = {dynamic_cast<const BaseSuperBubble*>(bubble) != nullptr, bubble->GetBubbleColorMask()};
}

bool SuperManager::IsLastShotOrdinary() const {
  return lastShot_ && !lastShot_->isSuper;
}

bool SuperManager::CanFillSuperMeter(const IBubble& bubble, PopOrDrop popOrDrop) const {
  if (!supersAreEnabled || isFillBlocked_ || !IsLastShotOrdinary()) return false;
  // Stands before the colour tests, because a filler shows the colour of the bubble beneath. It
  // counts in any colour, but only if it pops.
  if (dynamic_cast<const SuperFillBubble*>(&bubble)) return popOrDrop == PopOrDrop::Pop;
  if (superColor == BubbleColorMask::colorless) return false;
  const BubbleColorMask color = bubble.GetBubbleColorMask();
  // If the super colour is red, a red bubble counts and a blue one doesn't. One that is both red
  // and blue counts when it drops, but when it pops only if the shot was exactly red.
  if (!HasMultipleColors(color)) return color == superColor;
  // One of several colours pops with its shot's.
  return popOrDrop == PopOrDrop::Drop ? HasAtLeastOneColor(color, superColor)
                                      : lastShot_->color == superColor;
}

void SuperManager::IncrementSuperIfNeeded(const IBubble& droppedOrPoppedBubble, PopOrDrop popOrDrop) {
  if (!CanFillSuperMeter(droppedOrPoppedBubble, popOrDrop)) return;
  // Noted before the count moves, so that only the step to full is announced: with a need of 10,
  // going from 9 to 10 is, and staying at 10 isn't.
  const bool wasFull = IsFull();
  const auto* filler = dynamic_cast<const SuperFillBubble*>(&droppedOrPoppedBubble);
  // A filler's amount may be negative and then lowers the count. Other bubbles count 1.
  superContainer_.Increment(filler ? filler->FillAmount() : 1, fillMultiplier);
  // Here the announcement comes before the container's event. In Fill it comes after, since the
  // container raises the event itself there.
  if (!wasFull && IsFull()) AnnounceFull();
  superContainer_.DispatchChangedEvent();
}

void SuperManager::Fill() {
  const bool wasFull = IsFull();
  superContainer_.Fill();
  if (!wasFull && IsFull()) AnnounceFull();
}

void SuperManager::AnnounceFull() {
  PlaySuperMeterFilledSfx();
  SuperCompletelyFilled();
}

void SuperManager::PlaySuperMeterFilledSfx() {
  // A missing sound is only logged, and AnnounceFull still raises SuperCompletelyFilled.
  if (!m_superSfx) return LogIt::Error(this, "Missing m_superSfx");
  AudioManager::Instance().PlaySFXOnceWithinOneSecond(m_superSfx);
}

// --- the super bubble ---

BubbleType SuperManager::GetSuperBubbleType(std::string_view superType) {
  if (superType == SuperType::bomb) return BubbleType::SuperBubble;
  if (superType == SuperType::bounce) return BubbleType::BounceSuper;
  if (superType == SuperType::north) return BubbleType::NorthSuper;
  if (superType == SuperType::vSplit) return BubbleType::VSplit;
  LogIt::Error("SuperManager", "SuperManager does not recognize superType " + std::string(superType));
  return BubbleType::Unsupported;
}

bool SuperManager::ActivateSuper() {
  // FillValue is -1 while the meter is off, so that is refused here as well.
  if (!IsFull() || !bubbleQueue_) return false;
  const BubbleType type = GetSuperBubbleType(superType);
  // Both refusals come before anything is changed: with an unknown type or a failed insertion the
  // player keeps the full meter.
  if (type == BubbleType::Unsupported || !bubbleQueue_->InsertBubbleInQueue(type)) return false;
  // It costs no shot.
  bubbleQueue_->SetBubbleCount(bubbleQueue_->BubbleCount() + 1);
  bubbleQueue_->Reposition();
  // Emptied before the event, so that with a need above 0 a listener finds the meter at 0 and
  // can't set off a second super from it.
  superContainer_.Reset();
  SuperActivatedEvent();
  if (wumpleBoard_ && wumpleBoard_->vuvavedSfxSuper)
    AudioManager::Instance().PlaySoundEffect(wumpleBoard_->vuvavedSfxSuper);
  LevelReports::TellQuests(QuestType::useSuper);
  return true;
}

void SuperManager::PlaySuperAnim(IBubble*) {
  if (wumpleBoard_ && wumpleBoard_->wumpleAnim) wumpleBoard_->wumpleAnim->Super();
}

}  // namespace game
