#pragma once

#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Template.h"

namespace engine {

class RecyclingList;

// What a recycling list shows. Whoever implements it is trackable: a component, say.
class ListSource {
 public:
  virtual int CellCount(RecyclingList& list) = 0;
  // Along the list.
  virtual float CellSize(RecyclingList& list, int index) = 0;
  // Takes a cell from the list and fills it.
  virtual GameObject& CellFor(RecyclingList& list, int index) = 0;

 protected:
  ~ListSource() = default;
};

// On the object of a ScrollView: shows thousands of cells with as many objects as fit into the view. The list
// sizes the content, which holds nothing else.
class RecyclingList : public Component {
 public:
  void SetSource(ListSource* source);
  // Asks for everything anew; at the beginning, or with the given cell first in view as far as the end
  // allows.
  void Reload(int first = 0);
  // The same without leaving the place.
  void Refresh();

  // For the source: one that went out of view, or a new one. It comes as it was last filled.
  GameObject& TakeCell(const std::shared_ptr<Template>& cell);
  // Null while it is out of view.
  GameObject* CellAt(int index) const;
  int FirstVisible() const { return first_; }

  ScrollView& Scroll() const;
  // With the normalized position along the list, and how far it was scrolled.
  Event<RecyclingList&, float, float> Scrolled;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Cell {
    Ref<GameObject> object;
    std::shared_ptr<Template> made;
  };

  void Measure();
  void OnScrolled(Vec2 position);
  void ShowCells();
  void PlaceCell(int index, const Cell& cell);
  void Recycle(Cell& cell);
  // Those that nobody took again.
  void HideSpare();
  float PositionOf(Vec2 vector) const { return Scroll().IsVertical() ? vector.y : vector.x; }

  float spacing_ = 0;
  Margins padding_;

  Ref<ListSource> source_;
  std::vector<float> begins_;  // Where each cell begins, and where one after the last would.
  std::vector<Cell> cells_;    // Those in view, from the first one on.
  int first_ = 0;
  float across_ = 0;  // The content's size that they were placed for.
  std::vector<Cell> spare_;
  std::shared_ptr<Template> taken_;
  EventToken listening_;
};

// A cell that fills itself from a row of an array.
template <class Row>
class ListCell {
 public:
  virtual void ScrollCellContent(Row& row) = 0;

 protected:
  ~ListCell() = default;
};

// An array whose rows are shown through cells of one template and one size. Give it to a list, then Reload
// the list from the row that shall come first.
template <class Row>
class ArraySource : public ListSource, public Trackable {
 public:
  ArraySource(std::vector<Row> rows, std::shared_ptr<Template> cell, float cellSize)
      : rows(std::move(rows)), cell_(std::move(cell)), cellSize_(cellSize) {}

  int CellCount(RecyclingList&) override { return static_cast<int>(rows.size()); }
  float CellSize(RecyclingList&, int) override { return cellSize_; }
  GameObject& CellFor(RecyclingList& list, int index) override {
    GameObject& cell = list.TakeCell(cell_);
    if (auto* filled = cell.Get<ListCell<Row>>())
      filled->ScrollCellContent(rows[static_cast<std::size_t>(index)]);
    return cell;
  }

  std::vector<Row> rows;

 private:
  std::shared_ptr<Template> cell_;
  float cellSize_;
};

}  // namespace engine
