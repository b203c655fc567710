/*
 * Shows a long list with few objects, by handing those of cells that leave the view to cells that
 * enter it. Measure asks the source for the count and sizes, builds the table begins_ from them
 * and sizes the content. ShowCells looks up in that table which cells the scrolled place needs and
 * has the source fill the new ones, for which it may call TakeCell. The scroll view's ValueChanged
 * leads to ShowCells as the content moves. After SetSource, call Reload or Refresh, since only
 * these measure.
 */
#include "engine/canvas/RecyclingList.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace engine {

ENGINE_COMPONENT(RecyclingList);

void RecyclingList::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("spacing", spacing_);
  f("padding", padding_);
}

// Dereferences without a check, so whatever goes through here needs a ScrollView on the same
// object.
ScrollView& RecyclingList::Scroll() const {
  return *Object().Get<ScrollView>();
}

void RecyclingList::OnEnable() {
  if (!Object().Get<ScrollView>()) return Log::Error(ToText() + " needs a ScrollView beside it");
  Scroll().ValueChanged.Add(this, &RecyclingList::OnScrolled);
}

void RecyclingList::OnDisable() {
  if (Object().Get<ScrollView>()) Scroll().ValueChanged.Remove(this, &RecyclingList::OnScrolled);
}

void RecyclingList::SetSource(ListSource* source) {
  source_ = source;
}

void RecyclingList::Reload(int first) {
  for (Cell& cell : cells_) Recycle(cell);
  cells_.clear();
  first_ = 0;
  Measure();
  ScrollView& scroll = Scroll();
  // A swing or a ScrollTo still under way would carry the content off from the chosen cell.
  scroll.StopMoving();
  int last = std::max(static_cast<int>(begins_.size()) - 2, 0);
  // Cell 0 means the very beginning, padding included. An index past the end counts as the last
  // cell.
  float begin = first <= 0 ? 0 : begins_[static_cast<std::size_t>(std::min(first, last))];
  begin = std::min(begin, PositionOf(scroll.Range()));
  scroll.SetScrolled(scroll.IsVertical() ? Vec2{0, begin} : Vec2{begin, 0});
  ShowCells();
}

void RecyclingList::Refresh() {
  for (Cell& cell : cells_) Recycle(cell);
  cells_.clear();
  Measure();
  ShowCells();
}

void RecyclingList::Measure() {
  int count = source_ ? source_->CellCount(*this) : 0;
  bool vertical = Scroll().IsVertical();
  begins_.resize(static_cast<std::size_t>(count) + 1);
  begins_[0] = vertical ? padding_.top : padding_.left;
  // With a padding of 10 at both ends, a spacing of 5 and three cells of 100, begins_ is 10, 115,
  // 220, 325. The length below is then 325 - 5 + 10 = 330, as no spacing follows the last cell.
  for (int i = 0; i < count; ++i)
    begins_[static_cast<std::size_t>(i) + 1] =
        begins_[static_cast<std::size_t>(i)] + source_->CellSize(*this, i) + spacing_;
  float length = begins_.back() - (count > 0 ? spacing_ : 0) + (vertical ? padding_.bottom : padding_.right);
  RectTransform& content = Scroll().Content();
  // The beginning stays where it is, whatever the content's pivot.
  Vec2 scrolled = Scroll().Scrolled();
  content.SetSize(vertical ? Vec2{content.Width(), length} : Vec2{length, content.Height()});
  Scroll().SetScrolled(scrolled);
}

void RecyclingList::OnScrolled(Vec2 position) {
  ShowCells();
  Scrolled(*this, PositionOf(position), PositionOf(Scroll().Scrolled()));
}

void RecyclingList::ShowCells() {
  float from = PositionOf(Scroll().Scrolled()), to = from + PositionOf(Scroll().Viewport().Size());
  float across = Scroll().IsVertical() ? Scroll().Content().Width() : Scroll().Content().Height();
  // Cells span the content's other axis, so those that stay in view must be placed again when it
  // changes.
  if (std::exchange(across_, across) != across)
    for (std::size_t i = 0; i < cells_.size(); ++i) PlaceCell(first_ + static_cast<int>(i), cells_[i]);

  int count = source_ && !begins_.empty() ? static_cast<int>(begins_.size()) - 1 : 0;
  auto begunBy = std::ranges::upper_bound(begins_, from), begunBefore = std::ranges::lower_bound(begins_, to);
  // The last cell that begins at or before the view's edge, up to the first that begins at or
  // beyond its far edge. With the begins 10, 115, 220, 325 and a view from 120 to 270, that is
  // cells 1 and 2. An empty list gives 0 to 0.
  int first = std::clamp(static_cast<int>(begunBy - begins_.begin()) - 1, 0, std::max(count - 1, 0));
  int end = std::min(std::max(static_cast<int>(begunBefore - begins_.begin()), first + 1), count);
  if (first == first_ && end == first_ + static_cast<int>(cells_.size())) return HideSpare();

  std::vector<Cell> before = std::exchange(cells_, std::vector<Cell>(static_cast<std::size_t>(end - first)));
  int firstBefore = std::exchange(first_, first);
  // Cells that left go to the spare ones before the source is asked for new ones, so that their
  // objects can be taken in the same pass.
  for (std::size_t i = 0; i < before.size(); ++i) {
    int index = firstBefore + static_cast<int>(i);
    if (index >= first && index < end) {
      cells_[static_cast<std::size_t>(index - first)] = before[i];
    } else {
      Recycle(before[i]);
    }
  }
  for (int index = first; index < end; ++index) {
    Cell& cell = cells_[static_cast<std::size_t>(index - first)];
    if (cell.object) continue;
    // TakeCell notes its template here. If the source brings an object of its own instead, this
    // stays null and Recycle won't keep that object for reuse.
    taken_ = nullptr;
    GameObject& filled = source_->CellFor(*this, index);
    cell = {&filled, taken_};
    PlaceCell(index, cell);
  }
  HideSpare();
}

// Hiding waits until the new cells are filled, so an object that is taken again at once isn't
// switched off in between.
void RecyclingList::HideSpare() {
  for (Cell& cell : spare_)
    if (cell.object) cell.object->SetActive(false);
}

void RecyclingList::PlaceCell(int index, const Cell& cell) {
  if (!cell.object) return;
  auto at = static_cast<std::size_t>(index);
  // The next begin includes the spacing, which is taken off again: 220 - 115 - 5 = 100.
  float begin = begins_[at], size = begins_[at + 1] - begin - spacing_;
  Vec2 content = Scroll().Content().Size();
  RectTransform::Of(*cell.object)
      .Place(Scroll().IsVertical() ? Rect{padding_.left, begin, content.x - padding_.Across(), size}
                                   : Rect{begin, padding_.top, size, content.y - padding_.Upright()});
}

void RecyclingList::Recycle(Cell& cell) {
  if (cell.object && cell.made) spare_.push_back(cell);
}

GameObject& RecyclingList::TakeCell(const std::shared_ptr<Template>& cell) {
  taken_ = cell;
  // Spare objects may have been destroyed meanwhile; their entries go before one is picked.
  std::erase_if(spare_, [](const Cell& spare) { return !spare.object; });
  auto spare = std::ranges::find(spare_, cell, &Cell::made);
  if (spare == spare_.end()) return Instantiate(cell, &Scroll().Content().Object());
  GameObject& object = *spare->object;
  spare_.erase(spare);
  object.SetActive(true);
  return object;
}

GameObject* RecyclingList::CellAt(int index) const {
  int place = index - first_;
  return place >= 0 && place < static_cast<int>(cells_.size())
             ? cells_[static_cast<std::size_t>(place)].object.Get()
             : nullptr;
}

}  // namespace engine
