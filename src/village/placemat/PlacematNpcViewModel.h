#pragma once

#include <memory>

#include "village/placemat/IPlacematNpcViewModel.h"

namespace game {

class IPlacematModel;

// Its listeners know the changes by the names given here, which are not always those of the properties.
class PlacematNpcViewModel : public BaseViewModel, public IPlacematNpcViewModel {
 public:
  PlacematNpcViewModel(std::string uniqueNpcId, std::string npcTypeId,
                       std::shared_ptr<IPlacematModel> placematModel, bool pickUpAndStorageAllowed,
                       CollectNpcAnimController* animController);

  bool IsWalking() const override { return isWalking_; }
  void SetIsWalking(bool value) override { SetProperty(isWalking_, value, "IsWalking"); }
  engine::Vec2 Direction() const override { return direction_; }
  void SetDirection(engine::Vec2 value) override { SetProperty(direction_, value, "Direction"); }
  bool ShouldNotWalk() const override { return shouldNotWalk_; }
  void SetShouldNotWalk(bool value) override { SetProperty(shouldNotWalk_, value, "ShouldNotWalk"); }
  const std::string& DoAnimationName() const override { return doAnimationName_; }
  void SetDoAnimationName(const std::string& value) override {
    SetProperty(doAnimationName_, value, "DoAnimationName");
  }
  bool FtueFlag() const override { return ftueFlag_; }
  void SetFtueFlag(bool value) override { SetProperty(ftueFlag_, value, "SetFtueFlag"); }
  const std::string& UniqueNpcId() const override { return uniqueNpcId_; }
  float EarliestWalkTime() const override { return earliestWalkTime_; }
  void SetEarliestWalkTime(float value) override {
    SetProperty(earliestWalkTime_, value, "EarliestWalkTime");
  }
  engine::Vec2 PlacematLocalPosition() const override { return placematLocalPosition_; }
  void SetPlacematLocalPosition(engine::Vec2 value) override {
    SetProperty(placematLocalPosition_, value, "PlacematPosition");
  }
  const std::string& NpcTypeId() const override { return npcTypeId_; }
  bool IsPickedUp() const override { return isPickedUp_; }
  void SetIsPickedUp(bool value) override;
  bool IsGettingStored() const override { return isGettingStored_; }
  void SetIsGettingStored(bool value) override { SetProperty(isGettingStored_, value, "IsGettingStored"); }
  bool TriggerDestroy() const override { return triggerDestroy_; }
  void SetTriggerDestroy(bool value) override { SetProperty(triggerDestroy_, value, "TriggerDestroy"); }
  CollectNpcAnimController* ExistingAnimController() const override;
  void SetExistingAnimController(CollectNpcAnimController* value) override;
  bool BlockedFromDropping() const override { return blockedFromDropping_; }
  void SetBlockedFromDropping(bool value) override {
    SetProperty(blockedFromDropping_, value, "BlockedFromDropped");
  }
  bool NpcFinishedStorageAnimation() const override { return npcFinishedStorageAnimation_; }
  void SetNpcFinishedStorageAnimation(bool value) override {
    SetProperty(npcFinishedStorageAnimation_, value, "NpcFinishedStorageAnimation");
  }
  bool PickUpAndStorageEnabled() const override { return pickUpAndStorageEnabled_; }
  int2 TargetTilePosition() const override { return targetTilePosition_; }
  void SetTargetTilePosition(int2 value) override {
    SetProperty(targetTilePosition_, value, "TargetTilePosition");
  }
  int2 NextStop() const override { return nextStop_; }
  void SetNextStop(int2 value) override { nextStop_ = value; }
  int2 TilePosition() const override;
  void SetTilePosition(int2 value) override;
  const std::string& DecorationRequest() const override { return decorationRequest_; }
  void SetDecorationRequest(const std::string& value) override {
    SetProperty(decorationRequest_, value, "IsRequestingDecoration");
  }
  bool DecorationRequestComplete() const override { return decorationRequestComplete_; }
  void SetDecorationRequestComplete(bool value) override {
    SetProperty(decorationRequestComplete_, value, "IsRequestDecorationFulfilled");
  }
  bool GivingCoins() const override { return givingCoins_; }
  void SetGivingCoins(bool value) override { SetProperty(givingCoins_, value, "IsGivingCoins"); }
  bool IsInteractingWithDecor() const override { return isInteractingWithDecor_; }
  void SetIsInteractingWithDecor(bool value) override {
    SetProperty(isInteractingWithDecor_, value, "IsInteractingWithDecor");
  }
  bool HasReachedDecor() const override { return hasReachedDecor_; }
  void SetHasReachedDecor(bool value) override { SetProperty(hasReachedDecor_, value, "HasReachedDecor"); }
  bool AddedToPlacemat() const override { return addedToPlacemat_; }
  void SetAddedToPlacemat(bool value) override { SetProperty(addedToPlacemat_, value, "AddedToPlacemat"); }
  bool IsBuilding() const override { return isBuilding_; }
  void SetIsBuilding(bool value) override { isBuilding_ = value; }
  bool HasWaved() const override { return hasWaved_; }
  void SetHasWaved(bool value) override { hasWaved_ = value; }
  float NextPastime() const override { return nextPastime_; }
  void SetNextPastime(float value) override { nextPastime_ = value; }

 private:
  std::shared_ptr<IPlacematModel> m_placematModel;
  engine::Vec2 direction_;
  std::string doAnimationName_;
  std::string uniqueNpcId_;
  float earliestWalkTime_ = 0;
  float nextPastime_ = 0;
  engine::Vec2 placematLocalPosition_;
  std::string npcTypeId_;
  engine::Ref<CollectNpcAnimController> existingAnimController_;
  int2 targetTilePosition_, nextStop_;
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
  bool hasWaved_ = false;
};

}  // namespace game
