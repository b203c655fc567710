#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// The last few things that the events editor had to say, the newest at the bottom: a failure is often the
// consequence of the one above it.
class EventsEditorMessages : public engine::Component {
 public:
  void Tell(const std::string& text) { Add(text, newsColor_); }
  void TellFailure(const std::string& text) { Add(text, failureColor_); }

  void Fields(engine::Fields& f) override;

 private:
  void Add(const std::string& text, engine::Color color);

  std::vector<engine::Ref<engine::Text>> lines_;
  engine::Color newsColor_;
  engine::Color failureColor_;
};

}  // namespace game
