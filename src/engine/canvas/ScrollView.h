#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

// Lets content that is larger than the rectangle around it be moved: by a finger, with a swing and elastic
// edges, by its bar, by the wheel, or by code. Put a Mask on the content's parent, which is what it is seen
// through.
class ScrollView : public Component, public DragHandler, public ScrollHandler {
 public:
  RectTransform& Content() const { return *content_; }
  RectTransform& Viewport() const { return RectTransform::Of(*content_->Object().Parent()); }

  // How far the content was moved to the left and up, in its own units; beyond the ends while it is pulled.
  Vec2 Scrolled() const;
  void SetScrolled(Vec2 scrolled);
  // The farthest that it can go.
  Vec2 Range() const;
  // From 0 to 1; x from the left, y from the bottom: content begins at 0, 1.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  // There in so many seconds, unless a finger comes in between.
  void ScrollTo(Vec2 scrolled, float seconds = 0.3f);
  void StopMoving();
  // A finger moves the content itself, maybe beyond its ends.
  bool IsDragged() const { return dragged_; }
  Event<> DragBegan;
  Event<> DragEnded;
  // The normalized position, once in each frame in which the content has moved.
  Event<Vec2> ValueChanged;

  bool IsHorizontal() const { return horizontal_; }
  bool IsVertical() const { return vertical_; }
  void SetHorizontal(bool on) { horizontal_ = on; }
  void SetVertical(bool on) { vertical_ = on; }

  void Fields(engine::Fields& f) override;
  void OnDragPress(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;

 protected:
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  static Vec2 PlaceIn(const RectTransform& rect, Vec2 pixels);
  void HoldBar(const PointerEvent& event);
  void FollowBar(Vec2 pixels);
  void EndDrag();
  void Move(float seconds);
  void MoveFreely(float seconds, float Vec2::*axis, Vec2& scrolled);
  void ShowBar();

  Ref<RectTransform> content_;
  bool horizontal_ = false;
  bool vertical_ = true;
  Ref<RectTransform> verticalBar_;  // The handle, within its track, which catches touches.

  bool isBarHeld_ = false;
  float heldAt_ = 0;  // How far from the handle's middle.
  bool dragged_ = false;
  int finger_ = 0;
  Vec2 dragBegan_;
  Vec2 scrolledThen_;
  Vec2 velocity_;
  Vec2 shown_{-1, -1};
  Vec2 shownRange_;

  struct Travel {
    Vec2 from;
    Vec2 to;
    float seconds = 0;
    float passed = 0;
  } travel_;
};

}  // namespace engine
