/*
 * Turns UTF-8 text into letters, each with the byte it came from and the index of its look. Parse
 * walks the text once and offers every "<" of a rich text to TakeTag; where that refuses, at_
 * hasn't moved and the sign is read as a letter. Open and Close append a whole new look built
 * through Apply, so letters already stored keep theirs.
 */
#include "engine/render/text/RichText.h"

#include <unicode/utf8.h>

#include <algorithm>
#include <charconv>

#include "engine/base/Fields.h"

namespace engine {
namespace {

// The newline is spared, so "\r\n" comes out as a single line break.
bool IsInvisible(char32_t letter) {
  return (letter < ' ' && letter != '\n') || letter == 0xAD || (letter >= 0x200B && letter <= 0x200F) ||
         letter == 0xFE0F || letter == 0xFEFF;
}

bool ReadColor(std::string_view text, std::optional<Color>& color) {
  FieldReader reader(FieldReader::Source::Authored);
  FieldType<Color>::Read(color.emplace(), Json(text), reader);
  return reader.Problems().empty();
}

// "80%" gives scale 0.8 and no fixed size, "30" a fixed size of 30 and scale 1. The look may have
// changed even when the answer is false, so Open passes a copy that it can drop.
bool ReadSize(std::string_view text, TextLook& look) {
  float size = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
  std::string_view unit = text.substr(static_cast<std::size_t>(end - text.data()));
  if (error != std::errc() || !(size > 0 && size < 1000)) return false;
  look.fixedSize = unit.empty() ? size : 0;
  look.scale = unit.empty() ? 1 : size / 100;
  return unit.empty() || unit == "%";
}

class TextParser {
 public:
  explicit TextParser(std::string_view text) : text_(text) {}

  RichText Parse(bool isRich) {
    while (at_ < text_.size()) {
      if (isRich && text_[at_] == '<' && TakeTag()) continue;
      std::size_t start = at_;
      UChar32 code = 0;
      // Moves at_ past the letter. Malformed bytes give a negative code and become U+FFFD; tabs
      // become blanks here, as Add would drop them as control characters.
      U8_NEXT(text_.data(), at_, text_.size(), code);
      if (code == '\t') code = ' ';
      Add(code < 0 ? 0xFFFD : static_cast<char32_t>(code), start);
    }
    return std::move(result_);
  }

 private:
  struct Tag {
    std::string_view name, value;
  };

  void Add(char32_t code, std::size_t byte) {
    if (IsInvisible(code)) return;
    auto look = static_cast<std::uint32_t>(result_.looks.size() - 1);
    result_.letters.push_back({code, static_cast<std::uint32_t>(byte), look});
  }

  bool TakeTag() {
    std::size_t end = text_.find('>', at_);
    if (end == text_.npos) return false;
    std::string_view content = text_.substr(at_ + 1, end - at_ - 1);
    if (content == "br" || content == "br/") {
      Add('\n', at_);
    } else if (!(content.starts_with('/') ? Close(content.substr(1)) : Open(content))) {
      return false;
    }
    at_ = end + 1;
    return true;
  }

  bool Open(std::string_view content) {
    std::size_t sign = std::min(content.find('='), content.size());
    Tag tag{content.substr(0, sign), content.substr(std::min(sign + 1, content.size()))};
    // The length check keeps a lone quote from counting as both ends.
    if (tag.value.size() > 1 && tag.value.front() == '"' && tag.value.back() == '"')
      tag.value = tag.value.substr(1, tag.value.size() - 2);
    TextLook look = result_.looks.back();
    if (!Apply(tag, look)) return false;
    open_.push_back(tag);
    result_.looks.push_back(look);
    return true;
  }

  // Tags may end in another order than they began.
  bool Close(std::string_view name) {
    auto tag = std::find_if(open_.rbegin(), open_.rend(), [&](const Tag& open) { return open.name == name; });
    if (tag == open_.rend()) return false;
    // next(tag).base() is the forward iterator to the element that tag points to. The look is then
    // rebuilt from the tags still open: with b and i open, closing b leaves italic alone.
    open_.erase(std::next(tag).base());
    TextLook look;
    for (const Tag& open : open_) Apply(open, look);
    result_.looks.push_back(look);
    return true;
  }

  bool Apply(const Tag& tag, TextLook& look) {
    if (tag.name == "color") return ReadColor(tag.value, look.color);
    if (tag.name == "size") return ReadSize(tag.value, look);
    if (tag.name == "link") {
      auto link = std::ranges::find(result_.links, tag.value);
      // For a new address this is the index that emplace_back is about to fill. It is worked out
      // first, as growing the vector may invalidate the iterator.
      look.link = static_cast<int>(link - result_.links.begin());
      if (link == result_.links.end()) result_.links.emplace_back(tag.value);
      return !tag.value.empty();
    }
    if (!tag.value.empty()) return false;
    if (tag.name == "b") return look.isBold = true;
    if (tag.name == "i") return look.isItalic = true;
    if (tag.name == "u") return look.isUnderlined = true;
    return false;
  }

  std::string_view text_;
  std::size_t at_ = 0;
  std::vector<Tag> open_;
  RichText result_;
};

}  // namespace

RichText ParseText(std::string_view text, bool isRich) {
  return TextParser(text).Parse(isRich);
}

}  // namespace engine
