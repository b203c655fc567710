/*
 * Checks text from its tags to its pixels. Parsed text is turned back into a short notation for
 * comparison, and layouts are asked for their lines, sizes, links and carets or drawn to a painter
 * without a window, where the bounds of a colour are measured. The layout tests share a style, a
 * layout and a painter, which are made anew for each test; a changed style counts only from the
 * next call of Set. The last tests load fonts directly, some from a temporary folder.
 */
#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "engine/render/Painter.h"
#include "engine/render/text/TextLayout.h"

namespace engine {
namespace {

const char* kFont = "Data/Fonts/Quicksand-Bold.ttf";

// "<b>" and so on around letters, in one order whatever the order of the tags.
std::string Describe(const RichText& text) {
  std::string result;
  // Look 0 is that of text outside all tags, so a text that starts with it gets no brackets, and a
  // return to it shows as "[]".
  std::uint32_t last = 0;
  for (const TextLetter& letter : text.letters) {
    const TextLook& look = text.looks[letter.look];
    if (letter.look != last) {
      result += '[';
      if (look.isBold) result += 'b';
      if (look.isItalic) result += 'i';
      if (look.isUnderlined) result += 'u';
      if (look.color) result += ToJson(*look.color).AsText();
      if (look.fixedSize > 0) result += std::to_string(static_cast<int>(look.fixedSize));
      if (look.scale != 1) result += "x" + std::to_string(static_cast<int>(look.scale * 100));
      if (look.link >= 0) result += text.links[static_cast<std::size_t>(look.link)];
      result += ']';
    }
    last = letter.look;
    // Whatever isn't ASCII becomes one question mark per letter, not per byte.
    result += letter.code < 0x80 ? static_cast<char>(letter.code) : '?';
  }
  return result;
}

TEST(RichText, ReadsTagsAndLeavesEverythingElse) {
  // Tags may close in any order: in the first case </b> ends only the bold, and the italics go on.
  // A plain size is a fixed one, a percentage a scale. Tags that are unknown, have bad values or
  // close nothing stay as text. In the last case the invisible space is dropped and the tab
  // becomes a blank.
  const std::pair<const char*, const char*> kCases[] = {
      {"a<b>b<i>c</b>d</i>e", "a[b]b[bi]c[i]d[]e"},
      {"<color=#FF0000>a<color=#00FF00>b</color>c</color>", "[#FF0000]a[#00FF00]b[#FF0000]c"},
      {"<size=30>a</size><size=50%>b</size>", "[30]a[x50]b"},
      {"<link=\"a b\"><u>x</u></link>y", "[ua b]x[]y"},
      {"1 < 2 <3> </b> <size=huge> <color=nocolor>x<br>y", "1 < 2 <3> </b> <size=huge> <color=nocolor>x\ny"},
      {"<b", "<b"},
      {"\xC3\xA9\xFF\xE2\x80\x8Bz\t.", "??z ."},  // A letter, a broken byte, an invisible space.
  };
  for (auto [text, expected] : kCases) EXPECT_EQ(Describe(ParseText(text, true)), expected);
  EXPECT_EQ(Describe(ParseText("<b>a</b>", false)), "<b>a</b>");
}

class TextLayoutTest : public testing::Test {
 protected:
  TextLayoutTest() {
    style.font = Font::Load(kFont);
    // Many numbers below follow from this size: a line is 20 * 1.25 = 25 high, so in a box of 100
    // the first one spans y 75 to 100.
    style.size = 20;
    style.anchor = TextAnchor::UpperLeft;
  }
  // The bounds of all pixels of a colour, y pointing up.
  Rect BoundsOf(auto isInk) {
    Image image = painter->Read();
    // Starts inside out, so that the first match sets all four edges. Without a match the width
    // and height come out negative.
    int x0 = image.width, y0 = image.height, x1 = 0, y1 = 0;
    for (int y = 0; y < image.height; ++y) {
      for (int x = 0; x < image.width; ++x) {
        if (!isInk(image.At(x, y))) continue;
        x0 = std::min(x0, x), x1 = std::max(x1, x + 1);
        y0 = std::min(y0, y), y1 = std::max(y1, y + 1);
      }
    }
    // Rows count from the top, so y is turned over: ink in rows 10 to 19 of 100 gives y1 = 20,
    // hence y = 80 and a height of 10.
    return {float(x0), float(image.height - y1), float(x1 - x0), float(y1 - y0)};
  }

  TextStyle style;
  TextLayout layout;
  std::unique_ptr<Painter> painter = Painter::OffScreen(200, 100);
};

TEST_F(TextLayoutTest, BreaksLinesBetweenWordsAndOnlyThenWithin) {
  auto lines = [&](const char* text, float width) {
    layout.Set(text, style, {0, 0, width, 100});
    EXPECT_LE(layout.Size().x, width + 0.1f);
    return layout.LineCount();
  };
  EXPECT_EQ(lines("one two", 100), 1);
  EXPECT_EQ(lines("one two", 50), 2);
  EXPECT_EQ(lines("one two      ", 82), 1);  // Blanks at the end may stand outside.
  // The newline at the end opens a third, empty line.
  EXPECT_EQ(lines("one\ntwo\n", 100), 3);
  EXPECT_EQ(lines("Donaudampfschiff", 100), 2);
  layout.Set("日本語", style, {0, 0, 1000, 100});
  // The width has room for three letters. The full stop would be the fourth, so the letter before
  // it goes down with it: two letters, then three, then one. Broken without this rule, the text
  // would take two lines.
  EXPECT_EQ(lines("日本語。日本", layout.Size().x + 1), 3);  // Never a full stop at the start of a line.
  layout.Set("Oh Bravo", style, {0, 0, 1000, 100});
  // Only the exclamation mark is too wide. The blank before it is no place to break, so the whole
  // of "Bravo !" moves down, and the caret at byte 3, before the B, stands lower than the one at
  // 0.
  lines("Oh Bravo !", layout.Size().x + 1);
  EXPECT_LT(layout.CaretAt(3).y, layout.CaretAt(0).y) << "French has a blank before it";
  style.wraps = false;
  layout.Set("one two", style, {0, 0, 50, 100});
  EXPECT_EQ(layout.LineCount(), 1);
}

TEST_F(TextLayoutTest, LeavesNoWordAloneUnderCentredLines) {
  const char* text = "A short text with one word alone";
  const Rect box{0, 0, 260, 100};
  layout.Set(text, style, box);
  // The width is that of the widest line. Set from the left, the first line takes all the words it
  // can; centred, the words are shared out between two lines, which makes the widest one much
  // shorter.
  const float uneven = layout.Size().x;
  style.anchor = TextAnchor::MiddleCenter;
  layout.Set(text, style, box);
  EXPECT_EQ(layout.LineCount(), 2);
  EXPECT_LT(layout.Size().x, uneven * 0.75f);
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatFits) {
  style.bestFit = true;
  style.minSize = 8;
  style.maxSize = 40;
  auto size = [&](const char* text, Rect box) {
    layout.Set(text, style, box);
    return layout.FontSize();
  };
  EXPECT_EQ(size("Hi", {0, 0, 200, 100}), 40);
  EXPECT_EQ(size("Hi", {0, 0, 200, 30}), 24);  // A line is 1.25 times as high as its size.
  // The smallest size is used even where the text doesn't fit at it.
  EXPECT_EQ(size("An endless amount of words", {0, 0, 10, 10}), 8);
  float fitted = size("Several words to be fitted", {0, 0, 120, 60});
  EXPECT_TRUE(layout.Size().x <= 120.1f && layout.Size().y <= 60.1f);
  style.bestFit = false;
  // One size more has to overflow in width or height, or the fitted size was not the largest.
  style.size = fitted + 1;
  layout.Set("Several words to be fitted", style, {0, 0, 120, 60});
  EXPECT_TRUE(layout.Size().x > 120 || layout.Size().y > 60);
}

TEST_F(TextLayoutTest, FindsLinksAndCarets) {
  layout.Set("Read <link=terms>this</link>, please", style, {0, 0, 200, 100});
  EXPECT_EQ(layout.LinkAt({70, 90}), "terms");
  EXPECT_EQ(layout.LinkAt({20, 90}), "");
  // Below the only line, which ends at y 75, there is no link, though x is within the word.
  EXPECT_EQ(layout.LinkAt({70, 60}), "");

  style.isRich = false;
  std::string text = "äb\nc";
  layout.Set(text, style, {0, 0, 200, 100});
  // The first letter takes bytes 0 and 1, so 1 is no place for a caret. Byte 3 is the newline,
  // whose caret still stands on the first line; 4 starts the second and 5 is the end.
  for (std::size_t byte : {0, 2, 3, 4, 5}) {
    Rect caret = layout.CaretAt(byte);
    EXPECT_EQ(layout.ByteAt(caret.Center()), byte);
    EXPECT_EQ(caret.y, byte < 4 ? 75 : 50);
  }
  // Far to the right of a line its end is found, before the newline.
  EXPECT_EQ(layout.ByteAt({500, 90}), 3u);
  layout.Set("", style, {10, 0, 200, 100});
  // An empty text still has a caret, one line high and of no width.
  EXPECT_EQ(layout.CaretAt(0), (Rect{10, 75, 0, 25}));
}

TEST_F(TextLayoutTest, DrawsSharpAtEveryScaleWhereTheAnchorSays) {
  auto draw = [&](const Affine& map) {
    painter->BeginFrame({0, 0, 0, 1});
    layout.Draw(*painter, map);
    return BoundsOf([](Rgba pixel) { return pixel.r > 100; });
  };
  style.anchor = TextAnchor::LowerRight;
  layout.Set("I", style, {0, 0, 50, 50});
  Rect small = draw({});
  EXPECT_NEAR(small.height, 14, 1);  // A capital is 0.7 of the size high and stands on the descent.
  EXPECT_NEAR(small.y, 5, 1);
  EXPECT_GT(small.x, 40);
  Rect large = draw({2, 0, 0, 2, 100, 0});
  EXPECT_NEAR(large.height, 28, 1);
  EXPECT_NEAR(large.y, 10, 1);
  // The stem's edges take one pixel at most, as the letter is drawn for this size.
  draw({2, 0, 0, 2, 100, 0});
  Image image = painter->Read();
  int grey = 0, bright = 0;
  // Row 75 from the top crosses the stem, which spans about y 10 to 38. A small letter merely
  // stretched to twice its size would have wider grey edges.
  for (int x = 0; x < 200; ++x) {
    int red = image.At(x, 75).r;
    grey += red > 0 && red < 255;
    bright += red == 255;
  }
  EXPECT_LE(grey, 2);
  EXPECT_GE(bright, 2);
}

TEST_F(TextLayoutTest, ARunningClockStandsStill) {
  const auto widthOf = [&](const char* text) {
    layout.Set(text, style, {0, 0, 500, 50});
    return layout.Size().x;
  };
  // The digits of a clock all get the same width, so the text doesn't shift as the time changes.
  EXPECT_FLOAT_EQ(widthOf("11:11"), widthOf("44:08"));
  EXPECT_LT(widthOf("1,111"), widthOf("4,408")) << "other numbers are set as words are";
}

TEST_F(TextLayoutTest, ColoursItsLayers) {
  style.size = 60;
  style.color = {1, 0, 0, 1};
  style.lowerColor = Color{0, 1, 0, 1};
  style.outline = 4;
  style.outlineColor = {0, 0, 1, 1};
  style.shadow = Vec2{20, 0};
  style.shadowColor = {1, 1, 1, 1};
  layout.Set("I", style, {10, 0, 100, 100});
  painter->BeginFrame({0, 0, 0, 1});
  layout.Draw(*painter, {});
  Rect red = BoundsOf([](Rgba p) { return p.r > 180 && p.g < 80 && p.b < 80; });
  Rect green = BoundsOf([](Rgba p) { return p.g > 180 && p.r < 80 && p.b < 80; });
  Rect blue = BoundsOf([](Rgba p) { return p.b > 180 && p.r < 80 && p.g < 80; });
  Rect white = BoundsOf([](Rgba p) { return p == Rgba(); });
  // The colour runs from red at the top to green at the bottom; the limits of 180 and 80 leave out
  // the mixed part between.
  EXPECT_GT(red.y, green.y + green.height);
  // A capital is 0.7 * 60 = 42 high, and the outline adds 4 above and below.
  EXPECT_NEAR(blue.height, 42 + 8, 3);
  EXPECT_NEAR(blue.x, red.x - 4, 1.5f);
  // The shadow is cast by the outlined letter, so its right edge lies 20 beyond that of the
  // outline.
  EXPECT_NEAR(white.x + white.width, blue.x + blue.width + 20, 1.5f);
}

TEST_F(TextLayoutTest, SurvivesMoreSizesThanItsPagesHold) {
  layout.Set("Keep", style, {0, 0, 200, 100});
  auto draw = [&] {
    painter->BeginFrame({0, 0, 0, 1});
    layout.Draw(*painter, {});
    return painter->Read().pixels;
  };
  std::vector<Rgba> before = draw();
  int generation = style.font->Generation();
  // Draws ever larger letters until the font counts up its generation. The layout still knows its
  // letters from before and has to fetch them again when drawn. The limit of 200 only keeps the
  // loop from running on; the assertion below tells if it was reached in vain.
  for (int size = 20; size < 200 && style.font->Generation() == generation; ++size)
    for (char32_t letter = 'A'; letter < 'Z'; ++letter) style.font->Draw(letter, size, 0);
  ASSERT_NE(style.font->Generation(), generation);
  EXPECT_EQ(draw(), before);
}

TEST(Font, TakesWhatItLacksFromTheListedFiles) {
  std::string folder = testing::TempDir() + "/fonts/";
  ASSERT_TRUE(Files::Write(folder + "Main.ttf", *Files::ReadBytes(kFont)));
  ASSERT_TRUE(Files::Write(folder + "Other.ttf", *Files::ReadBytes("Data/Fonts/NotoSans-Bold.ttf")));
  Files::Delete(folder + "fallbacks.json");  // From an earlier run.
  auto alone = Font::Load(folder + "Main.ttf");
  ASSERT_TRUE(Files::Write(folder + "fallbacks.json", R"(["missing.ttf", "Other.ttf"])"));
  // The same path is loaded again while the first font is still held, and yet the new list must
  // count. The missing file in it is passed over, whereas a missing main file or a broken list
  // throws.
  auto complete = Font::Load(folder + "Main.ttf");
  EXPECT_NE(alone->Advance(U'Ж'), complete->Advance(U'Ж'));
  EXPECT_EQ(alone->Advance(U'A'), complete->Advance(U'A'));
  EXPECT_THROW(Font::Load(folder + "none.ttf"), DataError);
  ASSERT_TRUE(Files::Write(folder + "fallbacks.json", "["));
  EXPECT_THROW(Font::Load(folder + "Main.ttf"), DataError);
}

TEST(Font, MovesPairsTogetherButNeverApart) {
  const auto font = Font::Load(kFont);
  EXPECT_LT(font->Kerning(U'T', U'o'), -0.05f);
  // Only pairs that move closer have a kerning other than 0.
  EXPECT_EQ(font->Kerning(U'r', U'v'), 0) << "Morvath, Harvest";
}

}  // namespace
}  // namespace engine
