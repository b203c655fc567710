/*
 * Breaks a text into lines inside a box, places every letter, and draws the result in layers. Set
 * parses the text, measures advances once for size 1, and lets Arrange try sizes and widths
 * through Break, which rebuilds lines_, size_ and fontSize_ at each call. The lookups for links
 * and carets read the positions that Arrange leaves behind. Draw keeps the letters' pictures in
 * signs_ and fetches them again only when that list is empty or the font's generation has changed;
 * Set and ChooseScale empty it for this reason.
 */
#include "engine/render/text/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Painter.h"

namespace engine {
namespace {

constexpr float kSlant = 0.2f;
// Slack for rounding: Balance breaks at a width that was itself summed from advances, and the same
// sum must still fit.
constexpr float kTolerance = 0.01f;
// Letters larger than this are scaled up from it.
constexpr float kMostPixels = 200;
// How much bold letters grow on each side, for size 1.
constexpr float kBoldness = 0.025f;

int Whole(float value) {
  return static_cast<int>(std::lround(value));
}

// Kana, Hangul and fullwidth forms lie in this range too, so lines may break between them as well.
bool IsIdeograph(char32_t letter) {
  return letter >= 0x2E80 && letter < 0xFFF0;
}

// Whether a line may end after letter and the next begin with next. Of several blanks only the
// last allows it, and "mot !" stays whole. Two letters outside the ideographs' range never part,
// except after a blank or hyphen.
bool MayBreakBetween(char32_t letter, char32_t next) {
  constexpr std::u32string_view kOpening = U"（「『【〔《", kClosing = U"、。，．！？：；）」』】〕》ー…々";
  // French writes a blank before them.
  constexpr std::u32string_view kAfterBlank = U"!?:;»…%";
  auto isIn = [](std::u32string_view marks, char32_t mark) { return marks.find(mark) != marks.npos; };
  if (letter == ' ') return next != ' ' && !isIn(kAfterBlank, next);
  if (letter == '-') return next > ' ';
  if (!IsIdeograph(letter) && !IsIdeograph(next)) return false;
  return !isIn(kClosing, next) && !isIn(kOpening, letter) && next != ' ';
}

bool IsDigit(char32_t letter) {
  return letter >= '0' && letter <= '9';
}

// The digits of a running clock, "09:07", are as wide as its noughts, so that it stands still.
bool IsOfClock(const std::vector<TextLetter>& letters, std::size_t i) {
  if (!IsDigit(letters[i].code)) return false;
  std::size_t begin = i, end = i + 1;
  while (begin > 0 && IsDigit(letters[begin - 1].code)) --begin;
  while (end < letters.size() && IsDigit(letters[end].code)) ++end;
  // The bounds are checked first, as end may be one past the last letter. For the 7 of "09:07" the
  // run is [3, 5): nothing joins at 5, but the colon at 2 has digits on both sides.
  const auto joins = [&](std::size_t colon) {
    return colon > 0 && colon + 1 < letters.size() && letters[colon].code == ':' &&
           IsDigit(letters[colon - 1].code) && IsDigit(letters[colon + 1].code);
  };
  return joins(end) || (begin > 0 && joins(begin - 1));
}

}  // namespace

void TextLayout::Set(std::string_view text, const TextStyle& style, const Rect& box) {
  if (text == text_ && style == style_ && box == box_) return;
  text_ = text;
  style_ = style;
  box_ = box;
  signs_.clear();
  // Without a font there are no letters, so Measure never touches the null pointer and Break
  // leaves no lines.
  rich_ = style_.font ? ParseText(text_, style_.isRich) : RichText{};
  Measure();
  Arrange();
}

// Advances are for size 1, so Break can try many sizes without asking the font again. A bold
// letter of advance 0.5 gets 0.55, room for its growth on both sides. Digits of a clock skip
// kerning, which would vary with the digit.
void TextLayout::Measure() {
  Font* font = style_.font.get();
  for (std::size_t i = 0; i < rich_.letters.size(); ++i) {
    TextLetter& letter = rich_.letters[i];
    if (letter.code == '\n') continue;
    const bool isOfClock = IsOfClock(rich_.letters, i);
    letter.advance = font->Advance(isOfClock ? '0' : letter.code);
    if (rich_.looks[letter.look].isBold) letter.advance += 2 * kBoldness;
    if (isOfClock) continue;
    if (i + 1 < rich_.letters.size()) letter.advance += font->Kerning(letter.code, rich_.letters[i + 1].code);
  }
}

// Fixed sizes shrink along with best fit: with a style size of 40 and a chosen size of 20, a fixed
// 30 becomes 15. Reads fontSize_, so Break sets that before it measures.
float TextLayout::SizeOf(const TextLetter& letter) const {
  const TextLook& look = rich_.looks[letter.look];
  if (look.fixedSize == 0) return fontSize_ * look.scale;
  return style_.size > 0 ? look.fixedSize * fontSize_ / style_.size : look.fixedSize;
}

void TextLayout::Arrange() {
  if (!style_.bestFit) {
    Break(style_.size, box_.width);
  } else if (!Break(style_.maxSize, box_.width)) {
    // Whole steps: the largest that fits, or the smallest allowed.
    int fits = 0, tooLarge = static_cast<int>(std::ceil(style_.maxSize - style_.minSize));
    // From 10 to 40 the search runs between steps 0 and 30. The upper end has just failed; the
    // lower is taken untested, as there is nothing smaller to fall back on.
    while (tooLarge - fits > 1) {
      int middle = (fits + tooLarge) / 2;
      (Break(style_.minSize + static_cast<float>(middle), box_.width) ? fits : tooLarge) = middle;
    }
    // The last size tried may have been one that failed, so the lines are made again for the one
    // chosen.
    Break(style_.minSize + static_cast<float>(fits), box_.width);
  }
  // Has to come before Bounds, as it changes the lines and size_.
  if (Alignment().x == 0.5f) Balance();

  Rect bounds = Bounds();
  float top = bounds.y + bounds.height;
  for (Line& line : lines_) {
    line.x = box_.x + (box_.width - line.width) * Alignment().x;
    line.baseline = top - line.ascent;
    top -= line.height * style_.lineSpacing;
    float x = line.x;
    for (std::size_t i = line.begin; i < line.end; ++i) {
      rich_.letters[i].x = x;
      x += rich_.letters[i].advance * SizeOf(rich_.letters[i]);
    }
  }
}

// Under centred lines, a last one of a single word looks lost: breaks them where the longest is as short as
// it can be without another line.
void TextLayout::Balance() {
  // Taken before the trials, as each Break overwrites lines_ and size_. Six halvings narrow the
  // gap to 1/128 of the width: from 400, it shrinks from 200 to about 3. If the text doesn't fit
  // its box, every trial fails and the old width stays.
  const std::size_t count = lines_.size();
  if (count < 2) return;
  float tooNarrow = size_.x / 2, fits = size_.x;
  for (int step = 0; step < 6; ++step) {
    const float middle = (tooNarrow + fits) / 2;
    (Break(fontSize_, middle) && lines_.size() == count ? fits : tooNarrow) = middle;
  }
  Break(fontSize_, fits);
}

// Relies on TextAnchor's order, three to a row from the top: LowerRight is 8, which gives 1 and 1;
// MiddleLeft is 3, which gives 0 and 0.5.
Vec2 TextLayout::Alignment() const {
  int anchor = static_cast<int>(style_.anchor);
  return {static_cast<float>(anchor % 3) / 2, static_cast<float>(anchor / 3) / 2};
}

// The spare room is negative when the text is larger than the box; a centred text then sticks out
// on both sides. As y points up, an upper anchor puts all the room below: 60 for a height of 40 in
// 100.
Rect TextLayout::Bounds() const {
  Vec2 left = box_.Size() - size_, align = Alignment();
  return {box_.x + left.x * align.x, box_.y + left.y * (1 - align.y), size_.x, size_.y};
}

// Fills each line as far as it goes. mayBreak is where the next line could begin, and equals begin
// while there is no such place. The answer is false if a word had to be cut, and it compares the
// size with the box, not with the width passed in.
bool TextLayout::Break(float size, float width) {
  fontSize_ = size;
  lines_.clear();
  size_ = {};
  if (!style_.font) return true;
  const std::vector<TextLetter>& letters = rich_.letters;
  bool isWhole = true;
  std::size_t begin = 0, mayBreak = 0;
  float x = 0;
  for (std::size_t i = 0; i < letters.size(); ++i) {
    // The newline belongs to neither line, so two in a row leave an empty line between them.
    if (letters[i].code == '\n') {
      AddLine(begin, i);
      begin = mayBreak = i + 1;
      x = 0;
      continue;
    }
    x += letters[i].advance * SizeOf(letters[i]);
    // i > begin leaves at least one letter on each line, without which a very narrow box would
    // never let the loop advance. Blanks may hang over the edge.
    if (style_.wraps && i > begin && x > width + kTolerance && letters[i].code != ' ') {
      // A word that is longer than a line is broken where the line ends.
      isWhole = isWhole && mayBreak > begin;
      std::size_t next = mayBreak > begin ? mayBreak : i;
      AddLine(begin, next);
      begin = mayBreak = next;
      x = 0;
      // The letters carried over already take room on the new line. In "ab cd" with room for four
      // letters, d overflows, the first line takes "ab " and x restarts with the width of "cd".
      for (std::size_t j = begin; j <= i; ++j) x += letters[j].advance * SizeOf(letters[j]);
    }
    if (i + 1 < letters.size() && MayBreakBetween(letters[i].code, letters[i + 1].code)) mayBreak = i + 1;
  }
  // Runs even when nothing is left, so an empty text, or one ending in a newline, still has a last
  // line for the caret.
  AddLine(begin, letters.size());
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    size_.x = std::max(size_.x, lines_[i].width);
    // Spacing counts between lines only: three of height 50 at 0.8 take 40 + 40 + 50 = 130.
    size_.y += lines_[i].height * (i + 1 < lines_.size() ? style_.lineSpacing : 1);
  }
  return isWhole && size_.x <= box_.width + kTolerance && size_.y <= box_.height + kTolerance;
}

// The largest letter sets the line's height; an empty line takes that of the font size.
void TextLayout::AddLine(std::size_t begin, std::size_t end) {
  Line line{begin, end};
  float largest = begin == end ? fontSize_ : 0;
  float x = 0;
  for (std::size_t i = begin; i < end; ++i) {
    const TextLetter& letter = rich_.letters[i];
    x += letter.advance * SizeOf(letter);
    // Blanks at the end of a line take no room.
    if (letter.code != ' ') line.width = x;
    largest = std::max(largest, SizeOf(letter));
  }
  line.ascent = style_.font->Ascent() * largest;
  line.height = style_.font->LineHeight() * largest;
  lines_.push_back(line);
}

// The result points into rich_ and lasts only until Set replaces that.
std::string_view TextLayout::LinkAt(Vec2 point) const {
  for (const Line& line : lines_) {
    float top = line.baseline + line.ascent;
    if (point.y > top || point.y < top - line.height) continue;
    for (std::size_t i = line.begin; i < line.end; ++i) {
      const TextLetter& letter = rich_.letters[i];
      int link = rich_.looks[letter.look].link;
      if (link >= 0 && point.x >= letter.x && point.x < letter.x + letter.advance * SizeOf(letter))
        return rich_.links[static_cast<std::size_t>(link)];
    }
  }
  return {};
}

Rect TextLayout::CaretAt(std::size_t byte) const {
  Rect caret{box_.x, box_.y, 0, 0};
  // Keeps the last line that begins at or before the byte. In "ab\ncd", byte 2 stands after b, and
  // byte 3 at the start of the second line. The first line is accepted even if tags push its first
  // letter past the byte.
  for (const Line& line : lines_) {
    if (line.begin > 0 && line.begin < rich_.letters.size() && rich_.letters[line.begin].byte > byte) break;
    // An empty line after a final newline has no letter to compare, so it takes the caret only at
    // the text's end.
    if (line.begin == rich_.letters.size() && line.begin > 0 && byte < text_.size()) break;
    caret = {line.x, line.baseline + line.ascent - line.height, 0, line.height};
    for (std::size_t i = line.begin; i < line.end && rich_.letters[i].byte < byte; ++i)
      caret.x = rich_.letters[i].x + rich_.letters[i].advance * SizeOf(rich_.letters[i]);
  }
  return caret;
}

std::size_t TextLayout::ByteAt(Vec2 point) const {
  const Line* nearest = nullptr;
  // Points above the text go to the first line, points below it to the last.
  for (const Line& line : lines_)
    if (!nearest || point.y < line.baseline + line.ascent) nearest = &line;
  if (!nearest) return 0;
  for (std::size_t i = nearest->begin; i < nearest->end; ++i) {
    const TextLetter& letter = rich_.letters[i];
    // The left half of a letter gives its own byte, the right half that of the next.
    if (point.x < letter.x + letter.advance * SizeOf(letter) / 2) return letter.byte;
  }
  return nearest->end < rich_.letters.size() ? rich_.letters[nearest->end].byte : text_.size();
}

// --- drawing ---

void TextLayout::Draw(Painter& painter, const Affine& map, Color tint) {
  if (rich_.letters.empty() || tint.a <= 0 || !IsInView(painter, map)) return;
  // The root of the determinant is the scale whatever the rotation; a map that stretches by 1 and
  // 4 counts as 2. A flat one gives 0 and must stop here, as Rasterize divides by the scale.
  ChooseScale(std::sqrt(std::abs(map.a * map.d - map.b * map.c)));
  if (scale_ <= 0) return;
  if (signs_.empty() || generation_ != style_.font->Generation()) Rasterize();
  // Whole layers from back to front, so that no outline covers a neighbouring letter.
  if (style_.shadow) DrawLayer(painter, map, Layer::Shadow, tint);
  if (style_.outline > 0) DrawLayer(painter, map, Layer::Edge, tint);
  DrawLayer(painter, map, Layer::Letter, tint);
}

// In a long list most texts aren't. Letters, outlines and shadows reach a little beyond their lines.
bool TextLayout::IsInView(const Painter& painter, const Affine& map) const {
  Rect bounds = Bounds();
  return painter.IsInClip(map.Around({bounds.x - fontSize_, bounds.y - fontSize_,
                                      bounds.width + 2 * fontSize_, bounds.height + 2 * fontSize_}));
}

// While a text grows or shrinks it is drawn with the pictures it has, as long as they are about right. When
// it rests, it gets those of its exact size.
void TextLayout::ChooseScale(float scale) {
  // Resting means the same scale twice running. With pictures made for 1, a text growing through
  // 1.2 and 1.3 keeps them; a second 1.3 redraws it, and so does reaching 1.5 at once.
  bool rests = scale == wantedScale_ || wantedScale_ == 0;
  wantedScale_ = scale;
  bool isNear = scale_ > 0 && scale < scale_ * 1.5f && scale > scale_ * 0.6f;
  if (scale == scale_ || (isNear && !rests)) return;
  scale_ = scale;
  signs_.clear();
}

void TextLayout::Rasterize() {
  Font& font = *style_.font;
  signs_.clear();
  // Noted before any letter is fetched: if fetching makes the font drop its pictures, the numbers
  // differ and the next Draw starts over.
  generation_ = font.Generation();
  for (std::size_t number = 0; number < lines_.size(); ++number) {
    for (std::size_t i = lines_[number].begin; i < lines_[number].end; ++i) {
      const TextLetter& letter = rich_.letters[i];
      if (letter.code == ' ') continue;
      float size = SizeOf(letter);
      bool isBold = rich_.looks[letter.look].isBold;
      // Size 30 at scale 2 gives 60 pixels of 0.5 units each. Size 300 at scale 1 is held at 200
      // pixels, each 1.5 units wide.
      float pixels = std::clamp(std::round(size * scale_), 1.0f, kMostPixels);
      float pixelSize = pixels < kMostPixels ? 1 / scale_ : size / pixels;
      // Small letters are drawn larger where a whole pixel on each side would smear them.
      if (isBold && kBoldness * pixels < 0.75f) {
        // At 20 pixels the growth would be 0.5, yet thickness is at least 1. Drawn at 40 and shown
        // at half size, that 1 is the half pixel wanted.
        pixels *= 2;
        pixelSize /= 2;
      }
      const float lead =
          IsOfClock(rich_.letters, i) ? (font.Advance('0') - font.Advance(letter.code)) / 2 * size : 0;
      // The lead centres a narrow digit in the width of a nought: advances of 0.4 and 0.6 at size
      // 40 shift it by 4.
      Sign sign{{letter.x + lead, lines_[number].baseline}, pixelSize, letter.look, number, {}, {}};
      int thickness = isBold ? std::max(1, Whole(kBoldness * pixels)) : 0;
      sign.letter = font.Draw(letter.code, static_cast<int>(pixels), thickness);
      // Comes on top of the boldness, or the outline of a bold letter would be partly hidden
      // beneath it.
      if (style_.outline > 0) {
        thickness += std::max(1, Whole(style_.outline / sign.pixelSize));
        sign.edge = font.Draw(letter.code, static_cast<int>(pixels), thickness);
      }
      if (sign.letter.page) signs_.push_back(std::move(sign));
    }
  }
}

// A tag's colour still fades with the style's: alphas of 0.5 and 0.5 give 0.25. Shadows and
// outlines ignore tags.
Color TextLayout::ColorOf(const TextLook& look, Layer layer) const {
  if (layer == Layer::Shadow) return style_.shadowColor;
  if (layer == Layer::Edge) return style_.outlineColor;
  return look.color ? look.color->WithAlpha(look.color->a * style_.color.a) : style_.color;
}

Shade TextLayout::ShadeOf(const Sign& sign, Layer layer, Color tint) const {
  const TextLook& look = rich_.looks[sign.look];
  if (layer != Layer::Letter || look.color || !style_.lowerColor) return ColorOf(look, layer) * tint;
  // The gradient spans the height of a capital, which is about 0.7 of the size.
  float height = lines_[sign.line].ascent * 0.7f / style_.font->Ascent();
  // Turns a height in picture pixels into a colour. On a line whose largest letter is 40 the
  // gradient is 28 high, so 14 above the baseline is halfway; parts below the baseline keep
  // lowerColor.
  auto at = [&](float pixels) {
    return Lerp(*style_.lowerColor, style_.color, Clamp01(pixels * sign.pixelSize / height)) * tint;
  };
  return {at(sign.letter.place.y + sign.letter.place.height), at(sign.letter.place.y)};
}

void TextLayout::DrawLayer(Painter& painter, const Affine& map, Layer layer, Color tint) const {
  // Upright and at rest, letters lie pixel on pixel.
  bool isSharp = map.b == 0 && map.c == 0 && map.a == map.d && map.a == scale_;
  Affine moved = map;
  if (isSharp) {
    moved.x = std::round(moved.x);
    moved.y = std::round(moved.y);
  }
  Vec2 offset = layer == Layer::Shadow ? *style_.shadow : Vec2{};
  for (const Sign& sign : signs_) {
    // An outlined text casts the shadow of its outline; without one the plain letter serves.
    const Glyph& glyph = layer != Layer::Letter && sign.edge.page ? sign.edge : sign.letter;
    float slant = rich_.looks[sign.look].isItalic ? kSlant : 0;
    Vec2 pen = sign.pen + offset;
    // The slant grows with the height above the baseline, so letters lean from their feet: 10
    // pixels up shifts by 2.
    Affine place = moved * Affine{sign.pixelSize, 0, slant * sign.pixelSize, sign.pixelSize, pen.x, pen.y};
    if (isSharp) {
      place.x = std::round(place.x);
      place.y = std::round(place.y);
    }
    painter.DrawQuad(glyph.page.get(), glyph.place, glyph.uv, ShadeOf(sign, layer, tint), place);
  }
  // Signs took the offset through their pens; underlines use the lines' own coordinates and need
  // it in the map.
  moved = moved * Affine{1, 0, 0, 1, offset.x, offset.y};
  for (const Line& line : lines_) DrawUnderlines(painter, moved, line, layer, tint);
}

void TextLayout::DrawUnderlines(Painter& painter, const Affine& map, const Line& line, Layer layer,
                                Color tint) const {
  for (std::size_t i = line.begin; i < line.end;) {
    const TextLetter& first = rich_.letters[i];
    const TextLook& look = rich_.looks[first.look];
    float right = first.x;
    // Always takes at least the first letter, which moves the outer loop on. Each change of look
    // starts a new stroke with its own colour and size.
    for (; i < line.end && rich_.letters[i].look == first.look; ++i)
      right = rich_.letters[i].x + rich_.letters[i].advance * SizeOf(rich_.letters[i]);
    if (!look.isUnderlined) continue;
    // Blanks hanging at the line's end get no stroke.
    right = std::min(right, line.x + line.width);
    float size = SizeOf(first), edge = layer == Layer::Letter ? 0 : style_.outline;
    // At size 40 the stroke runs from 6.4 to 3.6 below the baseline; behind the letters it is
    // wider by the outline on every side.
    Rect stroke{first.x - edge, line.baseline - 0.16f * size - edge, right - first.x + 2 * edge,
                0.07f * size + 2 * edge};
    // Takes ColorOf rather than ShadeOf, so the gradient leaves underlines in the plain style
    // colour.
    painter.DrawQuad(nullptr, stroke, {}, ColorOf(look, layer) * tint, map);
  }
}

}  // namespace engine
