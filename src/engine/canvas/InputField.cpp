/*
 * Lets a text be written by keyboard and fingers, while EditedText holds the text, caret and
 * selection. Between BeginEdit and EndEdit each update takes the typed keys; taps, long presses
 * and drags become byte places through the label's layout. Edits end in Changed, which shows the
 * text before it raises the event. Caret moves end in CaretMoved, which restarts the blink, closes
 * the menu and scrolls the label, so a menu has to be opened after it.
 */
#include "engine/canvas/InputField.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/device/Device.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

constexpr float kCaretWidth = 4;
// Seconds that the caret is seen, and then as long again hidden.
constexpr double kBlink = 0.5;
constexpr double kLongPress = 0.5;
constexpr double kBetweenTaps = 0.35;

}  // namespace

ENGINE_COMPONENT(InputField);

void InputField::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  // Text, limit and kind are read on the same level as the fields below.
  text_.Fields(f);
  f("label", label_);
  f("placeholder", placeholder_);
  f("menu", menu_.part);
  f("selectionColor", selectionColor_);
}

void InputField::Methods(engine::Methods& m) {
  Selectable::Methods(m);
  m("Cut", &InputField::Cut);
  m("Copy", &InputField::Copy);
  m("Paste", &InputField::Paste);
  m("SelectAll", &InputField::SelectAll);
}

// --- the text ---

void InputField::SetText(std::string_view text) {
  // A handler of TextChanged may set a corrected text from within: the event is raised again only
  // if that differs, so this ends once the text settles.
  if (text_.Set(text)) Changed();
}

void InputField::Changed() {
  ShowText();
  TextChanged(text_.Text());
}

void InputField::ShowText() {
  if (label_) label_->SetText(text_.Text());
  if (placeholder_) placeholder_->SetActive(text_.Text().empty());
  if (editing_) KeepCaretInView();
}

void InputField::Insert(std::string_view text) {
  bool changed = text_.Insert(text);
  // Needed even if the text stays the same, since the caret or selection may have moved. The label
  // still has the old text here; ShowText scrolls once more when it has the new one.
  CaretMoved();
  if (changed) Changed();
}

void InputField::Erase(std::size_t to) {
  bool changed = text_.Erase(to);
  CaretMoved();
  if (changed) Changed();
}

void InputField::Copy() {
  // Without a selection the clipboard keeps what it has.
  if (text_.HasSelection()) Device::Instance().copy(text_.Selected());
  menu_.Close();
}

void InputField::Cut() {
  // Copying comes first, because inserting nothing then removes the selection.
  Copy();
  if (text_.HasSelection()) Insert({});
}

void InputField::Paste() {
  // Goes through the same filter as typing, so line breaks are lost and the limit holds.
  Insert(Device::Instance().paste());
}

void InputField::SelectAll() {
  text_.SelectAll();
  CaretMoved();
  // CaretMoved has closed the menu; it comes back with the buttons that suit the new selection.
  OpenMenu();
}

// --- the keyboard ---

void InputField::BeginEdit() {
  if (editing_ || !IsActiveAndEnabled()) return;
  editing_ = true;
  Input::TakeKeyboard(*this, GetRect().OnScreen());
  // Starts at the end of the text. Taps and long presses place the caret after this call.
  MoveCaret(text_.Text().size(), false);
}

void InputField::EndEdit() {
  // The flag is cleared first, so a further call, even from a handler below, returns at once and
  // EditEnded is raised once for each edit.
  if (!std::exchange(editing_, false)) return;
  Input::ReleaseKeyboard(*this);
  menu_.Close();
  // Undoes the sideways scrolling, so that the beginning of the text is seen again.
  if (label_) label_->GetRect().SetAnchoredPosition({0, label_->GetRect().AnchoredPosition().y});
  EditEnded(text_.Text());
}

// Looks only at touches that have just begun. The open menu counts as part of the field, or
// pressing its buttons would end the edit.
bool InputField::IsPressedElsewhere() const {
  return std::ranges::any_of(Input::Touches(), [this](const Touch& touch) {
    if (touch.phase != TouchPhase::Began || GetRect().ContainsScreenPoint(touch.position)) return false;
    return !menu_.IsOpen() || !RectTransform::Of(*menu_.part).ContainsScreenPoint(touch.position);
  });
}

void InputField::OnUpdate() {
  // Letting go early cancels the long press. PressLong resets the time itself, so it runs once for
  // each press.
  if (!IsPressed()) pressedAt_.reset();
  if (pressedAt_ && Time::Real() - *pressedAt_ >= kLongPress) PressLong();
  if (!editing_) return;
  // Its buttons may have got their words just now.
  menu_.KeepInView();
  // Keys that arrive in the same update are not taken any more.
  if (IsPressedElsewhere() || !Reacts()) return EndEdit();
  // A handler may end the writing, or give the keyboard away.
  for (const Typed& typed : std::vector<Typed>(Input::TypedKeys()))
    if (editing_) Take(typed);
}

void InputField::Take(const Typed& typed) {
  // The key matters only where no text came with it.
  if (!typed.text.empty()) return Insert(typed.text);
  const std::size_t caret = text_.Caret();
  // Without shift, an arrow leads out of what is selected, to that side of it.
  const bool leaves = text_.HasSelection() && !typed.shift;
  switch (typed.key) {
    case Key::Return:
    case Key::Escape:
      return EndEdit();
    case Key::Backspace:
      // With a selection, Erase ignores the place and removes what is selected, here and for
      // Delete.
      return Erase(text_.Before(caret, typed.control));
    case Key::Delete:
      return Erase(text_.After(caret, typed.control));
    case Key::Left:
      // With bytes 2 to 5 selected, Left goes to 2 and Right to 5, without a further step.
      return MoveCaret(leaves ? text_.SelectionBegin() : text_.Before(caret, typed.control), typed.shift);
    case Key::Right:
      return MoveCaret(leaves ? text_.SelectionEnd() : text_.After(caret, typed.control), typed.shift);
    case Key::Up:
      return MoveCaret(InLine(-1), typed.shift);
    case Key::Down:
      return MoveCaret(InLine(1), typed.shift);
    case Key::Home:
      return MoveCaret(0, typed.shift);
    case Key::End:
      return MoveCaret(text_.Text().size(), typed.shift);
    default:
      if (typed.control) TakeShortcut(typed.key);
  }
}

void InputField::TakeShortcut(Key key) {
  switch (key) {
    case Key::A:
      text_.SelectAll();
      return CaretMoved();
    case Key::C:
      return Copy();
    case Key::X:
      return Cut();
    case Key::V:
      return Paste();
    default:
      return;
  }
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  pressedAt_.reset();
  // Gives the keyboard back and raises EditEnded, if there was an edit at all.
  EndEdit();
}

// --- fingers ---

std::size_t InputField::ByteAt(Vec2 pixels) {
  Canvas* canvas = GetRect().GetCanvas();
  if (!label_ || !canvas) return text_.Text().size();
  // The label's own space already accounts for how far it is scrolled.
  Vec2 place = label_->GetTransform().ToLocal(canvas->ScreenToWorld(pixels));
  // Keeps the place within the text, even if the label shows a longer one.
  return std::min(label_->Layout().ByteAt(place), text_.Text().size());
}

void InputField::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  // Set again by a long press, so that the click which ends it doesn't undo the selected word.
  heldLong_ = false;
  pressPlace_ = event.position;
  if (Reacts()) pressedAt_ = Time::Real();
}

void InputField::PressLong() {
  pressedAt_.reset();
  heldLong_ = true;
  BeginEdit();
  // Has to follow BeginEdit, which moves the caret to the end and drops the selection.
  text_.SelectWordAt(ByteAt(pressPlace_));
  CaretMoved();
  OpenMenu();
}

void InputField::OnPointerClick(const PointerEvent& event) {
  if (heldLong_ || !Reacts()) return;
  BeginEdit();
  // A tap less than 0.35 seconds after the last one counts on: the first sets the caret, the
  // second selects a word, further ones select all. After a longer pause it starts at 1 again.
  taps_ = Time::Real() - lastTap_ < kBetweenTaps ? taps_ + 1 : 1;
  lastTap_ = Time::Real();
  if (taps_ == 1) return MoveCaret(ByteAt(event.position), false);
  taps_ == 2 ? text_.SelectWordAt(ByteAt(event.position)) : text_.SelectAll();
  CaretMoved();
}

void InputField::OnBeginDrag(const PointerEvent& event) {
  pressedAt_.reset();
  // The anchor is set where the finger came down, not where the drag was noticed. OnDrag then
  // moves the caret alone.
  MoveCaret(ByteAt(event.pressPosition), false);
}
void InputField::OnDrag(const PointerEvent& event) {
  MoveCaret(ByteAt(event.position), true);
}

// --- the menu ---

void InputField::OpenMenu() {
  if (!menu_.part) return;
  const bool hasSelection = text_.HasSelection();
  // False for an empty text too, as 0 < 0 doesn't hold.
  const bool hasMore = text_.Selected().size() < text_.Text().size();
  const std::pair<const char*, bool> buttons[] = {{"Cut", hasSelection},
                                                  {"Copy", hasSelection},
                                                  {"Paste", !Device::Instance().paste().empty()},
                                                  {"SelectAll", hasMore}};
  // The buttons are found by these names; a menu may lack some of them.
  for (auto [name, isOfUse] : buttons)
    if (GameObject* button = menu_.part->Find(name)) button->SetActive(isOfUse);
  // An empty field with nothing to paste opens no menu.
  if (std::ranges::none_of(buttons, [](auto& button) { return button.second; })) return;
  menu_.Open();
}

// --- the caret ---

void InputField::MoveCaret(std::size_t to, bool selects) {
  text_.MoveTo(to, selects);
  CaretMoved();
}

void InputField::CaretMoved() {
  caretMoved_ = Time::Real();
  menu_.Close();
  KeepCaretInView();
}

// Answers the place a line above or below the caret at the same x, or the start or end of the text
// if there is no such line.
std::size_t InputField::InLine(int below) {
  const std::size_t end = below < 0 ? 0 : text_.Text().size();
  if (!label_) return end;
  Rect caret = label_->Layout().CaretAt(text_.Caret());
  // Aims at the middle of the other line. With y at -40 and a height of 40 the middle is -20, so
  // up is 20 and down is -60.
  Vec2 there{caret.x, caret.Center().y - static_cast<float>(below) * caret.height};
  std::size_t place = label_->Layout().ByteAt(there);
  // The same y means that the place found is still on the caret's line, so no line lies that way.
  return label_->Layout().CaretAt(place).y == caret.y ? end : place;
}

void InputField::KeepCaretInView() {
  // The label's parent is the window that the text is seen through; the label slides sideways in
  // it.
  GameObject* window = label_ ? label_->Object().Parent() : nullptr;
  if (!window) return;
  const Rect& seen = RectTransform::Of(*window).LocalRect();
  RectTransform& rect = label_->GetRect();
  float caret = label_->GetTransform().LocalPosition().x + label_->Layout().CaretAt(text_.Caret()).x;
  float right = seen.Max().x - kCaretWidth;
  // With a window from -100 to 100, right is 96: a caret at 120 moves the label by -24, one at
  // -130 by 30.
  float way = caret > right ? right - caret : caret < seen.x ? seen.x - caret : 0;
  // No room is left free at the end while the beginning is out of view.
  float end = label_->GetTransform().LocalPosition().x + label_->Layout().CaretAt(text_.Text().size()).x;
  // With right at 96, the text's end at 60 and the label at -50, it moves back by 36; at -10 only
  // by 10, so it doesn't pass its start. A text that reaches beyond right gives 0.
  if (way == 0) way = std::clamp(right - end, 0.0f, std::max(-rect.AnchoredPosition().x, 0.0f));
  if (way != 0) rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{way, 0});
}

void InputField::DrawSelection(Painter& painter, const Affine& map) {
  Rect first = label_->Layout().CaretAt(text_.SelectionBegin());
  Rect last = label_->Layout().CaretAt(text_.SelectionEnd());
  const Rect& room = label_->GetRect().LocalRect();
  auto mark = [&](float left, float right, float bottom, float top) {
    painter.DrawQuad(nullptr, {left, bottom, right - left, top - bottom}, {}, selectionColor_, map);
  };
  // A selection within one line is one mark. Otherwise the first line is marked to the right edge
  // of the label, and the last from its left edge.
  if (first.y == last.y) return mark(first.x, last.x, first.y, first.Max().y);
  mark(first.x, room.Max().x, first.y, first.Max().y);
  mark(room.x, room.Max().x, last.Max().y, first.y);
  mark(room.x, last.x, last.y, last.Max().y);
}

void InputField::DrawOnCanvas(const CanvasPaint& paint) {
  if (!editing_ || !label_) return;
  // Caret and selection stand in the label's own space, and are seen through its window.
  Affine world = paint.map * GetTransform().World().Inverse(), map = world * label_->GetTransform().World();
  RectTransform& window = RectTransform::Of(*label_->Object().Parent());
  // Each clip pushed has to be popped, so nothing may return between here and PopClip.
  paint.painter.PushClip((world * window.GetTransform().World()).Around(window.LocalRect()));
  if (text_.HasSelection()) DrawSelection(paint.painter, map);
  Rect caret = label_->Layout().CaretAt(text_.Caret());
  // Counted from the last move, so the caret is seen right after it: hidden at 0.7 seconds, seen
  // again at 1.2.
  if (std::fmod(Time::Real() - caretMoved_, 2 * kBlink) < kBlink)
    paint.painter.DrawQuad(nullptr, {caret.x, caret.y, kCaretWidth, caret.height}, {}, label_->GetColor(),
                           map);
  paint.painter.PopClip();
}

}  // namespace engine
