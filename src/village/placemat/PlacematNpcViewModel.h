#pragma once

#include <limits>
#include <memory>
#include <string>

#include "foundation/collections/int2.h"
#include "ui/views/IViewModel.h"

namespace game {

class CollectNpcAnimController;
class IPlacematModel;

// The state of one character or decoration on the mat, between those that drive it and the view that shows
// it. Its listeners know the changes by the names given here, which are not always those of the properties.
class PlacematNpcViewModel : public BaseViewModel {
 public:
  // As the earliest time to walk.
  static constexpr float kAtOnce = std::numeric_limits<float>::lowest();

  PlacematNpcViewModel(std::string uniqueNpcId, std::string npcTypeId,
                       std::shared_ptr<IPlacematModel> placematModel, bool pickUpAndStorageAllowed,
                       CollectNpcAnimController* animController);

  bool IsWalking() const { return isWalking_; }
  void SetIsWalking(bool value) { SetProperty(isWalking_, value, "IsWalking"); }
  // What is left of the way; zero at rest.
  engine::Vec2 Direction() const { return direction_; }
  void SetDirection(engine::Vec2 value) { SetProperty(direction_, value, "Direction"); }
  bool ShouldNotWalk() const { return shouldNotWalk_; }
  void SetShouldNotWalk(bool value) { SetProperty(shouldNotWalk_, value, "ShouldNotWalk"); }
  // The view plays it once and empties it.
  const std::string& DoAnimationName() const { return doAnimationName_; }
  void SetDoAnimationName(const std::string& value) {
    SetProperty(doAnimationName_, value, "DoAnimationName");
  }
  // A tutorial holds the item: it can't be picked up.
  bool FtueFlag() const { return ftueFlag_; }
  void SetFtueFlag(bool value) { SetProperty(ftueFlag_, value, "SetFtueFlag"); }
  const std::string& UniqueNpcId() const { return uniqueNpcId_; }
  // In game time.
  float EarliestWalkTime() const { return earliestWalkTime_; }
  void SetEarliestWalkTime(float value) { SetProperty(earliestWalkTime_, value, "EarliestWalkTime"); }
  engine::Vec2 PlacematLocalPosition() const { return placematLocalPosition_; }
  void SetPlacematLocalPosition(engine::Vec2 value) {
    SetProperty(placematLocalPosition_, value, "PlacematPosition");
  }
  const std::string& NpcTypeId() const { return npcTypeId_; }
  // Letting go also sets when the next walk may begin.
  bool IsPickedUp() const { return isPickedUp_; }
  void SetIsPickedUp(bool value);
  bool IsGettingStored() const { return isGettingStored_; }
  void SetIsGettingStored(bool value) { SetProperty(isGettingStored_, value, "IsGettingStored"); }
  bool TriggerDestroy() const { return triggerDestroy_; }
  void SetTriggerDestroy(bool value) { SetProperty(triggerDestroy_, value, "TriggerDestroy"); }
  // The loaded art.
  CollectNpcAnimController* ExistingAnimController() const;
  void SetExistingAnimController(CollectNpcAnimController* value);
  bool BlockedFromDropping() const { return blockedFromDropping_; }
  void SetBlockedFromDropping(bool value) { SetProperty(blockedFromDropping_, value, "BlockedFromDropped"); }
  bool NpcFinishedStorageAnimation() const { return npcFinishedStorageAnimation_; }
  void SetNpcFinishedStorageAnimation(bool value) {
    SetProperty(npcFinishedStorageAnimation_, value, "NpcFinishedStorageAnimation");
  }
  // False in another player's village.
  bool PickUpAndStorageEnabled() const { return pickUpAndStorageEnabled_; }
  int2 TargetTilePosition() const { return targetTilePosition_; }
  void SetTargetTilePosition(int2 value) { SetProperty(targetTilePosition_, value, "TargetTilePosition"); }
  // That of the placement itself.
  int2 TilePosition() const;
  void SetTilePosition(int2 value);
  // The id of what a villager asks for; empty for nothing.
  const std::string& DecorationRequest() const { return decorationRequest_; }
  void SetDecorationRequest(const std::string& value) {
    SetProperty(decorationRequest_, value, "IsRequestingDecoration");
  }
  bool DecorationRequestComplete() const { return decorationRequestComplete_; }
  void SetDecorationRequestComplete(bool value) {
    SetProperty(decorationRequestComplete_, value, "IsRequestDecorationFulfilled");
  }
  bool GivingCoins() const { return givingCoins_; }
  void SetGivingCoins(bool value) { SetProperty(givingCoins_, value, "IsGivingCoins"); }
  // On the way to the decoration that it asked for, or there.
  bool IsInteractingWithDecor() const { return isInteractingWithDecor_; }
  void SetIsInteractingWithDecor(bool value) {
    SetProperty(isInteractingWithDecor_, value, "IsInteractingWithDecor");
  }
  bool HasReachedDecor() const { return hasReachedDecor_; }
  void SetHasReachedDecor(bool value) { SetProperty(hasReachedDecor_, value, "HasReachedDecor"); }
  // It has a view.
  bool AddedToPlacemat() const { return addedToPlacemat_; }
  void SetAddedToPlacemat(bool value) { SetProperty(addedToPlacemat_, value, "AddedToPlacemat"); }
  // Just placed, until the view has played its arrival. Not announced.
  bool IsBuilding() const { return isBuilding_; }
  void SetIsBuilding(bool value) { isBuilding_ = value; }

 private:
  std::shared_ptr<IPlacematModel> m_placematModel;
  engine::Vec2 direction_;
  std::string doAnimationName_;
  std::string uniqueNpcId_;
  float earliestWalkTime_ = 0;
  engine::Vec2 placematLocalPosition_;
  std::string npcTypeId_;
  engine::Ref<CollectNpcAnimController> existingAnimController_;
  int2 targetTilePosition_;
  std::string decorationRequest_;
  bool isWalking_ = false;
  bool shouldNotWalk_ = false;
  bool ftueFlag_ = false;
  bool isPickedUp_ = false;
  bool isGettingStored_ = false;
  bool triggerDestroy_ = false;
  bool blockedFromDropping_ = false;
  bool npcFinishedStorageAnimation_ = false;
  bool pickUpAndStorageEnabled_ = false;
  bool decorationRequestComplete_ = false;
  bool givingCoins_ = false;
  bool isInteractingWithDecor_ = false;
  bool hasReachedDecor_ = false;
  bool addedToPlacemat_ = false;
  bool isBuilding_ = false;
};

}  // namespace game
