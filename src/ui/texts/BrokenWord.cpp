#include "ui/texts/BrokenWord.h"

#include <optional>

#include "engine/canvas/Text.h"

namespace game {

std::size_t FindBrokenWord(engine::Text& text) {
  const std::string_view words = text.GetText();
  engine::TextLayout& layout = text.Layout();
  std::optional<float> height;  // Of the word's last letter.
  for (std::size_t i = 0; layout.LineCount() > 1 && i < words.size(); ++i) {
    const auto byte = static_cast<unsigned char>(words[i]);
    if ((byte & 0xC0) == 0x80) continue;  // Within a letter.
    const float here = layout.CaretAt(i).y;
    const bool isSign = byte >= 0xE3;  // Chinese ones, for example, may begin and end any line.
    if (height && here != *height && !isSign) return i;
    // A tag counts as part of the line before.
    const bool isInWord = !isSign && std::string_view(" -\n>").find(words[i]) == std::string_view::npos;
    height = isInWord ? std::optional(here) : std::nullopt;
  }
  return std::string_view::npos;
}

}  // namespace game
