/*
 * Lays out, draws and hit-tests the trees of canvases. UpdateLayouts fits each root canvas to the
 * screen and walks its tree, again while something marks the layout as changed. Layers lists the
 * canvases that are walked on their own, roots and those that override sorting, from back to
 * front. DrawAll goes through that list forwards and Hit backwards, and within a tree HitTree
 * mirrors the order of DrawTree, so that a touch goes to what is seen on top.
 */
#include "engine/canvas/Canvas.h"

#include <algorithm>
#include <ranges>

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/Sorting.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

// In the order in which they came alive.
std::vector<Canvas*> liveCanvases;
bool layoutChanged = true;
// Bounds the walks of one update, should layouts keep changing each other; what is still marked
// then waits for the next update.
constexpr int kMostWalks = 4;

const bool registered = AddFrameStep(FramePhase::Input, -10, Canvas::UpdateLayouts) &&
                        AddFrameStep(FramePhase::Draw, -10, Canvas::UpdateLayouts);

bool IsOn(const Component* part) {
  return part && part->IsActiveAndEnabled();
}

}  // namespace

ENGINE_COMPONENT(Canvas);

void MarkLayoutChanged() {
  layoutChanged = true;
}

void Canvas::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("sortOrder", sortOrder_);
  f("overrideSorting", overrideSorting_);
  f("takesTouches", takesTouches_);
  f("referenceSize", referenceSize_);
}

void Canvas::OnCreate() {
  RectTransform::Of(Object());
  if (IsRoot()) FollowScreen();
}

void Canvas::OnEnable() {
  liveCanvases.push_back(this);
}
void Canvas::OnDisable() {
  std::erase(liveCanvases, this);
}

// --- size and places ---

Canvas& Canvas::Root() const {
  // Doesn't stop at the first canvas found: the topmost one wins, and it alone sets the reference
  // size and the place on the screen.
  const Canvas* root = this;
  for (const GameObject* object = &Object(); object; object = object->Parent())
    if (auto* canvas = object->Get<Canvas>()) root = canvas;
  return const_cast<Canvas&>(*root);
}

// Pixels for one canvas unit. The smaller ratio lets the whole reference size fit: a safe area of
// 1000 by 1800 and a reference of 1000 by 2000 give 0.9.
float Canvas::ScaleFactor() const {
  const Rect& safe = Screen::SafeArea();
  Vec2 reference = Root().referenceSize_;
  return std::min(safe.width / reference.x, safe.height / reference.y);
}

Vec2 Canvas::Size() {
  return GetRect().Size();
}

Rect Canvas::SafeArea() const {
  const Rect& safe = Screen::SafeArea();
  float scale = ScaleFactor();
  // Canvas units count from the middle of the screen, while the safe area counts pixels from its
  // corner.
  Vec2 least = (safe.Min() - Screen::Size() / 2) / scale;
  return {least.x, least.y, safe.width / scale, safe.height / scale};
}

Camera* Canvas::GetCamera() const {
  Camera* above = Root().Object().GetInParents<Camera>();
  return above ? above : Camera::Main();
}

// Takes two points of the screen, the middle and the middle of the right edge, into the world, and
// reads place, turn and scale off them. If half the width is 500 pixels and spans 5 world units,
// at a scale factor of 2, one canvas unit becomes 5 / 500 * 2 = 0.02 world units. Without a
// camera, a pixel is a world unit.
void Canvas::FollowScreen() {
  float scale = ScaleFactor();
  GetRect().Follow(Screen::Size() / scale);
  Transform& transform = GetTransform();
  float half = Screen::Size().x / 2;
  Vec2 middle = Screen::Size() / 2, right = middle + Vec2{half, 0};
  if (const Camera* camera = GetCamera()) {
    middle = camera->ScreenToWorld(middle);
    right = camera->ScreenToWorld(right);
  }
  transform.SetPosition({middle, transform.Position().z});
  transform.SetRotation(std::atan2(right.y - middle.y, right.x - middle.x) / kDegrees);
  transform.SetLocalScale(Distance(middle, right) / half * scale);
}

Vec2 Canvas::ToScreen(Vec2 local) const {
  return WorldToScreen(GetTransform().ToWorld(local));
}
Vec3 Canvas::ScreenToWorld(Vec2 pixels) const {
  return Root().GetTransform().ToWorld((pixels - Screen::Size() / 2) / ScaleFactor());
}
Vec2 Canvas::WorldToScreen(Vec3 place) const {
  return ToPixels().Apply(place);
}
// Reads from right to left: world to units of the root canvas, then scaled to pixels around the
// middle of the screen.
Affine Canvas::ToPixels() const {
  return Affine::Of(Screen::Size() / 2, 0, {ScaleFactor(), ScaleFactor()}) *
         Root().GetTransform().World().Inverse();
}

// The part becomes a layer of its own, sorted among all canvases instead of within the one around
// it.
void Canvas::Raise(GameObject& part, int order) {
  Canvas& canvas = part.GetOrAdd<Canvas>();
  canvas.overrideSorting_ = true;
  canvas.sortOrder_ = order;
}

// --- layout ---

void Canvas::UpdateLayouts() {
  // The first walk may find objects that came or went; fitters may change what the layouts above them went
  // by.
  for (int walk = 0; walk < kMostWalks; ++walk) {
    // Cleared before the walk, not after it, so that a change made during the walk is kept and
    // causes another.
    bool arrange = std::exchange(layoutChanged, false);
    // By index, because a canvas that comes alive during the walk is appended to the list, which
    // can invalidate iterators.
    for (std::size_t i = 0; i < liveCanvases.size(); ++i) {
      Canvas* canvas = liveCanvases[i];
      if (!canvas->IsRoot()) continue;
      canvas->FollowScreen();
      Layout(canvas->GetRect(), nullptr, arrange);
    }
    if (!layoutChanged) return;
  }
}

// Goes from parent to child, as a child's rectangle is worked out within its parent's.
void Canvas::Layout(RectTransform& rect, RectTransform* parent, bool arrange) {
  if (rect.RenewParts()) layoutChanged = true;
  rect.UpdateWithin(parent);
  if (arrange && !rect.parts_.layouts.empty()) {
    for (LayoutController* layout : rect.parts_.layouts)
      if (layout->IsActiveAndEnabled()) layout->Fit(rect);
    // Fit may have changed this rectangle, and Arrange must place the children in the new one.
    rect.UpdateWithin(parent);
    for (LayoutController* layout : rect.parts_.layouts)
      if (layout->IsActiveAndEnabled()) layout->Arrange(rect);
  }
  for (RectTransform* child : rect.parts_.children) Layout(*child, &rect, arrange);
}

// --- drawing ---

Canvas::Above Canvas::LookAbove() const {
  // A canvas drawn as its own layer isn't reached through its parents, so what they would have
  // passed down is gathered here: alphas multiply, and a single one that blocks touches or is
  // hidden decides.
  Above above;
  for (RectTransform* rect = GetRect().Parent(); rect; rect = rect->Parent()) {
    rect->RenewParts();
    if (const CanvasGroup* group = rect->parts_.group; group && group->IsEnabled()) {
      above.alpha *= group->Alpha();
      above.isTouched &= group->BlocksTouches();
    }
    if (const Canvas* canvas = rect->parts_.canvas) {
      above.any = true;
      above.isShown &= canvas->IsActiveAndEnabled();
      above.isTouched &= canvas->takesTouches_;
    }
  }
  return above;
}

// The list is reused: the reference shows the new content after the next call. A nested canvas
// that doesn't override sorting is left out, since the tree around it draws it.
const std::vector<Canvas::Layer>& Canvas::Layers() {
  static std::vector<Layer> layers;
  layers.clear();
  for (Canvas* canvas : liveCanvases) {
    Above above = canvas->LookAbove();
    if (above.isShown && (!above.any || canvas->overrideSorting_)) layers.push_back({canvas, above});
  }
  // An insertion keeps canvases of the same order as they came, and needs no memory.
  for (std::size_t i = 1; i < layers.size(); ++i)
    for (std::size_t at = i; at > 0 && layers[at].canvas->sortOrder_ < layers[at - 1].canvas->sortOrder_;
         --at)
      std::swap(layers[at], layers[at - 1]);
  return layers;
}

// Tells whether a walk of this canvas enters a subtree. One under an overriding canvas is a layer
// itself and would otherwise be drawn twice; one under an inactive canvas is hidden.
bool Canvas::Includes(const Canvas* other) const {
  return !other || other == this || (other->IsActiveAndEnabled() && !other->overrideSorting_);
}

void Canvas::CollectSorted(Sorted parent, std::vector<Sorted>& groups) const {
  for (RectTransform* child : parent.rect->parts_.children) {
    if (child->RenewParts()) layoutChanged = true;
    child->UpdateWithin(parent.rect);
    const RectTransform::Parts& parts = child->parts_;
    // Carries the alpha of what lies between scope and group. The group's own alpha is left out,
    // because DrawTree multiplies it in when it starts there.
    Sorted here{child, parent.alpha, parent.isTouched};
    if (IsOn(parts.sortingGroup)) {
      groups.push_back(here);
    } else if (Includes(parts.canvas) && !IsOn(parts.sortingScope)) {
      if (IsOn(parts.group)) here.alpha *= parts.group->Alpha();
      if (IsOn(parts.group)) here.isTouched &= parts.group->BlocksTouches();
      if (parts.canvas) here.isTouched &= parts.canvas->takesTouches_;
      CollectSorted(here, groups);
    }
  }
}

std::vector<Canvas::Sorted> Canvas::SortedIn(RectTransform& scope) const {
  std::vector<Sorted> groups;
  if (!IsOn(scope.parts_.sortingScope)) return groups;
  CollectSorted({&scope}, groups);
  // By layer, then by order within it; stable, so equal groups keep their order in the tree.
  std::ranges::stable_sort(groups, {}, [](const Sorted& sorted) {
    const SortingGroup& group = *sorted.rect->parts_.sortingGroup;
    return std::pair(group.sortingLayer.Index(), group.sortingOrder);
  });
  return groups;
}

void Canvas::DrawAll(Painter& painter) {
  UpdateLayouts();
  for (const Layer& layer : Layers())
    layer.canvas->DrawTree(layer.canvas->GetRect(), painter, layer.canvas->ToPixels(), layer.above.alpha);
}

void Canvas::DrawTree(RectTransform& rect, Painter& painter, const Affine& outer, float alpha,
                      bool isInScope) const {
  const RectTransform::Parts& parts = rect.parts_;
  // Groups within a scope are skipped here, as the scope draws them after its other children.
  if (!Includes(parts.canvas) || (isInScope && IsOn(parts.sortingGroup))) return;
  if (parts.group && parts.group->IsEnabled()) alpha *= parts.group->Alpha();
  // Leaves before anything is clipped, so that each PushClip meets its PopClip.
  if (alpha <= 0) return;

  Affine sunk = outer;
  if (rect.drawOffset_ != Vec2{}) {
    // The offset is given in the rectangle's own directions, so it is taken to the world and then
    // to pixels. It shifts the drawing of this object and all below it, while HitTree goes by the
    // unshifted rectangle.
    Vec2 offset = outer.ApplyDirection(rect.GetTransform().World().ApplyDirection(rect.drawOffset_));
    sunk.x += offset.x;
    sunk.y += offset.y;
  }
  Affine map = sunk * rect.GetTransform().World();
  for (auto [component, drawn] : parts.drawn)
    if (component->IsActiveAndEnabled()) drawn->DrawOnCanvas({painter, map, alpha});

  bool masked = parts.mask && parts.mask->IsActiveAndEnabled();
  // Comes after the object's own drawing: a mask cuts off what is below it, not itself.
  if (masked) painter.PushClip(map.Around(rect.rect_));
  isInScope |= IsOn(parts.sortingScope);
  for (RectTransform* child : parts.children) DrawTree(*child, painter, sunk, alpha, isInScope);
  // Sorted groups lie above the plain children of the scope. Each starts with isInScope false, or
  // it would be skipped again.
  if (parts.sortingScope)
    for (const Sorted& group : SortedIn(rect)) DrawTree(*group.rect, painter, sunk, alpha * group.alpha);
  if (masked) painter.PopClip();
}

// --- touches ---

GameObject* Canvas::Hit(Vec2 pixels) {
  for (const Layer& layer : Layers() | std::views::reverse) {
    if (!layer.above.isTouched) continue;
    Vec2 place = layer.canvas->ScreenToWorld(pixels);
    RectTransform& rect = layer.canvas->GetRect();
    rect.Update();
    if (GameObject* hit = layer.canvas->HitTree(rect, place)) return hit;
  }
  return nullptr;
}

GameObject* Canvas::HitTree(RectTransform& rect, Vec2 place, bool isInScope) const {
  // May be asked in the middle of a frame that changes things.
  if (rect.RenewParts()) layoutChanged = true;
  const RectTransform::Parts& parts = rect.parts_;
  if (!Includes(parts.canvas) || (parts.canvas && !parts.canvas->takesTouches_)) return nullptr;
  if (parts.group && parts.group->IsEnabled() && !parts.group->BlocksTouches()) return nullptr;
  if (isInScope && IsOn(parts.sortingGroup)) return nullptr;

  bool inside = rect.Contains(place);
  // Without a working mask, children are tried even when the place is outside this rectangle,
  // since they may reach beyond it.
  if (inside || !parts.mask || !parts.mask->IsActiveAndEnabled()) {
    // Drawn last, so asked first, and from the topmost down.
    const std::vector<Sorted> groups = SortedIn(rect);
    for (const Sorted& group : groups | std::views::reverse)
      if (GameObject* hit = group.isTouched ? HitTree(*group.rect, place) : nullptr) return hit;
    isInScope |= IsOn(parts.sortingScope);
    for (RectTransform* child : parts.children | std::views::reverse) {
      // The child's rectangle must be current before it is tested, as no layout may have run since
      // the last change.
      child->UpdateWithin(&rect);
      if (GameObject* hit = HitTree(*child, place, isInScope)) return hit;
    }
  }
  // The object itself comes after all its children, which are drawn over it, and needs an active
  // graphic that catches touches.
  if (!inside) return nullptr;
  for (auto [component, drawn] : parts.drawn) {
    auto* graphic = dynamic_cast<Graphic*>(component);
    if (graphic && graphic->IsActiveAndEnabled() && graphic->CatchesTouches()) return &rect.Object();
  }
  return nullptr;
}

}  // namespace engine
