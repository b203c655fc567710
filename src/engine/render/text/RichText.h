#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// What the tags around a letter say about it.
struct TextLook {
  std::optional<Color> color;
  float scale = 1;      // Of the text's size,
  float fixedSize = 0;  // or a size of its own.
  bool isBold = false;
  bool isItalic = false;
  bool isUnderlined = false;
  int link = -1;
};

struct TextLetter {
  char32_t code;
  std::uint32_t byte;  // Where it stands in the text.
  std::uint32_t look;
  float advance = 0;  // At size 1, with the kerning towards the next letter.
  float x = 0;
};

struct RichText {
  std::vector<TextLetter> letters;
  std::vector<TextLook> looks{{}};
  std::vector<std::string> links;
};

// Takes the tags out of a text: <b>, <i>, <u>, <color=#5FB548>, <size=30> or <size=80%>, <link=address> and
// <br>. Anything else in angle brackets stays text, as everything does in one that isn't rich.
RichText ParseText(std::string_view text, bool isRich);

}  // namespace engine
