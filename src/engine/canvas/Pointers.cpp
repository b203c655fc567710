#include "engine/canvas/Pointers.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/objects/World.h"

namespace engine {
namespace {

// How far a finger may tremble before its press becomes a drag, as a part of the screen's width.
constexpr float kDragBegins = 1.0f / 50;

struct Pointer {
  PointerEvent event;
  Ref<GameObject> hit;      // What lay topmost where the press was made.
  Ref<GameObject> pressed;  // Is told when the press ends.
  Ref<GameObject> clicked;  // Gets the click, if it comes to one.
  Ref<GameObject> dragged;
  bool mayDrag = true;
  bool isInside = true;
  bool beganOnInterface = false;
  bool ended = false;
  bool seen = true;
};

std::vector<Pointer> pointers;

template <class Handler>
bool Wants(const GameObject& object) {
  return std::ranges::any_of(object.Components(), [](Component* component) {
    return component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component);
  });
}

template <class... Handlers>
GameObject* Nearest(GameObject* object) {
  while (object && !(Wants<Handlers>(*object) || ...)) object = object->Parent();
  return object;
}

// What is told may end the object, or any of its components.
template <class Handler, class Event>
void Tell(GameObject* object, void (Handler::*method)(const Event&), const PointerEvent& event) {
  if (!object) return;
  std::vector<Ref<Component>> components(object->Components().begin(), object->Components().end());
  for (const Ref<Component>& component : components) {
    if (!component || !component->IsActiveAndEnabled()) continue;
    Component& told = *component;
    if (auto* handler = dynamic_cast<Handler*>(&told))
      Guarded([&] { return told.ToText(); }, [&] { (handler->*method)(event); });
  }
}

GameObject* FindDragged(const Pointer& pointer) {
  for (GameObject* object = Nearest<DragHandler>(pointer.hit.Get()); object;
       object = Nearest<DragHandler>(object->Parent()))
    for (Component* component : object->Components())
      if (auto* handler = dynamic_cast<DragHandler*>(component))
        if (component->IsActiveAndEnabled() && handler->WantsDrag(pointer.event)) return object;
  return nullptr;
}

void Press(int id, MouseButton button, Vec2 place) {
  Pointer pointer;
  GameObject* hit = Canvas::Hit(place);
  pointer.event = {id, button, place, place, {}, {}, false, hit};
  pointer.hit = hit;
  pointer.beganOnInterface = hit != nullptr;
  pointer.pressed = Nearest<PointerDownHandler, PointerUpHandler, PointerExitHandler>(hit);
  pointer.clicked = Nearest<PointerClickHandler>(hit);
  pointers.push_back(pointer);
  // Handlers may ask about the pointers, or begin anew.
  for (Ref<GameObject> object = Nearest<DragHandler>(hit); object;
       object = Nearest<DragHandler>(object->Parent()))
    Tell(object.Get(), &DragHandler::OnDragPress, pointer.event);
  Tell(pointer.pressed.Get(), &PointerDownHandler::OnPointerDown, pointer.event);
}

void BeginDrag(Pointer& pointer) {
  pointer.mayDrag = false;
  GameObject* dragged = FindDragged(pointer);
  if (!dragged) return;
  pointer.dragged = dragged;
  pointer.event.isDragging = true;
  Tell(dragged, &DragHandler::OnBeginDrag, pointer.event);
  if (pointer.pressed != pointer.dragged)
    Tell(std::exchange(pointer.pressed, nullptr).Get(), &PointerUpHandler::OnPointerUp, pointer.event);
  pointer.clicked = nullptr;
}

void Slide(Pointer& pointer) {
  GameObject* pressed = pointer.pressed.Get();
  GameObject* target = pointer.event.target.Get();
  bool inside = pressed && target && (target == pressed || target->IsBelow(*pressed));
  if (!pressed || inside == pointer.isInside) return;
  pointer.isInside = inside;
  Tell(pressed, inside ? &PointerExitHandler::OnPointerReturn : &PointerExitHandler::OnPointerExit,
       pointer.event);
}

void Move(Pointer& pointer, Vec2 place) {
  PointerEvent& event = pointer.event;
  event.delta = place - event.position;
  event.position = place;
  if (event.delta == Vec2{}) return;
  const Vec2 way = place - event.pressPosition;
  const float tremble = Screen::Size().x * kDragBegins;
  if (pointer.mayDrag && way.Length() > tremble) {
    // Where the finger ceased to tremble, however far it is by now: a fast one loses nothing of its way, and a
    // slow one makes no jump.
    event.position = event.pressPosition + way.Normalized() * tremble;
    BeginDrag(pointer);
    event.position = place;
  }
  event.target = Canvas::Hit(place);
  Slide(pointer);
  Tell(pointer.dragged.Get(), &DragHandler::OnDrag, event);
}

void Release(Pointer& pointer, bool isClick) {
  pointer.ended = true;
  // Something may have come between meanwhile.
  pointer.event.target = Canvas::Hit(pointer.event.position);
  GameObject* clicked = pointer.clicked.Get();
  isClick = isClick && clicked && clicked == Nearest<PointerClickHandler>(pointer.event.target.Get());
  Tell(pointer.pressed.Get(), &PointerUpHandler::OnPointerUp, pointer.event);
  if (isClick) Tell(pointer.clicked.Get(), &PointerClickHandler::OnPointerClick, pointer.event);
  Tell(pointer.dragged.Get(), &DragHandler::OnEndDrag, pointer.event);
}

void Follow(int id, MouseButton button, Vec2 place, TouchPhase phase) {
  if (phase == TouchPhase::Began) return Press(id, button, place);
  auto found = std::ranges::find(pointers, id, [](const Pointer& pointer) { return pointer.event.pointer; });
  if (found == pointers.end()) return;
  found->seen = true;
  // Handlers may make the list grow.
  Pointer pointer = *found;
  Move(pointer, place);
  if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled)
    Release(pointer, phase == TouchPhase::Ended);
  found = std::ranges::find(pointers, id, [](const Pointer& other) { return other.event.pointer; });
  if (found != pointers.end()) *found = pointer;
}

void FollowButton(MouseButton button) {
  if (!Input::IsHeld(button) && !Input::WasReleased(button)) return;
  Follow(-1 - int(button), button, Input::MousePosition(),
         Input::WasPressed(button)    ? TouchPhase::Began
         : Input::WasReleased(button) ? TouchPhase::Ended
                                      : TouchPhase::Moved);
}

void Dispatch() {
  const Input::Unfiltered all;
  std::erase_if(pointers, &Pointer::ended);
  for (Pointer& pointer : pointers) pointer.seen = false;
  for (const Touch& touch : Input::Touches())
    Follow(touch.byMouse ? -1 : touch.id, MouseButton::Left, touch.position, touch.phase);
  FollowButton(MouseButton::Right);
  FollowButton(MouseButton::Middle);
  for (std::size_t i = 0; i < pointers.size(); ++i) {
    if (pointers[i].seen) continue;
    Pointer lost = pointers[i];
    Release(lost, false);
    pointers[i].ended = true;
  }
  if (Input::Wheel() == Vec2{}) return;
  PointerEvent event{-1,
                     MouseButton::Middle,
                     Input::MousePosition(),
                     Input::MousePosition(),
                     {},
                     Input::Wheel(),
                     false,
                     Canvas::Hit(Input::MousePosition())};
  Tell(Nearest<ScrollHandler>(event.target.Get()), &ScrollHandler::OnScroll, event);
}

const bool registered = AddFrameStep(FramePhase::Input, 0, Dispatch);

const Pointer* Find(int id) {
  auto found = std::ranges::find(pointers, id, [](const Pointer& pointer) { return pointer.event.pointer; });
  return found == pointers.end() ? nullptr : &*found;
}

}  // namespace

bool Pointers::IsOverInterface(int id) {
  const Pointer* pointer = Find(id);
  if (!pointer && (id == -1 || id == 0)) pointer = Find(-1 - id);
  if (pointer) return pointer->beganOnInterface || Canvas::Hit(pointer->event.position);
  return (id == -1 || id == 0) && Input::HasMouse() && Canvas::Hit(Input::MousePosition());
}

void Pointers::Reset() {
  pointers.clear();
}

}  // namespace engine
