/*
 * Builds the decoration shop one page at a time and grants what is bought there. SetData makes the
 * catalogue and, a frame later, picks a page; the pager's event then clears the old page and
 * stacks headers and card groups for the new theme. A card's buy button opens the detail view,
 * which takes the berries and calls back here to add the copy, save and announce the placing. The
 * forced purchase, the list of groups and the page height are shared between these steps, and
 * cards must go back to the pool before their groups are destroyed.
 */
#include "village/panes/DecorationsPaneView.h"

#include <algorithm>
#include <utility>

#include "content/placeables/WumpleDatabase.h"
#include "engine/graphs/StateGraph.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"
#include "ui/widgets/PageButtonHorizontalScroll.h"
#include "village/hud/CollectionPanesController.h"
#include "village/panes/DecorationCard.h"
#include "village/panes/DecorationHeaderUIElement.h"
#include "village/panes/DecorationItemsLocationGroupView.h"
#include "village/panes/DetailViews.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(DecorationsPaneView);

namespace {

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

const CollectionLocationDatabase& Locations() {
  return CollectionLocationDatabase::Instance();
}

}  // namespace

void DecorationsPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_decorationsPaneCG", m_decorationsPaneCG);
  f("m_scrollParent", m_scrollParent);
  f("scrollRect", scrollRect);
  f("m_infoButton", m_infoButton);
  f("m_themeIds", m_themeIds);
  f("m_decorationDetailView", m_decorationDetailView);
  f("m_npcItemView", m_npcItemView);
  f("m_decorationItemsLocationGroupView", m_decorationItemsLocationGroupView);
  f("m_decorationHeader", m_decorationHeader);
  f("m_decorationExtraHeader", m_decorationExtraHeader);
  f("m_fakePinkHouseParent", m_fakePinkHouseParent);
  f("m_fakePinkHousePurchaseParent", m_fakePinkHousePurchaseParent);
  f("m_fakePurchaseButtonParent", m_fakePurchaseButtonParent);
  f("m_purchaseSFX", m_purchaseSFX);
  f("m_ftueScrimObject", m_ftueScrimObject);
  f("m_themeScroll", m_themeScroll);
  f("m_themeTitle", m_themeTitle);
  f("m_objectPoolParent", m_objectPoolParent);
}

// The detail view cancels in two steps: CancelButtonAction brings the info button back before the
// view hides, and CancelEvent turns the pager on after it. The info button may be absent; the
// other parts used here must be set.
void DecorationsPaneView::OnCreate() {
  m_themeScroll->OnPageScrollChanged.Add(this, &DecorationsPaneView::ScrollPageChange);
  m_fakePurchaseButtonParent->Clicked.Add(this, &DecorationsPaneView::FakePurchaseButtonPressed);
  if (m_infoButton) m_infoButton->Clicked.Add(this, &DecorationsPaneView::InfoButtonClicked);
  DecorationDetailView& detail = *m_decorationDetailView;
  detail.BuyButtonAction.Add(this, &DecorationsPaneView::BuyFromDetailView);
  detail.CancelButtonAction.Add(this, &DecorationsPaneView::CancelFromDetailView);
  detail.CancelEvent.Add(this, &DecorationsPaneView::EnableThemePager);
  detail.ShowNotEnoughCurrencyAction.Add(this, &DecorationsPaneView::ShowNotEnoughCurrency);
}

// A pane that got its data before it started stays active; one without data hides itself.
void DecorationsPaneView::OnStart() {
  if (!hasData_) Object().SetActive(false);
}

// Compares the berries with the count that the last wish was chosen for. ChooseFirstWish stores
// the new count, so a change from 120 to 90 is handled once and not in each frame.
void DecorationsPaneView::OnUpdate() {
  if (berries_ == Record().GetWumpleBerries()) return;
  ChooseFirstWish();
  for (const auto& group : m_decorationItemsLocationGroups) group->UpdateItems();
}

std::string DecorationsPaneView::GetCurrentLocation() {
  return Record().CurrentCollectionLocationId;
}

std::string DecorationsPaneView::GetCurrentLocationTheme() {
  return Locations().GetThemeByLocationId(GetCurrentLocation());
}

// --- showing and hiding ---

void DecorationsPaneView::SetData(const WumpleDatabase* wumpleDb, PlacematViewModel* placematViewModel,
                                  engine::StateGraph* collectionFsm) {
  hasData_ = true;
  m_placematViewModel = placematViewModel;
  m_collectionFsm = collectionFsm;
  // Has to precede RefreshView, whose routine looks up the focus in the catalogue. wumpleDb must
  // not be null, while placematViewModel may be.
  catalogue_ = DecorationCatalogue(*wumpleDb, Record());
  RefreshView();
}

void DecorationsPaneView::RefreshView() {
  EnableThemePager();
  m_decorationsPaneCG->SetAlpha(1);
  StartRoutine(SetDisplayRoutine());
}

// Who opens the pane has the frame to name a focus, and to listen.
engine::Routine DecorationsPaneView::SetDisplayRoutine() {
  co_await engine::NextFrame();
  const auto theme = std::ranges::find(m_themeIds, ThemeToOpen());
  // SetPage is given numbers from 1, while ScrollPageChange indexes m_themeIds from 0. The third
  // theme has index 2 and gives page 3; a theme that isn't listed gives page 1.
  m_themeScroll->SetPage(theme == m_themeIds.end() ? 1 : static_cast<int>(theme - m_themeIds.begin()) + 1,
                         true);
}

// The groups go first, for they return their cards to the pool that is then emptied. This also
// stops a routine that still waits to show a page. HideView raises no cancel events, so the info
// button and the pager are restored here by hand.
void DecorationsPaneView::HidePane() {
  RemoveAllItemLocationGroups();
  m_decorationsPaneCG->SetAlpha(0);
  m_decorationDetailView->HideView();
  SetShown(m_infoButton, true);
  m_objectPool.DestroyAll();
  EnableThemePager();
}

void DecorationsPaneView::EnableThemePager() {
  m_themeScroll->SetEnabled(true);
}

void DecorationsPaneView::ActiveScrollView() {
  scrollRect->SetVertical(true);
}

void DecorationsPaneView::DeactivateScrollView() {
  scrollRect->SetVertical(false);
}

// --- a page ---

void DecorationsPaneView::ScrollPageChange(int pageIndex) {
  // With three themes, 0 to 2 are accepted; other indices leave the current page as it is.
  if (pageIndex < 0 || pageIndex >= std::ssize(m_themeIds)) return;
  m_currentTabLocationTheme = m_themeIds[pageIndex];
  if (const auto theme = Locations().GetThemeData(m_currentTabLocationTheme))
    SetLabel(m_themeTitle, Localization::GetText(theme->NameLocalizationId));
  // Must come before the new routine starts, because it stops all routines of the pane, among them
  // an unfinished build of the last page.
  RemoveAllItemLocationGroups();
  StartRoutine(CreateDecorationViews());
  MarkThemeSeen();
}

// Locked decorations are not marked. The record is changed and saved before the event, so that
// listeners read the new state.
void DecorationsPaneView::MarkThemeSeen() {
  for (const std::string& locationId : Locations().GetLocationInTheme(m_currentTabLocationTheme))
    if (const auto* rows = catalogue_.GetDecorationsForLocation(locationId))
      for (const DecorationItemData& row : *rows)
        if (row.isUnlocked) AddOnce(Record().decorationsSeenInventory, row.decorationId);
  VuvavedSaveService::Instance()->Save(false);
  TabClickedEvent();
}

engine::Routine DecorationsPaneView::CreateDecorationViews() {
  // Keeps a location that the theme lists twice from being built twice.
  std::vector<std::string> added;
  for (const std::string& locationId : Locations().GetLocationInTheme(m_currentTabLocationTheme))
    if (catalogue_.GetDecorationsForLocation(locationId) && AddOnce(added, locationId))
      AddLocation(locationId);
  // The height is known only now that all parts are stacked.
  scrollRect->Content().SetHeight(pageHeight_);
  // Needs the rows of the finished groups, and comes before JumpTo, where cards are handed out
  // while FirstWish can be read.
  ChooseFirstWish();

  // Held as a Ref because it is tested and used again after the wait below; here serves only
  // before it.
  const engine::Ref<Group> focus = FirstGroup(&Group::HasFocusItem);
  Group* here = FirstGroup(
      [](const Group& group) { return group.GetLocationId() == GetCurrentLocation() && group.HasCells(); });
  if (focus) {
    // The player can't scroll away from the focus. OpenFocusDecoration frees the list again, but
    // during a tutorial it stays locked.
    DeactivateScrollView();
    // A tutorial starts at the top, as the empty rect asks for, and SetupPurchaseFTUE1 travels to
    // the card from there.
    JumpTo(m_isFtue ? engine::Rect{} : focus->GetFocusItemRect(false));
  } else {
    // No group on this page has the decoration, so the wish is dropped and can't open on a later
    // page.
    ClearForcedItemPurchase();
    ActiveScrollView();
    JumpTo(here ? here->GetFocusItemRect(true) : engine::Rect{});
  }
  // Made before the wait, so that it exists when PaneLoaded invites a call to SetupPurchaseFTUE1.
  if (focus && m_isFtue) CreateTutorialCard(*focus);

  co_await engine::NextFrame();
  if (focus && !m_fakeItemViewFtue) OpenFocusDecoration(*focus);
  PaneLoaded();
}

// With a decoration set, the mandatory cards come under the first header and the others under an
// extra one. If there are no others, the extra header is left out but their group is still added
// without cells, which is why CreateDecorationViews asks HasCells.
void DecorationsPaneView::AddLocation(const std::string& locationId) {
  AddHeader(m_decorationHeader, locationId);
  if (LocationManager::Instance()->GetLocationDecorationSet(locationId)) {
    AddGroup(locationId, true);
    if (!catalogue_.GetShownRows(locationId, false).empty()) AddHeader(m_decorationExtraHeader, locationId);
  }
  AddGroup(locationId, false);
}

void DecorationsPaneView::AddHeader(const std::shared_ptr<engine::Template>& header,
                                    const std::string& locationId) {
  // A header is optional; without a template the next part simply moves up.
  if (!header) return;
  engine::GameObject& made = engine::Instantiate(header, m_scrollParent.Get());
  if (auto* element = made.Get<DecorationHeaderUIElement>()) element->SetElement(locationId);
  Stack(made);
  m_headersElements.emplace_back(&made);
}

void DecorationsPaneView::AddGroup(const std::string& locationId, bool mandatory) {
  engine::GameObject& made = engine::Instantiate(m_decorationItemsLocationGroupView, m_scrollParent.Get());
  Group* group = made.Get<Group>();
  // SetData comes before Stack, since it gives the group the size that Stack adds to the page.
  group->SetData(*this, *scrollRect, {locationId, mandatory, m_focusDecoration, m_isFtue});
  Stack(made);
  m_decorationItemsLocationGroups.emplace_back(group);
}

// The parts of a page hang from its top.
void DecorationsPaneView::Stack(engine::GameObject& part) {
  engine::RectTransform& rect = engine::RectTransform::Of(part);
  // The offset is negative because y points up here. A header of 100 and a group of 600 hang at 0
  // and -100, and the next part at -700.
  rect.SetAnchoredPosition({0, -pageHeight_});
  pageHeight_ += rect.Height();
}

// Clears the page but keeps the forced purchase, which the next page still has to read.
void DecorationsPaneView::RemoveAllItemLocationGroups() {
  StopAllRoutines();
  // The list is emptied before the loop, so nothing called from it finds a group that is about to
  // go.
  for (const auto& group : std::exchange(m_decorationItemsLocationGroups, {})) {
    if (!group) continue;
    // The cards hang below the group and would be destroyed with it if they weren't handed back
    // first.
    group->RemoveAllDecorations();
    engine::Destroy(&group->Object());
  }
  for (const auto& header : std::exchange(m_headersElements, {})) {
    SetShown(header, false);
    engine::Destroy(header.Get());
  }
  pageHeight_ = 0;
  if (const auto card = std::exchange(m_fakeItemViewFtue, {})) engine::Destroy(&card->Object());
  SetShown(m_fakePinkHouseParent, false);
  SetShown(m_ftueScrimObject, false);
}

// Searches in page order, so a location's mandatory group is found before its other one.
DecorationsPaneView::Group* DecorationsPaneView::FirstGroup(
    const std::function<bool(const Group&)>& matches) const {
  for (const auto& group : m_decorationItemsLocationGroups)
    if (group && matches(*group)) return group.Get();
  return nullptr;
}

// --- cards ---

DecorationCard& DecorationsPaneView::NewCard(engine::GameObject& parent) {
  DecorationCard& card = *engine::Instantiate(m_npcItemView, &parent).Get<DecorationCard>();
  card.BuyButtonClickedEvent.Add(this, &DecorationsPaneView::BuyButton);
  card.PlaceClickedEvent.Add(this, &DecorationsPaneView::PlaceDecoration);
  return card;
}

// A pooled card keeps the handlers that NewCard added. Adding them again would make one tap count
// twice.
DecorationCard& DecorationsPaneView::GetOrInstantiateItemView(engine::GameObject& parent) {
  auto* card = m_objectPool.Take<DecorationCard>(parent);
  return card ? *card : NewCard(parent);
}

void DecorationsPaneView::PoolItemView(NpcItemView& card) {
  m_objectPool.Put(card);
  // Moves the card out of its group, so that it outlives the group's destruction.
  card.Object().SetParent(m_objectPoolParent.Get(), false);
}

void DecorationsPaneView::PlaceDecoration(engine::Vec3 position, const std::string& decorationId) {
  NpcPlaceAction(position, decorationId);
}

// --- buying ---

void DecorationsPaneView::BuyButton(NpcItemView& card, const DecorationItemData& row) {
  // A list that glides on could give this card to another cell while the detail view refers to it.
  scrollRect->StopMoving();
  m_decorationDetailView->SetData(row, card);
  // Turning the page would remove the card under the open view.
  m_themeScroll->SetEnabled(false);
  SetShown(m_infoButton, false);
}

void DecorationsPaneView::CancelFromDetailView() {
  SetShown(m_infoButton, true);
}

// Runs while the detail view is still finishing its purchase, with the berries already taken.
// Saving after BuyDecoration puts the payment and the new copy into the same save.
void DecorationsPaneView::BuyFromDetailView(const DecorationItemData& row, NpcItemView& card) {
  SetShown(m_infoButton, true);
  BuyDecoration(row.decorationId, card.TooltipPosition());
  VuvavedSaveService::Instance()->Save(true);
  if (m_purchaseSFX) AudioManager::Instance().PlaySoundEffect(m_purchaseSFX);
}

// By value: the row may go with the pane.
void DecorationsPaneView::BuyDecoration(std::string decorationId, engine::Vec3 position) {
  // Comes before the id joins unlockedNPCs, so that OwnsWumple is asked about the state before
  // this purchase.
  AddNpcToModel(decorationId);
  // Analytics hears only of an id that is new to the list, not of further copies.
  if (AddOnce(Record().unlockedNPCs, decorationId)) Analytics::UpdatePlayerInventory();
  // Last, because a listener may close the pane.
  NpcPlaceAction(position, decorationId);
}

void DecorationsPaneView::AddNpcToModel(const std::string& decorationId) {
  LocalPlayerPlacematModel own;
  // Without a view model, or one that has no model, the copy goes through a local model instead.
  IPlacematModel& model =
      m_placematViewModel && m_placematViewModel->Model() ? *m_placematViewModel->Model() : own;
  // The first copy gets the id's first unique id and later ones a new one, so that copies can be
  // told apart.
  const std::string uniqueId = Record().OwnsWumple(decorationId)
                                   ? NpcPlacematData::NewUniqueId(decorationId)
                                   : NpcPlacematData::FirstUniqueId(decorationId);
  // The copy starts in the inventory; placing it is left to whoever hears NpcPlaceAction.
  model.Add({uniqueId, decorationId, kInventoryLocation, {}, true});
}

}  // namespace game
