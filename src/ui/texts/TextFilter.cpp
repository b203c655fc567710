#include "engine/canvas/InputField.h"
#include "engine/objects/GameObject.h"

namespace game {
namespace {

// The bytes of the letter that begins with this one.
std::size_t LengthOf(char first) {
  const auto byte = static_cast<unsigned char>(first);
  return byte < 0xE0 ? (byte < 0xC0 ? 1 : 2) : byte < 0xF0 ? 3 : 4;
}

// Up to U+200C: the alphabets of Europe and the Near East, but no emoji.
std::string RemoveEmojis(std::string_view text) {
  constexpr std::string_view kLast = "\u200C";
  std::string kept;
  for (std::size_t at = 0; at < text.size();) {
    std::string_view letter = text.substr(at, LengthOf(text[at]));
    // The order of the bytes is that of the letters.
    if (letter.size() < kLast.size() || (letter.size() == kLast.size() && letter <= kLast)) kept += letter;
    at += letter.size();
  }
  return kept;
}

}  // namespace

// Keeps out of the input field on its object what the game's font and its services can't carry.
class TextFilter : public engine::Component {
 protected:
  void OnStart() override {
    inputField = Object().Get<engine::InputField>();
    if (inputField) inputField->TextChanged.Add(this, &TextFilter::Filter);
  }
  void OnDestroy() override {
    if (inputField) inputField->TextChanged.Remove(this, &TextFilter::Filter);
  }

 private:
  void Filter(const std::string& text) { inputField->SetText(RemoveEmojis(text)); }

  engine::Ref<engine::InputField> inputField;
};
ENGINE_COMPONENT(TextFilter);

}  // namespace game
