#pragma once

#include <string_view>

namespace engine {
class Canvas;
class Component;
class Text;
}  // namespace engine

namespace game {

// Gives a text the size with which it fits its rectangle, and leaves it at that until it is asked again.
class DynamicTextScaleExtentions {
 public:
  // A frame later, when layouts have followed the text. Nothing for null.
  static void UpdateTextScale(engine::Text* textObject);
  static void UpdateText(engine::Text* myText, std::string_view text);
  // At once, from what best fit chooses for the text.
  static void ApplyBestFit(engine::Text* text);
  // The outermost one that the component stands in; null for none.
  static engine::Canvas* GetHighestCanvas(const engine::Component* component);
};

}  // namespace game
