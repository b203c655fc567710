#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "support/WorldTest.h"

// A test that touches what stands on canvases, as a player does.
class ScreenTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    engine::Input::Reset();
    engine::Pointers::Reset();
    engine::Screen::Resize({1080, 1920});
  }

  // The scene's canvas with these children.
  static engine::GameObject& Show(const std::string& children) {
    return engine::Instantiate(TemplateOf(R"({"name":"Screen","Canvas":{},"children":[)" + children + "]}"));
  }

  static engine::GameObject& At(std::string_view name) {
    engine::GameObject* found = engine::FindObject(name);
    if (!found) throw std::runtime_error("there is no active object " + std::string(name));
    return *found;
  }
  template <class T>
  static T& The(std::string_view name) {
    return *At(name).Get<T>();
  }

  // The middle of an object, in pixels of the screen.
  static engine::Vec2 PlaceOf(std::string_view name) {
    auto& rect = engine::RectTransform::Of(At(name));
    engine::Vec2 middle = rect.LocalRect().Center();
    return rect.GetCanvas()->WorldToScreen(rect.GetTransform().ToWorld(middle));
  }

  static void Press(engine::Vec2 at, int finger = 1) {
    engine::Input::TouchDown(finger, at);
    Frames(1);
  }
  static void Release(engine::Vec2 at, int finger = 1) {
    engine::Input::TouchUp(finger, at);
    Frames(1);
  }
  static void Tap(engine::Vec2 at) {
    Press(at);
    Release(at);
  }
  static void Tap(std::string_view name) { Tap(PlaceOf(name)); }
  // Moves a finger in so many frames, and leaves it there.
  static void Swipe(engine::Vec2 from, engine::Vec2 to, int frames = 4, int finger = 1) {
    Press(from, finger);
    for (int i = 1; i <= frames; ++i) {
      engine::Input::TouchMove(finger, engine::Lerp(from, to, float(i) / float(frames)));
      Frames(1);
    }
  }
};
