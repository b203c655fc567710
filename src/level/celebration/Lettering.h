#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class TextMesh;
struct Sprite;
}  // namespace engine

namespace game {

// Shows a text in the letters of the game's logo, on a gentle arch and each word on a line of its own. One
// for which art/draw/lettering.py lacks a letter stays as the TextMesh writes it.
class Lettering : public engine::Component {
 public:
  // Whether it has all letters of the text that it is to show.
  bool IsComplete() const { return !letters_.empty(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  struct Letter {
    engine::Ref<engine::GameObject> object;
    float size;
  };
  using Line = std::vector<std::shared_ptr<engine::Sprite>>;

  void Write();
  // None where a letter is missing.
  std::vector<Line> ReadLines() const;
  void Place(const Line& line, float size, float foot, float bend);
  float SizeOf(const Line& line) const;

  engine::Ref<engine::TextMesh> text;
  float width = 10;   // That a line takes at most.
  float largest = 1;  // For a short one.
  float shown = 1;    // For clips: on the way from 0 to 1 one letter springs up after the other.

  std::string written_;
  std::vector<Letter> letters_;
};

}  // namespace game
