#include "village/panes/NpcItemView.h"

#include <algorithm>
#include <array>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectNpcGraphicController.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ImageView.h"
#include "engine/graphs/StateGraph.h"
#include "engine/render/Material.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/objects/RendererExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/locations/LocationChange.h"
#include "village/locations/LocationManager.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(NpcItemView);

namespace {

constexpr std::array kMainCharacters{"TuvoWumple", "Zinnet", "BrunkoWumple", "QuilloWumple", "TumboWumple"};

bool IsLocationFull() {
  const auto* hub = engine::FindFirst<CollectionHudManager>();
  return hub && hub->m_placematViewModel &&
         hub->m_placematViewModel->GetNpcsCountOnGrid() >= PlacematViewModel::kMaxItems;
}

}  // namespace

CardState CardState::Of(const DecorationItemData& row) {
  return {.price = row.npcItemPrice,
          .quantityStored = row.quantityStored,
          .unlockLevel = row.unlockLevel,
          .isStored = row.isStored,
          .isUnlocked = row.isUnlocked,
          .isBuyable = row.isBuyable,
          .isSeenByPlayer = row.isSeenByPlayer,
          .isAvailable = row.isAvailable};
}

CardState CardState::Of(const VuvavedItemData& row) {
  return {.price = row.wumpleData.price,
          .isStored = row.isStored,
          .isUnlocked = row.isUnlocked,
          .isBuyable = row.wumpleData.price > 0,
          .isSeenByPlayer = row.isSeenByPlayer};
}

CardState CardState::ForTutorial(const DecorationItemData& row) {
  return {.price = row.npcItemPrice,
          .quantityStored = row.quantityStored,
          .unlockLevel = row.unlockLevel,
          .isUnlocked = true,
          .isBuyable = true};
}

void NpcItemView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_lockedColor", m_lockedColor);
  f("m_defaultColorForNPC", m_defaultColorForNPC);
  f("m_notStoredColorForNPC", m_notStoredColorForNPC);
  f("m_blackWhiteMaterial", m_blackWhiteMaterial);
  f("m_normalWumpleBackground", m_normalWumpleBackground);
  f("m_buyableWumpleBackground", m_buyableWumpleBackground);
  f("m_exclusiveWumpleBackground", m_exclusiveWumpleBackground);
  f("m_normalDecorationBackground", m_normalDecorationBackground);
  f("m_builtDecorationBackground", m_builtDecorationBackground);
  f("m_rectTransform", m_rectTransform);
  f("m_placeButton", m_placeButton);
  f("m_buyButton", m_buyButton);
  f("m_blueBG", m_blueBG);
  f("m_pinkBG", m_pinkBG);
  f("m_recentlyUnlockedBadge", m_recentlyUnlockedBadge);
  f("m_itemAnimaton", m_itemAnimaton);
  f("m_canvasGroup", m_canvasGroup);
  f("m_npcGraphicController", m_npcGraphicController);
  f("m_itemTitleText", m_itemTitleText);
  f("m_lockedText", m_lockedText);
  f("m_unavailableText", m_unavailableText);
  f("m_priceText", m_priceText);
  f("m_quantityText", m_quantityText);
  f("m_comingSoonBG", m_comingSoonBG);
  f("m_wumpleBG", m_wumpleBG);
  f("m_decorationBG", m_decorationBG);
  f("m_darkenBG", m_darkenBG);
  f("m_lockedIcon", m_lockedIcon);
  f("m_highBG", m_highBG);
  f("m_buyOwnedButton", m_buyOwnedButton);
  f("m_locationButton", m_locationButton);
  f("m_locationHint", m_locationHint);
  f("m_requestBadge", m_requestBadge);
  f("m_popVFX", m_popVFX);
  f("m_priceBGObject", m_priceBGObject);
  f("m_exclusiveIcon", m_exclusiveIcon);
  f("m_tooltipRoot", m_tooltipRoot);
}

void NpcItemView::OnCreate() {
  m_placeButton->Clicked.Add(this, &NpcItemView::OnPlaceClicked);
  m_buyButton->Clicked.Add(this, &NpcItemView::OnBuyClicked);
  if (m_buyOwnedButton) m_buyOwnedButton->Clicked.Add(this, &NpcItemView::OnBuyClicked);
  if (m_locationButton) m_locationButton->Clicked.Add(this, &NpcItemView::OnLocationClicked);
}

// Until it shows its new item.
void NpcItemView::OnEnable() {
  SetShown(m_canvasGroup, false);
}

void NpcItemView::SetData(const VuvavedItemData& row, engine::StateGraph* collectionFsm,
                          const CardState& state) {
  type_ = NpcType::WUMPLE;
  m_wumpleItemData = row;
  m_collectionFsm = collectionFsm;
  state_ = state;
  RefreshView();
}

void NpcItemView::SetData(const DecorationItemData& row, const CardState& state) {
  type_ = NpcType::DECORATION;
  m_decorationItemData = row;
  state_ = state;
  RefreshView();
}

const BasePlaceableData& NpcItemView::NpcData() const {
  if (IsCharacter()) return m_wumpleItemData.wumpleData;
  return m_decorationItemData.decorationData;
}

bool NpcItemView::IsOwnedCharacter() const {
  return IsCharacter() && Contains(VuvavedSaveService::Record()->unlockedNPCs, NpcData().id);
}

bool NpcItemView::IsInSight() const {
  return IsVisibleFrom(*m_rectTransform);
}

engine::Vec3 NpcItemView::TooltipPosition() const {
  return (m_tooltipRoot ? m_tooltipRoot->transform : GetTransform()).Position();
}

// --- what it shows ---

void NpcItemView::RefreshView() {
  StopAllRoutines();
  Object().SetName(NpcData().id);
  if (m_canvasGroup) m_canvasGroup->SetAlpha(1);
  m_isNpcLoaded = false;
  m_shouldLoadNpc = state_.isAvailable;
  SetShown(m_comingSoonBG, !state_.isAvailable);
  if (!state_.isAvailable) return ShowComingSoon();

  UpdateQuantity();
  SetShown(m_popVFX, false);
  SetShown(m_blueBG, !IsCharacter() || state_.isUnlocked);
  SetShown(m_pinkBG, IsCharacter() && !state_.isUnlocked);
  SetLabel(m_itemTitleText, Localization::GetText(NpcData().nameLocalizationId));
  m_isLocked = !state_.isUnlocked && !(IsCharacter() && state_.isBuyable);
  m_isLocked ? ShowLocked() : ShowUnlocked();
  TintArt();
  StartRoutine(Reveal());
}

engine::Routine NpcItemView::Reveal() {
  co_await engine::NextFrame();
  SetShown(m_canvasGroup, true);
}

void NpcItemView::ShowComingSoon() {
  ShowLocked();
  SetLabel(m_itemTitleText, "");
  SetShown(m_blueBG, false);
  SetShown(m_pinkBG, false);
  SetShown(m_lockedText, false);
  SetShown(m_unavailableText, true);
  SetShown(m_npcGraphicController, false);
  ShowOverlays(false);
}

void NpcItemView::ShowLocked() {
  for (const auto& part :
       {m_recentlyUnlockedBadge, m_requestBadge, m_exclusiveIcon, m_priceBGObject, m_locationHint})
    SetShown(part, false);
  for (const auto& button : {m_buyButton, m_buyOwnedButton, m_placeButton}) SetShown(button, false);
  SetShown(m_lockedText, state_.unlockLevel < 1);
  SetShown(m_unavailableText, state_.unlockLevel >= 1);
  SetLabel(m_unavailableText,
           engine::Format("{0} {1}", Localization::GetText("UNLOCKS_AT"), state_.unlockLevel));
  ShowOverlays(true);
  // Nothing stays of the item that the card had before.
  if (m_decorationBG && m_normalDecorationBackground) m_decorationBG->SetSprite(m_normalDecorationBackground);
  ShowCharacterBackground();
}

void NpcItemView::ShowUnlocked() {
  SetShown(m_lockedText, false);
  SetShown(m_unavailableText, false);
  SetShown(m_recentlyUnlockedBadge, !state_.isSeenByPlayer && !state_.isRequestItem);
  SetShown(m_requestBadge, state_.isRequestItem);
  SetShown(m_placeButton, state_.isStored);
  ShowBuyButtons();
  ShowOverlays(state_.isRecentlyUnlocked);
  const bool isOwned = IsOwnedCharacter();
  SetShown(m_exclusiveIcon, NpcData().isExclusive && isOwned && !Contains(kMainCharacters, NpcData().id));
  SetShown(m_locationHint, isOwned && !state_.isStored);
  IsCharacter() ? ShowCharacterBackground() : ShowDecorationBackground();
}

void NpcItemView::ShowBuyButtons() {
  const bool isForSale = state_.isBuyable && !state_.isStored && !IsOwnedCharacter();
  const bool isFree = !IsCharacter() && m_isFtueItem;
  const bool hasPrice = isForSale && (IsCharacter() || isFree || state_.price >= 1);
  SetShown(m_buyButton, hasPrice);
  SetShown(m_buyOwnedButton, false);
  SetShown(m_priceBGObject, hasPrice);
  SetLabel(m_priceText, isFree ? Localization::GetText("Free") : Localization::ConvertInt(state_.price));
}

// Further copies can be bought of any decoration with a price.
void NpcItemView::ShowDecorationBackground() {
  if (!m_decorationBG || !m_normalDecorationBackground || !m_builtDecorationBackground) return;
  const LocationManager* locations = LocationManager::Instance();
  const bool isBuilt = !m_isFtueItem && locations && locations->IsMandatoryDecoration(NpcData().id) &&
                       VuvavedSaveService::Record()->IsDecorationBuiltOnLocation(NpcData().id);
  m_decorationBG->SetSprite(isBuilt ? m_builtDecorationBackground : m_normalDecorationBackground);
  SetShown(m_buyButton, !isBuilt && state_.price > 0);
  SetShown(m_buyOwnedButton, isBuilt && !state_.isStored && state_.isBuyable);
}

void NpcItemView::ShowCharacterBackground() {
  if (!m_wumpleBG) return;
  const bool isForSale = !IsOwnedCharacter() && state_.isBuyable && m_buyableWumpleBackground;
  const bool isNormal = NpcData().isRainbowChestable || !m_exclusiveWumpleBackground;
  const auto& sprite = isForSale  ? m_buyableWumpleBackground
                       : isNormal ? m_normalWumpleBackground
                                  : m_exclusiveWumpleBackground;
  if (sprite) m_wumpleBG->SetSprite(sprite);
}

void NpcItemView::ShowOverlays(bool shown) {
  // The unlock animation moves the same parts, and may have been left half-way.
  m_itemAnimaton->Rewind();
  if (m_darkenBG) m_darkenBG->SetColor({1, 1, 1, shown ? 1.0f : 0});
  if (m_lockedIcon) m_lockedIcon->SetColor({1, 1, 1, shown ? 1.0f : 0});
  if (m_highBG) m_highBG->SetColor({1, 1, 1, shown ? 0.5f : 0});
}

void NpcItemView::TintArt() {
  if (!m_npcGraphicController) return;
  m_npcGraphicController->SetColor(m_isLocked        ? m_lockedColor
                                   : state_.isStored ? m_defaultColorForNPC
                                                     : m_notStoredColorForNPC);
  m_npcGraphicController->SetMaterial(m_isLocked ? m_blackWhiteMaterial : nullptr);
}

void NpcItemView::OnUpdate() {
  if (!m_shouldLoadNpc || !m_npcGraphicController) return;
  const bool isInSight = IsInSight();
  if (isInSight && !m_isNpcLoaded) LoadArt();
  SetShown(m_npcGraphicController, isInSight);
}

void NpcItemView::LoadArt() {
  m_isNpcLoaded = true;
  m_npcGraphicController->SetSprite(
      IsCharacter() ? WumpleThumbnailIconDatabase::Instance().GetSprite(NpcData().id)
                    : CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(NpcData().id));
  TintArt();
}

void NpcItemView::ShowPlaceButton() {
  SetShown(m_buyButton, false);
  SetShown(m_buyOwnedButton, false);
  SetShown(m_priceBGObject, false);
  SetShown(m_placeButton, true);
}

void NpcItemView::IncrementQuanity() {
  SetLabel(m_quantityText, "x" + std::to_string(state_.quantityStored + 1));
}

void NpcItemView::UpdateQuantity() {
  SetLabel(m_quantityText, "x" + std::to_string(state_.quantityStored));
}

void NpcItemView::ShowUnlockSequence() {
  if (IsInSight()) m_itemAnimaton->Play();
}

// --- its buttons ---

void NpcItemView::OnBuyClicked() {
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::DECORATIONPURCHASE)) AskForPurchase();
}

void NpcItemView::OfferPurchase() {
  const auto isOffered = [](const auto& button) { return button && button->Object().IsActiveSelf(); };
  if (!isOffered(m_placeButton) && (isOffered(m_buyButton) || isOffered(m_buyOwnedButton))) AskForPurchase();
}

void NpcItemView::AskForPurchase() {
  if (IsLocationFull()) {
    Refuse("ToolTip_No_Space");
  } else if (state_.price <= 0) {
    Refuse("PurchaseUniqueNPC_DecorationPaneItem");
  } else if (IsCharacter()) {
    BuyButtonWumpleClickedEvent(*this, m_wumpleItemData);
  } else {
    BuyButtonClickedEvent(*this, m_decorationItemData);
  }
  BuyButtonPressedEvent();
}

void NpcItemView::Refuse(const std::string& textId) const {
  auto* tip = ToolTipService::Instance()->GetToolTip<ToolTipText>("MaxWumpleText");
  if (!tip) return;
  tip->toolTipText->SetId(textId);
  const auto& button =
      m_buyOwnedButton && m_buyOwnedButton->Object().IsActive() ? m_buyOwnedButton : m_buyButton;
  ToolTipService::Instance()->OpenAt(tip, button->GetTransform().Position());
}

void NpcItemView::OnPlaceClicked() {
  // A handler may give the card another item.
  PlaceClicked(TooltipPosition(), std::string(NpcData().id));
}

void NpcItemView::OnLocationClicked() {
  if (m_isLocked || !IsCharacter()) return;
  VuvavedSaveService& saveService = *VuvavedSaveService::Instance();
  const std::vector<NpcPlacematData>& placements = saveService.playerData.placematPositions.All();
  const auto placement = std::ranges::find(placements, NpcData().id, &NpcPlacematData::npcId);
  if (placement == placements.end() || placement->location.empty()) return;
  if (!LocationChange::AcceptTap(*lastClickedFrame)) return;

  const std::string location = placement->location;
  if (location != kInventoryLocation && location != saveService.playerData.CurrentCollectionLocationId) {
    LocationChange::GoToPicked(location, m_collectionFsm.Get());
    saveService.Save(false);
  }
  ChangeLocationEvent(location);
}

}  // namespace game
