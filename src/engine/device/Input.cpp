/*
 * Turns what the window tells into a picture of touches, buttons and keys that stands still for a
 * frame. Each call such as TouchDown or KeyDown goes through Tell into one queue, and BeginFrame
 * hands the queue to Apply in order until something can't share the frame with what came before;
 * that and all behind it wait for the next frame. The questions then read the one shared state,
 * for the most part through Seen, which shows an empty state while an owner has taken everything.
 * There is no lock around the state or the queue, so telling, asking and the frame step belong on
 * one thread.
 */
#include "engine/device/Input.h"

#include <algorithm>
#include <deque>

#include "engine/objects/World.h"

namespace engine {
namespace {

// A button, key or finger: what it does can change once a frame.
struct Switch {
  bool held = false;
  // Holds for one frame: BeginFrame clears it before it applies anything new.
  bool changed = false;
  bool captured = false;  // Went down in a text field, and is that one's business until it is up again.

  bool WasPressed() const { return held && changed; }
  bool WasReleased() const { return !held && changed; }
};

struct Happening {
  enum class Kind {
    Touch,
    Move,
    Lift,
    Cancel,
    Point,
    Press,
    Release,
    Wheel,
    KeyDown,
    KeyUp,
    Type,
    LetGo
  } kind;
  // The window's number for a finger, or the index of a button or key, depending on the kind.
  std::int64_t number = 0;
  // A place on the screen, except for Wheel, where it holds the notches turned.
  Vec2 place;
  std::string text;
};

struct Finger {
  // The window's own number, by which later happenings find the finger. The game sees touch.id
  // instead.
  std::int64_t number;
  Touch touch;
};

struct State {
  std::deque<Happening> waiting;
  // Sorted by touch.id; AddFinger relies on it to find a free id.
  std::vector<Finger> fingers;
  // Rebuilt by ListTouches in each frame, from the fingers or else from the mouse.
  std::vector<Touch> touches;
  bool hasMouse = false;
  bool mouseMoved = false;
  Vec2 mouse;
  Switch buttons[kMouseButtons];
  Switch keys[int(Key::Count)];
  Vec2 wheel;
  Vec2 tilt;
  std::vector<Typed> typed;
  Ref<Trackable> keyboardOwner;
  Rect writtenPlace;
  bool multiTouch = true;
  // In the order they asked; the last one counts as the owner on top.
  std::vector<Ref<Trackable>> takers;
  bool isTaken = false;  // As the frame began.
};

State state;
// Kept outside State so that Reset leaves it alone and a living Unfiltered still brings it back to
// 0 at its end.
int unfiltered = 0;

// What the one who asks may know.
const State& Seen() {
  static const State untouched;
  return state.isTaken && unfiltered == 0 ? untouched : state;
}

// Passes over a finger that has ended or was cancelled, since it stays in the list until the next
// frame.
Finger* FindFinger(std::int64_t number) {
  auto found = std::ranges::find_if(
      state.fingers, [&](const Finger& finger) { return finger.number == number && finger.touch.IsDown(); });
  return found == state.fingers.end() ? nullptr : &*found;
}

// False when the finger did something else in this frame that must be seen first.
bool AddFinger(std::int64_t number, Vec2 place) {
  // One that just left keeps its id until the next frame.
  if (std::ranges::any_of(state.fingers, [](const Finger& finger) { return !finger.touch.IsDown(); }))
    return false;
  // True without adding anything drops the happening: a finger that is already down, or a second
  // one while multi-touch is off. Later moves of a dropped finger find nothing in ChangeFinger and
  // are dropped too.
  if (FindFinger(number) || (!state.multiTouch && !state.fingers.empty())) return true;
  // Walks along while the ids have no gap. With 0, 1 and 3 down it stops at 3 with id 2 and
  // inserts there, which keeps the list sorted.
  int id = 0;
  auto next = state.fingers.begin();
  for (; next != state.fingers.end() && next->touch.id == id; ++next) ++id;
  state.fingers.insert(next, {number, {id, place, {}, TouchPhase::Began}});
  return true;
}

bool ChangeFinger(const Happening& happening) {
  Finger* finger = FindFinger(happening.number);
  // A finger that isn't known is passed over; returning false here would hold up the queue for
  // good.
  if (!finger) return true;
  Touch& touch = finger->touch;
  // The first frame of a touch shows it as Began where it went down, so even a cancel waits for
  // the next one.
  if (touch.phase == TouchPhase::Began) return false;
  if (happening.kind == Happening::Kind::Cancel) {
    touch.phase = TouchPhase::Cancelled;
    return true;
  }
  // Several moves in one frame add up: from x 10 to 12 and then to 15 gives a delta of 5.
  touch.delta += happening.place - touch.position;
  touch.position = happening.place;
  if (touch.delta != Vec2{}) touch.phase = TouchPhase::Moved;
  if (happening.kind == Happening::Kind::Move) return true;
  // Where it went is seen before it leaves.
  if (touch.delta != Vec2{}) return false;
  // A lift at a new place gets here at its second try: the first moved the finger and returned
  // false, and BeginFrame has since cleared the delta.
  touch.phase = TouchPhase::Ended;
  return true;
}

// False when the switch has already changed in this frame, so a quick press and release fall into
// two frames. Being told the state it already has is no change and never waits.
bool Turn(Switch& change, bool held) {
  if (change.held == held) return true;
  if (change.changed) return false;
  change.held = held;
  change.changed = true;
  // Settled when it goes down, so that a key pressed in a text field still belongs to the field if
  // the field closes before the key is up.
  if (held) change.captured = bool(state.keyboardOwner);
  return true;
}

bool IsDown(std::initializer_list<Key> keys) {
  return std::ranges::any_of(keys, [](Key key) { return state.keys[int(key)].held; });
}

bool IsModifier(std::int64_t key) {
  // Relies on the modifiers standing side by side in Key, from LeftShift to RightCommand.
  return key >= int(Key::LeftShift) && key <= int(Key::RightCommand);
}

// Whether a key or a button went down in this frame.
bool HasPress(const State& of) {
  return std::ranges::any_of(of.buttons, &Switch::WasPressed) ||
         std::ranges::any_of(of.keys, &Switch::WasPressed);
}

// Neither a tap nor a click comes of it.
void LetAllGo() {
  // Cancelled fingers stay listed for this frame, and BeginFrame removes them in the next. Buttons
  // and keys are cleared along with `changed`, so WasReleased stays false for them.
  for (Finger& finger : state.fingers) finger.touch.phase = TouchPhase::Cancelled;
  for (Switch& button : state.buttons) button = {};
  for (Switch& key : state.keys) key = {};
}

// False when it has to wait for the next frame.
bool Apply(const Happening& happening) {
  using Kind = Happening::Kind;
  switch (happening.kind) {
    case Kind::Touch:
      return AddFinger(happening.number, happening.place);
    case Kind::Move:
    case Kind::Lift:
    case Kind::Cancel:
      return ChangeFinger(happening);
    case Kind::Point:
      // A press counts where it was made, and so does a release.
      if (std::ranges::any_of(state.buttons, &Switch::changed)) return false;
      state.hasMouse = true;
      state.mouseMoved |= happening.place != state.mouse;
      state.mouse = happening.place;
      return true;
    case Kind::Press:
      state.hasMouse = true;
      return Turn(state.buttons[happening.number], true);
    case Kind::Release:
      // Where it dragged something is seen before that is let go.
      if (state.mouseMoved && state.buttons[happening.number].held) return false;
      return Turn(state.buttons[happening.number], false);
    case Kind::Wheel:
      state.wheel += happening.place;
      return true;
    case Kind::KeyDown:
      // What is pressed counts with the modifiers that were held then.
      if (IsModifier(happening.number) && HasPress(state)) return false;
      if (!Turn(state.keys[happening.number], true)) return false;
      // A repetition gets here too, because Turn returns true for a key that is already held. A
      // text field thus gets one entry for each repetition, while WasPressed answers once.
      state.typed.push_back(
          {static_cast<Key>(happening.number),
           {},
           IsDown({Key::LeftShift, Key::RightShift}),
           IsDown({Key::LeftControl, Key::RightControl, Key::LeftCommand, Key::RightCommand})});
      return true;
    case Kind::KeyUp:
      // With Control down, C down and Control up told between two frames, the first two share a
      // frame and the release waits, so whoever sees C pressed also finds Control held.
      if (HasPress(state)) return false;
      return Turn(state.keys[happening.number], false);
    case Kind::Type:
      state.typed.push_back({Key::None, happening.text, false, false});
      return true;
    case Kind::LetGo:
      LetAllGo();
      return true;
  }
  return true;
}

// The mouse counts as a finger where there are none.
void ListTouches(Vec2 mouseBefore) {
  state.touches.clear();
  for (const Finger& finger : state.fingers) state.touches.push_back(finger.touch);
  // Without a mouse, its position follows the first finger and stays at the last place once all
  // are gone.
  if (!state.touches.empty() && !state.hasMouse) state.mouse = state.touches.front().position;
  const Switch& left = state.buttons[0];
  if (!state.touches.empty() || (!left.held && !left.changed)) return;
  // The way the mouse came before the press is no part of the drag, so the first delta is zero.
  Vec2 delta = left.WasPressed() ? Vec2{} : state.mouse - mouseBefore;
  TouchPhase phase = left.WasPressed()    ? TouchPhase::Began
                     : left.WasReleased() ? TouchPhase::Ended
                     : delta != Vec2{}    ? TouchPhase::Moved
                                          : TouchPhase::Stationary;
  state.touches.push_back({0, state.mouse, delta, phase, true});
}

void BeginFrame() {
  // Has to come before the loop below, which makes every finger Stationary; one that had ended
  // would otherwise count as down again.
  std::erase_if(state.fingers, [](const Finger& finger) { return !finger.touch.IsDown(); });
  for (Finger& finger : state.fingers) {
    finger.touch.phase = TouchPhase::Stationary;
    finger.touch.delta = {};
  }
  for (Switch& button : state.buttons) button.changed = false;
  for (Switch& key : state.keys) key.changed = false;
  state.wheel = {};
  state.mouseMoved = false;
  state.typed.clear();

  std::erase_if(state.takers, [](const Ref<Trackable>& taker) { return !taker; });
  // Fixed here for the whole frame, so that an owner who comes or goes in the middle of it doesn't
  // change what the game sees.
  const bool wasTaken = std::exchange(state.isTaken, !state.takers.empty());
  if (wasTaken != state.isTaken) LetAllGo();

  // ListTouches measures the mouse's delta from here, over all the moves applied in this frame.
  Vec2 mouseBefore = state.mouse;
  while (!state.waiting.empty() && Apply(state.waiting.front())) state.waiting.pop_front();
  ListTouches(mouseBefore);
}

// Setting this constant registers the step while the program starts, before any frame runs.
const bool registered = AddFrameStep(FramePhase::Input, -100, BeginFrame);

void Tell(Happening happening) {
  state.waiting.push_back(std::move(happening));
}

// The touch that answers for the left button where there is no mouse. Null sends the caller to the
// real buttons.
const Touch* FirstTouch() {
  return state.hasMouse || Seen().touches.empty() ? nullptr : &Seen().touches.front();
}

const Switch* KeyOf(Key key) {
  const Switch& found = Seen().keys[int(key)];
  // While everything is taken, Seen has already decided between the real keys and none, so a text
  // field's claim isn't looked at. This lets an Unfiltered reader see keys that a field holds.
  if (state.isTaken) return &found;
  return state.keyboardOwner || found.captured ? nullptr : &found;
}

}  // namespace

const std::vector<Touch>& Input::Touches() {
  return Seen().touches;
}

bool Input::HasMouse() {
  return state.hasMouse;
}
// Not filtered by Seen: the position, like HasMouse and Tilt, can be read while everything is
// taken.
Vec2 Input::MousePosition() {
  return state.mouse;
}
bool Input::WasPressed(MouseButton button) {
  if (const Touch* touch = FirstTouch())
    return button == MouseButton::Left && touch->phase == TouchPhase::Began;
  return Seen().buttons[int(button)].WasPressed();
}
bool Input::IsHeld(MouseButton button) {
  if (const Touch* touch = FirstTouch()) return button == MouseButton::Left && touch->IsDown();
  return Seen().buttons[int(button)].held;
}
bool Input::WasReleased(MouseButton button) {
  if (const Touch* touch = FirstTouch())
    return button == MouseButton::Left && touch->phase == TouchPhase::Ended;
  return Seen().buttons[int(button)].WasReleased();
}
Vec2 Input::Wheel() {
  return Seen().wheel;
}

Vec2 Input::Tilt() {
  return state.tilt;
}

bool Input::WasPressed(Key key) {
  const Switch* found = KeyOf(key);
  return found && found->WasPressed();
}
bool Input::IsHeld(Key key) {
  const Switch* found = KeyOf(key);
  return found && found->held;
}
bool Input::WasReleased(Key key) {
  const Switch* found = KeyOf(key);
  return found && found->WasReleased();
}

bool Input::AnythingPressed() {
  return std::ranges::any_of(Seen().touches, [](const Touch& t) { return t.phase == TouchPhase::Began; }) ||
         HasPress(Seen());
}

void Input::SetMultiTouch(bool on) {
  // AddFinger alone looks at this, so fingers that are already down stay.
  state.multiTouch = on;
}

void Input::TakeAll(Trackable& owner) {
  state.takers.emplace_back(&owner);
}
bool Input::IsAllTaken() {
  // Looks at the list itself and not at isTaken, so it is true right after TakeAll, before the
  // next frame begins.
  return std::ranges::any_of(state.takers, [](const Ref<Trackable>& taker) { return bool(taker); });
}
bool Input::IsAllTakenBy(const Trackable& owner) {
  // isTaken goes first: while it is true the list has an entry, as back() needs.
  return state.isTaken && state.takers.back() == &owner;
}
Input::Unfiltered::Unfiltered() {
  ++unfiltered;
}
Input::Unfiltered::~Unfiltered() {
  --unfiltered;
}

void Input::TakeKeyboard(Trackable& owner, const Rect& place) {
  state.keyboardOwner = &owner;
  state.writtenPlace = place;
}
void Input::ReleaseKeyboard(const Trackable& owner) {
  // Another owner may have taken the keyboard since, and keeps it.
  if (state.keyboardOwner != &owner) return;
  state.keyboardOwner = nullptr;
  // Keys that are down or changed in this frame stay hidden from the game until they are pressed
  // anew. The Return that closes a field thus doesn't also press something behind it.
  for (Switch& key : state.keys) key.captured = key.held || key.changed;
}
bool Input::IsKeyboardTaken() {
  return bool(state.keyboardOwner);
}
const Rect& Input::WrittenPlace() {
  return state.writtenPlace;
}
const std::vector<Typed>& Input::TypedKeys() {
  return Seen().typed;
}

void Input::TouchDown(std::int64_t finger, Vec2 position) {
  Tell({Happening::Kind::Touch, finger, position, {}});
}
void Input::TouchMove(std::int64_t finger, Vec2 position) {
  Tell({Happening::Kind::Move, finger, position, {}});
}
void Input::TouchUp(std::int64_t finger, Vec2 position) {
  Tell({Happening::Kind::Lift, finger, position, {}});
}
void Input::TouchCancel(std::int64_t finger) {
  // Needs no place, since ChangeFinger leaves a cancelled finger where it was.
  Tell({Happening::Kind::Cancel, finger, {}, {}});
}
void Input::MouseMove(Vec2 position) {
  Tell({Happening::Kind::Point, 0, position, {}});
}
void Input::MouseDown(MouseButton button) {
  Tell({Happening::Kind::Press, int(button), {}, {}});
}
void Input::MouseUp(MouseButton button) {
  Tell({Happening::Kind::Release, int(button), {}, {}});
}
void Input::MouseWheel(Vec2 notches) {
  Tell({Happening::Kind::Wheel, 0, notches, {}});
}
void Input::KeyDown(Key key) {
  Tell({Happening::Kind::KeyDown, int(key), {}, {}});
}
void Input::KeyUp(Key key) {
  Tell({Happening::Kind::KeyUp, int(key), {}, {}});
}
void Input::Type(std::string text) {
  Tell({Happening::Kind::Type, 0, {}, std::move(text)});
}

void Input::SetTilt(Vec2 tilt) {
  // Passes by the queue: Tilt gives the new value at once.
  state.tilt = tilt;
}

void Input::LetGo() {
  // Queued like the rest, so what was told before it is applied first.
  Tell({Happening::Kind::LetGo, 0, {}, {}});
}
void Input::Reset() {
  // Also empties the queue and forgets the owners of input and keyboard, at once and not at the
  // next frame.
  state = {};
}

}  // namespace engine
