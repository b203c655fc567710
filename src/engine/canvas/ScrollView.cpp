#include "engine/canvas/ScrollView.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/Time.h"

namespace engine {
namespace {

// What is left of the speed after a second.
constexpr float kSwing = 0.1f;
constexpr float kSlowest = 20;
// How fast content comes back from beyond its ends.
constexpr float kSpring = 14;
constexpr float kWheelStep = 160;

// Pulled beyond an end, content follows the finger less and less.
float Yield(float beyond, float view) {
  return view <= 0 ? 0 : beyond * view / (std::abs(beyond) * 1.8f + view);
}

}  // namespace

ENGINE_COMPONENT(ScrollView);

void ScrollView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("content", content_);
  f("horizontal", horizontal_);
  f("vertical", vertical_);
  f("elastic", elastic_);
  f("inertia", inertia_);
  f("horizontalBar", horizontalBar_);
  f("verticalBar", verticalBar_);
}

// --- where the content is ---

Vec2 ScrollView::Scrolled() const {
  const Rect& content = content_->LocalRect();
  const Rect& view = Viewport().LocalRect();
  Transform& transform = content_->GetTransform();
  Vec2 place = transform.LocalPosition(), scale = transform.LocalScale();
  return {view.x - place.x - content.x * scale.x, place.y + content.Max().y * scale.y - view.Max().y};
}

void ScrollView::SetScrolled(Vec2 scrolled) {
  Vec2 way = scrolled - Scrolled();
  if (way == Vec2{}) return;
  content_->SetAnchoredPosition(content_->AnchoredPosition() + Vec2{-way.x, way.y});
}

Vec2 ScrollView::Range() const {
  Vec2 hidden = content_->Size() * content_->GetTransform().LocalScale() - Viewport().Size();
  return {std::max(hidden.x, 0.0f), std::max(hidden.y, 0.0f)};
}

Vec2 ScrollView::NormalizedPosition() const {
  Vec2 range = Range(), scrolled = Scrolled();
  return {range.x > 0 ? scrolled.x / range.x : 0, range.y > 0 ? 1 - scrolled.y / range.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  StopMoving();
  SetScrolled(Range() * Vec2{position.x, 1 - position.y});
}

void ScrollView::ScrollTo(Vec2 scrolled, float seconds) {
  StopMoving();
  if (seconds <= 0) return SetScrolled(scrolled);
  travel_ = {Scrolled(), scrolled, seconds, 0};
}

void ScrollView::StopMoving() {
  velocity_ = {};
  travel_ = {};
}

// --- fingers ---

Vec2 ScrollView::PlaceIn(const RectTransform& rect, Vec2 pixels) {
  Canvas* canvas = rect.GetCanvas();
  return canvas ? rect.GetTransform().ToLocal(canvas->ScreenToWorld(pixels)) : pixels;
}

void ScrollView::OnDragPress(const PointerEvent& event) {
  if (dragged_) return;
  StopMoving();
  heldBar_ = nullptr;
  if (content_ && CanvasGroup::LetsInteract(Object())) HoldBar(event);
}

bool ScrollView::WantsDrag(const PointerEvent& event) {
  if (heldBar_) return true;
  if (!content_ || !CanvasGroup::LetsInteract(Object())) return false;
  Vec2 way = event.position - event.pressPosition;
  bool across = std::abs(way.x) > std::abs(way.y);
  return across ? horizontal_ : vertical_;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  // Of several fingers only the first moves it.
  if (heldBar_ || dragged_) return;
  StopMoving();
  dragged_ = true;
  finger_ = event.pointer;
  dragBegan_ = PlaceIn(Viewport(), event.position);
  scrolledThen_ = Scrolled();
  DragBegan();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (heldBar_) return FollowBar(event.position);
  if (!dragged_ || event.pointer != finger_ || !content_) return;
  Vec2 way = PlaceIn(Viewport(), event.position) - dragBegan_;
  Vec2 scrolled = scrolledThen_, range = Range(), view = Viewport().Size();
  auto follow = [&](float Vec2::*axis, float by) {
    float wanted = scrolled.*axis + by, within = std::clamp(wanted, 0.0f, range.*axis);
    scrolled.*axis = within + (elastic_ ? Yield(wanted - within, view.*axis) : 0);
  };
  if (horizontal_) follow(&Vec2::x, -way.x);
  if (vertical_) follow(&Vec2::y, way.y);
  SetScrolled(scrolled);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (event.pointer != finger_) return;
  if (!inertia_) velocity_ = {};
  EndDrag();
}

void ScrollView::EndDrag() {
  if (std::exchange(dragged_, false)) DragEnded();
}

// The handle is taken where it is pressed; a press beside it brings it there.
void ScrollView::HoldBar(const PointerEvent& event) {
  for (RectTransform* bar : {horizontalBar_.Get(), verticalBar_.Get()}) {
    GameObject* track = bar ? bar->Object().Parent() : nullptr;
    if (!track || !event.target || !(event.target == track || event.target->IsBelow(*track))) continue;
    heldBar_ = bar;
    float Vec2::*axis = bar == verticalBar_ ? &Vec2::y : &Vec2::x;
    Vec2 off = PlaceIn(*bar, event.position) - bar->LocalRect().Center();
    bool isOnHandle = std::abs(off.*axis) <= bar->Size().*axis / 2;
    heldAt_ = isOnHandle ? off.*axis : 0;
    if (!isOnHandle) FollowBar(event.position);
  }
}

void ScrollView::FollowBar(Vec2 pixels) {
  RectTransform& track = RectTransform::Of(*heldBar_->Object().Parent());
  float Vec2::*axis = heldBar_ == verticalBar_ ? &Vec2::y : &Vec2::x;
  float handle = heldBar_->Size().*axis, way = track.Size().*axis - handle;
  if (way <= 0) return;
  float from = (PlaceIn(track, pixels) - track.LocalRect().Min()).*axis - heldAt_ - handle / 2;
  Vec2 position = NormalizedPosition();
  position.*axis = Clamp01(from / way);
  SetNormalizedPosition(position);
}

void ScrollView::OnScroll(const PointerEvent& event) {
  // What a finger holds stays under it.
  if (!content_ || dragged_ || !CanvasGroup::LetsInteract(Object())) return;
  Vec2 range = Range(), turned{horizontal_ ? event.scroll.x : 0, vertical_ ? -event.scroll.y : 0};
  // Most wheels turn one way only.
  if (!vertical_) turned.x -= event.scroll.y;
  Vec2 to = Scrolled() + turned * kWheelStep;
  StopMoving();
  SetScrolled({std::clamp(to.x, 0.0f, range.x), std::clamp(to.y, 0.0f, range.y)});
}

void ScrollView::OnDisable() {
  heldBar_ = nullptr;
  StopMoving();
  EndDrag();
}

// --- frames ---

void ScrollView::OnLateUpdate() {
  if (!content_) return;
  float seconds = Time::RealDelta();
  if (dragged_) {
    if (seconds > 0 && shown_ != Vec2{-1, -1})
      velocity_ = Lerp(velocity_, (Scrolled() - shown_) / seconds, std::min(seconds * 20, 1.0f));
  } else {
    Move(seconds);
  }
  Vec2 scrolled = Scrolled(), range = Range();
  if (scrolled == shown_ && range == shownRange_) return;
  shown_ = scrolled;
  shownRange_ = range;
  ShowBars();
  ValueChanged(NormalizedPosition());
}

void ScrollView::Move(float seconds) {
  if (travel_.seconds > 0) {
    travel_.passed = std::min(travel_.passed + seconds, travel_.seconds);
    float left = 1 - travel_.passed / travel_.seconds;
    SetScrolled(Lerp(travel_.to, travel_.from, left * left * left));
    if (travel_.passed >= travel_.seconds) travel_ = {};
    return;
  }
  Vec2 scrolled = Scrolled();
  if (horizontal_) MoveFreely(seconds, &Vec2::x, scrolled);
  if (vertical_) MoveFreely(seconds, &Vec2::y, scrolled);
  SetScrolled(scrolled);
}

void ScrollView::MoveFreely(float seconds, float Vec2::*axis, Vec2& scrolled) {
  float& velocity = velocity_.*axis;
  float& place = scrolled.*axis;
  place += velocity * seconds;
  velocity *= std::pow(kSwing, seconds);
  if (std::abs(velocity) < kSlowest) velocity = 0;

  float end = std::clamp(place, 0.0f, Range().*axis);
  if (place == end) return;
  if (!elastic_) {
    velocity = 0;
    place = end;
    return;
  }
  velocity *= std::exp(-2 * kSpring * seconds);
  place = Lerp(end, place, std::exp(-kSpring * seconds));
  if (std::abs(place - end) < 0.5f && velocity == 0) place = end;
}

void ScrollView::ShowBars() {
  Vec2 part = Viewport().Size(), whole = part + Range(), at = NormalizedPosition();
  auto show = [&](const Ref<RectTransform>& bar, float Vec2::*axis) {
    GameObject* track = bar ? bar->Object().Parent() : nullptr;
    if (!track) return;
    float size = whole.*axis > 0 ? part.*axis / (whole.*axis) : 1;
    track->SetActive(size < 1);
    // However long the content is, the handle can be seen.
    Vec2 room = RectTransform::Of(*track).Size();
    size = std::min(std::max(size, 2 * std::min(room.x, room.y) / std::max(room.*axis, 1.0f)), 1.0f);
    float from = Clamp01(at.*axis) * (1 - size);
    Anchors anchors = bar->GetAnchors();
    anchors.min.*axis = from;
    anchors.max.*axis = from + size;
    bar->SetAnchors(anchors);
  };
  show(horizontalBar_, &Vec2::x);
  show(verticalBar_, &Vec2::y);
}

}  // namespace engine
