#pragma once

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "engine/base/Ref.h"

namespace shooter {

// What a grid holds. The grid tells it where it stands; it chooses its layer itself.
class IGridCell {
 public:
  virtual ~IGridCell() = default;
  virtual VectorHex Position() const = 0;
  virtual void SetPosition(VectorHex position) = 0;
  virtual int Layer() const = 0;
};

void WarnOfResizing();

// Cells by column and row, in layers, so that several can share a place. Layers are walked in the order in
// which they were first used, each from its top left to its bottom right. A cell that was destroyed counts as
// empty.
//
// Every change goes through SetCell, RemoveCell and Resize, which a board overrides to follow along.
template <class T>
class BaseGrid {
 public:
  virtual ~BaseGrid() = default;

  int RowCount() const { return m_rowCount; }
  int ColCount() const { return m_colCount; }
  int GetSize() const {
    int size = 0;
    ForEach([&](T*) { ++size; });
    return size;
  }
  // -1 for an empty grid.
  int FirstOccupiedRow() const;
  int LastOccupiedRow() const;

  T* GetCell(int col, int row, int layer) const {
    const Layer* found = IsInside(col, row) ? Find(layer) : nullptr;
    return found ? found->cells[IndexOf(col, row)].Get() : nullptr;
  }
  T* GetCell(VectorHex position, int layer) const { return GetCell(position.Col(), position.Row(), layer); }

  std::vector<T*> Cells() const {
    return Collect([this](auto add) { this->ForEach(add); });
  }
  std::vector<T*> GetCells(int layer) const {
    return Collect([=, this](auto add) { this->ForEachIn(layer, add); });
  }
  std::vector<T*> GetCells(VectorHex position) const {
    return Collect([=, this](auto add) { this->ForEachAt(position, add); });
  }

  // The same as snapshots in a buffer that the caller keeps and reuses, so that scans don't allocate. The
  // grid may change while the snapshot is walked; only another call with the same buffer overwrites it.
  std::span<T* const> GetAllCellsNonAlloc(std::vector<T*>& buffer) const {
    return Fill(buffer, [this](auto add) { this->ForEach(add); });
  }
  std::span<T* const> GetCellsNonAlloc(std::vector<T*>& buffer, int layer) const {
    return Fill(buffer, [=, this](auto add) { this->ForEachIn(layer, add); });
  }
  std::span<T* const> GetCellsNonAlloc(std::vector<T*>& buffer, VectorHex position) const {
    return Fill(buffer, [=, this](auto add) { this->ForEachAt(position, add); });
  }

  // Grows the grid where needed; removes what stands there already.
  virtual void SetCell(int col, int row, T* cell, int layer);
  void SetCell(VectorHex position, T* cell, int layer) {
    SetCell(position.Col(), position.Row(), cell, layer);
  }
  virtual void RemoveCell(int col, int row, int layer) {
    Layer* found = IsInside(col, row) ? Find(layer) : nullptr;
    if (found) found->cells[IndexOf(col, row)] = nullptr;
  }
  void RemoveCell(VectorHex position, int layer) { RemoveCell(position.Col(), position.Row(), layer); }
  void RemoveCells(int col, int row) {
    // By number, since whoever hears of a removal may put a cell into a new layer.
    for (std::size_t i = 0; i < layers_.size(); ++i)
      if (int layer = layers_[i].number; GetCell(col, row, layer)) RemoveCell(col, row, layer);
  }
  void RemoveCells(VectorHex position) { RemoveCells(position.Col(), position.Row()); }
  void Clear() { RemoveBlock(0, m_colCount, 0, m_rowCount); }

  // Removes what no longer fits.
  virtual void Resize(int newColCount, int newRowCount);
  // Both throw std::out_of_range, and change nothing, for rows that the grid doesn't have.
  void InsertRows(int rowIndex, int noOfRowsToAdd);
  void RemoveRows(int rowIndex, int noOfRowsToRemove);

 protected:
  // Empties the grid without removing cell by cell.
  void ForgetCells() { layers_.clear(); }
  // For visits that don't change the grid.
  template <class Visit>
  void ForEach(Visit&& visit) const {
    for (const Layer& layer : layers_) ForEachOf(layer, visit);
  }

  // Named for the authored board that sets them before its first cell.
  int m_rowCount = 10;
  int m_colCount = 11;

 private:
  struct Layer {
    int number;
    std::vector<engine::Ref<T>> cells;
  };

  bool IsInside(int col, int row) const {
    return col >= 0 && col < m_colCount && row >= 0 && row < m_rowCount;
  }
  std::size_t IndexOf(int col, int row) const { return static_cast<std::size_t>(col + row * m_colCount); }
  const Layer* Find(int layer) const {
    for (const Layer& each : layers_)
      if (each.number == layer) return &each;
    return nullptr;
  }
  Layer* Find(int layer) { return const_cast<Layer*>(std::as_const(*this).Find(layer)); }

  template <class Visit>
  static void ForEachOf(const Layer& layer, Visit&& visit) {
    for (const auto& ref : layer.cells)
      if (T* cell = ref.Get()) visit(cell);
  }
  template <class Visit>
  void ForEachIn(int layer, Visit&& visit) const {
    if (const Layer* found = Find(layer)) ForEachOf(*found, visit);
  }
  template <class Visit>
  void ForEachAt(VectorHex position, Visit&& visit) const {
    if (!IsInside(position.Col(), position.Row())) return;
    for (const Layer& layer : layers_)
      if (T* cell = layer.cells[IndexOf(position.Col(), position.Row())].Get()) visit(cell);
  }

  template <class Walk>
  static std::vector<T*> Collect(Walk&& walk) {
    std::vector<T*> cells;
    walk([&](T* cell) { cells.push_back(cell); });
    return cells;
  }
  template <class Walk>
  static std::span<T* const> Fill(std::vector<T*>& buffer, Walk&& walk) {
    const std::size_t given = buffer.size();
    std::size_t count = 0;
    walk([&](T* cell) {
      if (count < given) {
        buffer[count] = cell;
      } else {
        buffer.push_back(cell);
      }
      ++count;
    });
    if (count > given) WarnOfResizing();
    return {buffer.data(), count};
  }

  void RemoveBlock(int firstCol, int endCol, int firstRow, int endRow) {
    for (int row = firstRow; row < endRow; ++row)
      for (int col = firstCol; col < endCol; ++col) RemoveCells(col, row);
  }
  // Tells the cells from this row on where they stand now.
  void PlaceFrom(int row) {
    for (Layer& layer : layers_)
      for (std::size_t i = IndexOf(0, row); i < layer.cells.size(); ++i)
        if (T* cell = layer.cells[i].Get())
          cell->SetPosition(VectorHex::FromColumnRowCoordinates(static_cast<int>(i) % m_colCount,
                                                                static_cast<int>(i) / m_colCount));
  }

  std::vector<Layer> layers_;
};

template <class T>
int BaseGrid<T>::FirstOccupiedRow() const {
  for (int row = 0; row < m_rowCount; ++row)
    for (const Layer& layer : layers_)
      for (int col = 0; col < m_colCount; ++col)
        if (layer.cells[IndexOf(col, row)]) return row;
  return -1;
}

template <class T>
int BaseGrid<T>::LastOccupiedRow() const {
  for (int row = m_rowCount - 1; row >= 0; --row)
    for (const Layer& layer : layers_)
      for (int col = 0; col < m_colCount; ++col)
        if (layer.cells[IndexOf(col, row)]) return row;
  return -1;
}

template <class T>
void BaseGrid<T>::SetCell(int col, int row, T* cell, int layer) {
  if (col < 0 || row < 0) throw std::out_of_range("Index of out range.");
  if (!IsInside(col, row)) Resize(std::max(m_colCount, col + 1), std::max(m_rowCount, row + 1));
  if (GetCell(col, row, layer)) RemoveCell(col, row, layer);
  Layer* place = Find(layer);
  if (!place) place = &layers_.emplace_back(layer, std::vector<engine::Ref<T>>(IndexOf(0, m_rowCount)));
  place->cells[IndexOf(col, row)] = cell;
  cell->SetPosition(VectorHex::FromColumnRowCoordinates(col, row));
}

template <class T>
void BaseGrid<T>::Resize(int newColCount, int newRowCount) {
  if (newColCount < 0 || newRowCount < 0) throw std::out_of_range("Index of out range.");
  RemoveBlock(newColCount, m_colCount, 0, m_rowCount);
  RemoveBlock(0, m_colCount, newRowCount, m_rowCount);
  if (newColCount != m_colCount) {
    for (Layer& layer : layers_) {
      std::vector<engine::Ref<T>> cells(static_cast<std::size_t>(newColCount) * m_rowCount);
      for (int row = 0; row < m_rowCount; ++row)
        for (int col = 0; col < std::min(m_colCount, newColCount); ++col)
          cells[col + row * newColCount] = std::move(layer.cells[IndexOf(col, row)]);
      layer.cells = std::move(cells);
    }
    m_colCount = newColCount;
  }
  m_rowCount = newRowCount;
  for (Layer& layer : layers_) layer.cells.resize(IndexOf(0, m_rowCount));
}

template <class T>
void BaseGrid<T>::InsertRows(int rowIndex, int noOfRowsToAdd) {
  if (rowIndex < 0 || noOfRowsToAdd < 0) throw std::out_of_range("Index of out range.");
  rowIndex = std::min(rowIndex, m_rowCount);
  for (Layer& layer : layers_)
    layer.cells.insert(layer.cells.begin() + IndexOf(0, rowIndex), IndexOf(0, noOfRowsToAdd), {});
  m_rowCount += noOfRowsToAdd;
  PlaceFrom(rowIndex + noOfRowsToAdd);
  Resize(m_colCount, m_rowCount);
}

template <class T>
void BaseGrid<T>::RemoveRows(int rowIndex, int noOfRowsToRemove) {
  if (rowIndex < 0 || noOfRowsToRemove < 0) throw std::out_of_range("Index of out range.");
  const int end = rowIndex + noOfRowsToRemove;
  if (end > m_rowCount)
    throw std::out_of_range("Index of out range. rowIndex: " + std::to_string(rowIndex) +
                            " noOfRowsToRemove: " + std::to_string(noOfRowsToRemove) +
                            " rowCount: " + std::to_string(m_rowCount));
  RemoveBlock(0, m_colCount, rowIndex, end);
  for (Layer& layer : layers_)
    layer.cells.erase(layer.cells.begin() + IndexOf(0, rowIndex), layer.cells.begin() + IndexOf(0, end));
  m_rowCount -= noOfRowsToRemove;
  PlaceFrom(rowIndex);
  Resize(m_colCount, m_rowCount);
}

}  // namespace shooter
