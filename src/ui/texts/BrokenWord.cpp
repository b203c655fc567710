#include "ui/texts/BrokenWord.h"

#include <optional>

#include "engine/canvas/Text.h"

namespace game {

std::size_t FindBrokenWord(engine::Text& text) {
  const std::string_view words = text.GetText();
  engine::TextLayout& layout = text.Layout();
  std::optional<float> height;  // Of the word's last letter.
  for (std::size_t i = 0; layout.LineCount() > 1 && i < words.size(); ++i) {
    const float here = layout.CaretAt(i).y;
    // Signs of three bytes and more, Chinese ones among them, may begin any line.
    const bool mayBeginLine =
        static_cast<unsigned char>(words[i]) >= 0xE2 && !words.substr(i).starts_with("…");
    if (height && here != *height && !mayBeginLine) return i;
    // A tag counts as part of the line before.
    const bool isInWord = std::string_view(" -\n>").find(words[i]) == std::string_view::npos;
    height = isInWord ? std::optional(here) : std::nullopt;
  }
  return std::string_view::npos;
}

}  // namespace game
