#include "engine/canvas/InputField.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/objects/Time.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

constexpr float kCaretWidth = 4;
constexpr double kBlink = 0.5;

// Letters are whole in UTF-8 only: a caret never stands within one.
bool Continues(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

std::size_t After(std::string_view text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}

std::size_t Before(std::string_view text, std::size_t at) {
  if (at > 0) --at;
  while (at > 0 && Continues(text[at])) --at;
  return at;
}

std::size_t CountLetters(std::string_view text) {
  return static_cast<std::size_t>(std::ranges::count_if(text, [](char byte) { return !Continues(byte); }));
}

}  // namespace

ENGINE_COMPONENT(InputField);

void InputField::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  f("text", text_);
  f("limit", limit_);
  f("kind", kind_);
  f("label", label_);
  f("placeholder", placeholder_);
  f("selectionColor", selectionColor_);
}

// --- the text ---

std::string InputField::Allowed(std::string_view text, std::size_t room) const {
  std::string allowed;
  for (std::size_t at = 0; at < text.size();) {
    std::size_t next = After(text, at);
    bool fits = kind_ == InputKind::Any ? static_cast<unsigned char>(text[at]) >= ' '
                                        : text[at] >= '0' && text[at] <= '9';
    if (fits && (limit_ <= 0 || room > 0)) {
      allowed += text.substr(at, next - at);
      --room;
    }
    at = next;
  }
  return allowed;
}

void InputField::SetText(std::string_view text) {
  std::string allowed = Allowed(text, static_cast<std::size_t>(std::max(limit_, 0)));
  if (allowed == text_) return;
  text_ = std::move(allowed);
  // Who corrects what is being typed leaves the caret where it is.
  caret_ = std::min(caret_, text_.size());
  while (caret_ < text_.size() && Continues(text_[caret_])) --caret_;
  anchor_ = caret_;
  ShowText();
  TextChanged(text_);
}

void InputField::ShowText() {
  if (label_) label_->SetText(text_);
  if (placeholder_) placeholder_->SetActive(text_.empty());
  if (editing_) KeepCaretInView();
}

void InputField::Insert(std::string_view text) {
  std::size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
  std::string result = text_.substr(0, from) + text_.substr(to);
  std::size_t used = CountLetters(result), most = static_cast<std::size_t>(std::max(limit_, 0));
  std::string added = Allowed(text, most > used ? most - used : 0);
  result.insert(from, added);
  caret_ = anchor_ = from + added.size();
  caretMoved_ = Time::Real();
  if (result == text_) return;
  text_ = std::move(result);
  ShowText();
  TextChanged(text_);
}

void InputField::Erase(std::size_t from, std::size_t to) {
  if (caret_ == anchor_) {
    anchor_ = from;
    caret_ = to;
  }
  Insert({});
}

// --- the keyboard ---

void InputField::BeginEdit() {
  if (editing_ || !IsActiveAndEnabled()) return;
  editing_ = true;
  Input::TakeKeyboard(*this);
  MoveCaret(text_.size(), false);
}

void InputField::EndEdit() {
  if (!std::exchange(editing_, false)) return;
  Input::ReleaseKeyboard(*this);
  if (label_) label_->GetRect().SetAnchoredPosition({0, label_->GetRect().AnchoredPosition().y});
  EditEnded(text_);
}

void InputField::OnUpdate() {
  if (!editing_) return;
  bool pressedElsewhere = std::ranges::any_of(Input::Touches(), [this](const Touch& touch) {
    return touch.phase == TouchPhase::Began && !GetRect().ContainsScreenPoint(touch.position);
  });
  if (pressedElsewhere || !Reacts()) return EndEdit();
  // A handler may end the writing, or give the keyboard away.
  for (const Typed& typed : std::vector<Typed>(Input::TypedKeys()))
    if (editing_) Take(typed);
}

void InputField::Take(const Typed& typed) {
  if (!typed.text.empty()) return Insert(typed.text);
  switch (typed.key) {
    case Key::Return:
    case Key::Escape:
      return EndEdit();
    case Key::Backspace:
      return Erase(Before(text_, caret_), caret_);
    case Key::Delete:
      return Erase(caret_, After(text_, caret_));
    case Key::Left:
      return MoveCaret(Before(text_, caret_), typed.shift);
    case Key::Right:
      return MoveCaret(After(text_, caret_), typed.shift);
    case Key::Home:
      return MoveCaret(0, typed.shift);
    case Key::End:
      return MoveCaret(text_.size(), typed.shift);
    case Key::A:
      if (!typed.control) return;
      anchor_ = 0;
      return MoveCaret(text_.size(), true);
    default:
      return;
  }
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  EndEdit();
}

// --- fingers ---

std::size_t InputField::ByteAt(Vec2 pixels) {
  Canvas* canvas = GetRect().GetCanvas();
  if (!label_ || !canvas) return text_.size();
  Vec2 place = label_->GetTransform().ToLocal(canvas->ScreenToWorld(pixels));
  return std::min(label_->Layout().ByteAt(place), text_.size());
}

void InputField::OnPointerClick(const PointerEvent& event) {
  if (!Reacts()) return;
  if (!editing_) return BeginEdit();
  MoveCaret(ByteAt(event.position), false);
}

void InputField::OnBeginDrag(const PointerEvent& event) {
  MoveCaret(ByteAt(event.pressPosition), false);
}
void InputField::OnDrag(const PointerEvent& event) {
  MoveCaret(ByteAt(event.position), true);
}

// --- the caret ---

void InputField::MoveCaret(std::size_t to, bool selects) {
  caret_ = to;
  if (!selects) anchor_ = to;
  caretMoved_ = Time::Real();
  KeepCaretInView();
}

void InputField::KeepCaretInView() {
  GameObject* window = label_ ? label_->Object().Parent() : nullptr;
  if (!window) return;
  const Rect& seen = RectTransform::Of(*window).LocalRect();
  RectTransform& rect = label_->GetRect();
  float caret = label_->GetTransform().LocalPosition().x + label_->Layout().CaretAt(caret_).x;
  float right = seen.Max().x - kCaretWidth;
  float way = caret > right ? right - caret : caret < seen.x ? seen.x - caret : 0;
  // No room is left free at the end while the beginning is out of view.
  float end = label_->GetTransform().LocalPosition().x + label_->Layout().CaretAt(text_.size()).x;
  if (way == 0) way = std::clamp(right - end, 0.0f, std::max(-rect.AnchoredPosition().x, 0.0f));
  if (way != 0) rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{way, 0});
}

void InputField::DrawSelection(Painter& painter, const Affine& map) {
  Rect first = label_->Layout().CaretAt(std::min(caret_, anchor_));
  Rect last = label_->Layout().CaretAt(std::max(caret_, anchor_));
  const Rect& room = label_->GetRect().LocalRect();
  auto mark = [&](float left, float right, float bottom, float top) {
    painter.DrawQuad(nullptr, {left, bottom, right - left, top - bottom}, {}, selectionColor_, map);
  };
  if (first.y == last.y) return mark(first.x, last.x, first.y, first.Max().y);
  mark(first.x, room.Max().x, first.y, first.Max().y);
  mark(room.x, room.Max().x, last.Max().y, first.y);
  mark(room.x, last.x, last.y, last.Max().y);
}

void InputField::DrawOnCanvas(const CanvasPaint& paint) {
  if (!editing_ || !label_) return;
  // Both stand in the label's own space.
  Affine map = paint.map * GetTransform().World().Inverse() * label_->GetTransform().World();
  Rect caret = label_->Layout().CaretAt(caret_);
  if (caret_ != anchor_) DrawSelection(paint.painter, map);
  if (std::fmod(Time::Real() - caretMoved_, 2 * kBlink) < kBlink)
    paint.painter.DrawQuad(nullptr, {caret.x, caret.y, kCaretWidth, caret.height}, {}, label_->GetColor(),
                           map);
}

}  // namespace engine
