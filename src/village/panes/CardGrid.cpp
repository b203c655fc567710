/*
 * Lays out equal cells in rows and gives cards only to those within the viewport of a scroll view.
 * LayOut fixes the number of cells and comes first; Cull then compares each cell with the scrolled
 * position, hands cards out of sight to the drop callback and asks the make callback for those
 * that are missing. When these callbacks put cards into a CardPool and take them out again, a few
 * cards serve a long list. Two free functions work out a scroll position and travel to it.
 */
#include "village/panes/CardGrid.h"

#include "engine/canvas/ScrollView.h"
#include "engine/objects/World.h"
#include "village/panes/NpcItemView.h"

namespace game {

NpcItemView* CardPool::TakeAny(engine::GameObject& parent) {
  // A card may have been destroyed while it was in the pool, so empty references are discarded
  // until a live one turns up.
  while (!cards_.empty()) {
    NpcItemView* card = cards_.back().Get();
    cards_.pop_back();
    if (!card) continue;
    if (card->Object().Parent() != &parent) card->Object().SetParent(&parent, false);
    card->Object().SetActive(true);
    return card;
  }
  return nullptr;
}

void CardPool::Put(NpcItemView& card) {
  card.Object().SetActive(false);
  cards_.emplace_back(&card);
}

void CardPool::DestroyAll() {
  for (const auto& card : std::exchange(cards_, {}))
    if (card) engine::Destroy(&card->Object());
}

void CardGrid::Fields(engine::Fields& f) {
  f("m_padding", m_padding);
  f("m_cellSize", m_cellSize);
  f("m_cellSpacing", m_cellSpacing);
  f("m_columnCount", m_columnCount);
}

engine::Vec2 CardGrid::LayOut(int count) {
  cards_.assign(count, {});
  // Rounds up so that a partly filled last row counts: 7 cells in 3 columns give (7 + 2) / 3 = 3
  // rows.
  const int rows = (count + m_columnCount - 1) / m_columnCount;
  const engine::Vec2 cells{static_cast<float>(m_columnCount), static_cast<float>(rows)};
  // Each cell brings one spacing, and the one after the last is taken off again: 3 columns of 100
  // with a spacing of 10 are 330 - 10 = 320 wide, before the padding.
  return (m_cellSize + m_cellSpacing) * cells - m_cellSpacing +
         engine::Vec2{m_padding.Across(), m_padding.Upright()};
}

engine::Rect CardGrid::Cell(int index) const {
  const engine::Vec2 step = m_cellSize + m_cellSpacing;
  const int column = index % m_columnCount, row = index / m_columnCount;
  return {m_padding.left + step.x * static_cast<float>(column),
          m_padding.top + step.y * static_cast<float>(row), m_cellSize.x, m_cellSize.y};
}

NpcItemView* CardGrid::CardAt(int index) const {
  return index >= 0 && index < Count() ? cards_[index].Get() : nullptr;
}

void CardGrid::Cull(const engine::ScrollView& view, float top, const MakeCard& make, const DropCard& drop) {
  // The visible band in the container's own coordinates: scrolled by 500, with the container 300
  // down and a viewport 400 high, it runs from 200 to 600.
  const float from = view.Scrolled().y - top, to = from + view.Viewport().Height();
  const auto isInSight = [&](int index) {
    const engine::Rect cell = Cell(index);
    return cell.y < to && from < cell.y + cell.height;
  };
  // Those that leave go first: the ones that come can be the same.
  for (int i = 0; i < Count(); ++i)
    if (cards_[i] && !isInSight(i)) drop(*std::exchange(cards_[i], {}));
  for (int i = 0; i < Count(); ++i) {
    if (cards_[i] || !isInSight(i)) continue;
    cards_[i] = &make(i);
    engine::RectTransform::Of(cards_[i]->Object()).Place(Cell(i));
  }
}

void CardGrid::DropAll(const DropCard& drop) {
  for (const auto& card : std::exchange(cards_, {}))
    if (card) drop(*card);
}

float PositionThatShows(const engine::ScrollView& view, float y) {
  const float range = view.Range().y;
  // Position 1 is the top and 0 the bottom. With a range of 1000, a viewport of 600 and y at 700,
  // this gives 1 - (700 - 200) / 1000 = 0.5. Content that can't scroll stays at the top.
  return range > 0 ? engine::Clamp01(1 - (y - view.Viewport().Height() / 3) / range) : 1;
}

engine::Routine TravelTo(engine::Ref<engine::ScrollView> view, float position) {
  view->SetNormalizedPosition({0, 1});
  co_await engine::Seconds(0.5f);
  // ScrollTo is given a distance from the top, the reverse of the normalized position: 0.75 in a
  // range of 1000 becomes 250.
  view->ScrollTo({0, view->Range().y * (1 - position)}, 0.25f);
  co_await engine::Seconds(0.35f);
}

}  // namespace game
