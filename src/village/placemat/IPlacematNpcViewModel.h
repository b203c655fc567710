#pragma once

#include <limits>
#include <string>

#include "foundation/collections/int2.h"
#include "ui/views/IViewModel.h"

namespace game {

class CollectNpcAnimController;

// The state of one character or decoration on the mat, between those that drive it and the view that shows
// it.
class IPlacematNpcViewModel : public virtual IViewModel {
 public:
  // As the earliest time to walk.
  static constexpr float kAtOnce = std::numeric_limits<float>::lowest();

  virtual bool IsWalking() const = 0;
  virtual void SetIsWalking(bool value) = 0;
  // What is left of the way; zero at rest.
  virtual engine::Vec2 Direction() const = 0;
  virtual void SetDirection(engine::Vec2 value) = 0;
  virtual bool ShouldNotWalk() const = 0;
  virtual void SetShouldNotWalk(bool value) = 0;
  // The view plays it once and empties it.
  virtual const std::string& DoAnimationName() const = 0;
  virtual void SetDoAnimationName(const std::string& value) = 0;
  // A tutorial holds the item: it can't be picked up.
  virtual bool FtueFlag() const = 0;
  virtual void SetFtueFlag(bool value) = 0;
  virtual const std::string& UniqueNpcId() const = 0;
  // In game time.
  virtual float EarliestWalkTime() const = 0;
  virtual void SetEarliestWalkTime(float value) = 0;
  virtual engine::Vec2 PlacematLocalPosition() const = 0;
  virtual void SetPlacematLocalPosition(engine::Vec2 value) = 0;
  virtual const std::string& NpcTypeId() const = 0;
  // Letting go also sets when the next walk may begin.
  virtual bool IsPickedUp() const = 0;
  virtual void SetIsPickedUp(bool value) = 0;
  virtual bool IsGettingStored() const = 0;
  virtual void SetIsGettingStored(bool value) = 0;
  virtual bool TriggerDestroy() const = 0;
  virtual void SetTriggerDestroy(bool value) = 0;
  // The loaded art.
  virtual CollectNpcAnimController* ExistingAnimController() const = 0;
  virtual void SetExistingAnimController(CollectNpcAnimController* value) = 0;
  virtual bool BlockedFromDropping() const = 0;
  virtual void SetBlockedFromDropping(bool value) = 0;
  virtual bool NpcFinishedStorageAnimation() const = 0;
  virtual void SetNpcFinishedStorageAnimation(bool value) = 0;
  // False in another player's village.
  virtual bool PickUpAndStorageEnabled() const = 0;
  virtual int2 TargetTilePosition() const = 0;
  virtual void SetTargetTilePosition(int2 value) = 0;
  // As far as it goes straight on. Not announced.
  virtual int2 NextStop() const = 0;
  virtual void SetNextStop(int2 value) = 0;
  // That of the placement itself.
  virtual int2 TilePosition() const = 0;
  virtual void SetTilePosition(int2 value) = 0;
  // The id of what a villager asks for; empty for nothing.
  virtual const std::string& DecorationRequest() const = 0;
  virtual void SetDecorationRequest(const std::string& value) = 0;
  virtual bool DecorationRequestComplete() const = 0;
  virtual void SetDecorationRequestComplete(bool value) = 0;
  virtual bool GivingCoins() const = 0;
  virtual void SetGivingCoins(bool value) = 0;
  // On the way to the decoration that it asked for, or there.
  virtual bool IsInteractingWithDecor() const = 0;
  virtual void SetIsInteractingWithDecor(bool value) = 0;
  virtual bool HasReachedDecor() const = 0;
  virtual void SetHasReachedDecor(bool value) = 0;
  // It has a view.
  virtual bool AddedToPlacemat() const = 0;
  virtual void SetAddedToPlacemat(bool value) = 0;
  // Just placed: the view plays its arrival once. Not announced.
  virtual bool IsBuilding() const = 0;
  virtual void SetIsBuilding(bool value) = 0;
  // Since its last walk. Not announced.
  virtual bool HasWaved() const = 0;
  virtual void SetHasWaved(bool value) = 0;
  // When a villager who stands idle does something, in game time. Not announced.
  virtual float NextPastime() const = 0;
  virtual void SetNextPastime(float value) = 0;
};

}  // namespace game
