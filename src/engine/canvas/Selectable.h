#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"

namespace engine {

// What a widget's graphic is tinted with in each of its states.
struct StateColors {
  Color normal{1, 1, 1, 1};
  Color pressed{0.92f, 0.9f, 0.88f, 1};
  Color disabled{0.78f, 0.76f, 0.72f, 0.6f};

  void Fields(engine::Fields& f);
};

// A widget that is pressed. It reacts while it and all groups that it stands in are interactable; otherwise
// it still catches touches.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerExitHandler {
 public:
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // Whether it answers to a touch now.
  bool Reacts() const;

  const StateColors& Colors() const { return colors_; }
  void SetColors(const StateColors& colors);
  // What shows its state from now on.
  void SetGraphic(Graphic& graphic);

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override { ShowState(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerReturn(const PointerEvent& event) override;

 protected:
  void OnEnable() override { ShowState(); }
  void OnDisable() override;
  RectTransform& GetRect() const { return RectTransform::Of(Object()); }
  void ShowState();
  bool IsPressed() const { return pressed_; }

  float sink_ = 0;  // How far it goes down while it is pressed.

 private:
  void SetPressed(bool pressed);

  bool interactable_ = true;
  bool pressed_ = false;
  Ref<Graphic> graphic_;  // The object's own if none is given.
  StateColors colors_;
};

}  // namespace engine
