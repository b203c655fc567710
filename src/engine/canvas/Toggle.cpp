/*
 * Switches toggles and keeps a group to one that is on. A click goes to SetOn, which shows the
 * check, starts the knob's slide and turns off the rest of the group before it raises its own
 * events. Groups keep no list: Toggles searches the whole tree from its root on each call.
 */
#include "engine/canvas/Toggle.h"

#include <algorithm>

#include "engine/objects/Time.h"

namespace engine {
namespace {

constexpr float kSlideTime = 0.15f;

void PutKnob(RectTransform& knob, float place) {
  float middle = (knob.GetAnchors().min.y + knob.GetAnchors().max.y) / 2;
  // Pivot and anchors share one place: without an offset, the knob's left edge meets the parent's
  // at 0 and its right edge at 1, whatever its width.
  knob.SetPivot({place, knob.Pivot().y});
  knob.SetAnchors({{place, middle}, {place, middle}});
}

}  // namespace

ENGINE_COMPONENT(ToggleGroup);
ENGINE_COMPONENT(Toggle);

std::vector<Ref<Toggle>> ToggleGroup::Toggles() const {
  const GameObject* top = &Object();
  while (top->Parent()) top = top->Parent();
  std::vector<Ref<Toggle>> toggles;
  for (Toggle* toggle : top->GetAllInChildren<Toggle>(Inactive::Include))
    if (toggle->group_ == this) toggles.emplace_back(toggle);
  return toggles;
}

Toggle* ToggleGroup::Active() const {
  for (const Ref<Toggle>& toggle : Toggles())
    if (toggle->IsOn()) return toggle.Get();
  return nullptr;
}

void Toggle::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  f("on", on_);
  f("check", check_);
  f("knob", knob_);
  f("group", group_);
  f("changed", changed_);
}

void Toggle::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  ShowValue();
}

void Toggle::OnCreate() {
  ShowValue();
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  // SetOn starts no slide while the toggle is inactive, so the knob is put in place here.
  if (knob_) PutKnob(*knob_, on_ ? 1.0f : 0.0f);
}

bool Toggle::IsAnotherOn() const {
  return std::ranges::any_of(group_->Toggles(),
                             [this](const Ref<Toggle>& other) { return other != this && other->on_; });
}

void Toggle::SetOn(bool on) {
  if (on == on_) return;
  if (!on && group_ && !IsAnotherOn()) return;
  // Must come before the others are switched off: their SetOn(false) is refused unless IsAnotherOn
  // finds this one on.
  on_ = on;
  ShowValue();
  if (knob_ && IsActiveAndEnabled()) {
    sliding_.Stop();
    sliding_ = StartRoutine(SlideKnob());
  }
  // Handlers of the other toggles, or of changed_, may destroy this one, hence the check before
  // each event.
  Ref<Toggle> still = this;
  if (on && group_) {
    for (const Ref<Toggle>& other : group_->Toggles())
      if (other && other != this) other->SetOn(false);
  }
  if (still) changed_();
  if (still) ValueChanged(on);
}

void Toggle::ShowValue() {
  if (check_) check_->SetFade(on_ ? 1.0f : 0.0f);
}

Routine Toggle::SlideKnob() {
  float from = knob_->GetAnchors().min.x, to = on_ ? 1.0f : 0.0f;
  for (float passed = Time::RealDelta(); passed < kSlideTime; passed += Time::RealDelta()) {
    // Slows towards the end: at half time left is 0.5, and a quarter of the way remains.
    float left = 1 - passed / kSlideTime;
    PutKnob(*knob_, Lerp(to, from, left * left));
    co_await NextFrame();
  }
  PutKnob(*knob_, to);
}

void Toggle::OnPointerClick(const PointerEvent& event) {
  if (event.button == MouseButton::Left && Reacts()) SetOn(!on_);
}

}  // namespace engine
