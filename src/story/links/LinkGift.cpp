#include "story/links/LinkGift.h"

#include <utility>

#include "content/placeables/WumpleDatabase.h"
#include "engine/base/Log.h"
#include "playerdata/record/CostumesManager.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/CommandTools.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

using namespace commands;

void LinkGift::Show(RewardData goods, std::function<void()> done) {
  goods_ = std::move(goods);
  done_ = std::move(done);
  flyingNpcId_.clear();
  auto* popups = NewPopupService::Instance();
  popup_ = popups ? popups->GetPopup<RewardSequencePopup>("RewardSequencePopup") : nullptr;
  if (!popup_) {
    AddToPlaceables(goods_);
    return Finish();
  }
  popup_->chestType = ChestType::None;
  popup_->rewardSequenceType = RewardSequenceType::IAP;
  popup_->ClearRewards();
  for (const BoosterTouple& entry : goods_.boosters) {
    if (entry.booster == BoosterType::NPCUnlock) {
      popup_->SetNpcReward(entry.NPCID);
      // The popup shows each once, and it is its last picture that flies.
      if (!popup_->npcRewards.empty()) flyingNpcId_ = popup_->npcRewards.back();
    } else if (entry.GetRolledQuantity() < 1) {
      engine::Log::Warning("Quantity is 0.");
    } else {
      popup_->SetBoosterReward(entry.booster, entry.GetRolledQuantity());
    }
  }
  popup_->DoneEvent.AddIfNew(this, &LinkGift::OnSeen);
  popups->OpenAndGoToFrontOfQueue(popup_.Get());
}

void LinkGift::OnSeen() {
  RewardSequencePopup& popup = *popup_;
  popup.DoneEvent.Remove(this, &LinkGift::OnSeen);
  AddToPlaceables(goods_, flyingNpcId_);
  for (const std::string& id : popup.npcCostumes) CostumesManager::AddCostumeToPlayer(id);
  if (flyingNpcId_.empty()) {
    Finish();
  } else if (!FlyToMat()) {
    PurchaseDelivery::AddToPlaceables(flyingNpcId_, true);
    Finish();
  }
  NewPopupService::Instance()->ClosePopup(&popup);
}

bool LinkGift::FlyToMat() {
  CollectionHudManager* village = Village();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const BasePlaceableData* npc = database ? database->TryGetBasePlaceableData(flyingNpcId_) : nullptr;
  if (!npc || !village || !village->m_placeNpcToPlacematSequence) return false;
  PlaceNpcToPlacematSequence& flight = *village->m_placeNpcToPlacematSequence;
  flight.SequenceDoneEvent.AddIfNew(this, &LinkGift::OnLanded);
  flight.StartSequence(village->m_placematViewModel.Get(), village->m_panesController.Get(), village, *npc,
                       database->GetNpcType(flyingNpcId_), popup_->npcAnimationController());
  return true;
}

void LinkGift::OnLanded() {
  const engine::Ref<CollectionHudManager> village = Village();
  if (village) village->m_placeNpcToPlacematSequence->SequenceDoneEvent.Remove(this, &LinkGift::OnLanded);
  goods_.boosters.emplace_back(BoosterType::NPCUnlock, 0, flyingNpcId_);
  Finish();
  if (village && village->m_panesController) village->m_panesController->InitBadges();
}

void LinkGift::Finish() {
  flyingNpcId_.clear();
  GrantAndSave(goods_);
  if (const auto done = std::exchange(done_, {})) done();
}

}  // namespace game
