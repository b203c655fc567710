#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
  int id;  // 0 for the first finger, then the lowest number that is free.
  Vec2 position;
  Vec2 delta;
  TouchPhase phase;
  bool byMouse = false;

  bool IsDown() const { return phase != TouchPhase::Ended && phase != TouchPhase::Cancelled; }
};

enum class MouseButton { Left, Right, Middle };
inline constexpr int kMouseButtons = 3;

// The device's back key is Escape.
// clang-format off
enum class Key : unsigned char {
  None, Escape, Return, Tab, Space, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown,
  LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, LeftCommand, RightCommand, KeypadMultiply,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Count
};
// clang-format on

// One stroke on the keyboard as a text field takes it: a text, or a key (again and again while it is held).
struct Typed {
  Key key = Key::None;
  std::string text;
  bool shift = false;
  bool control = false;  // Or command.
};

// Touches, mouse and keyboard, standing still during a frame. Places are pixels of the screen from its lower
// left corner. Nothing is lost between two frames: a tap faster than a frame is down in one and up in the
// next.
class Input {
 public:
  // In the order of their ids, with those that ended in this frame. A mouse whose left button is held counts
  // as the first touch.
  static const std::vector<Touch>& Touches();

  // Without a mouse these follow the first touch.
  static bool HasMouse();
  static Vec2 MousePosition();
  static bool WasPressed(MouseButton button = MouseButton::Left);
  static bool IsHeld(MouseButton button = MouseButton::Left);
  static bool WasReleased(MouseButton button = MouseButton::Left);
  // Notches turned in this frame, up and to the right being positive.
  static Vec2 Wheel();

  // All false for what is typed into a text field.
  static bool WasPressed(Key key);
  static bool IsHeld(Key key);
  static bool WasReleased(Key key);

  // How far the device is tilted to the right and away from the player, from -1 to 1; nothing where it can't
  // tell.
  static Vec2 Tilt();

  // Whether any key, button or finger went down in this frame.
  static bool AnythingPressed();

  // Off, only the first finger counts.
  static void SetMultiTouch(bool on);

  // --- for what lies above the whole game ---

  // In every frame that begins while the owner lives, the game finds nothing touched, pressed or typed.
  // Canvases still get their pointers, so the owner has to cover them. What is held is let go at both ends.
  static void TakeAll(Trackable& owner);
  static bool IsAllTaken();
  // Whether it is the last of the living owners.
  static bool IsAllTakenBy(const Trackable& owner);
  // While one exists, what was taken can be read.
  struct Unfiltered {
    Unfiltered();
    ~Unfiltered();
    Unfiltered(const Unfiltered&) = delete;
  };

  // --- for text fields ---

  // The keyboard is the owner's alone until it is released or the owner is gone. One that is shown on the
  // screen leaves the place that is written to in view.
  static void TakeKeyboard(Trackable& owner, const Rect& place = {});
  static void ReleaseKeyboard(const Trackable& owner);
  // While true, the application shows the device's keyboard and passes on texts.
  static bool IsKeyboardTaken();
  static const Rect& WrittenPlace();
  static const std::vector<Typed>& TypedKeys();

  // --- what the window, or a test, tells; it counts from the next frame ---

  static void TouchDown(std::int64_t finger, Vec2 position);
  static void TouchMove(std::int64_t finger, Vec2 position);
  static void TouchUp(std::int64_t finger, Vec2 position);
  static void TouchCancel(std::int64_t finger);
  static void MouseMove(Vec2 position);
  static void MouseDown(MouseButton button = MouseButton::Left);
  static void MouseUp(MouseButton button = MouseButton::Left);
  static void MouseWheel(Vec2 notches);
  // Down again without an up is a repetition.
  static void KeyDown(Key key);
  static void KeyUp(Key key);
  static void Type(std::string text);
  static void SetTilt(Vec2 tilt);
  // The application went to the background: touches are cancelled, buttons and keys let go.
  static void LetGo();
  // As if the program had just started.
  static void Reset();
};

}  // namespace engine
