#include "engine/canvas/RectTransform.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/OnCanvas.h"
#include "engine/canvas/Sorting.h"

namespace engine {
namespace {

bool HasRectAbove(const GameObject& object) {
  return object.Parent() && object.Parent()->GetInParents<RectTransform>();
}

// Rounding is no change.
constexpr float kSameSize = 0.001f;

// Along one axis, margins shrink a stretched rectangle and move one that holds on to a point.
void Fold(float least, float most, float from, float to, float pivot, float& offset, float& size) {
  if (least == most) {
    offset += from * (1 - least) - to * least;
  } else {
    offset += from * (1 - pivot) - to * pivot;
    size -= from + to;
  }
}

}  // namespace

ENGINE_COMPONENT(RectTransform);

RectTransform& RectTransform::Of(GameObject& object) {
  if (RectTransform* rect = object.Get<RectTransform>()) return *rect;
  RectTransform& added = object.Add<RectTransform>();
  added.SetAnchors({{0, 0}, {1, 1}});
  return added;
}

void RectTransform::Fields(engine::Fields& f) {
  // A copy begins with the place that its original has now.
  if (!follows_) TakeMoves();
  Component::Fields(f);
  f("anchor", anchors_);
  f("pivot", pivot_);
  f("offset", offset_);
  f("size", size_);
  f("margins", margins_);
  f("free", isFree_);
}

void RectTransform::OnFieldsChanged() {
  Changed();
}

void RectTransform::OnParentChanged(bool keepsWorldPlace) {
  stale_ = true;
  // A later parent may come to stand where an earlier one stood in memory.
  parentObject_ = nullptr;
  parent_ = nullptr;
  keepsPlace_ = keepsWorldPlace;
  const bool followed = std::exchange(follows_, false);
  if (keepsWorldPlace) return;
  if (followed) {
    // A screen that becomes a part of another one forgets where it stood in the world.
    GetTransform().Reset();
    GetTransform().SetLocalPosition(placed_);
  }
  // Whoever moves the object from here on moves it within the new parent.
  Update();
}

void RectTransform::Changed() {
  stale_ = true;
  MarkLayoutChanged();
  Update();
}

// --- where it is ---

RectTransform* RectTransform::Parent() {
  GameObject* above = Object().Parent();
  if (above == parentObject_ && (!above || above->Structure() == parentStructure_)) return parent_;
  if (above != parentObject_) stale_ = true;
  parentObject_ = above;
  parent_ = above ? above->Get<RectTransform>() : nullptr;
  if (above && !parent_ && HasRectAbove(*above)) parent_ = &Of(*above);
  parentStructure_ = above ? above->Structure() : 0;
  return parent_;
}

void RectTransform::Update() {
  RectTransform* parent = follows_ ? nullptr : Parent();
  if (parent) parent->Update();
  UpdateWithin(parent);
}

void RectTransform::UpdateWithin(RectTransform* parent) {
  if (follows_) return;
  std::uint32_t parentVersion = parent ? parent->version_ : 0;
  Transform& transform = GetTransform();
  bool moved = placed_ != Vec2(transform.LocalPosition());
  if (!stale_ && !moved && parentVersion == parentVersion_) return;

  FoldMargins();
  Rect outer = parent ? parent->rect_ : Rect{};
  Vec2 pivot = Pivot();
  Vec2 span = anchors_.max - anchors_.min;
  Vec2 anchor = outer.Min() + outer.Size() * (anchors_.min + span * pivot);
  if (std::exchange(keepsPlace_, false)) {
    placed_ = transform.LocalPosition();
    offset_ = placed_ - anchor;
  }
  TakeMoves();
  stale_ = false;
  parentVersion_ = parentVersion;

  Vec2 size = outer.Size() * span + size_;
  size = {std::max(size.x, 0.0f), std::max(size.y, 0.0f)};
  Rect rect{-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
  if (rect != rect_) {
    rect_ = rect;
    ++version_;
  }
  placed_ = anchor + offset_;
  transform.SetLocalPosition({placed_, transform.LocalPosition().z});
}

void RectTransform::Follow(Vec2 size) {
  if (!std::exchange(follows_, true)) TakeMoves();
  Rect rect{-size.x / 2, -size.y / 2, size.x, size.y};
  if (rect == rect_) return;
  rect_ = rect;
  ++version_;
  MarkLayoutChanged();
}

void RectTransform::TakeMoves() {
  Vec2 place = GetTransform().LocalPosition();
  offset_ += place - placed_;
  placed_ = place;
}

void RectTransform::FoldMargins() {
  if (margins_ == Margins{}) return;
  Vec2 pivot = Pivot();
  Fold(anchors_.min.x, anchors_.max.x, margins_.left, margins_.right, pivot.x, offset_.x, size_.x);
  Fold(anchors_.min.y, anchors_.max.y, margins_.bottom, margins_.top, pivot.y, offset_.y, size_.y);
  margins_ = {};
}

const Rect& RectTransform::LocalRect() {
  Update();
  return rect_;
}

std::array<Vec3, 4> RectTransform::WorldCorners() {
  const Rect& rect = LocalRect();
  Transform& transform = GetTransform();
  return {transform.ToWorld(rect.Min()), transform.ToWorld({rect.x, rect.y + rect.height}),
          transform.ToWorld(rect.Max()), transform.ToWorld({rect.x + rect.width, rect.y})};
}

bool RectTransform::ContainsScreenPoint(Vec2 pixels) {
  Update();
  Canvas* canvas = GetCanvas();
  return canvas && Contains(canvas->ScreenToWorld(pixels));
}

Rect RectTransform::OnScreen() {
  Canvas* canvas = GetCanvas();
  return canvas ? (canvas->ToPixels() * GetTransform().World()).Around(LocalRect()) : Rect{};
}

bool RectTransform::Contains(Vec2 world) const {
  const Affine& map = GetTransform().World();
  // What is scaled to nothing has no inside.
  return map.a * map.d != map.b * map.c && rect_.Contains(map.Inverse().Apply(world));
}

Canvas* RectTransform::GetCanvas() const {
  // Asked for too often to go by the names of classes.
  static const ComponentType& kCanvas = ComponentTypeOf<Canvas>();
  for (const GameObject* object = &Object(); object; object = object->Parent())
    for (Component* component : object->Components())
      if (&component->Type() == &kCanvas) return static_cast<Canvas*>(component);
  return nullptr;
}

Measured* RectTransform::Content() {
  RenewParts();
  return parts_.content;
}

ContentFitter* RectTransform::Fitter() {
  RenewParts();
  return parts_.fitter;
}

const std::vector<RectTransform*>& RectTransform::Arranged() {
  RenewParts();
  return parts_.arranged;
}

// --- changes ---

void RectTransform::SetSize(Vec2 size) {
  if (Distance(size, LocalRect().Size()) < kSameSize) return;
  size_ += size - rect_.Size();
  Changed();
}

Vec2 RectTransform::AnchoredPosition() {
  Update();
  return offset_;
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  Update();
  if (position == offset_) return;
  offset_ = position;
  stale_ = true;
  Update();
}

Vec2 RectTransform::SizeDelta() {
  Update();
  return size_;
}

void RectTransform::SetSizeDelta(Vec2 delta) {
  Update();
  if (delta == size_) return;
  size_ = delta;
  Changed();
}

Margins RectTransform::GetMargins() {
  Update();
  Vec2 pivot = Pivot(), lower = offset_ - pivot * size_, upper = lower + size_;
  return {lower.x, -upper.y, -upper.x, lower.y};
}

void RectTransform::SetMargins(const Margins& margins) {
  Update();
  if (margins == GetMargins()) return;
  size_ = -Vec2{margins.Across(), margins.Upright()};
  offset_ = Vec2{margins.left, margins.bottom} + Pivot() * size_;
  Changed();
}

void RectTransform::SetAnchors(const Anchors& anchors) {
  Update();
  if (anchors == anchors_) return;
  pivot_ = Pivot();
  anchors_ = anchors;
  Changed();
}

Vec2 RectTransform::Pivot() const {
  if (pivot_) return *pivot_;
  return {anchors_.min.x == anchors_.max.x ? anchors_.min.x : 0.5f,
          anchors_.min.y == anchors_.max.y ? anchors_.min.y : 0.5f};
}

void RectTransform::SetPivot(Vec2 pivot) {
  Update();
  if (pivot == Pivot()) return;
  pivot_ = pivot;
  Changed();
}

void RectTransform::Place(const Rect& part) {
  constexpr Anchors kTopLeft{{0, 1}, {0, 1}};
  Vec2 pivot = Pivot();
  Vec2 offset{part.x + pivot.x * part.width, -part.y - (1 - pivot.y) * part.height};
  TakeMoves();
  FoldMargins();
  if (anchors_ == kTopLeft && offset == offset_ && part.Size() == size_) return;
  pivot_ = pivot;
  anchors_ = kTopLeft;
  offset_ = offset;
  size_ = part.Size();
  stale_ = true;
  Update();
}

// --- what the canvas walks ---

bool RectTransform::RenewParts() {
  GameObject& object = Object();
  if (parts_.known && parts_.structure == object.Structure()) return false;
  // Giving children their rectangles doesn't change this object's own structure.
  parts_.known = true;
  parts_.structure = object.Structure();
  parts_.children.clear();
  parts_.arranged.clear();
  parts_.drawn.clear();
  parts_.layouts.clear();
  parts_.content = nullptr;
  parts_.fitter = nullptr;
  parts_.group = nullptr;
  parts_.mask = nullptr;
  parts_.canvas = nullptr;
  parts_.sortingScope = nullptr;
  parts_.sortingGroup = nullptr;
  for (GameObject* child : object.Children())
    if (child->IsActiveSelf()) parts_.children.push_back(&Of(*child));
  for (RectTransform* child : parts_.children)
    if (!child->isFree_) parts_.arranged.push_back(child);
  for (Component* component : object.Components()) {
    if (auto* drawn = dynamic_cast<OnCanvas*>(component)) parts_.drawn.emplace_back(component, drawn);
    if (auto* layout = dynamic_cast<LayoutController*>(component)) parts_.layouts.push_back(layout);
    if (auto* content = dynamic_cast<Measured*>(component)) parts_.content = content;
    if (auto* fitter = dynamic_cast<ContentFitter*>(component)) parts_.fitter = fitter;
    if (auto* group = dynamic_cast<CanvasGroup*>(component)) parts_.group = group;
    if (auto* mask = dynamic_cast<Mask*>(component)) parts_.mask = mask;
    if (auto* canvas = dynamic_cast<Canvas*>(component)) parts_.canvas = canvas;
    if (auto* scope = dynamic_cast<SortingScope*>(component)) parts_.sortingScope = scope;
    if (auto* sorted = dynamic_cast<SortingGroup*>(component)) parts_.sortingGroup = sorted;
  }
  return true;
}

// --- authored forms ---

void FieldType<Anchors>::Read(Anchors& value, const Json& from, FieldReader& reader) {
  if (from.IsArray() && from.Size() == 2) {
    FieldType<Vec2>::Read(value.min, from.At(0), reader);
    FieldType<Vec2>::Read(value.max, from.At(1), reader);
    return;
  }
  std::string_view text = from.AsText();
  value = {};
  bool known = text == "center";
  if (text.starts_with("stretch")) {
    text.remove_prefix(std::min<std::size_t>(text.size(), 8));
    bool across = text != "y" && text != "left" && text != "right";
    bool upright = text.empty() || text == "y" || text == "left" || text == "right";
    if (across) value.min.x = 0, value.max.x = 1;
    if (upright) value.min.y = 0, value.max.y = 1;
    known = text.empty() || text == "x" || text == "y";
  }
  auto holds = [&](std::string_view side, float Vec2::* axis, float at) {
    if (!text.starts_with(side)) return;
    text.remove_prefix(std::min(text.size(), side.size() + 1));
    value.min.*axis = value.max.*axis = at;
    known = text.empty();
  };
  holds("top", &Vec2::y, 1);
  holds("bottom", &Vec2::y, 0);
  holds("left", &Vec2::x, 0);
  holds("right", &Vec2::x, 1);
  if (!known) reader.Problem("\"" + from.AsText() + "\" is no anchor");
}

void FieldType<Margins>::Read(Margins& value, const Json& from, FieldReader& reader) {
  std::vector<float> numbers;
  if (from.IsNumber()) {
    numbers.assign(4, static_cast<float>(from.AsDouble()));
  } else {
    FieldType<std::vector<float>>::Read(numbers, from, reader);
  }
  if (numbers.size() == 2) numbers.insert(numbers.end(), {numbers[0], numbers[1]});
  if (numbers.size() != 4) return reader.Problem("needs one, two or four numbers");
  value = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

}  // namespace engine
