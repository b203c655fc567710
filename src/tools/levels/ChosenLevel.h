#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace game {

// The level that the gameplay scene tries out until another is started, or this ends: a level file or the
// text of one. A text is read anew each time the scene opens, so a designer who has changed it only plays
// again.
class ChosenLevel : public engine::Trackable {
 public:
  // By path, or by number for a level that comes with the game. Throws std::runtime_error, which tells what
  // is wrong, for one that can't be played.
  explicit ChosenLevel(const std::string& fileOrNumber);
  ChosenLevel(const ChosenLevel&) = delete;
  ~ChosenLevel() override;

 private:
  void ReadText();

  std::string text_;  // Empty for a level file.
  std::string file_;
};

}  // namespace game
