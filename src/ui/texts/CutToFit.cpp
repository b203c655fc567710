#include <algorithm>

#include "engine/canvas/Text.h"
#include "ui/texts/BrokenWord.h"

namespace game {

// For names and whatever else players write: what doesn't fit in the smallest letters that the text's style
// allows ends in "…", be it one word that is longer than a line or all of it.
class CutToFit : public engine::Component {
 protected:
  void OnCreate() override { text_ = Object().Get<engine::Text>(); }

  void OnLateUpdate() override {
    const engine::Vec2 room = text_->GetRect().LocalRect().Size();
    if (text_->GetText() != shown_) {
      whole_ = text_->GetText();
    } else if (room == room_) {
      return;
    }
    room_ = room;
    text_->SetText(whole_);
    while (CutOneLetter()) {
    }
    shown_ = text_->GetText();
  }

 private:
  bool IsTooLarge() const {
    const engine::Vec2 needed = text_->Layout().Size();
    return needed.x > room_.x + 1 || needed.y > room_.y + 1;
  }

  // False once there is nothing more to cut.
  bool CutOneLetter() {
    constexpr std::string_view kDots = "…";
    std::string text = text_->GetText();
    std::size_t at = FindBrokenWord(*text_);
    const std::size_t end = std::min(text.find(' ', at), text.size());
    if (at == text.npos) {
      if (!IsTooLarge()) return false;
      at = text.ends_with(kDots) ? end - kDots.size() : end;
    }
    if (at == 0) return false;
    const auto isWithinLetter = [&] { return (text[at] & 0xC0) == 0x80; };
    do --at;
    while (at > 0 && (isWithinLetter() || text[at - 1] == ' '));
    text_->SetText(text.replace(at, end - at, kDots));
    return true;
  }

  engine::Ref<engine::Text> text_;
  std::string whole_, shown_;
  engine::Vec2 room_;
};
ENGINE_COMPONENT(CutToFit);

}  // namespace game
