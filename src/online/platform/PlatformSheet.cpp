/*
 * Lays a sheet over the game, takes all input for it and hands back one text as the answer. Show
 * makes the sheet from a template, and a tap on a SheetAnswer inside it, or Escape where allowed,
 * leads to Close, which gives the answer and destroys the object.
 */
#include "online/platform/PlatformSheet.h"

#include "engine/animation/Easing.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "engine/device/Input.h"
#include "engine/objects/References.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace online {

using engine::Input;

ENGINE_COMPONENT(PlatformSheet);
ENGINE_COMPONENT(SheetAnswer);

PlatformSheet* PlatformSheet::Show(const std::string& templatePath) {
  const auto content = engine::Load<engine::Template>(templatePath);
  // Checked on the template, so a failure leaves no object behind. Callers have to expect the
  // null.
  if (!content || !content->Root().Get<PlatformSheet>()) {
    engine::Log::Error("There is no sheet " + templatePath);
    return nullptr;
  }
  engine::GameObject& object = engine::Instantiate(content);
  object.SetName(content->Root().Name());
  engine::KeepAcrossScenes(object);
  return object.Get<PlatformSheet>();
}

void PlatformSheet::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("panel", panel_);
  f("closesOnBack", closesOnBack);
}

void PlatformSheet::SetText(std::string_view path, std::string_view text) {
  engine::GameObject* object = Object().Find(path);
  engine::Text* label = object ? object->Get<engine::Text>() : nullptr;
  if (!label) return engine::Log::Error(Object().Name() + " has no text " + std::string(path));
  label->SetText(text);
}

void PlatformSheet::Close(std::string answer) {
  answer_.Set(std::move(answer));
  engine::Destroy(&Object());
}

void PlatformSheet::OnCreate() {
  Input::TakeAll(*this);
  if (panel_) StartRoutine(SlideIn());
}

void PlatformSheet::OnUpdate() {
  // A sheet that does not hold the input itself ignores Escape.
  if (!closesOnBack || !Input::IsAllTakenBy(*this)) return;
  const Input::Unfiltered all;
  if (Input::WasReleased(engine::Key::Escape)) Close();
}

// In real time: the game below may be standing still.
engine::Routine PlatformSheet::SlideIn() {
  constexpr float kSeconds = 0.25f;
  for (float done = 0; done < 1; done += engine::Time::RealDelta() / kSeconds) {
    // A panel 400 high starts at -400 and is at -50 after half the time, as the easing has then
    // reached 0.875.
    panel_->SetDrawOffset({0, (engine::Eased(engine::Ease::OutCubic, done) - 1) * panel_->Height()});
    co_await engine::NextFrame();
  }
  // The loop ends without drawing the last position, so it is set here.
  panel_->SetDrawOffset({});
}

void SheetAnswer::OnCreate() {
  // A tap that comes sooner was meant for what lay there before.
  constexpr double kReaction = 0.5;
  Object().GetOrAdd<engine::Button>().Clicked.Add(this, [this, opened = engine::Time::Real()] {
    // A tap 0.4 seconds after creation is dropped, one after 0.6 counts.
    if (engine::Time::Real() < opened + kReaction) return;
    // The object's name is the answer, so renaming it in the template breaks callers that compare
    // it with "Allow" or "Cancel".
    if (auto* sheet = Object().GetInParents<PlatformSheet>()) sheet->Close(Object().Name());
  });
}

}  // namespace online
