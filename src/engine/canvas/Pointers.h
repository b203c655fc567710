#pragma once

#include "engine/base/Math.h"
#include "engine/device/Input.h"
#include "engine/objects/GameObject.h"

namespace engine {

struct PointerEvent {
  int pointer;  // -1 for the mouse (-2 and -3 its other buttons), 0 for the first finger.
  MouseButton button = MouseButton::Left;
  Vec2 position;  // In pixels of the screen, as all of these.
  Vec2 pressPosition;
  Vec2 delta;
  Vec2 scroll;
  bool isDragging = false;
  Ref<GameObject> target;  // What lies topmost under the pointer.
};

// A component on a canvas implements what it wants to be told. An event goes to the topmost object under the
// pointer or, from there, to the nearest parent that wants it: to all components of that object that do.

class PointerDownHandler {
 public:
  virtual void OnPointerDown(const PointerEvent& event) = 0;
};

// Where the press was, wherever the finger is now. A press that becomes the drag of something else is let go
// at once, with isDragging set.
class PointerUpHandler {
 public:
  virtual void OnPointerUp(const PointerEvent& event) = 0;
};

// Pressed and let go on the same object, without a drag in between.
class PointerClickHandler {
 public:
  virtual void OnPointerClick(const PointerEvent& event) = 0;
};

// The finger slid off the object that it presses, and maybe back.
class PointerExitHandler {
 public:
  virtual void OnPointerExit(const PointerEvent& event) = 0;
  virtual void OnPointerReturn(const PointerEvent&) {}
};

class DragHandler {
 public:
  // A finger came down here and may begin to drag.
  virtual void OnDragPress(const PointerEvent&) {}
  // False leaves the drag to a parent: a list that scrolls upright doesn't want one that goes across. Who
  // only listens to what something beside it takes says false, too, and is told of it all the same.
  virtual bool WantsDrag(const PointerEvent&) { return true; }
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent&) {}
};

class ScrollHandler {
 public:
  virtual void OnScroll(const PointerEvent& event) = 0;
};

// Hands the touches and the mouse of each frame to what stands on canvases, before any update.
class Pointers {
 public:
  // Whether a touch belongs to the interface and is no shot: it lies on an element that catches touches, or
  // began on one. -1 is the mouse, 0 the first finger; where there is only one of the two, both mean it.
  static bool IsOverInterface(int pointer = -1);
  static void Reset();
};

}  // namespace engine
