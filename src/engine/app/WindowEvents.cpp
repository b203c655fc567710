/*
 * Translates SDL events into calls on Input, World and AudioMixer, and carries the game's wishes
 * the other way, for links, clipboard and keyboard. PassOnWindowEvents empties SDL's queue and
 * hands each kind of event to a helper, which turns window positions into the game's own through
 * the Painter. Two variables outlast a call: isOutOfSight decides whether the loop polls or
 * blocks, and windowId lets the comeForward hook find the window.
 */
#include "engine/app/WindowEvents.h"

#include <SDL.h>

#include <memory>
#include <unordered_map>
#include <utility>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/render/Painter.h"
#include "engine/resources/Asset.h"
#include "engine/sound/AudioMixer.h"

namespace engine {
namespace {

// Letters and digits are mapped by their distance from the first, so Key must number them in a
// row: SDLK_c lies 2 past SDLK_a and gives Key::A + 2. Keypad zero is tested apart because SDL
// numbers it after keypad nine.
Key ToKey(SDL_Keycode code) {
  if (code >= SDLK_a && code <= SDLK_z) return static_cast<Key>(int(Key::A) + (code - SDLK_a));
  if (code >= SDLK_0 && code <= SDLK_9) return static_cast<Key>(int(Key::Digit0) + (code - SDLK_0));
  if (code == SDLK_KP_0) return Key::Digit0;
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return static_cast<Key>(int(Key::Digit1) + (code - SDLK_KP_1));
  // Several codes may share one key: the back button of an Android device acts as Escape.
  static const std::unordered_map<SDL_Keycode, Key> keys = {{SDLK_ESCAPE, Key::Escape},
                                                            {SDLK_AC_BACK, Key::Escape},
                                                            {SDLK_RETURN, Key::Return},
                                                            {SDLK_KP_ENTER, Key::Return},
                                                            {SDLK_TAB, Key::Tab},
                                                            {SDLK_SPACE, Key::Space},
                                                            {SDLK_BACKSPACE, Key::Backspace},
                                                            {SDLK_DELETE, Key::Delete},
                                                            {SDLK_LEFT, Key::Left},
                                                            {SDLK_RIGHT, Key::Right},
                                                            {SDLK_UP, Key::Up},
                                                            {SDLK_DOWN, Key::Down},
                                                            {SDLK_HOME, Key::Home},
                                                            {SDLK_END, Key::End},
                                                            {SDLK_PAGEUP, Key::PageUp},
                                                            {SDLK_PAGEDOWN, Key::PageDown},
                                                            {SDLK_LSHIFT, Key::LeftShift},
                                                            {SDLK_RSHIFT, Key::RightShift},
                                                            {SDLK_LCTRL, Key::LeftControl},
                                                            {SDLK_RCTRL, Key::RightControl},
                                                            {SDLK_LALT, Key::LeftAlt},
                                                            {SDLK_RALT, Key::RightAlt},
                                                            {SDLK_LGUI, Key::LeftCommand},
                                                            {SDLK_RGUI, Key::RightCommand},
                                                            {SDLK_KP_MULTIPLY, Key::KeypadMultiply}};
  auto found = keys.find(code);
  return found == keys.end() ? Key::None : found->second;
}

// Side buttons count as left too, as does whatever else isn't right or middle.
MouseButton ToButton(Uint8 button) {
  return button == SDL_BUTTON_RIGHT    ? MouseButton::Right
         : button == SDL_BUTTON_MIDDLE ? MouseButton::Middle
                                       : MouseButton::Left;
}

// By SDL's count, from its first event on.
Uint32 windowId = 0;

// Out of sight nothing moves or sounds, and the processor rests.
bool isOutOfSight = false;

// The exchange stores the new state and answers the old one, so a repeated report changes nothing.
// When a minimize and a move to the background both arrive, world and sound are paused once.
void SetOutOfSight(bool isOut) {
  if (std::exchange(isOutOfSight, isOut) == isOut) return;
  World::Instance().Pause(isOut);
  AudioMixer::Instance().Pause(isOut);
}

void PassOnWindowChange(Uint8 change) {
  switch (change) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return World::Instance().Focus(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // Releases made while another window has the focus aren't reported here, so a key held now
      // could otherwise seem held for good.
      Input::LetGo();
      return World::Instance().Focus(false);
    case SDL_WINDOWEVENT_MINIMIZED:
      return SetOutOfSight(true);
    // A window can come back maximized as well as restored, so either one ends the rest.
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
      return SetOutOfSight(false);
  }
}

// SDL gives a finger's place as a share of the window, from 0 to 1, and the Painter takes window
// units: x 0.5 in a window 540 wide becomes 270.
void PassOnFinger(const SDL_TouchFingerEvent& finger, const Painter& painter) {
  int width = 0, height = 0;
  SDL_GetWindowSize(SDL_GetWindowFromID(finger.windowID), &width, &height);
  Vec2 place = painter.FromWindow({finger.x * float(width), finger.y * float(height)});
  switch (finger.type) {
    case SDL_FINGERDOWN:
      return Input::TouchDown(finger.fingerId, place);
    case SDL_FINGERMOTION:
      return Input::TouchMove(finger.fingerId, place);
    case SDL_FINGERUP:
      return Input::TouchUp(finger.fingerId, place);
  }
}

// At rest a device feels what carries it: a push away from the ground.
void PassOnTilt(const float (&push)[6]) {
  // SDL reports metres per second squared, so the division gives multiples of gravity. A device
  // lying on its back is pushed by about 9.8 along z and yields about {0, 1}; one standing upright
  // yields about {0, 0}, as y is left out.
  Input::SetTilt(Vec2{-push[0], push[2]} / SDL_STANDARD_GRAVITY);
}

void PassOnMouse(const SDL_Event& event, const Painter& painter) {
  // Fingers report themselves.
  if (event.type == SDL_MOUSEWHEEL) {
    // The precise values keep the fractions that touchpads scroll by.
    return Input::MouseWheel({event.wheel.preciseX, event.wheel.preciseY});
  }
  // SDL also makes mouse events out of touches and marks them with this id; without the test a
  // touch would reach the input twice. Motion and button events hold the field at the same place,
  // so reading it through motion serves both.
  if (event.motion.which == SDL_TOUCH_MOUSEID) return;
  if (event.type == SDL_MOUSEMOTION) {
    return Input::MouseMove(painter.FromWindow({float(event.motion.x), float(event.motion.y)}));
  }
  // The pointer goes to the event's own place first, so that the button doesn't act where the last
  // motion ended.
  Input::MouseMove(painter.FromWindow({float(event.button.x), float(event.button.y)}));
  if (event.type == SDL_MOUSEBUTTONDOWN) {
    Input::MouseDown(ToButton(event.button.button));
  } else {
    Input::MouseUp(ToButton(event.button.button));
  }
}

// Shown on the screen, it leaves the place in view that is written to.
void OpenKeyboard(const Painter& painter) {
  const Rect& place = Input::WrittenPlace();
  // SDL wants the top left corner and a size that grows downward, while the upper edge of the
  // place is its greatest y. If a picture 960 high is shown one to one, a place from y 100 to 140
  // becomes y 820 with height 40.
  Vec2 from = painter.ToWindow({place.x, place.Max().y}), to = painter.ToWindow({place.Max().x, place.y});
  SDL_Rect rect{int(from.x), int(from.y), int(to.x - from.x), int(to.y - from.y)};
  // Set before the input starts, so that the keyboard knows the place when it appears.
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
}

}  // namespace

// Needs no parent window, so it can also report what went wrong before there was one. Blocks until
// the player closes the box.
void Application::ShowError(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void ConnectDevice() {
  Device& device = Device::Instance();
  device.openUrl = [](const std::string& url) {
    // SDL answers 0 for success. A failure is only logged, and the game goes on.
    if (SDL_OpenURL(url.c_str()) != 0) Log::Error("Can't open " + url + ": " + SDL_GetError());
  };
  device.comeForward = [] {
    // The window is looked up at each call, not when the hook is set. Before the first window
    // event the id is 0, which belongs to no window, and nothing happens.
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_RaiseWindow(window);
  };
  device.copy = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
  device.paste = [] {
    // The caller owns the text that SDL returns and must give it back with SDL_free, which the
    // pointer does once the string has its copy.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return std::string(text ? text.get() : "");
  };
  float dots = 0;
  // Asks for the diagonal density of the first display. When SDL doesn't know it, dotsPerInch
  // keeps the value it had.
  if (SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0) device.dotsPerInch = dots;
}

void OpenTiltSensor() {
  if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0) return;
  // SDL sends updates for opened sensors only, and they stay open. Just accelerometers may be
  // opened here, since PassOnWindowEvents takes each sensor update for a push in PassOnTilt.
  for (int i = 0; i < SDL_NumSensors(); ++i)
    if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) SDL_SensorOpen(i);
}

bool PassOnWindowEvents(const Painter& painter) {
  // Compares what the game wants with what SDL is doing, so SDL is called only on a change. This
  // happens once, before the events: a field entered through one of them gets its keyboard at the
  // next call.
  if (Input::IsKeyboardTaken() != (SDL_IsTextInputActive() == SDL_TRUE))
    Input::IsKeyboardTaken() ? OpenKeyboard(painter) : SDL_StopTextInput();
  SDL_Event event;
  // The condition is chosen anew each turn. In sight, polling ends the loop when the queue is
  // empty; out of sight, waiting holds the whole game here until an event brings it back, and then
  // the rest is polled.
  while (isOutOfSight ? SDL_WaitEvent(&event) : SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        return false;
      case SDL_WINDOWEVENT:
        windowId = event.window.windowID;
        PassOnWindowChange(event.window.event);
        break;
      case SDL_APP_DIDENTERBACKGROUND:
        SetOutOfSight(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        SetOutOfSight(false);
        break;
      case SDL_APP_LOWMEMORY:
        UnloadUnusedAssets();
        // Whoever wants to know has a method of this name.
        World::Instance().ForEachRoot(
            [](const GameObject& root) { CallMethod(root, "ReceivedMemoryWarning"); });
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP:
        PassOnFinger(event.tfinger, painter);
        break;
      case SDL_MOUSEMOTION:
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
      case SDL_MOUSEWHEEL:
        PassOnMouse(event, painter);
        break;
      case SDL_SENSORUPDATE:
        PassOnTilt(event.sensor.data);
        break;
      case SDL_KEYDOWN:
        // The code follows the keyboard layout, not the key's position. Repeats of a held key are
        // passed on as further presses.
        Input::KeyDown(ToKey(event.key.keysym.sym));
        break;
      case SDL_KEYUP:
        Input::KeyUp(ToKey(event.key.keysym.sym));
        break;
      case SDL_TEXTINPUT:
        // UTF-8, perhaps several characters at once. It comes beside the key events, which alone
        // report keys such as Backspace.
        Input::Type(event.text.text);
        break;
    }
  }
  return true;
}

}  // namespace engine
