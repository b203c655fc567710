#pragma once

#include <memory>

#include "BubbleShooterFramework/board/BaseGrid.h"
#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/bubbles/ISaveable.h"
#include "engine/base/Event.h"

namespace engine {
class AudioClip;
class Collider;
class GameObject;
class Template;
}  // namespace engine

namespace shooter {

class IBoard;

// Why a bubble popped.
enum class PopCondition { Unknown = 0, Match = 1, Destroyed = 2 };
ENGINE_ENUM(PopCondition, Unknown, Match, Destroyed)

// What a paint bucket takes that hits a bubble: all that share its colour, or all of its kind if it has none;
// of its kind in any case; what lies beneath it and all that goes with that; or nothing.
enum class PaintTakes { ItsLike, ItsKind, WhatIsBeneath, Nothing };
ENGINE_ENUM(PaintTakes, ItsLike, ItsKind, WhatIsBeneath, Nothing)

// A bubble on the board, in the queue or in flight, as the board, the queue, the launcher and the level model
// see it.
class IBubble : public IGridCell, public ISaveable {
 public:
  engine::Event<IBubble*> PopEvent;
  // With the delay in seconds.
  engine::Event<IBubble*, float> PopScheduledEvent;
  engine::Event<IBubble*> LockEvent;
  engine::Event<IBubble*> UnlockEvent;
  engine::Event<IBubble*> PopEndEvent;
  engine::Event<IBubble*> DropEvent;
  engine::Event<IBubble*> DropEndEvent;
  engine::Event<IBubble*> ActivateEvent;
  engine::Event<IBubble*> ParticlesReachedMeterEvent;

  // In place of the kind's own effect, for one pop.
  std::shared_ptr<engine::Template> OverridePopEffectPrefab;
  // Of this life; the template's again in the next.
  std::shared_ptr<engine::AudioClip> popSfx;
  float popSfxVolume = 1;

  virtual int Id() const = 0;
  virtual engine::GameObject& GetGameObject() const = 0;
  virtual engine::Collider* Collider2d() const = 0;
  virtual engine::GameObject* BubbleArt() const = 0;

  virtual IBoard* Board() const = 0;
  virtual void SetBoard(IBoard* board) = 0;
  virtual bool IsOnBoard() const = 0;
  virtual void SetIsOnBoard(bool isOnBoard) = 0;

  virtual BubbleType GetBubbleType() const = 0;
  virtual void SetBubbleType(BubbleType bubbleType) = 0;
  virtual BubbleColorMask GetBubbleColorMask() const = 0;
  virtual void SetBubbleColorMask(BubbleColorMask mask) = 0;
  // Holds up what hangs from it, as the top row does.
  virtual bool IsAnchor() const = 0;
  virtual void SetIsAnchor(bool isAnchor) = 0;

  // A level in which all has to be cleared isn't won while it stands.
  virtual bool HasToGo() const = 0;
  virtual PaintTakes WhatPaintTakes() const = 0;
  // By which a paint bucket finds it.
  virtual BubbleColorMask PaintedColor() const = 0;
  // What a colourless dragonfly goes for.
  virtual bool IsObstacle() const = 0;
  // What the queue deals or gets back, and no booster: spikes burst it, and mirrors turn for it.
  virtual bool IsPlainShot() const = 0;
  // A match next to it would make it go now. The game that plays itself asks before it shoots.
  virtual bool GoesByMatchBeside() const = 0;

  virtual bool IsPoppable() const = 0;
  // An area effect that pops this bubble sets off its own effect too.
  virtual bool IsChainable() const = 0;
  virtual bool IsScheduledToPop() const = 0;
  virtual bool IsPopped() const = 0;
  virtual bool IsDropped() const = 0;
  virtual int PopScore() const = 0;
  virtual int OnScreenRadius() const = 0;
  virtual PopCondition WasPoppedBy() const = 0;
  virtual void SetWasPoppedBy(PopCondition condition) = 0;

  virtual void SchedulePop(float delay, bool activateUponPop) = 0;
  virtual void Activate() = 0;
  // A pop with nothing to show, as off the screen, is over when this returns: the bubble is back in the pool
  // and has forgotten its life. Read what you need of it first.
  virtual void Pop() = 0;
  // Also while it falls; the fall then ends with the pop, and both ends are announced.
  virtual void PopIgnoreDrop() = 0;
  virtual void Drop() = 0;
  // Holders that keep the bubble from popping.
  virtual void AddLock() = 0;
  virtual void RemoveLock() = 0;

  // Popping, popped or falling: no longer a part of the board for matches and searches.
  bool IsLeaving() const { return IsScheduledToPop() || IsPopped() || IsDropped(); }
};

}  // namespace shooter
