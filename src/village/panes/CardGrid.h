#pragma once

#include <functional>
#include <vector>

#include "engine/canvas/RectTransform.h"

namespace engine {
class ScrollView;
}

namespace game {

class NpcItemView;

// The cards of a pane that are out of sight, kept for the next cell that comes into it.
class CardPool {
 public:
  // Null when there is none. A pool has cards of one kind.
  template <class Card>
  Card* Take(engine::GameObject& parent) {
    return static_cast<Card*>(TakeAny(parent));
  }
  void Put(NpcItemView& card);
  void DestroyAll();

 private:
  NpcItemView* TakeAny(engine::GameObject& parent);

  std::vector<engine::Ref<NpcItemView>> cards_;
};

// Rows of cells in a list that scrolls, of which only those in sight have a card. Cells are measured from the
// upper left corner of their container, with y pointing down.
class CardGrid {
 public:
  // The cell's card, filled; and what becomes of one that is no longer needed.
  using MakeCard = std::function<NpcItemView&(int index)>;
  using DropCard = std::function<void(NpcItemView&)>;

  // Its measures, among the fields of the component that has it.
  void Fields(engine::Fields& f);

  // There must be no cards. Answers the size that the container needs.
  engine::Vec2 LayOut(int count);
  int Count() const { return static_cast<int>(cards_.size()); }
  engine::Rect Cell(int index) const;
  // Null for a cell without one, and for no cell.
  NpcItemView* CardAt(int index) const;

  // `top` is how far the container begins below the top of the view's content.
  void Cull(const engine::ScrollView& view, float top, const MakeCard& make, const DropCard& drop);
  void DropAll(const DropCard& drop);

 private:
  engine::Margins m_padding;
  engine::Vec2 m_cellSize;
  engine::Vec2 m_cellSpacing;
  int m_columnCount = 1;

  std::vector<engine::Ref<NpcItemView>> cards_;
};

// The vertical position of the view that shows what is y below the top of its content a third down the
// viewport.
float PositionThatShows(const engine::ScrollView& view, float y);
// From the top, slowly enough for the player to follow.
engine::Routine TravelTo(engine::Ref<engine::ScrollView> view, float position);

}  // namespace game
