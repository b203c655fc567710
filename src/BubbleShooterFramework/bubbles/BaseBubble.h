#pragma once

#include <memory>
#include <vector>

#include "BubbleShooterFramework/board/TurnLock.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/bubbles/BubbleProperty.h"
#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/objects/Component.h"
#include "foundation/pool/IPoolable.h"

namespace engine {
class Animator;
class Renderer;
struct Sprite;
}  // namespace engine

namespace shooter {

class BubblePalette;

// What every kind of bubble shares: its cell and colour, locks, the countdown to its pop, how it pops and
// falls, its art, and what of it is saved. By itself it is a bubble that only stands there.
//
// Bubbles come from the PoolManager; OnSpawn begins each of their lives.
class BaseBubble : public engine::Component, public IBubble, public IPoolable, public IHandleOnOffScreen {
 public:
  using Prefab = std::shared_ptr<engine::Template>;

  // --- identity and place ---

  // One more with each life.
  int Id() const override { return id_; }
  engine::GameObject& GetGameObject() const override { return Object(); }
  engine::Collider* Collider2d() const override;
  VectorHex Position() const override { return VectorHex::FromColumnRowCoordinates(col_, row_); }
  void SetPosition(VectorHex position) override;
  bool IsNeighbor(const IBubble& bubble) const { return Position().IsNeighbor(bubble.Position()); }
  // Whether that one, which has popped, belonged to a match and was next to this one.
  bool IsMatchBeside(const IBubble& popped) const {
    return popped.WasPoppedBy() == PopCondition::Match && IsNeighbor(popped);
  }
  // 0 for ordinary bubbles; kinds that share a cell with another one answer 1 or 2.
  int Layer() const override { return 0; }
  IBoard* Board() const override { return board_.Get(); }
  void SetBoard(IBoard* board) override;
  bool IsOnBoard() const override { return isOnBoard_; }
  void SetIsOnBoard(bool isOnBoard) override;

  // --- nature ---

  BubbleType GetBubbleType() const override { return bubbleType_; }
  void SetBubbleType(BubbleType bubbleType) override { bubbleType_ = bubbleType; }
  BubbleColorMask GetBubbleColorMask() const override { return m_bubbleColorMask; }
  void SetBubbleColorMask(BubbleColorMask mask) override { m_bubbleColorMask = mask; }
  bool IsAnchor() const override { return m_isAnchor; }
  void SetIsAnchor(bool isAnchor) override { m_isAnchor = isAnchor; }
  int PopScore() const override { return m_popScore; }
  int OnScreenRadius() const override { return m_onScreenRadius; }
  bool IsChainable() const override { return m_isChainable; }
  virtual Prefab PopEffectPrefab() const { return m_popEffectPrefab; }

  // --- how others treat it ---

  bool HasToGo() const override { return hasToGo; }
  PaintTakes WhatPaintTakes() const override { return paintTakes; }
  BubbleColorMask PaintedColor() const override { return GetBubbleColorMask(); }
  bool IsObstacle() const override { return Layer() != 0 || !HasColor(GetBubbleColorMask()); }
  bool IsPlainShot() const override { return false; }
  bool GoesByMatchBeside() const override { return false; }

  // --- popping and falling ---

  bool IsPoppable() const override { return lockCount_ < 1; }
  bool IsScheduledToPop() const override { return isScheduledToPop_; }
  bool IsPopped() const override { return isPopped_; }
  bool IsDropped() const override { return isDropped_; }
  PopCondition WasPoppedBy() const override { return wasPoppedBy_; }
  void SetWasPoppedBy(PopCondition condition) override { wasPoppedBy_ = condition; }

  // Pops in so many seconds. Asked again, it keeps to the earliest time, and activates if any request wants
  // it.
  void SchedulePop(float delay, bool activateUponPop) override;
  // The kind's own effect.
  void Activate() override;
  void Pop() override;
  void PopIgnoreDrop() override;
  void Drop() override;
  void AddLock() override { ++lockCount_; }
  void RemoveLock() override;
  // Between the two the turn waits for this bubble as if it were popping. It ends by itself when the bubble
  // leaves the board.
  void LockBoard();
  void UnlockBoard();

  // --- saving ---

  SaveData GetSaveData() const override;
  void Load(const SaveData& saveData) override;
  // What the kind saves; an override adds its own to its base's.
  virtual void KeyAndPropertyNameMapping(BubbleProperties& p);

  // --- art ---

  engine::GameObject* BubbleArt() const override { return bubbleArt_.Get(); }
  // Stands for its kind in the level editor; null where that has tools of its own for it.
  const engine::Sprite* Picture() const { return picture.get(); }
  // Gives back the art that it has. Null leaves it without.
  virtual void SetArt(const Prefab& artPrefab, engine::GameObject* placement);
  void HandleOnScreenEnter() override;
  void HandleOnScreenExit() override;

  // --- pool ---

  bool ShouldPersistInPool() const override { return m_shouldPersistInPool; }
  void OnSpawn() override;
  void OnDespawn() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  // Whoever waits for the end of a pop or a fall hears of it, also when the object goes before.
  void OnDisable() override { DispatchEnd(); }

  virtual engine::Routine PopSequenceRoutine();
  virtual engine::Routine DropSequenceRoutine();
  engine::Routine Fall();
  // The end of both: the bubble turns into its effect.
  virtual engine::Routine PopAnimationSequence();

  // Shows a pooled effect in the bubble's place until its particles are gone. They fly to the target, if
  // there is one; the bubble reports their arrival if asked to. A part of its art may give another place.
  engine::Routine PlayEffect(Prefab effectPrefab, engine::Ref<engine::GameObject> target = {},
                             bool reportArrival = false, engine::GameObject* place = nullptr);
  // Leaves nothing to see and to hit but its effect.
  void Vanish();
  // What this pop or fall fills, if that is in sight.
  engine::GameObject* FindMeter() const;
  // Nobody should hear what he can't see.
  bool IsOnScreen() const;
  void PlayPopSfx();
  void DispatchEnd();
  // Clears what is scheduled.
  void Unschedule();

  engine::GameObject* ArtPlacement() const { return artPlacement.Get(); }
  // Another one, for a kind that has a picture: cracked, or awake.
  void ShowPicture(std::shared_ptr<engine::Sprite> sprite);
  // The palette's, for kinds whose looks follow a colour; null without one.
  Prefab ArtOf(BubbleColorMask color) const;
  Prefab PopEffectOf(BubbleColorMask color) const;
  const BubblePalette* Palette() const { return palette.get(); }
  // In game time.
  double SchedulePopEndTime() const { return schedulePopEndTime_; }

  bool hasToGo = false;

 private:
  void OnEffectReachedTarget();
  engine::Routine CountDown();

  BubbleColorMask m_bubbleColorMask = BubbleColorMask::colorless;
  bool m_isAnchor = false;
  int m_popScore = 25;
  engine::Ref<engine::GameObject> artPlacement;
  // For kinds that always look the same: an art of their own, or else their picture.
  Prefab artPrefab, pictureArt;
  std::shared_ptr<engine::Sprite> picture;
  std::shared_ptr<BubblePalette> palette;
  bool m_isChainable = false;
  PaintTakes paintTakes = PaintTakes::ItsLike;
  Prefab m_popEffectPrefab;
  // How far, in units, it reaches beyond the edge of the screen when its middle has left it.
  int m_onScreenRadius = 0;
  bool disableAnimatorOnHide = true;
  bool m_shouldPersistInPool = false;

  // The push that a falling bubble gets, and how long it falls.
  float minHorizontalForce = -100, maxHorizontalForce = 100;
  float minVerticalForce = -50, maxVerticalForce = 50;
  float minTorque = 0, maxTorque = 0;
  bool popOnTimer = true;  // Else below a height.
  float minDropDuration = 1.5f, maxDropDuration = 1.5f;
  float popOnYPosition = -3.5f;

  int id_ = 0;
  int col_ = -1, row_ = -1;
  BubbleType bubbleType_ = BubbleType::Unsupported;
  engine::Ref<IBoard> board_;
  bool isOnBoard_ = false;

  int lockCount_ = 0;
  std::unique_ptr<TurnLock> turnLock_;
  bool isScheduledToPop_ = false;
  double schedulePopEndTime_ = 0;
  bool activateUponPop_ = false;
  bool isPopped_ = false;
  bool isDropped_ = false;
  PopCondition wasPoppedBy_ = PopCondition::Unknown;
  engine::RoutineHandle countdown_;
  engine::RoutineHandle leaving_;
  bool owesPopEnd_ = false, owesDropEnd_ = false;
  std::shared_ptr<engine::AudioClip> ownPopSfx_;
  float ownPopSfxVolume_ = 1;

  engine::Ref<engine::GameObject> bubbleArt_;
  mutable engine::Ref<engine::Collider> collider_;
  std::vector<engine::Ref<engine::Renderer>> hiddenRenderers_;
  engine::Ref<engine::Animator> stoppedAnimator_;
};

}  // namespace shooter
