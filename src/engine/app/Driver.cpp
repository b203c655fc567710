/*
 * Plays a game from code: opens scenes, runs frames, finds objects by name, touches them as a
 * finger would and takes pictures off screen. Touches and keys go through Input, with frames run
 * after them for the game to respond. What can't be done ends in Fail, which throws with the
 * scene's name and the last lines of the log. The world, the input and the shared random numbers
 * are global, so the constructor resets them and one driver at a time can use them.
 */
#include "engine/app/Driver.h"

#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Text.h"
#include "engine/data/Random.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

constexpr std::int64_t kFinger = 1;

GameObject* Topmost(GameObject* object) {
  while (object && object->Parent()) object = object->Parent();
  return object;
}

}  // namespace

Driver::Driver(Vec2 screen) : screen_(screen) {
  before_ = Log::SetSink(nullptr);
  Log::SetSink([this](LogLevel level, std::string_view text) {
    constexpr std::size_t kLines = 40;
    log_.emplace_back(text);
    if (log_.size() > kLines) log_.pop_front();
    // Every level is kept for Fail, but the earlier sink isn't given Info.
    if (before_ && level != LogLevel::Info) before_(level, text);
  });
  World::Restart();
  Input::Reset();
  Pointers::Reset();
  Random::Shared().Seed(1);
  Screen::Resize(screen);
}

Driver::~Driver() {
  // Before the sink goes back, so that what the world logs while it ends still comes here.
  World::Restart();
  Log::SetSink(before_);
}

void Driver::Open(const std::string& scene) {
  auto load = World::Instance().LoadScene(scene);
  Frames(2);
  if (!load->done || load->failed) Fail("The scene " + scene + " doesn't open");
}

void Driver::StepWorld() {
  World::Instance().Frame(kFrame);
}

void Driver::Frames(int count) {
  for (int i = 0; i < count; ++i) frame();
}

// The condition is tested before the clock, so one that already holds costs no frame, and one that
// comes true in the last frame still counts.
void Driver::WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds) {
  // By the clock on the wall: the game may have stopped its own.
  for (double end = Time::Real() + seconds; !condition(); Frames())
    if (Time::Real() >= end)
      Fail("Waited " + std::to_string(seconds) + " seconds in vain until " + std::string(what));
}

GameObject& Driver::Find(std::string_view name) {
  GameObject* object = FindObject(name);
  if (!object || !object->IsActive()) Fail("There is no " + std::string(name));
  return *object;
}

bool Driver::IsShown(std::string_view name) {
  GameObject* object = FindObject(name);
  return object && object->IsActive();
}

std::string Driver::TextOf(std::string_view name) {
  Text* text = Find(name).GetInChildren<Text>();
  if (!text) Fail(std::string(name) + " has no text");
  return text->GetText();
}

void Driver::ScrollTo(std::string_view name) {
  GameObject& object = Find(name);
  Vec2 middle = RectTransform::Of(object).LocalRect().Center();
  for (GameObject* above = object.Parent(); above; above = above->Parent()) {
    auto* view = above->Get<ScrollView>();
    if (!view) continue;
    // Anew for each scroll view above, since scrolling an inner one moves the object within the
    // outer ones.
    Canvas::UpdateLayouts();
    Vec2 place = view->Viewport().GetTransform().ToLocal(object.transform.ToWorld(middle));
    Vec2 away = place - view->Viewport().LocalRect().Center(), range = view->Range();
    // Brings the object's middle to that of the viewport, with y turned round: a scrolled y of 100
    // and an away.y of -50 want 150, which a range of 120 cuts to 120.
    Vec2 wanted = view->Scrolled() + Vec2{away.x, -away.y};
    view->SetScrolled({std::clamp(wanted.x, 0.0f, range.x), std::clamp(wanted.y, 0.0f, range.y)});
  }
  Frames();
}

void Driver::Tap(std::string_view name) {
  GameObject& object = Find(name);
  auto* rect = object.Get<RectTransform>();
  Canvas* canvas = rect ? rect->GetCanvas() : nullptr;
  if (!canvas) Fail(std::string(name) + " is on no canvas");
  Canvas::UpdateLayouts();
  Vec2 place = canvas->WorldToScreen(object.transform.ToWorld(rect->LocalRect().Center()));
  if (!Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(place))
    Fail(std::string(name) + " lies outside of the screen");
  GameObject* hit = Canvas::Hit(place);
  if (!hit) Fail(std::string(name) + " lets touches through, or has been scrolled away");
  // A hit on something below the object counts too, such as a label on a button.
  if (hit != &object && !hit->IsBelow(object))
    Fail(std::string(name) + " lies under " + hit->Name() + " of " + Topmost(hit)->Name());
  TapAt(place);
}

void Driver::TapAt(Vec2 pixels) {
  Press(pixels);
  // Frames in between let the game see the finger down before it is lifted.
  Frames(2);
  Release();
  Frames(2);
}

void Driver::Press(Vec2 pixels) {
  finger_ = pixels;
  Input::TouchDown(kFinger, pixels);
}

void Driver::Move(Vec2 pixels) {
  finger_ = pixels;
  Input::TouchMove(kFinger, pixels);
}

void Driver::Release() {
  // Lifts at the last place given to Press or Move.
  Input::TouchUp(kFinger, finger_);
}

void Driver::Back() {
  Input::KeyDown(Key::Escape);
  Frames();
  Input::KeyUp(Key::Escape);
  Frames();
}

Image Driver::Picture() {
  if (!painter_ || painter_->Size() != screen_)
    painter_ = Painter::OffScreen(static_cast<int>(screen_.x), static_cast<int>(screen_.y));
  painter_->BeginFrame();
  Canvas::UpdateLayouts();
  Application::Draw(*painter_);
  Image picture = painter_->Read();
  painter_->EndFrame();
  return picture;
}

// Always throws, which is why callers use their pointers afterwards without another test.
void Driver::Fail(const std::string& what) const {
  std::string text = what + " (scene " + World::Instance().ActiveSceneName() + ")";
  for (const std::string& line : log_) text += "\n  " + line;
  throw DriverError(text);
}

}  // namespace engine
