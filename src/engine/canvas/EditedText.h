#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace engine {

enum class InputKind { Any, Digits };
ENGINE_ENUM(InputKind, Any, Digits)

// A text while it is written, with the caret and what is selected. Places are bytes, never within a letter.
class EditedText {
 public:
  const std::string& Text() const { return text_; }
  std::size_t Caret() const { return caret_; }
  std::size_t SelectionBegin() const { return std::min(caret_, anchor_); }
  std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
  bool HasSelection() const { return caret_ != anchor_; }
  std::string Selected() const { return text_.substr(SelectionBegin(), SelectionEnd() - SelectionBegin()); }

  // These answer whether the text has changed; what kind and limit forbid is left out. A whole new text
  // leaves the caret where it was, for those who correct what is being typed.
  bool Set(std::string_view text);
  bool Insert(std::string_view text);
  // What is selected, or else what lies between the caret and a place.
  bool Erase(std::size_t to);

  void MoveTo(std::size_t place, bool selects = false);
  void SelectAll();
  void SelectWordAt(std::size_t place);

  // One letter further, or to the next edge of a word.
  std::size_t After(std::size_t place, bool byWord = false) const;
  std::size_t Before(std::size_t place, bool byWord = false) const;

  void Fields(engine::Fields& f);

 private:
  std::string Allowed(std::string_view text, std::size_t lettersBeside) const;

  std::string text_;
  int limit_ = 0;  // In letters; none for 0.
  InputKind kind_ = InputKind::Any;
  std::size_t caret_ = 0;
  std::size_t anchor_ = 0;  // The other end of what is selected.
};

}  // namespace engine
