// What a villager on the mat asks for and gives: its request, the harvest, and the celebration after both.

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/placemat/MatBubble.h"
#include "village/placemat/MatFlight.h"
#include "village/placemat/PlacematNpcView.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

// --- the bubble ---

void PlacematNpcView::MakeRoomForBubbles(std::vector<engine::Rect>& taken) const {
  std::vector<engine::Rect> own;
  // A walking item measures against an empty list of its own: it avoids nobody, and nobody avoids
  // it. Its own two bubbles still keep clear of each other. The harvest comes first, so it is the
  // request that moves aside.
  std::vector<engine::Rect>& all = ViewModel() && ViewModel()->IsWalking() ? own : taken;
  for (const auto& button : {m_coinButton, m_requestButton})
    if (MatBubble* bubble = IsShown(button) ? button->Object().Get<MatBubble>() : nullptr)
      all.push_back(bubble->MakeRoom(all));
}

// What it gives comes first.
bool PlacematNpcView::HoldsUpAWish() const {
  // Needs a view model. The conditions are read afresh at each call, so whatever changes one of
  // them has to refresh the request button afterwards, as UpdateGivingCoins and
  // UpdateStorageButton do.
  return !ViewModel()->DecorationRequest().empty() && !ViewModel()->GivingCoins() && IsAtRest() &&
         !IsShown(m_storeButton);
}

void PlacematNpcView::UpdateDecorRequest() {
  const std::string request = ViewModel()->DecorationRequest();
  Show(m_requestButton, HoldsUpAWish());
  // Whether the bubble shows is settled on every call, but the picture is loaded only for a
  // request other than the one last pictured.
  if (request == pictured_) return;

  ShowRequestGraphic(request);
  // A new wish cuts the celebration short. Its routine then never reaches the step that allows
  // walking again, so that is done here, with a wait of two seconds: a wish at 50 lets the
  // villager go at 52.
  if (!request.empty() && StopCelebration()) {
    ViewModel()->SetShouldNotWalk(false);
    ViewModel()->SetEarliestWalkTime(Now() + 2);
  }
  if (auto* panes = CollectionPanesController::Instance()) panes->InitBadges();
}

void PlacematNpcView::ShowRequestGraphic(const std::string& decorationId) {
  // Set before the loading starts, because HandleDecorLoad compares each arriving graphic with it.
  pictured_ = decorationId;
  if (m_graphicControllerInstance)
    engine::Destroy(&std::exchange(m_graphicControllerInstance, nullptr)->Object());
  if (decorationId.empty() || !m_requestGraphicContainer) return;
  // Holds a reference rather than the bare pointer, since the view may be gone by the time the
  // graphic arrives.
  const auto loaded = [self = engine::Ref<PlacematNpcView>(this),
                       decorationId](CollectNpcGraphicController* graphic) {
    if (self) self->HandleDecorLoad(graphic, decorationId);
  };
  CollectionNpcGraphicLoader::GetGraphicInstance(decorationId, loaded, m_requestGraphicContainer.Get());
}

void PlacematNpcView::HandleDecorLoad(CollectNpcGraphicController* graphic, const std::string& decorationId) {
  // Loads can overlap. If the wish goes from A to B, a late A no longer matches and is destroyed;
  // if it goes from A to B and back to A, two graphics of A may arrive, of which the first is kept
  // and the second destroyed.
  const bool isStillWanted = decorationId == pictured_ && !m_graphicControllerInstance;
  if (isStillWanted) {
    m_graphicControllerInstance = graphic;
  } else if (graphic) {
    engine::Destroy(&graphic->Object());
  }
}

void PlacematNpcView::UpdateDecorFulfill() {
  Show(m_fulfilledImage, ViewModel()->DecorationRequestComplete());
}

void PlacematNpcView::ShowRequestDecorInventory() {
  if (!ViewModel() || ViewModel()->FtueFlag()) return;
  const VuvavedRequestService* requests = VuvavedRequestService::Instance();
  CollectionPanesController* panes = CollectionPanesController::Instance();
  // A request that is already fulfilled needs no purchase, so the tap leads nowhere.
  if (!panes || (requests && requests->HasFulfilledWumpleDecorRequest(ViewModel()->UniqueNpcId()))) return;
  if (panes->m_decorationsPaneView)
    panes->m_decorationsPaneView->ForceItemPurchase(ViewModel()->DecorationRequest(), false);
  panes->LeadToDecorations();
}

// --- its reward ---

void PlacematNpcView::UpdateDecorInteraction() {
  PlacematNpcViewModel& item = *ViewModel();
  if (!item.IsInteractingWithDecor() || !item.HasReachedDecor()) return;
  // Both flags are cleared before paying, so a refresh set off by the payment doesn't find the
  // villager still arriving and pay once more. It celebrates even if there is no completed request
  // to pay for.
  item.SetIsInteractingWithDecor(false);
  item.SetHasReachedDecor(false);
  if (item.DecorationRequestComplete())
    AwardDecorationRequestRewards(item.DecorationRequest(), item.UniqueNpcId());
  MakeItHappy();
}

engine::Vec3 PlacematNpcView::WhereCoinsAppear() const {
  // Coins rise from the bubble's picture, or from the item itself if the template has no place for
  // one.
  return (m_requestGraphicContainer ? m_requestGraphicContainer->transform : GetTransform()).Position();
}

// Takes its ids by value: the callers pass strings that belong to the view model, and the request
// is emptied here. Emptying it after the payment is also what keeps the same request from being
// paid again.
void PlacematNpcView::AwardDecorationRequestRewards(std::string requestedDecorationId,
                                                    std::string requestingNpcUniqueId) {
  if (VuvavedRequestService* requests = VuvavedRequestService::Instance())
    requests->PayForRequest(requestingNpcUniqueId, requestedDecorationId, WhereCoinsAppear());
  if (!ViewModel()) return;
  ViewModel()->SetDecorationRequest({});
  ViewModel()->SetDecorationRequestComplete(false);
}

// A decoration that was bought also answers the request of a villager who lives elsewhere, while it is being
// built: of one that has long stood here he would pay again each time that the village opens.
void PlacematNpcView::UpdateOffscreenWumpleRequest() {
  VuvavedRequestService* requests = VuvavedRequestService::Instance();
  if (!requests || !ViewModel()->PickUpAndStorageEnabled() || !placematViewModel) return;
  if (!ViewModel()->IsBuilding()) return;
  // AwardFromAfar switches this object on, so while it is active, further calls for the same
  // decoration end here.
  if (!m_offscreenRequest || m_offscreenRequest->Object().IsActiveSelf()) return;
  const IPlacematModel& village = *placematViewModel->Model();
  const NpcPlacematData* placement = village.Find(ViewModel()->UniqueNpcId());
  if (!placement || !placement->wasPurchased) return;

  for (const auto& [villagerId, request] : VuvavedSaveService::Record()->wumpleDecorRequests) {
    if (request.requestedDecorId != placement->npcId) continue;
    const NpcPlacematData* home = village.Find(villagerId);
    // Only a villager placed in another location is answered from here. The first match ends the
    // search, so one decoration answers one request, and the loop doesn't go on over requests that
    // the award may have changed.
    if (home && home->location != placematViewModel->LocationId())
      return AwardFromAfar(*placement, villagerId);
  }
}

// The placement and the id are copies, because the caller's belong to the mat's model and the
// saved requests, which the service may change on the way. The caller has made sure that the
// service and m_offscreenRequest exist.
void PlacematNpcView::AwardFromAfar(NpcPlacematData decoration, std::string villagerId) {
  VuvavedRequestService& requests = *VuvavedRequestService::Instance();
  requests.FulfillWumpleDecorRequest(villagerId, decoration.uniqueNpcId);
  if (m_offscreenRequestThumbnail && m_thumbnailDatabase)
    m_offscreenRequestThumbnail->SetSprite(m_thumbnailDatabase->GetSprite(villagerId));
  m_offscreenRequest->Object().SetActive(true);
  // Up at the villager's face: the decoration's own bonus rises from the ground in the same moment.
  requests.PayForRequest(
      villagerId, decoration.npcId,
      m_offscreenRequestThumbnail ? MiddleOf(m_offscreenRequestThumbnail->Object()) : WhereCoinsAppear());
}

// --- the harvest ---

void PlacematNpcView::UpdateGivingCoins() {
  if (!ViewModel()) return;
  // Both bubbles are settled together, as the harvest hides the wish: once the coins are taken, a
  // waiting request shows again.
  Show(m_coinButton, ViewModel()->GivingCoins() && IsAtRest());
  Show(m_requestButton, HoldsUpAWish());
}

void PlacematNpcView::CollectCoins() {
  // The mark is cleared before anything is paid, so a second tap ends here.
  if (!ViewModel() || !ViewModel()->GivingCoins()) return;
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const std::string location = record.CurrentCollectionLocationId;
  const LocationConfigData* config = LocationManager::Instance()->GetLocationConfigData(location);
  // Leaves before the mark is cleared: a harvest that can't be worked out stays on offer.
  if (!config || !config->rewardConfig || !record.GetPlayerLocation(location)) return;
  const LocationRewardConfig& rewards = *config->rewardConfig;
  // The key villager of the location pays the main amounts, any other the extra ones. With
  // goldPerCollectMain at 50 and goldPerCollectExtra at 10, the key villager gives 50 coins and
  // its neighbour 10; an amount of zero adds nothing.
  const bool isMain = config->keyWumple && config->keyWumple->id == ViewModel()->UniqueNpcId();

  // Marked first: who hears of the coins may save.
  ViewModel()->SetGivingCoins(false);
  record.SetCoinsCollectedPlayerLocation(location, isMain);
  if (const int coins = isMain ? rewards.goldPerCollectMain : rewards.goldPerCollectExtra; coins > 0)
    WumpleInventory::AddCoins(coins, CoinEffector::WUMPLEGIVINGCOINS, {}, true, WhereCoinsAppear());
  if (const int berries = isMain ? rewards.wumpleberriesPerCollectMain : rewards.wumpleberriesPerCollectExtra;
      berries > 0)
    WumpleInventory::AddBerries(berries, BerryEffector::WUMPLEGIVINGBERRIES, {}, true);
  VuvavedSaveService::Instance()->Save(false);
  MakeItHappy();
}

// --- celebrating ---

void PlacematNpcView::MakeItHappy() {
  // The running routine is stopped first, or its end would cut the new celebration short.
  StopCelebration();
  if (ViewModel()) celebration_ = StartRoutine(CelebrationCoroutine());
}

engine::Routine PlacematNpcView::CelebrationCoroutine() {
  const auto stand = [this](bool isCelebrating, float seconds) {
    ShowCelebration(isCelebrating);
    if (!ViewModel()) return;
    ViewModel()->SetIsWalking(false);
    ViewModel()->SetShouldNotWalk(isCelebrating);
    ViewModel()->SetEarliestWalkTime(Now() + seconds);
  };
  // Started at 20, this sets the earliest walk to 24, but ShouldNotWalk holds the villager until
  // the routine ends at 25. The closing step then moves the earliest walk to 28.
  stand(true, 4);
  Play(m_npcRequestCompleteClip);
  co_await engine::Seconds(5);
  stand(false, 3);
}

void PlacematNpcView::ShowCelebration(bool isCelebrating) {
  if (m_animController) m_animController->SetIsCelebrating(isCelebrating);
  Show(m_celebrateFx, isCelebrating);
}

// Ends the effects but leaves ShouldNotWalk as the routine set it. A caller that wants the
// villager to walk on has to clear it when this returns true, as OnDrag and UpdateDecorRequest do.
bool PlacematNpcView::StopCelebration() {
  if (!celebration_) return false;
  celebration_.Stop();
  ShowCelebration(false);
  return true;
}

}  // namespace game
