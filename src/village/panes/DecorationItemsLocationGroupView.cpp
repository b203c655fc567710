/*
 * Shows the decorations of one location as a group of cards inside a scroll view, with cards only
 * for the cells in sight. SetData has to come first, because the other methods use the pane and
 * the scroll view without a check. SetupLayout returns the old cards, fetches rows from the pane's
 * catalogue and sizes the group; UpdateItems, which also runs on each scroll, then has the grid
 * make and drop cards. Rows and grid cells share their indices, so they are renewed together.
 */
#include "village/panes/DecorationItemsLocationGroupView.h"

#include "engine/canvas/ScrollView.h"
#include "village/panes/DecorationCard.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

ENGINE_COMPONENT(DecorationItemsLocationGroupView);

void DecorationItemsLocationGroupView::Fields(engine::Fields& f) {
  Component::Fields(f);
  grid_.Fields(f);
}

// Lays out the cells but makes no cards; these come with the next UpdateItems.
void DecorationItemsLocationGroupView::SetData(DecorationsPaneView& pane, engine::ScrollView& scrollRect,
                                               Setup setup) {
  m_decorationPanelView = &pane;
  m_scrollRect = &scrollRect;
  setup_ = std::move(setup);
  SetupLayout();
}

void DecorationItemsLocationGroupView::RefreshView() {
  SetupLayout();
  UpdateItems();
}

void DecorationItemsLocationGroupView::SetupLayout() {
  // The grid must be empty before LayOut. This also removes the scroll listener, so that adding it
  // again leaves one, however often the layout is redone.
  RemoveAllDecorations();
  m_scrollRect->ValueChanged.Add(this, &DecorationItemsLocationGroupView::UpdateItems);
  const DecorationCatalogue& catalogue = m_decorationPanelView->Catalogue();
  m_decorationsItemData = catalogue.GetShownRows(setup_.locationId, setup_.isMandatory);
  const int count = static_cast<int>(m_decorationsItemData.size());
  engine::RectTransform::Of(Object()).SetSize(grid_.LayOut(count));

  // Stays -1 when the decoration to focus isn't among the shown rows.
  m_focusItemIndex = -1;
  for (int i = 0; i < count; ++i)
    if (m_decorationsItemData[i].decorationId == setup_.focusDecorId) m_focusItemIndex = i;
}

void DecorationItemsLocationGroupView::UpdateItems(engine::Vec2) {
  grid_.Cull(
      *m_scrollRect, Top(), [this](int index) -> NpcItemView& { return InstantiateItem(index); },
      [this](NpcItemView& card) { m_decorationPanelView->PoolItemView(card); });
  // Goes over the cards that stayed in sight as well as the new ones, since the first wish may
  // have changed in the meantime.
  for (int i = 0; i < grid_.Count(); ++i)
    if (NpcItemView* card = grid_.CardAt(i))
      card->SetCalling(m_decorationsItemData[i].decorationId == m_decorationPanelView->FirstWish());
}

DecorationCard& DecorationItemsLocationGroupView::InstantiateItem(int index) {
  const DecorationItemData& row = m_decorationsItemData[index];
  DecorationCard& card = m_decorationPanelView->GetOrInstantiateItemView(Object());
  if (setup_.isFtue && row.decorationId == setup_.focusDecorId) {
    card.SetData(row, CardState::ForTutorial(row));
    return card;
  }
  CardState state = CardState::Of(row);
  // The row with the focus id has already returned above during the tutorial, so this applies when
  // the focus index points to another row, as after GetFocusItemRect has moved it to the first
  // cell.
  state.isRecentlyUnlocked = setup_.isFtue && index == m_focusItemIndex;
  state.isRequestItem = VuvavedRequestService::Instance()->IsDecorRequestNotFulfilled(row.decorationId);
  card.SetData(row, state);
  return card;
}

void DecorationItemsLocationGroupView::RemoveAllDecorations() {
  m_scrollRect->ValueChanged.Remove(this, &DecorationItemsLocationGroupView::UpdateItems);
  grid_.DropAll([this](NpcItemView& card) { m_decorationPanelView->PoolItemView(card); });
}

// The anchored position grows upward while the grid measures downward: a y of -300 means that the
// group begins 300 below the top.
float DecorationItemsLocationGroupView::Top() const {
  return -engine::RectTransform::Of(Object()).AnchoredPosition().y;
}

// With fixedPosition the focus moves to the first cell and stays there for later calls,
// GetFocusItemData included, until the layout is redone. Without a focus the answer is an empty
// rectangle.
engine::Rect DecorationItemsLocationGroupView::GetFocusItemRect(bool fixedPosition) {
  if (fixedPosition && HasCells()) m_focusItemIndex = 0;
  if (!HasFocusItem()) return {};
  engine::Rect cell = grid_.Cell(m_focusItemIndex);
  // From the group's coordinates to those of the scrolled content: a cell at 120 in a group that
  // begins at 300 lies at 420.
  cell.y += Top();
  return cell;
}

const DecorationItemData* DecorationItemsLocationGroupView::GetFocusItemData() const {
  return HasFocusItem() ? &m_decorationsItemData[m_focusItemIndex] : nullptr;
}

}  // namespace game
