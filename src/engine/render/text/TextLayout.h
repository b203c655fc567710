#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/render/text/Font.h"
#include "engine/render/text/RichText.h"

namespace engine {

class Painter;

enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight,
};
ENGINE_ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
            LowerCenter, LowerRight)

// How a text is laid out and looks. Lengths are units of the box that it is laid out in.
struct TextStyle {
  std::shared_ptr<Font> font;
  float size = 40;
  // Takes the largest size from minSize to maxSize with which the text fits its box.
  bool bestFit = false;
  float minSize = 10;
  float maxSize = 40;
  TextAnchor anchor = TextAnchor::MiddleCenter;
  float lineSpacing = 1;
  bool wraps = true;
  bool isRich = true;  // See ParseText.

  Color color;
  std::optional<Color> lowerColor;  // Each line runs from color above to this below.
  float outline = 0;
  Color outlineColor{0, 0, 0, 1};
  std::optional<Vec2> shadow;  // Where it falls, y pointing up.
  Color shadowColor{0, 0, 0, 0.5f};

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text broken into lines in a box, ready to be drawn at any scale. Keeps its work until something changes.
class TextLayout {
 public:
  void Set(std::string_view text, const TextStyle& style, const Rect& box);

  // The room that the text takes, which may be more than the box has.
  Vec2 Size() const { return size_; }
  Rect Bounds() const;
  // The font's size, as best fit may have chosen it.
  float FontSize() const { return fontSize_; }
  int LineCount() const { return static_cast<int>(lines_.size()); }

  // The address of the link at a point of the box's space; empty where there is none.
  std::string_view LinkAt(Vec2 point) const;
  // Where a caret stands before the byte of the text, without width; and the byte that a point is nearest to.
  Rect CaretAt(std::size_t byte) const;
  std::size_t ByteAt(Vec2 point) const;

  // The map leads from the box's space to pixels. The tint multiplies all colours.
  void Draw(Painter& painter, const Affine& map, Color tint = {});

 private:
  struct Line {
    std::size_t begin, end;  // Of its letters.
    float width = 0;
    float ascent = 0;
    float height = 0;
    float x = 0;
    float baseline = 0;
  };
  // A letter as it is drawn at the present scale.
  struct Sign {
    Vec2 pen;
    float pixelSize;  // The size of its pictures' pixels in the box's space.
    std::uint32_t look;
    std::size_t line;
    Glyph letter;
    Glyph edge;
  };
  enum class Layer { Shadow, Edge, Letter };

  void Measure();
  void Arrange();
  void Balance();
  // Into lines of this width. Answers whether the text fits the box at this size.
  bool Break(float size, float width);
  // How much of the room beside and above the text lies to its left and over it.
  Vec2 Alignment() const;
  void AddLine(std::size_t begin, std::size_t end);
  float SizeOf(const TextLetter& letter) const;
  bool IsInView(const Painter& painter, const Affine& map) const;
  void ChooseScale(float scale);
  void Rasterize();
  Color ColorOf(const TextLook& look, Layer layer) const;
  Shade ShadeOf(const Sign& sign, Layer layer, Color tint) const;
  void DrawLayer(Painter& painter, const Affine& map, Layer layer, Color tint) const;
  void DrawUnderlines(Painter& painter, const Affine& map, const Line& line, Layer layer, Color tint) const;

  std::string text_;
  TextStyle style_;
  Rect box_;
  RichText rich_;
  std::vector<Line> lines_;
  Vec2 size_;
  float fontSize_ = 0;

  std::vector<Sign> signs_;
  float wantedScale_ = 0;
  float scale_ = 0;  // Pixels for each unit of the box's space, for which the signs were drawn.
  int generation_ = 0;
};

}  // namespace engine
