// Where the pane of decorations leads the player who opens it: to the cards of his place, or to a purchase.

#include <utility>

#include "engine/canvas/ScrollView.h"
#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/panes/DecorationCard.h"
#include "village/panes/DecorationItemsLocationGroupView.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/panes/DetailViews.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

// The point of a card that is scrolled to, from its top.
constexpr float kCardMiddle = 245;

}  // namespace

// The focus wins only if the catalogue finds its id. Without a forced purchase, or for an unknown
// id, the theme of the player's place is used.
std::string DecorationsPaneView::ThemeToOpen() const {
  if (const DecorationItemData* focus = catalogue_.Find(m_focusDecoration))
    return focus->decorationData.npcThemeType;
  return GetCurrentLocationTheme();
}

// Walks the groups in page order, so they must be built first. The first open wish is kept as a
// fallback, and the search ends at the first that is stored or affordable. With 50 berries and
// wishes priced 80, 40 and 30, none of them stored, it holds the 80 for a moment and returns with
// the 40. berries_ notes the count used, which OnUpdate compares.
void DecorationsPaneView::ChooseFirstWish() {
  berries_ = VuvavedSaveService::Record()->GetWumpleBerries();
  firstWish_.clear();
  for (const auto& group : m_decorationItemsLocationGroups) {
    for (const DecorationItemData& row : group->Rows()) {
      if (!row.isUnlocked || !VuvavedRequestService::Instance()->IsDecorRequestNotFulfilled(row.decorationId))
        continue;
      if (firstWish_.empty()) firstWish_ = row.decorationId;
      if (row.isStored || row.npcItemPrice <= berries_) {
        firstWish_ = row.decorationId;
        return;
      }
    }
  }
}

// --- the focus ---

float DecorationsPaneView::PositionOf(const engine::Rect& cell) const {
  // A rect without height stands for no cell and gives 1, the top of the list. A cell at y 600
  // asks for the point at 845.
  return cell.height > 0 ? PositionThatShows(*scrollRect, cell.y + kCardMiddle) : 1;
}

// To the top, for no cell.
void DecorationsPaneView::JumpTo(const engine::Rect& cell) {
  scrollRect->SetNormalizedPosition({0, PositionOf(cell)});
  // The position is set first, so that the groups hand out cards for the cells now in sight.
  for (const auto& group : m_decorationItemsLocationGroups) group->UpdateItems();
}

// Only stores the wish. ThemeToOpen and AddGroup read it later, so a page that is already built
// doesn't react.
void DecorationsPaneView::ForceItemPurchase(const std::string& decorationId, bool isFtue) {
  m_focusDecoration = decorationId;
  m_isFtue = isFtue;
}

void DecorationsPaneView::OpenFocusDecoration(const Group& group) {
  // Forgotten before the offer, or the next page built would open it again. The group has its own
  // copy of the id and still finds its card.
  m_focusDecoration.clear();
  if (NpcItemView* card = group.GetFocusItemView()) card->OfferPurchase();
  ActiveScrollView();
}

// --- a tutorial's purchase ---

void DecorationsPaneView::CreateTutorialCard(Group& group) {
  m_itemLocationGroupView = &group;
  // Needs a group with a focus, as there is no test for null here. CreateDecorationViews passes
  // one found by HasFocusItem.
  const DecorationItemData& row = *group.GetFocusItemData();
  engine::RectTransform::Of(*m_fakePinkHouseParent).SetSize(group.GetFocusItemRect(false).Size());
  // It has to be alive to be filled, and waits out of sight for its turn.
  m_fakePinkHouseParent->SetActive(true);
  m_fakePinkHouseParent->transform.SetPosition({-10000, 0, 0});
  // Made new and not taken from the pool, so RemoveAllItemLocationGroups destroys it with the
  // page.
  m_fakeItemViewFtue = &NewCard(*m_fakePinkHouseParent);
  m_fakeItemViewFtue->Object().SetSiblingIndex(0);
  engine::RectTransform::Of(m_fakeItemViewFtue->Object())
      .Place({0, 0, group.GetFocusItemRect(false).width, group.GetFocusItemRect(false).height});
  CardState state = CardState::ForTutorial(row);
  state.isRequestItem = VuvavedRequestService::Instance()->IsDecorRequestNotFulfilled(row.decorationId);
  m_fakeItemViewFtue->SetData(row, state);
  m_fakeItemViewFtue->SetCalling(true);
  SetShown(m_ftueScrimObject, true);
}

bool DecorationsPaneView::SetupPurchaseFTUE1(std::function<void()> callback) {
  if (!m_fakeItemViewFtue) return false;
  SetShown(m_ftueScrimObject, true);
  if (callback) m_fakeItemViewFtue->BuyButtonPressedEvent.Add(this, std::move(callback));
  StartRoutine(DelaySetupPurchaseFtue1());
  return true;
}

engine::Routine DecorationsPaneView::DelaySetupPurchaseFtue1() {
  // The list travels first, and the update after it gives the focus cell its card. Only then is
  // there a position to lay the tutorial's card over; without a card the viewport's position
  // serves.
  co_await TravelTo(scrollRect, PositionOf(m_itemLocationGroupView->GetFocusItemRect(false)));
  m_itemLocationGroupView->UpdateItems();
  const NpcItemView* real = m_itemLocationGroupView->GetFocusItemView();
  const engine::RectTransform& place =
      real ? engine::RectTransform::Of(real->Object()) : scrollRect->Viewport();
  m_fakePinkHouseParent->transform.SetPosition(place.GetTransform().Position());
  m_fakeItemViewFtue->BuyButtonPressedEvent.AddIfNew(this, &DecorationsPaneView::ClearPurchaseFTUE1);
}

// Leaves the scrim on, which SetupPurchaseFTUE2 takes off.
void DecorationsPaneView::ClearPurchaseFTUE1() {
  SetShown(m_fakePinkHouseParent, false);
  if (m_fakeItemViewFtue)
    m_fakeItemViewFtue->BuyButtonPressedEvent.Remove(this, &DecorationsPaneView::ClearPurchaseFTUE1);
}

void DecorationsPaneView::SetupPurchaseFTUE2(std::function<void()> callback) {
  SetShown(m_ftueScrimObject, false);
  SetShown(m_fakePinkHousePurchaseParent, true);
  m_fakePurchaseButtonEvent = std::move(callback);
}

void DecorationsPaneView::FakePurchaseButtonPressed() {
  // The member is emptied before the call, so IsPointingAtBuy is already false inside the
  // callback.
  if (const auto callback = std::exchange(m_fakePurchaseButtonEvent, {})) callback();
  m_decorationDetailView->HandleBuyButtonClick();
  ClearPurchaseFTUE2();
}

void DecorationsPaneView::ClearPurchaseFTUE2() {
  m_fakePurchaseButtonEvent = {};
  SetShown(m_fakePinkHousePurchaseParent, false);
  // Left, or short of berries.
  if (m_decorationDetailView->IsOpen()) m_decorationDetailView->HandleCancelButtonClick();
}

}  // namespace game
