/*
 * Shows one character in a costume and lets the player put it on or buy it. SetData names the
 * character and has to come before Init, which dresses it in what it wears; SetElement then swaps
 * in the costume that is tried on and decides which button is shown. Both clicks work on the id in
 * _tempSkinSelected. A purchase ends in the same path as a selection, so a bought costume is put
 * on and saved at once.
 */
#include "village/costumes/WardrobePreviewController.h"

#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WardrobePreviewController);

void SpineWumple::Fields(engine::Fields& f) {
  f("npcId", npcId);
  f("spineElement", spineElement);
}

void WardrobePreviewController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("spineVuvaved", spineVuvaved);
  f("selectButton", selectButton);
  f("buyButton", buyButton);
  f("wumpleName", wumpleName);
  priceTag_.Fields(f);
}

void WardrobePreviewController::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("SelectButtonClicked", &WardrobePreviewController::SelectButtonClicked);
  m("BuyButtonClicked", &WardrobePreviewController::BuyButtonClicked);
}

void WardrobePreviewController::Init() {
  SetShown(selectButton, false);
  SetShown(buyButton, false);
  // This fills _tempSkinSelected from the character's present costume, which the next line passes
  // on, so the order matters.
  SelectWumple(_selectedWumple);
  SetElement(_tempSkinSelected);
}

void WardrobePreviewController::SelectWumple(std::string npcId) {
  _selectedWumple = std::move(npcId);
  _tempSkinSelected = CostumesManager::GetSelectedCostume(_selectedWumple);
  SetVuvavedSkin(_tempSkinSelected);
}

void WardrobePreviewController::SetElement(std::string selectedCostume) {
  _tempSkinSelected = std::move(selectedCostume);
  // With no id the buttons and the price stay as they were; when called from Init that means both
  // buttons stay hidden.
  if (_tempSkinSelected.empty()) return;
  if (const WumpleData* character = WumpleDatabase::Instance()->TryGetWumpleData(_selectedWumple))
    SetLabel(wumpleName, Localization::GetText(character->nameLocalizationId));
  const CostumeData* costume = CostumesManager::GetCostumeData(_tempSkinSelected);
  if (!costume) return;

  SetVuvavedSkin(costume->id);
  const bool isOwned = CostumesManager::IsCostumeOwned(costume->id);
  // At most one button is shown. Owned but not worn gives select, not owned and not locked gives
  // buy; a worn costume or a locked one that isn't owned gives neither.
  SetShown(selectButton, isOwned && costume->id != CostumesManager::GetSelectedCostume(_selectedWumple));
  SetShown(buyButton, !isOwned && !CostumesManager::IsCostumeLocked(costume->id));
  priceTag_.Show(*costume);
}

// Shows the skeleton of the selected character and hides the others. An unknown costume, or a skin
// that the skeleton refuses, falls back to DEFAULTSKIN, so no skin of an earlier costume stays on.
void WardrobePreviewController::SetVuvavedSkin(const std::string& costumeId) {
  const CostumeData* costume = CostumesManager::GetCostumeData(costumeId);
  for (const auto& [npcId, skeleton] : spineVuvaved) {
    SetShown(skeleton, npcId == _selectedWumple);
    if (!skeleton || npcId != _selectedWumple) continue;
    if (!costume || !skeleton->SetSkin(costume->spineSkinName)) skeleton->SetSkin(DEFAULTSKIN);
    ChangeAnimation(*skeleton);
  }
}

void WardrobePreviewController::ChangeAnimation(engine::SkeletonRenderer& skeleton) {
  // A show-off that is still waiting would otherwise put its idle animation over the new one.
  StopAllRoutines();
  if (Object().IsActive()) StartRoutine(ShowOff(&skeleton));
}

engine::Routine WardrobePreviewController::ShowOff(engine::Ref<engine::SkeletonRenderer> skeleton) {
  skeleton->Play("Super");
  co_await engine::Seconds(1);
  // The skeleton may have gone during the second of waiting, so the reference is tested again.
  if (skeleton) skeleton->Play("Idle", true);
}

void WardrobePreviewController::SelectButtonClicked() {
  // A copy, so that the id stays the same to the end even if a listener of OnSelectCostume tries
  // on something else.
  const std::string costumeId = _tempSkinSelected;
  CostumesManager::SelectNpcCostume(_selectedWumple, costumeId);
  // On a purchase this comes after the payment and the new costume, so one save follows all three
  // changes.
  VuvavedSaveService::Instance()->Save(true);
  if (const CostumeData* costume = CostumesManager::GetCostumeData(costumeId))
    Analytics::CostumeEvent("costumeEvent", "select", costumeId, costume->npcId, costume->price);
  OnSelectCostume(costumeId);
}

void WardrobePreviewController::BuyButtonClicked() {
  const CostumeData* costume = CostumesManager::GetCostumeData(_tempSkinSelected);
  if (!costume) return;
  // It may have come with an offer since the button was shown.
  if (CostumesManager::IsCostumeOwned(costume->id)) return SetElement(costume->id);
  // Pay takes nothing when it returns false, so the player is only told which currency is short.
  if (!Pay(*costume)) {
    const bool isForCoins = costume->priceType == PriceType::Coin;
    return OnBuyNotEnought(buyButton ? buyButton->transform.Position() : engine::Vec3{},
                           isForCoins ? "NotEnoughCoinsText" : "NotEnoughWumpleberriesText");
  }
  CostumesManager::AddCostumeToPlayer(costume->id);
  Analytics::CostumeEvent("costumeEvent", "purchase", costume->id, costume->npcId, costume->price);
  SelectButtonClicked();
}

// Checks the balance before it takes anything. With a price of 500, a player with 499 coins gets
// false and keeps them; one with 500 pays and has 0 left. Any price type other than Coin is paid
// in berries.
bool WardrobePreviewController::Pay(const CostumeData& costume) {
  if (costume.priceType == PriceType::Coin) {
    if (WumpleInventory::CoinCount() < costume.price) return false;
    WumpleInventory::RemoveCoins(costume.price, CoinEffector::BUYCOSTUME, costume.id, PriceIdOf(costume.id));
  } else {
    if (WumpleInventory::WumpleBerryCount() < costume.price) return false;
    WumpleInventory::RemoveBerries(costume.price, BerryEffector::BUYCOSTUME, costume.id,
                                   PriceIdOf(costume.id));
  }
  return true;
}

}  // namespace game
