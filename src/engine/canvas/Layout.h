#pragma once

#include "engine/canvas/RectTransform.h"

namespace engine {

// Every layout is arranged anew before anything is touched or drawn. Who changes what layouts go by without
// going through a rectangle, such as a text its length, tells so.
void MarkLayoutChanged();

// A component that knows how much room its content takes.
class Measured {
 public:
  virtual float PreferredWidth() = 0;
  virtual float PreferredHeight(float width) = 0;

 protected:
  ~Measured() = default;
};

// What the content of a rectangle asks for; its present size where nothing measures it.
float PreferredWidth(RectTransform& rect);
float PreferredHeight(RectTransform& rect, float width);

// Sizes its own rectangle, or places those of its children. Called after changes only, parents first.
class LayoutController : public Component {
 public:
  virtual void Fit(RectTransform&) {}
  virtual void Arrange(RectTransform&) {}
  void OnFieldsChanged() override { MarkLayoutChanged(); }

 protected:
  void OnEnable() override { MarkLayoutChanged(); }
};

// Places the children of its object, those that are switched on.
class LayoutGroup : public LayoutController, public Measured {
 public:
  const Margins& Padding() const { return padding_; }
  Vec2 Spacing() const { return spacing_; }

  void Fields(engine::Fields& f) override;

 protected:
  // Where content of this size begins in the room that there is.
  Vec2 Begin(RectTransform& rect, Vec2 content) const;

  Margins padding_;
  Vec2 spacing_;
  Anchors align_{{0, 1}, {0, 1}};
};

// How a layout sizes a child along one axis: as it is, as its content asks, or to fill the room.
enum class Sizing { Own, Content, Fill };
ENGINE_ENUM(Sizing, Own, Content, Fill)

// In a row or a column. Children that fill share it evenly.
class LinearLayout : public LayoutGroup {
 public:
  virtual bool IsHorizontal() const = 0;
  void Fields(engine::Fields& f) override;
  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  void Arrange(RectTransform& rect) override;

 private:
  float WidthOf(RectTransform& child, float room) const;
  float HeightOf(RectTransform& child, float width, float room) const;
  // What each child gets along the row or column where they fill it.
  float ShareOf(RectTransform& rect, Vec2 room);

  Sizing width_ = Sizing::Own;
  Sizing height_ = Sizing::Own;
};

class HorizontalLayout : public LinearLayout {
 public:
  bool IsHorizontal() const override { return true; }
};

class VerticalLayout : public LinearLayout {
 public:
  bool IsHorizontal() const override { return false; }
};

// In cells of one size, row by row.
class GridLayout : public LayoutGroup {
 public:
  Vec2 CellSize() const { return cellSize_; }
  void SetCellSize(Vec2 size);
  void Fields(engine::Fields& f) override;
  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  void Arrange(RectTransform& rect) override;

 private:
  int ColumnsIn(float width) const;
  Vec2 ExtentOf(int columns, int count) const;

  Vec2 cellSize_{100, 100};
  int columns_ = 0;  // As many as there is room for.
};

// Makes its rectangle as large as its content asks for.
class ContentFitter : public LayoutController {
 public:
  void Fields(engine::Fields& f) override;
  void Fit(RectTransform& rect) override;

  bool width = false;
  bool height = false;
};

// Keeps its rectangle, whose parent fills the canvas, clear of notches and rounded corners.
class SafeArea : public LayoutController {
 public:
  void Fit(RectTransform& rect) override;
};

}  // namespace engine
