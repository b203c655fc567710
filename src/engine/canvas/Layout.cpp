#include "engine/canvas/Layout.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"

namespace engine {

ENGINE_COMPONENT(HorizontalLayout);
ENGINE_COMPONENT(VerticalLayout);
ENGINE_COMPONENT(GridLayout);
ENGINE_COMPONENT(ContentFitter);
ENGINE_COMPONENT(SafeArea);

float PreferredWidth(RectTransform& rect) {
  Measured* content = rect.Content();
  return content ? content->PreferredWidth() : rect.Width();
}

float PreferredHeight(RectTransform& rect, float width) {
  Measured* content = rect.Content();
  return content ? content->PreferredHeight(width) : rect.Height();
}

namespace {

// The size that a child will have once its own fitter has had its turn.
float OwnWidth(RectTransform& rect) {
  const ContentFitter* fitter = rect.Fitter();
  return fitter && fitter->width && fitter->IsActiveAndEnabled() ? PreferredWidth(rect) : rect.Width();
}

float OwnHeight(RectTransform& rect, float width) {
  const ContentFitter* fitter = rect.Fitter();
  return fitter && fitter->height && fitter->IsActiveAndEnabled() ? PreferredHeight(rect, width)
                                                                  : rect.Height();
}

}  // namespace

// --- what all groups share ---

void LayoutGroup::Fields(engine::Fields& f) {
  LayoutController::Fields(f);
  f("padding", padding_);
  f("spacing", spacing_);
  f("align", align_);
}

Vec2 LayoutGroup::Begin(RectTransform& rect, Vec2 content) const {
  Vec2 left = rect.Size() - Vec2{padding_.Across(), padding_.Upright()} - content;
  return {padding_.left + left.x * align_.min.x, padding_.top + left.y * (1 - align_.min.y)};
}

// --- rows and columns ---

void LinearLayout::Fields(engine::Fields& f) {
  LayoutGroup::Fields(f);
  f("width", width_);
  f("height", height_);
}

float LinearLayout::WidthOf(RectTransform& child, float room) const {
  if (width_ == Sizing::Fill) return room;
  return width_ == Sizing::Content ? engine::PreferredWidth(child) : OwnWidth(child);
}

float LinearLayout::HeightOf(RectTransform& child, float width, float room) const {
  if (height_ == Sizing::Fill) return room;
  return height_ == Sizing::Content ? engine::PreferredHeight(child, width) : OwnHeight(child, width);
}

float LinearLayout::PreferredWidth() {
  auto& children = RectTransform::Of(Object()).Arranged();
  float all = 0;
  for (RectTransform* child : children) {
    float width = width_ == Sizing::Own ? OwnWidth(*child) : engine::PreferredWidth(*child);
    all = IsHorizontal() ? all + width : std::max(all, width);
  }
  if (IsHorizontal() && !children.empty()) all += spacing_.x * static_cast<float>(children.size() - 1);
  return all + padding_.Across();
}

float LinearLayout::PreferredHeight(float width) {
  auto& children = RectTransform::Of(Object()).Arranged();
  float room = width - padding_.Across();
  float share = IsHorizontal() && !children.empty()
                    ? (room + spacing_.x) / static_cast<float>(children.size()) - spacing_.x
                    : room;
  float all = 0;
  for (RectTransform* child : children) {
    float given = WidthOf(*child, share);
    float height = height_ == Sizing::Own ? OwnHeight(*child, given) : engine::PreferredHeight(*child, given);
    all = IsHorizontal() ? std::max(all, height) : all + height;
  }
  if (!IsHorizontal() && !children.empty()) all += spacing_.y * static_cast<float>(children.size() - 1);
  return all + padding_.Upright();
}

float LinearLayout::ShareOf(RectTransform& rect, Vec2 room) {
  auto& children = rect.Arranged();
  auto count = static_cast<float>(children.size());
  if (IsHorizontal()) return (room.x + spacing_.x) / count - spacing_.x;
  return (room.y + spacing_.y) / count - spacing_.y;
}

void LinearLayout::Arrange(RectTransform& rect) {
  auto& children = rect.Arranged();
  if (children.empty()) return;
  Vec2 room = rect.Size() - Vec2{padding_.Across(), padding_.Upright()};
  Vec2 share = room;
  (IsHorizontal() ? share.x : share.y) = ShareOf(rect, room);
  auto sizeOf = [&](RectTransform& child) {
    float width = WidthOf(child, share.x);
    return Vec2{width, HeightOf(child, width, share.y)};
  };

  float length = IsHorizontal() ? -spacing_.x : -spacing_.y;
  for (RectTransform* child : children) {
    Vec2 size = sizeOf(*child);
    length += IsHorizontal() ? size.x + spacing_.x : size.y + spacing_.y;
  }
  Vec2 at = Begin(rect, IsHorizontal() ? Vec2{length, 0} : Vec2{0, length});
  for (RectTransform* child : children) {
    Vec2 size = sizeOf(*child);
    if (IsHorizontal()) {
      child->Place({at.x, at.y - size.y * (1 - align_.min.y), size.x, size.y});
      at.x += size.x + spacing_.x;
    } else {
      child->Place({at.x - size.x * align_.min.x, at.y, size.x, size.y});
      at.y += size.y + spacing_.y;
    }
  }
}

// --- grids ---

void GridLayout::Fields(engine::Fields& f) {
  LayoutGroup::Fields(f);
  f("cellSize", cellSize_);
  f("columns", columns_);
}

void GridLayout::SetCellSize(Vec2 size) {
  cellSize_ = size;
  MarkLayoutChanged();
}

int GridLayout::ColumnsIn(float width) const {
  if (columns_ > 0) return columns_;
  float room = width - padding_.Across() + spacing_.x;
  return std::max(1, static_cast<int>((room + 0.01f) / std::max(cellSize_.x + spacing_.x, 1.0f)));
}

Vec2 GridLayout::ExtentOf(int columns, int count) const {
  if (count == 0) return {};
  auto across = static_cast<float>(std::min(columns, count));
  auto down = static_cast<float>((count + columns - 1) / columns);
  return {across * (cellSize_.x + spacing_.x) - spacing_.x, down * (cellSize_.y + spacing_.y) - spacing_.y};
}

float GridLayout::PreferredWidth() {
  int count = static_cast<int>(RectTransform::Of(Object()).Arranged().size());
  return ExtentOf(columns_ > 0 ? columns_ : std::max(count, 1), count).x + padding_.Across();
}

float GridLayout::PreferredHeight(float width) {
  int count = static_cast<int>(RectTransform::Of(Object()).Arranged().size());
  return ExtentOf(ColumnsIn(width), count).y + padding_.Upright();
}

void GridLayout::Arrange(RectTransform& rect) {
  auto& children = rect.Arranged();
  int columns = ColumnsIn(rect.Width());
  Vec2 begin = Begin(rect, ExtentOf(columns, static_cast<int>(children.size())));
  for (int i = 0; i < static_cast<int>(children.size()); ++i) {
    Vec2 cell{static_cast<float>(i % columns), static_cast<float>(i / columns)};
    Vec2 at = begin + cell * (cellSize_ + spacing_);
    children[i]->Place({at.x, at.y, cellSize_.x, cellSize_.y});
  }
}

// --- fitters ---

void ContentFitter::Fields(engine::Fields& f) {
  LayoutController::Fields(f);
  f("width", width);
  f("height", height);
}

void ContentFitter::Fit(RectTransform& rect) {
  float fitted = width ? PreferredWidth(rect) : rect.Width();
  rect.SetSize({fitted, height ? PreferredHeight(rect, fitted) : rect.Height()});
}

void SafeArea::Fit(RectTransform& rect) {
  Canvas* canvas = rect.GetCanvas();
  if (!canvas) return;
  Rect safe = canvas->SafeArea();
  rect.SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}});
  rect.SetPivot({0.5f, 0.5f});
  rect.SetSize(safe.Size());
  rect.SetAnchoredPosition(safe.Center());
}

}  // namespace engine
