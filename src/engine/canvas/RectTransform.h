#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/objects/GameObject.h"

namespace engine {

class Canvas;
class CanvasGroup;
class ContentFitter;
class LayoutController;
class Mask;
class Measured;
class OnCanvas;
class SortingGroup;
class SortingScope;

// The part of the parent's rectangle that a rectangle holds on to, from 0 to 1: one point, or a stretch along
// one or both axes. Authored as "center", "top-left", "stretch", "stretch-top", "stretch-x" ..., or as
// [[0, 0], [1, 1]].
struct Anchors {
  Vec2 min{0.5f, 0.5f};
  Vec2 max{0.5f, 0.5f};

  friend bool operator==(const Anchors&, const Anchors&) = default;
};

// Distances from the edges, inwards. Authored as one number for all, [sides, top and bottom], or [left, top,
// right, bottom].
struct Margins {
  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;

  float Across() const { return left + right; }
  float Upright() const { return top + bottom; }
  friend bool operator==(const Margins&, const Margins&) = default;
};

// The rectangle of an object on a canvas, which also places the object. In templates it is called "Rect":
//
//   "Rect": { "anchor": "top-left", "offset": [24, -24], "size": [96, 96] }
//   "Rect": { "anchor": "stretch", "margins": 40 }
//
// One that is "free" stands as it is authored, whatever the layout of its parent. Without a "pivot",
// rectangles turn and grow around the point that they are anchored at. An object that is moved by its
// Transform takes its offset along. Below a canvas every object has one; who has none authored fills its
// parent.
class RectTransform : public Component {
 public:
  static constexpr const char* kAuthoredName = "Rect";

  // Gives the object one, filling its parent, if it has none.
  static RectTransform& Of(GameObject& object);

  // In its own space, around the pivot.
  const Rect& LocalRect();
  Vec2 Size() { return LocalRect().Size(); }
  float Width() { return LocalRect().width; }
  float Height() { return LocalRect().height; }
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners();
  bool ContainsScreenPoint(Vec2 pixels);
  // The room that it takes there, in pixels.
  Rect OnScreen();

  // Whatever the anchors are.
  void SetSize(Vec2 size);
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }

  // From the anchors to the pivot.
  Vec2 AnchoredPosition();
  void SetAnchoredPosition(Vec2 position);
  // The size beyond what the anchors span.
  Vec2 SizeDelta();
  void SetSizeDelta(Vec2 delta);
  // How far the edges lie within what the anchors span; below 0 outside of it.
  Margins GetMargins();
  void SetMargins(const Margins& margins);
  // Neither of these changes offset or size delta.
  const Anchors& GetAnchors() const { return anchors_; }
  void SetAnchors(const Anchors& anchors);
  Vec2 Pivot() const;
  void SetPivot(Vec2 pivot);

  // Fills the given part of the parent, measured from its upper left corner with y pointing down.
  void Place(const Rect& part);

  // Draws this and all below so far from where it stands, as a pressed button sinks. Touches don't notice.
  void SetDrawOffset(Vec2 offset) { drawOffset_ = offset; }

  Canvas* GetCanvas() const;
  // What measures the content of this rectangle; null if nothing does.
  Measured* Content();
  ContentFitter* Fitter();
  // Those that a layout places: switched on, and not free of it.
  const std::vector<RectTransform*>& Arranged();

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override;
  void OnParentChanged(bool keepsWorldPlace) override;

 protected:
  void OnCreate() override { Update(); }

 private:
  friend class Canvas;

  // What stands on the object and below it, as the canvas walks it every frame.
  struct Parts {
    std::uint32_t structure = 0;
    bool known = false;
    std::vector<RectTransform*> children;  // Only those that are switched on.
    std::vector<RectTransform*> arranged;
    std::vector<std::pair<Component*, OnCanvas*>> drawn;
    std::vector<LayoutController*> layouts;
    Measured* content = nullptr;
    ContentFitter* fitter = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    Canvas* canvas = nullptr;
    SortingScope* sortingScope = nullptr;
    SortingGroup* sortingGroup = nullptr;
  };

  RectTransform* Parent();
  void Update();
  // With a parent that is up to date.
  void UpdateWithin(RectTransform* parent);
  // For the canvas at the root, which follows the screen.
  void Follow(Vec2 size);
  bool Contains(Vec2 world) const;
  void TakeMoves();
  void FoldMargins();
  void Changed();
  // False if they were up to date.
  bool RenewParts();

  Anchors anchors_;
  std::optional<Vec2> pivot_;
  Vec2 offset_;
  Vec2 size_;
  Margins margins_;
  bool isFree_ = false;

  Rect rect_;
  Vec2 placed_;  // Where layout last put the transform: any other place is a move of the object.
  Vec2 drawOffset_;
  bool stale_ = true;
  bool keepsPlace_ = false;  // Takes its offset from where it stands.
  bool follows_ = false;
  std::uint32_t version_ = 1;
  std::uint32_t parentVersion_ = 0;
  RectTransform* parent_ = nullptr;
  GameObject* parentObject_ = nullptr;
  std::uint32_t parentStructure_ = 0;
  Parts parts_;
};

template <>
struct FieldType<Anchors> {
  static void Read(Anchors& value, const Json& from, FieldReader& reader);
  static Json Write(const Anchors& value) { return Json::MakeArray({ToJson(value.min), ToJson(value.max)}); }
};

template <>
struct FieldType<Margins> {
  static void Read(Margins& value, const Json& from, FieldReader& reader);
  static Json Write(const Margins& value) {
    return Json::MakeArray({value.left, value.top, value.right, value.bottom});
  }
};

}  // namespace engine
