/*
 * Shows the characters as a scrolling grid of reused cards, below an optional sale and with a bar
 * for the collecting step. A refresh sorts a copy of the view-model's list, lays out the grid and
 * then makes cards only for the cells in sight; scrolling repeats that last part. A card's buy
 * button opens the detail view, whose events come back here as a purchase, a cancel or a lack of
 * currency. The table from SetData has to be there before the pane starts, or it switches itself
 * off.
 */
#include "village/panes/VuvavedPaneView.h"

#include <algorithm>
#include <tuple>

#include "content/placeables/WumpleDatabase.h"
#include "content/records/RewardData.h"
#include "content/records/SpecialSaleData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "services/analytics/Analytics.h"
#include "store/offers/CollectionSpecialSale.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/panes/CharacterCard.h"
#include "village/panes/DetailViews.h"
#include "village/panes/PaneSale.h"
#include "village/panes/VuvavedCollectionMissionManager.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

ENGINE_COMPONENT(VuvavedPaneView);

namespace {

VuvavedPlayerData& Player() {
  return *VuvavedSaveService::Record();
}

// Gathers the requests and the characters of the current location once per sort, so that the
// comparisons needn't ask the services. Only placed characters are looked up for requests.
VuvavedSorter SorterForNow() {
  VuvavedSorter sorter;
  for (const NpcPlacematData& placed : Player().placematPositions.All())
    if (VuvavedRequestService::Instance()->HasWumpleDecorRequest(placed.npcId))
      sorter.requestingWumple.push_back(placed.npcId);
  sorter.vuvavedInActualLocation =
      Player().GetNPCInLocation(Player().CurrentCollectionLocationId, NpcType::WUMPLE, false);
  return sorter;
}

}  // namespace

// False sorts before true, so each test is negated to bring those that pass it to the front. A
// locked character with a price of 5 comes before an owned one with a request, because the first
// field already decides. The name, in the player's language, counts only when all four tests are
// equal.
bool VuvavedSorter::operator()(const VuvavedItemData& x, const VuvavedItemData& y) const {
  const auto rank = [this](const VuvavedItemData& item) {
    const bool isBuyable = item.wumpleData.price > 0 && !item.isUnlocked;
    return std::tuple(!isBuyable, !Contains(requestingWumple, item.wumpleId),
                      !Contains(vuvavedInActualLocation, item.wumpleId), !item.isUnlocked,
                      Localization::GetText(item.wumpleData.nameLocalizationId));
  };
  return rank(x) < rank(y);
}

void VuvavedPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_actualVuvavedPaneCG", m_actualVuvavedPaneCG);
  f("scrollRect", scrollRect);
  f("m_infoButton", m_infoButton);
  f("m_npcItemView", m_npcItemView);
  f("m_collectionSaleItem", m_collectionSaleItem);
  f("m_body", m_body);
  f("m_wumpleDetailView", m_wumpleDetailView);
  f("m_missionText", m_missionText);
  f("m_fillImage", m_fillImage);
  f("m_completedMissionButton", m_completedMissionButton);
  f("m_missionIconElement", m_missionIconElement);
  f("m_missionBarElement", m_missionBarElement);
  f("m_missionBarContent", m_missionBarContent);
  f("m_chestImages", m_chestImages);
  f("m_iconDatabase", m_iconDatabase);
  grid_.Fields(f);
}

void VuvavedPaneView::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("CollectWumpleMissionReward", &VuvavedPaneView::CollectWumpleMissionReward);
}

// These events belong to the pane's own parts, so they are joined once; those shared by all cards
// and sales are joined in OnEnable.
void VuvavedPaneView::OnCreate() {
  scrollRect->ValueChanged.Add(this, &VuvavedPaneView::UpdateItems);
  if (m_infoButton) m_infoButton->Clicked.Add(this, &VuvavedPaneView::OnInfoClicked);
  WumpleDetailView& detail = *m_wumpleDetailView;
  detail.BuyButtonAction.Add(this, &VuvavedPaneView::BuyFromDetailView);
  detail.CancelButtonAction.Add(this, &VuvavedPaneView::CancelFromDetailView);
  detail.ShowNotEnoughCurrencyAction.Add(this, &VuvavedPaneView::ShowNotEnoughCurrency);
}

void VuvavedPaneView::OnStart() {
  if (!m_wumpleDb) Object().SetActive(false);
}

// Both events belong to the classes and not to one object. OnDisable leaves them again, so that a
// pane out of use doesn't answer taps and sales.
void VuvavedPaneView::OnEnable() {
  CharacterCard::BuyButtonWumpleClickedEvent.Add(this, &VuvavedPaneView::BuyButton);
  CollectionSpecialSale::DoneEvent.Add(this, &VuvavedPaneView::ListAnew);
}

void VuvavedPaneView::OnDisable() {
  CharacterCard::BuyButtonWumpleClickedEvent.Remove(this, &VuvavedPaneView::BuyButton);
  CollectionSpecialSale::DoneEvent.Remove(this, &VuvavedPaneView::ListAnew);
}

void VuvavedPaneView::SetData(const WumpleDatabase* wumpleDb, PlacematViewModel* placematViewModel) {
  m_wumpleDb = wumpleDb;
  m_placematViewModel = placematViewModel;
}

void VuvavedPaneView::HidePane() {
  // Has to come before the cards go, since CenterRecentlyUnlocked would otherwise carry on with a
  // grid that has been emptied.
  StopAllRoutines();
  m_actualVuvavedPaneCG->SetAlpha(0);
  // Hands the cards on the grid back to the pool first, so that DestroyAll gets those too.
  DropAllCards();
  m_objectPool.DestroyAll();
  scrollRect->SetNormalizedPosition({0, 1});
  m_wumpleDetailView->HideView();
  SetShown(m_infoButton, true);
}

// --- the list ---

void VuvavedPaneView::RefreshView() {
  if (!ViewModel() || !Object().IsActive()) return;
  StopAllRoutines();
  SetupLayout();
  UpdateItems();
  // The player can't scroll while the pane travels to a newly unlocked card;
  // CenterRecentlyUnlocked gives scrolling back at its end. If that routine is stopped by another
  // refresh, this line decides anew.
  scrollRect->SetVertical(m_recentlyUnlockIndex < 0);
  if (m_recentlyUnlockIndex >= 0) StartRoutine(CenterRecentlyUnlocked());
}

void VuvavedPaneView::ListAnew(const std::string&) {
  if (!ViewModel() || !Object().IsActive()) return;
  // RefreshView only copies the list that the view-model has, so the list must be rebuilt before
  // it.
  ViewModel()->RebuildList();
  RefreshView();
}

void VuvavedPaneView::SetupLayout() {
  // Comes first because it changes the top margin of the body, and so the room left for the list.
  ShowPaneSale(m_collectionSaleItem.Get(), &SpecialSaleData::isWardrobeCollectionPlacement, *m_body);
  m_actualVuvavedPaneCG->SetAlpha(1);
  // The grid knows its cards by index, and the indices get a new meaning once the list is replaced
  // and sorted.
  DropAllCards();
  m_vuvavedItemData = ViewModel()->VuvavedList();
  // Stable, so that characters of equal rank keep the view-model's order.
  std::ranges::stable_sort(m_vuvavedItemData, SorterForNow());
  scrollRect->Content().SetSize(grid_.LayOut(static_cast<int>(m_vuvavedItemData.size())));

  const auto recent = std::ranges::find(m_vuvavedItemData, ViewModel()->RecentlyUnlockedWumpleId(),
                                        &VuvavedItemData::wumpleId);
  // The unlock sequence needs a character that is in the list, is really unlocked and is still to
  // be badged. Otherwise the index is -1, which matches no card.
  const bool dwells = ViewModel()->ShouldBadge() && recent != m_vuvavedItemData.end() && recent->isUnlocked;
  m_recentlyUnlockIndex = dwells ? static_cast<int>(recent - m_vuvavedItemData.begin()) : -1;
  InitializeMissionBar();
}

// The scroll position goes unused: the parameter lets the same method serve as the scroll view's
// callback and as a plain call after layout.
void VuvavedPaneView::UpdateItems(engine::Vec2) {
  grid_.Cull(
      *scrollRect, 0, [this](int index) -> NpcItemView& { return MakeCard(index); },
      [this](NpcItemView& card) { m_objectPool.Put(card); });
}

void VuvavedPaneView::DropAllCards() {
  grid_.DropAll([this](NpcItemView& card) { m_objectPool.Put(card); });
}

NpcItemView& VuvavedPaneView::MakeCard(int index) {
  engine::GameObject& content = scrollRect->Content().Object();
  auto* card = m_objectPool.Take<CharacterCard>(content);
  // Only a new card is subscribed to. One from the pool still has its handlers, and adding them
  // again would handle each tap twice.
  if (!card) {
    card = engine::Instantiate(m_npcItemView, &content).Get<CharacterCard>();
    card->PlaceClickedEvent.Add(this, &VuvavedPaneView::OnPlaceClicked);
    card->ChangeLocationEvent.Add(this, &VuvavedPaneView::OnChangeLocation);
  }
  const VuvavedItemData& item = m_vuvavedItemData[index];
  CardState state = CardState::Of(item);
  // These two flags depend on the pane and on the open requests, so they are set on top of what
  // the item alone tells.
  state.isRecentlyUnlocked = index == m_recentlyUnlockIndex;
  state.isRequestItem = VuvavedRequestService::Instance()->HasWumpleDecorRequest(item.wumpleId);
  card->SetData(item, ViewModel() ? ViewModel()->CollectionFSM() : nullptr, state);
  return *card;
}

engine::Routine VuvavedPaneView::CenterRecentlyUnlocked() {
  ViewModel()->ClearRecent();
  co_await engine::NextFrame();  // The list has its height once the pane is laid out.
  co_await TravelTo(scrollRect, PositionThatShows(*scrollRect, grid_.Cell(m_recentlyUnlockIndex).y));
  // The index is reset as it is read, so that a card made for this cell later doesn't wait under
  // its lock again. The card may be null if the cell has none.
  if (NpcItemView* card = grid_.CardAt(std::exchange(m_recentlyUnlockIndex, -1))) card->ShowUnlockSequence();
  co_await engine::Seconds(0.8f);
  scrollRect->SetVertical(true);
}

void VuvavedPaneView::OnInfoClicked() {
  if (ViewModel()) ViewModel()->InfoButtonClicked();
}

void VuvavedPaneView::OnPlaceClicked(engine::Vec3 position, const std::string& npcId) {
  if (ViewModel()) ViewModel()->PlaceWumple(position, npcId);
}

void VuvavedPaneView::OnChangeLocation(const std::string& locationId) {
  // Remembers the location once, however often it is visited; nothing is saved here.
  AddOnce(Player().locationsSeenInventory, locationId);
  LocationClickedEvent();
}

// --- buying ---

void VuvavedPaneView::BuyButton(NpcItemView& card, const VuvavedItemData& itemData) {
  // A list that glides on could carry the card out of sight and back to the pool, while the detail
  // view is working with that very card.
  scrollRect->StopMoving();
  m_wumpleDetailView->SetData(itemData, card);
  SetShown(m_infoButton, false);
}

void VuvavedPaneView::CancelFromDetailView() {
  SetShown(m_infoButton, true);
  RefreshView();
}

void VuvavedPaneView::BuyFromDetailView(const VuvavedItemData& itemData, NpcItemView& card) {
  SetShown(m_infoButton, true);
  BuyWumple(itemData, card.TooltipPosition());
  // BuyWumple changes the record without saving it, so a caller has to save afterwards, as here.
  VuvavedSaveService::Instance()->Save(true);
}

void VuvavedPaneView::BuyWumple(const VuvavedItemData& itemData, engine::Vec3 position) {
  // A copy, as the item may be a reference into data that the calls below cause to change.
  const std::string id = itemData.wumpleId;
  // A character already unlocked isn't added, logged or announced again.
  if (Contains(Player().unlockedNPCs, id)) return;
  Player().AddNpcToInventory(id, *m_wumpleDb, true, Player().CurrentCollectionLocationId,
                             itemData.wumpleData.defaultTilePosition);
  Analytics::UpdatePlayerInventory();
  Analytics::UnlockWumple_Event(id, RewardSequenceType::IAP);
  NpcPlaceAction(position, id);
  // Only the bar is brought up to date. The list isn't sorted anew, so the bought card keeps its
  // place.
  InitializeMissionBar();
}

// --- the collection's steps ---

void VuvavedPaneView::InitializeMissionBar() {
  const int count = VuvavedCollectionMissionManager::CountCharacters();
  currentMissionData = VuvavedCollectionMissionManager::Instance()->GetWumpleMission(count);
  SetShown(m_missionBarElement, currentMissionData != nullptr);
  if (!currentMissionData) return;

  // The count is capped because a remembered step stays in force past its end: 12 characters
  // against a target of 10 show 10/10 and a full bar. The fill starts from zero and not from
  // minAmount, so 7 characters in a step from 5 to 10 fill 0.7.
  const float target = currentMissionData->maxAmount, value = std::min(static_cast<float>(count), target);
  SetLabel(m_missionText, engine::Format("{0}/{1}", value, target));
  if (m_fillImage) m_fillImage->SetFillAmount(value / target);
  isMissionReached_ = value >= target;
  // At the target the bar's content and icon give way to the button that collects the chest.
  SetShown(m_missionBarContent, !isMissionReached_);
  SetShown(m_missionIconElement, !isMissionReached_);
  SetShown(m_completedMissionButton, isMissionReached_);
  for (const auto& image : m_chestImages)
    image->SetSprite(m_iconDatabase->GetIconForChest(currentMissionData->rewardChestType));
}

void VuvavedPaneView::CollectWumpleMissionReward() {
  const IPopupService& popups = *NewPopupService::Instance();
  // An open or moving popup blocks collecting, so a further tap in that time rolls no second
  // reward.
  if (!currentMissionData || !isMissionReached_ || popups.IsAnyPopupOpen() || popups.IsTransitioning())
    return;
  const WumpleCollectionMissionData step = *currentMissionData;
  const RewardData reward = VuvavedCollectionMissionManager::RollReward(step);
  engine::StartRoutine(
      RewardSequencePopup::Give({RewardSequenceType::WUMPLECOLLECTION, step.rewardChestType, reward},
                                [&] { VuvavedCollectionMissionManager::Complete(step, reward); }));
  ListAnew();
}

}  // namespace game
