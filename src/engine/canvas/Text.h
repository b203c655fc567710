#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"
#include "engine/render/text/TextLayout.h"

namespace engine {

// Words in a rectangle, with the tags of ParseText. Lets touches through unless it is told otherwise, as one
// with links is.
class Text : public Graphic, public Measured {
 public:
  Text() { catchesTouches_ = false; }

  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);

  // In units of the canvas.
  float FontSize() const { return style_.size; }
  void SetFontSize(float size);
  // The largest that best fit may choose: the font size, unless it was set.
  float MaxSize() const { return maxSize_ > 0 ? maxSize_ : style_.size; }
  void SetMaxSize(float size) { maxSize_ = size; }
  // What best fit chose, in pixels of the screen: divide by the canvas's scale factor for a font size.
  float BestFitSize();
  void SetBestFit(bool on);
  void SetOutlineColor(Color color) { style_.outlineColor = color; }
  // Each line runs from the text's colour above to this one below.
  void SetLowerColor(std::optional<Color> color) { style_.lowerColor = color; }

  // The address of the link at a pixel of the screen; empty where there is none.
  std::string_view LinkAt(Vec2 pixels);
  // Up to date with text and rectangle.
  TextLayout& Layout();

  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override { Changed(); }
  void DrawOnCanvas(const CanvasPaint& paint) override;

 private:
  void Changed();
  TextLayout& Measure(float width);

  std::string text_;
  Anchors align_;
  TextStyle style_;
  float maxSize_ = 0;
  TextLayout layout_;
  std::unique_ptr<TextLayout> measure_;  // For layouts that go by the text's length.
};

}  // namespace engine
