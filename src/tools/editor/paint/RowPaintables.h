#pragma once

#include "tools/editor/paint/BasePaintable.h"

namespace game {

// Adds or removes rows, two at a time so that those below keep their shape. Its preview shows where.
class RowsPaintable : public BasePaintable {
 public:
  void OnHoverStay(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void OnHoverExit(LevelEditor& levelEditor) override;

 protected:
  static constexpr int kRows = 2;

  virtual bool ActsOn(const shooter::IBoard& board, int row) const = 0;
  virtual float PreviewRowsAbove() const = 0;
};

// Inserts two empty rows above the clicked one.
class PlusTwoBubblesPaintable : public RowsPaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 protected:
  bool ActsOn(const shooter::IBoard& board, int row) const override;
  float PreviewRowsAbove() const override { return 0.5f; }
};

// Removes the clicked row and the next, unless no row would be left.
class MinusTwoBubblesPaintable : public RowsPaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 protected:
  bool ActsOn(const shooter::IBoard& board, int row) const override;
  float PreviewRowsAbove() const override { return -0.5f; }
};

}  // namespace game
