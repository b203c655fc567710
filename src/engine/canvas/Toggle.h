#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Selectable.h"
#include "engine/objects/Methods.h"

namespace engine {

class Toggle;

// Of the toggles in its tree that name it as their group, one is on.
class ToggleGroup : public Component {
 public:
  // Those that are switched off, too: a page may choose its tab before it is shown.
  std::vector<Ref<Toggle>> Toggles() const;
  // Null if all are off, as they were authored.
  Toggle* Active() const;
};

// On or off. Its check graphic shows while it is on; a knob slides from the left end of its parent to the
// right.
class Toggle : public Selectable, public PointerClickHandler {
 public:
  bool IsOn() const { return on_; }
  // Raises the event if that changes anything. The one of a group that is on stays on.
  void SetOn(bool on);
  Event<bool> ValueChanged;

  Graphic* Check() const { return check_.Get(); }

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override;
  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  friend class ToggleGroup;
  bool IsAnotherOn() const;
  void ShowValue();
  Routine SlideKnob();

  bool on_ = false;
  Ref<Graphic> check_;
  Ref<RectTransform> knob_;
  Ref<ToggleGroup> group_;
  MethodCalls changed_;
  RoutineHandle sliding_;
};

}  // namespace engine
