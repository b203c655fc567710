/*
 * Draws the card of a decoration or a character and passes its taps on. CardState::Of turns either
 * kind of row into one CardState, so that the drawing code needn't know the row. Show stores item
 * and state, and RefreshView sets the card's parts from them; the picture waits until OnUpdate
 * finds the card in sight. Buying goes through AskForPurchase, which answers with a tooltip or
 * calls TellPane, and placing goes out through PlaceClicked.
 */
#include "village/panes/NpcItemView.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/characters/CollectNpcGraphicController.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ImageView.h"
#include "engine/render/Material.h"
#include "foundation/objects/RendererExtensions.h"
#include "foundation/texts/Localization.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/CallToAction.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(NpcItemView);

namespace {

// Without a hud or its view model the location counts as having room, so a purchase isn't refused
// for lack of space.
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

// A character has no flag for being on sale, so the price decides: 0 means not buyable. The fields
// left out keep CardState's defaults.
CardState CardState::Of(const VuvavedItemData& row) {
  return {.price = row.wumpleData.price,
          .isStored = row.isStored,
          .isUnlocked = row.isUnlocked,
          .isBuyable = row.wumpleData.price > 0,
          .isSeenByPlayer = row.isSeenByPlayer};
}

// Unlocked and buyable whatever the row says, while price, quantity and level still come from it.
// The row's isStored isn't taken over.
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
  f("m_darkenBG", m_darkenBG);
  f("m_lockedIcon", m_lockedIcon);
  f("m_highBG", m_highBG);
  f("m_buyOwnedButton", m_buyOwnedButton);
  f("m_requestBadge", m_requestBadge);
  f("m_popVFX", m_popVFX);
  f("m_priceBGObject", m_priceBGObject);
  f("m_tooltipRoot", m_tooltipRoot);
}

void NpcItemView::OnCreate() {
  m_placeButton->Clicked.Add(this, &NpcItemView::OnPlaceClicked);
  m_buyButton->Clicked.Add(this, &NpcItemView::OnBuyClicked);
  // Shares the handler of m_buyButton, so the input lock holds for it too.
  if (m_buyOwnedButton) m_buyOwnedButton->Clicked.Add(this, &NpcItemView::OnBuyClicked);
}

// Until it shows its new item.
void NpcItemView::OnEnable() {
  SetShown(m_canvasGroup, false);
}

void NpcItemView::Show(const BasePlaceableData& item, const CardState& state) {
  item_ = item;
  state_ = state;
  RefreshView();
}

bool NpcItemView::IsInSight() const {
  return IsVisibleFrom(*m_rectTransform);
}

engine::Vec3 NpcItemView::TooltipPosition() const {
  return (m_tooltipRoot ? m_tooltipRoot->transform : GetTransform()).Position();
}

// --- what it shows ---

void NpcItemView::RefreshView() {
  // Stops a Reveal still waiting from an earlier refresh.
  StopAllRoutines();
  Object().SetName(item_.id);
  if (m_canvasGroup) m_canvasGroup->SetAlpha(1);
  // Makes OnUpdate set the picture anew for this item. For an unavailable one m_shouldLoadNpc
  // stays false, so OnUpdate doesn't bring back the art that ShowComingSoon hides.
  m_isNpcLoaded = false;
  m_shouldLoadNpc = state_.isAvailable;
  SetShown(m_comingSoonBG, !state_.isAvailable);
  if (!state_.isAvailable) return ShowComingSoon();

  UpdateQuantity();
  SetShown(m_popVFX, false);
  SetShown(m_blueBG, IsByDay());
  SetShown(m_pinkBG, !IsByDay());
  SetLabel(m_itemTitleText, Localization::GetText(item_.nameLocalizationId));
  IsLocked() ? ShowLocked() : ShowUnlocked();
  // Runs after ShowLocked or ShowUnlocked, so it has the last word on parts that they set as well.
  ShowKind();
  TintArt();
  StartRoutine(Reveal());
}

engine::Routine NpcItemView::Reveal() {
  // Leaves a frame between setting the parts and showing them.
  co_await engine::NextFrame();
  SetShown(m_canvasGroup, true);
}

void NpcItemView::ShowComingSoon() {
  // Comes first for the buttons and badges it hides. The lines below replace its choice of texts
  // and overlays, and would be undone if they stood above it.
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
  for (const auto& part : {m_recentlyUnlockedBadge, m_requestBadge, m_priceBGObject}) SetShown(part, false);
  for (const auto& button : {m_buyButton, m_buyOwnedButton, m_placeButton}) SetShown(button, false);
  // A level below 1 means there is none to name: 0 shows m_lockedText, while 5 shows
  // m_unavailableText with the translation of "UNLOCKS_AT" and a 5.
  SetShown(m_lockedText, state_.unlockLevel < 1);
  SetShown(m_unavailableText, state_.unlockLevel >= 1);
  SetLabel(m_unavailableText,
           engine::Format("{0} {1}", Localization::GetText("UNLOCKS_AT"), state_.unlockLevel));
  ShowOverlays(true);
}

void NpcItemView::ShowUnlocked() {
  SetShown(m_lockedText, false);
  SetShown(m_unavailableText, false);
  // The request badge takes precedence, so the two badges don't show together.
  SetShown(m_recentlyUnlockedBadge, !state_.isSeenByPlayer && !state_.isRequestItem);
  SetShown(m_requestBadge, state_.isRequestItem);
  SetShown(m_placeButton, state_.isStored);
  // A recently unlocked card still wears the overlays of a locked one, which the animation of
  // ShowUnlockSequence moves.
  ShowOverlays(state_.isRecentlyUnlocked);
}

void NpcItemView::SetCalling(bool isCalling) {
  // Both buttons are told each time, so that the other one stops: for a stored item with isCalling
  // true, the place button calls and the buy button doesn't.
  m_placeButton->Object().Get<CallToAction>()->SetCalling(isCalling && state_.isStored);
  m_buyButton->Object().Get<CallToAction>()->SetCalling(isCalling && !state_.isStored);
}

void NpcItemView::ShowPrice(bool isShown, const std::string& text) {
  SetShown(m_priceBGObject, isShown);
  SetLabel(m_priceText, text);
}

void NpcItemView::ShowOverlays(bool shown) {
  // The unlock animation moves the same parts, and may have been left half-way.
  m_itemAnimaton->Rewind();
  // The colours are set after Rewind, which could otherwise put the animation's own values over
  // them.
  if (m_darkenBG) m_darkenBG->SetColor({1, 1, 1, shown ? 1.0f : 0});
  if (m_lockedIcon) m_lockedIcon->SetColor({1, 1, 1, shown ? 1.0f : 0});
  if (m_highBG) m_highBG->SetColor({1, 1, 1, shown ? 0.5f : 0});
}

void NpcItemView::TintArt() {
  if (!m_npcGraphicController) return;
  // Locked goes before stored, so a locked item gets m_lockedColor even if it is in storage.
  m_npcGraphicController->SetColor(IsLocked()        ? m_lockedColor
                                   : state_.isStored ? m_defaultColorForNPC
                                                     : m_notStoredColorForNPC);
  // The null matters on a card that showed a locked item before: it takes the black and white
  // material off again.
  m_npcGraphicController->SetMaterial(IsLocked() ? m_blackWhiteMaterial : nullptr);
}

void NpcItemView::OnUpdate() {
  if (!m_shouldLoadNpc || !m_npcGraphicController) return;
  const bool isInSight = IsInSight();
  // The exchange runs only with the card in sight and returns the old flag, so the picture is set
  // once after a refresh, in the first frame in which the card can be seen. Later frames only show
  // or hide it.
  if (isInSight && !std::exchange(m_isNpcLoaded, true)) {
    m_npcGraphicController->SetSprite(Thumbnail());
    TintArt();
  }
  SetShown(m_npcGraphicController, isInSight);
}

// Changes the parts but not state_, so the next RefreshView sets them by the old state unless Show
// brings a new one.
void NpcItemView::ShowPlaceButton() {
  SetShown(m_buyButton, false);
  SetShown(m_buyOwnedButton, false);
  SetShown(m_priceBGObject, false);
  SetShown(m_placeButton, true);
}

void NpcItemView::IncrementQuanity() {
  // Shows one more than is stored without counting it: with 2 stored it reads "x3", and still "x3"
  // after a second call.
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
  // The lock holds back taps only; OfferPurchase calls AskForPurchase directly.
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::DECORATIONPURCHASE)) AskForPurchase();
}

void NpcItemView::OfferPurchase() {
  const auto isOffered = [](const auto& button) { return button && button->Object().IsActiveSelf(); };
  // An item that can be placed isn't offered for sale, even if a buy button is up as well.
  if (!isOffered(m_placeButton) && (isOffered(m_buyButton) || isOffered(m_buyOwnedButton))) AskForPurchase();
}

// The first reason that applies picks the answer, so a full location is named before a missing
// price. BuyButtonPressedEvent follows in each case, so its listeners hear of refused presses too
// and can't take it for a purchase.
void NpcItemView::AskForPurchase() {
  if (IsLocationFull()) {
    Refuse("ToolTip_No_Space");
  } else if (state_.price <= 0) {
    Refuse("PurchaseUniqueNPC_DecorationPaneItem");
  } else {
    TellPane();
  }
  BuyButtonPressedEvent();
}

void NpcItemView::Refuse(const std::string& textId) const {
  auto* tip = ToolTipService::Instance()->GetToolTip<ToolTipText>("MaxWumpleText");
  if (!tip) return;
  tip->toolTipText->SetId(textId);
  // The tip opens at the buy button in use: m_buyOwnedButton if there is one and it is active,
  // otherwise m_buyButton.
  const auto& button =
      m_buyOwnedButton && m_buyOwnedButton->Object().IsActive() ? m_buyOwnedButton : m_buyButton;
  ToolTipService::Instance()->OpenAt(tip, button->GetTransform().Position());
}

void NpcItemView::OnPlaceClicked() {
  // A handler may give the card another item.
  PlaceClicked(TooltipPosition(), std::string(item_.id));
}

}  // namespace game
