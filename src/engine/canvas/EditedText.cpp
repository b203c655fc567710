/*
 * Edits a UTF-8 string by byte places, with caret and anchor as the two ends of the selection. New
 * text passes through Allowed, which filters it by kind and limit, and erasing is inserting
 * nothing over a selection. After and Before find the places to go to; MoveTo stores what it gets,
 * so callers pass starts of letters.
 */
#include "engine/canvas/EditedText.h"

namespace engine {
namespace {

// Letters are whole in UTF-8 only.
bool Continues(char byte) {
  // Such bytes are 10xxxxxx: é is C3 A9, where A9 gives 80 and C3 gives C0.
  return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

bool IsDigit(char byte) {
  return byte >= '0' && byte <= '9';
}

bool IsInWord(char byte) {
  // Any byte beyond ASCII counts as part of a word, so accented words stay whole.
  return static_cast<unsigned char>(byte) >= 0x80 || IsDigit(byte) || (byte >= 'A' && byte <= 'Z') ||
         (byte >= 'a' && byte <= 'z') || byte == '_' || byte == '\'';
}

std::size_t NextLetter(std::string_view text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}

}  // namespace

void EditedText::Fields(engine::Fields& f) {
  f("text", text_);
  f("limit", limit_);
  f("kind", kind_);
}

// With a limit of 5 and 3 letters beside, "abcd" gives "ab".
std::string EditedText::Allowed(std::string_view text, std::size_t lettersBeside) const {
  std::string allowed;
  std::size_t letters = lettersBeside;
  for (std::size_t at = 0, next; at < text.size(); at = next) {
    next = NextLetter(text, at);
    // Line breaks and other control characters below the space are dropped.
    bool fits = kind_ == InputKind::Any ? static_cast<unsigned char>(text[at]) >= ' ' : IsDigit(text[at]);
    if (!fits || (limit_ > 0 && letters >= static_cast<std::size_t>(limit_))) continue;
    allowed += text.substr(at, next - at);
    ++letters;
  }
  return allowed;
}

bool EditedText::Set(std::string_view text) {
  std::string allowed = Allowed(text, 0);
  if (allowed == text_) return false;
  text_ = std::move(allowed);
  std::size_t caret = std::min(caret_, text_.size());
  while (caret < text_.size() && Continues(text_[caret])) --caret;
  MoveTo(caret);
  return true;
}

bool EditedText::Insert(std::string_view text) {
  // The selection is taken out before counting, so what replaces it can use its room.
  std::string result = text_.substr(0, SelectionBegin()) + text_.substr(SelectionEnd());
  auto letters = std::ranges::count_if(result, [](char byte) { return !Continues(byte); });
  std::string added = Allowed(text, static_cast<std::size_t>(letters));
  result.insert(SelectionBegin(), added);
  MoveTo(SelectionBegin() + added.size());
  if (result == text_) return false;
  text_ = std::move(result);
  return true;
}

bool EditedText::Erase(std::size_t to) {
  // The anchor stays: in "abc" with the caret at 2, erasing to 1 selects "b" and leaves "ac".
  if (!HasSelection()) caret_ = to;
  return Insert({});
}

void EditedText::MoveTo(std::size_t place, bool selects) {
  caret_ = place;
  if (!selects) anchor_ = place;
}

void EditedText::SelectAll() {
  anchor_ = 0;
  caret_ = text_.size();
}

void EditedText::SelectWordAt(std::size_t place) {
  anchor_ = caret_ = place;
  while (anchor_ > 0 && IsInWord(text_[anchor_ - 1])) --anchor_;
  while (caret_ < text_.size() && IsInWord(text_[caret_])) ++caret_;
}

// By word, "ab, cd" leads from 0 to 2, and from 2 to 6.
std::size_t EditedText::After(std::size_t place, bool byWord) const {
  if (!byWord) return NextLetter(text_, place);
  while (place < text_.size() && !IsInWord(text_[place])) ++place;
  while (place < text_.size() && IsInWord(text_[place])) ++place;
  return place;
}

std::size_t EditedText::Before(std::size_t place, bool byWord) const {
  if (!byWord) {
    if (place > 0) --place;
    while (place > 0 && Continues(text_[place])) --place;
    return place;
  }
  while (place > 0 && !IsInWord(text_[place - 1])) --place;
  while (place > 0 && IsInWord(text_[place - 1])) --place;
  return place;
}

}  // namespace engine
