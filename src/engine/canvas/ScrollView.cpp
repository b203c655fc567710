/*
 * Moves content within its parent, the viewport, by finger, bar, wheel or code. The content's
 * transform is itself the record of the place: Scrolled reads it, and all ways of moving end in
 * SetScrolled, which doesn't limit it. A drag starts from the place noted in OnBeginDrag, while
 * OnLateUpdate measures its speed; once it ends, Move lets the content swing on and springs it
 * back from beyond its ends. OnLateUpdate also compares with what was last shown, and only after a
 * change updates the bar and raises ValueChanged.
 */
#include "engine/canvas/ScrollView.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/Time.h"

namespace engine {
namespace {

// What is left of the speed after a second.
constexpr float kSwing = 0.1f;
// In units per second; anything slower counts as standing still.
constexpr float kSlowest = 20;
// How fast content comes back from beyond its ends.
constexpr float kSpring = 14;
constexpr float kWheelStep = 160;

// Pulled beyond an end, content follows the finger less and less.
float Yield(float beyond, float view) {
  // In a view of 900, a pull of 100 beyond the end shows as 83 and one of 500 as 250. However far
  // the finger goes, it stays below view / 1.8, here 500. The sign is kept.
  return view <= 0 ? 0 : beyond * view / (std::abs(beyond) * 1.8f + view);
}

}  // namespace

ENGINE_COMPONENT(ScrollView);

void ScrollView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("content", content_);
  f("horizontal", horizontal_);
  f("vertical", vertical_);
  f("verticalBar", verticalBar_);
}

// --- where the content is ---

Vec2 ScrollView::Scrolled() const {
  const Rect& content = content_->LocalRect();
  const Rect& view = Viewport().LocalRect();
  Transform& transform = content_->GetTransform();
  Vec2 place = transform.LocalPosition(), scale = transform.LocalScale();
  // Compares the upper left corners of content and viewport in the viewport's space, so 0, 0 means
  // that they meet, whatever pivots and scale are.
  return {view.x - place.x - content.x * scale.x, place.y + content.Max().y * scale.y - view.Max().y};
}

void ScrollView::SetScrolled(Vec2 scrolled) {
  Vec2 way = scrolled - Scrolled();
  if (way == Vec2{}) return;
  // Scrolling further right moves the content left, hence the turned sign of x; y grows as the
  // content goes up.
  content_->SetAnchoredPosition(content_->AnchoredPosition() + Vec2{-way.x, way.y});
}

Vec2 ScrollView::Range() const {
  Vec2 hidden = content_->Size() * content_->GetTransform().LocalScale() - Viewport().Size();
  return {std::max(hidden.x, 0.0f), std::max(hidden.y, 0.0f)};
}

Vec2 ScrollView::NormalizedPosition() const {
  Vec2 range = Range(), scrolled = Scrolled();
  // Content that fits counts as being at its beginning, 0, 1. Nothing is clamped: pulled 50 beyond
  // the top with a range of 200, y is 1.25.
  return {range.x > 0 ? scrolled.x / range.x : 0, range.y > 0 ? 1 - scrolled.y / range.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  StopMoving();
  SetScrolled(Range() * Vec2{position.x, 1 - position.y});
}

void ScrollView::ScrollTo(Vec2 scrolled, float seconds) {
  StopMoving();
  if (seconds <= 0) return SetScrolled(scrolled);
  // Seconds above 0 are what marks a journey as under way for Move.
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
  // The end of a drag leaves this set; the next press or OnDisable clears it.
  isBarHeld_ = false;
  if (content_ && CanvasGroup::LetsInteract(Object())) HoldBar(event);
}

bool ScrollView::WantsDrag(const PointerEvent& event) {
  if (isBarHeld_) return true;
  if (!content_ || !CanvasGroup::LetsInteract(Object())) return false;
  Vec2 way = event.position - event.pressPosition;
  // The stronger direction decides, so a view that only scrolls vertically refuses a drag of 30
  // sideways and 10 up. A tie counts as vertical.
  bool across = std::abs(way.x) > std::abs(way.y);
  return across ? horizontal_ : vertical_;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  // Of several fingers only the first moves it.
  if (isBarHeld_ || dragged_) return;
  StopMoving();
  dragged_ = true;
  finger_ = event.pointer;
  // Measured in the viewport, since the content moves along with the finger.
  dragBegan_ = PlaceIn(Viewport(), event.position);
  scrolledThen_ = Scrolled();
  DragBegan();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (isBarHeld_) return FollowBar(event.position);
  if (!dragged_ || event.pointer != finger_ || !content_) return;
  // Always counted from where the drag began rather than from the last event, so the way back from
  // beyond an end is the same as the way out.
  Vec2 way = PlaceIn(Viewport(), event.position) - dragBegan_;
  Vec2 scrolled = scrolledThen_, range = Range(), view = Viewport().Size();
  auto follow = [&](float Vec2::*axis, float by) {
    float wanted = scrolled.*axis + by, within = std::clamp(wanted, 0.0f, range.*axis);
    scrolled.*axis = within + Yield(wanted - within, view.*axis);
  };
  if (horizontal_) follow(&Vec2::x, -way.x);
  if (vertical_) follow(&Vec2::y, way.y);
  SetScrolled(scrolled);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (event.pointer == finger_) EndDrag();
}

void ScrollView::EndDrag() {
  // The flag is cleared before the event, so a listener that disables this view doesn't raise
  // DragEnded a second time.
  if (std::exchange(dragged_, false)) DragEnded();
}

// The handle is taken where it is pressed; a press beside it brings it there.
void ScrollView::HoldBar(const PointerEvent& event) {
  GameObject* track = verticalBar_ ? verticalBar_->Object().Parent() : nullptr;
  if (!track || !event.target || !(event.target == track || event.target->IsBelow(*track))) return;
  isBarHeld_ = true;
  float off = PlaceIn(*verticalBar_, event.position).y - verticalBar_->LocalRect().Center().y;
  bool isOnHandle = std::abs(off) <= verticalBar_->Height() / 2;
  // Keeping the distance stops the handle from jumping under the finger; 0 brings its middle to
  // the finger.
  heldAt_ = isOnHandle ? off : 0;
  if (!isOnHandle) FollowBar(event.position);
}

void ScrollView::FollowBar(Vec2 pixels) {
  RectTransform& track = RectTransform::Of(*verticalBar_->Object().Parent());
  float handle = verticalBar_->Height(), way = track.Height() - handle;
  if (way <= 0) return;
  // Where the handle's lower edge should be above the track's. For a track of 400, a handle of 100
  // held in its middle and a finger at 200, that is 150 of 300, so position 0.5.
  float from = PlaceIn(track, pixels).y - track.LocalRect().y - heldAt_ - handle / 2;
  SetNormalizedPosition({NormalizedPosition().x, Clamp01(from / way)});
}

void ScrollView::OnScroll(const PointerEvent& event) {
  // What a finger holds stays under it.
  if (!content_ || dragged_ || !CanvasGroup::LetsInteract(Object())) return;
  Vec2 range = Range(), turned{horizontal_ ? event.scroll.x : 0, vertical_ ? -event.scroll.y : 0};
  // Most wheels turn one way only.
  if (!vertical_) turned.x -= event.scroll.y;
  Vec2 to = Scrolled() + turned * kWheelStep;
  StopMoving();
  // Unlike a finger, the wheel can't pull content beyond its ends.
  SetScrolled({std::clamp(to.x, 0.0f, range.x), std::clamp(to.y, 0.0f, range.y)});
}

void ScrollView::OnDisable() {
  isBarHeld_ = false;
  StopMoving();
  EndDrag();
}

// --- frames ---

void ScrollView::OnLateUpdate() {
  if (!content_) return;
  float seconds = Time::RealDelta();
  if (dragged_) {
    // Without a place shown before there is no speed to measure. The speed is smoothed: a frame of
    // 0.01 s counts for a fifth, one of 0.05 s or longer replaces it. A finger that rests before
    // letting go thus leaves little swing.
    if (seconds > 0 && shown_ != Vec2{-1, -1})
      velocity_ = Lerp(velocity_, (Scrolled() - shown_) / seconds, std::min(seconds * 20, 1.0f));
  } else {
    Move(seconds);
  }
  Vec2 scrolled = Scrolled(), range = Range();
  // The range is compared too, because content that grows in place also changes the bar and the
  // normalized position.
  if (scrolled == shown_ && range == shownRange_) return;
  shown_ = scrolled;
  shownRange_ = range;
  ShowBar();
  ValueChanged(NormalizedPosition());
}

void ScrollView::Move(float seconds) {
  if (travel_.seconds > 0) {
    travel_.passed = std::min(travel_.passed + seconds, travel_.seconds);
    float left = 1 - travel_.passed / travel_.seconds;
    // Fast at first, then slowing: after half the time an eighth of the way is left.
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
  // The power makes the loss independent of the frame rate.
  velocity *= std::pow(kSwing, seconds);
  if (std::abs(velocity) < kSlowest) velocity = 0;

  float end = std::clamp(place, 0.0f, Range().*axis);
  if (place == end) return;
  velocity *= std::exp(-2 * kSpring * seconds);
  // Takes about half of the remaining distance in 0.05 s.
  place = Lerp(end, place, std::exp(-kSpring * seconds));
  // Shrinking by a factor alone would never quite arrive, and ValueChanged would go on with it.
  if (std::abs(place - end) < 0.5f && velocity == 0) place = end;
}

void ScrollView::ShowBar() {
  GameObject* track = verticalBar_ ? verticalBar_->Object().Parent() : nullptr;
  if (!track) return;
  float part = Viewport().Height(), whole = part + Range().y;
  float size = whole > 0 ? part / whole : 1;
  track->SetActive(size < 1);
  // However long the content is, the handle can be seen.
  Vec2 room = RectTransform::Of(*track).Size();
  // At least twice as long as the track is thick: on a track of 10 by 400 no less than 0.05 of its
  // height.
  size = std::min(std::max(size, 2 * std::min(room.x, room.y) / std::max(room.y, 1.0f)), 1.0f);
  // A view of 300 on content of 1200 gives a size of 0.25; at the beginning the handle spans 0.75
  // to 1, at the end 0 to 0.25.
  float from = Clamp01(NormalizedPosition().y) * (1 - size);
  Anchors anchors = verticalBar_->GetAnchors();
  anchors.min.y = from;
  anchors.max.y = from + size;
  verticalBar_->SetAnchors(anchors);
}

}  // namespace engine
