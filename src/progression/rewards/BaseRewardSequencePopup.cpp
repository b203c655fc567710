/*
 * Carries a reward popup from filling to closing. Present waits its turn, clears the old rewards,
 * lets the caller fill in new ones and shows the popup until DoneEvent, which Finish raises. The
 * reward table, the loaded model and hasFinished_ are shared by these steps: the intro resets the
 * flag, Finish sets it, and the outro uses it to decide whether an opened chest is published.
 */
#include "progression/rewards/BaseRewardSequencePopup.h"

#include "content/characters/CollectNpcAnimController.h"
#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/records/QuestEventBus.h"
#include "content/records/RewardData.h"
#include "content/tables/IconDatabase.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "foundation/objects/GameObjectExtensions.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

void BaseRewardSequencePopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_openChestButton", m_openChestButton);
  f("m_npcAttachPoint", m_npcAttachPoint);
  f("m_iconDatabase", m_iconDatabase);
}

void BaseRewardSequencePopup::OnEnable() {
  AnimatorPopup::OnEnable();
  m_openChestButton->Clicked.Add(this, &BaseRewardSequencePopup::OnTap);
}

void BaseRewardSequencePopup::OnDisable() {
  if (m_openChestButton) m_openChestButton->Clicked.Remove(this, &BaseRewardSequencePopup::OnTap);
  AnimatorPopup::OnDisable();
}

void BaseRewardSequencePopup::ClearRewards() {
  m_rewardTable.clear();
  DropModel();
}

void BaseRewardSequencePopup::SetBoosterReward(BoosterType boosterType, int quantity) {
  // A type set twice keeps the later quantity, not the sum: 2 and then 3 leaves 3. None and
  // quantities below 1 change nothing.
  if (boosterType != BoosterType::None && quantity > 0) m_rewardTable[boosterType] = quantity;
}

// Characters and costumes go by their id and need no quantity; only the other entries are held to
// at least 1. Earlier rewards stay in the table, so a caller who wants a fresh set clears first.
void BaseRewardSequencePopup::SetRewards(const RewardData& reward) {
  for (const BoosterTouple& entry : reward.boosters) {
    if (entry.booster == BoosterType::NPCUnlock) {
      SetNpcReward(entry.NPCID);
    } else if (entry.booster == BoosterType::NpcCostume) {
      SetNpcCostumeReward(entry.costumeId);
    } else if (entry.GetRolledQuantity() < 1) {
      engine::Log::Warning("Quantity is 0.");
    } else {
      SetBoosterReward(entry.booster, entry.GetRolledQuantity());
    }
  }
}

engine::Routine BaseRewardSequencePopup::Present(std::function<void()> fill) {
  // The same popup may still be showing an earlier set, and clearing now would take its rewards
  // away. The fill must follow ClearRewards, or it would be wiped out.
  co_await engine::Until([this] { return !NewPopupService::Instance()->IsOnStack(*this); });
  ClearRewards();
  fill();
  co_await ShowUntil(this, DoneEvent);
}

void BaseRewardSequencePopup::Finish() {
  // The exchange lets DoneEvent out once per showing, however often Finish is called, until the
  // next intro resets the flag.
  if (!std::exchange(hasFinished_, true)) DoneEvent();
}

void BaseRewardSequencePopup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  hasFinished_ = false;
  // Only the model is dropped here. The reward table has to stay, because Present filled it before
  // the popup was shown.
  DropModel();
}

void BaseRewardSequencePopup::OnOutroStart() {
  AnimatorPopup::OnOutroStart();
  sequence_.Stop();
  // Closing without Finish counts no chest. Clearing the flag in the same step keeps a second
  // outro from counting the chest again.
  if (std::exchange(hasFinished_, false)) QuestEventBus::Publish(QuestType::openChest, 1);
}

CollectNpcAnimController* BaseRewardSequencePopup::npcAnimationController() const {
  return model_.Get();
}

// One that was taken over lives in the village now.
void BaseRewardSequencePopup::DropModel() {
  // Being below the popup tells that the model is still its own. One that was moved elsewhere is
  // only let go, not destroyed.
  if (model_ && model_->Object().IsBelow(Object())) engine::Destroy(&model_->Object());
  model_ = nullptr;
}

engine::Routine BaseRewardSequencePopup::LoadModel(BasePlaceableData placeable) {
  DropModel();
  const CollectionNpcAnimationLoader loader(this);
  model_ = co_await loader.GetAnimInstanceAsync(placeable.id, placeable.modelData, m_npcAttachPoint.Get());
  // Without a model the popup goes on, and npcAnimationController answers null, so callers have to
  // test it. It is also null while the load is under way, as the old model is dropped first.
  if (!model_) co_return;
  model_->GetTransform().Reset();
  // The children need the popup's layer too, since a layer set on the root alone doesn't pass down
  // to them.
  SetLayerForChildren(&model_->Object(), Object().Layer());
  model_->SetSortingLayer("Foreground");
  model_->SetSortingOrder(10);
}

}  // namespace game
