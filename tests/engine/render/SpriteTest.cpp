/*
 * Draws small sprites to painters without a window and compares the pixels read back with rows
 * worked out by hand. The slicing and tiling tests share one striped sprite, whose colours tell
 * which part of it reached a pixel. The atlas tests take a page and its JSON through a library to
 * a found sprite, and feed in descriptions that must be refused.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "engine/render/Painter.h"
#include "engine/render/Sprite.h"

namespace engine {
namespace {

using testing::ElementsAre;

const Rgba kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0);

std::vector<Rgba> Row(const Image& image, int y) {
  auto row = image.pixels.begin() + std::ptrdiff_t{y} * image.width;
  return {row, row + image.width};
}

// Columns of three red, three green and three blue pixels, with a border around the green ones.
std::shared_ptr<Sprite> Stripes() {
  Image image(9, 3);
  for (int i = 0; i < 27; ++i) image.pixels[i] = i % 9 < 3 ? kRed : i % 9 < 6 ? kGreen : kBlue;
  auto sprite = Sprite::Of(std::make_shared<Texture>(image));
  sprite->border = {3, 0, 3, 0};
  return sprite;
}

TEST(Sprite, SlicedKeepsItsBordersAndShrinksThemTogetherWhereRoomIsShort) {
  auto sprite = Stripes();
  auto painter = Painter::OffScreen(18, 1);
  auto draw = [&](float width) {
    // Wipes what the last call drew; the black pixel beside the narrow box relies on that.
    painter->BeginFrame();
    DrawSliced(*painter, *sprite, {0, 0, width, 1}, 1);
    return Row(painter->Read(), 0);
  };
  std::vector<Rgba> wide = draw(18);
  // The borders keep their 3 pixels at either end, and the green middle is stretched from 3 to 18
  // - 6 = 12.
  EXPECT_THAT(std::vector(wide.begin(), wide.begin() + 3), testing::Each(kRed));
  EXPECT_EQ(wide[9], kGreen);
  EXPECT_THAT(std::vector(wide.begin() + 15, wide.end()), testing::Each(kBlue));
  // Borders of 3 + 3 don't fit into 2 pixels, so both shrink to a third, 1 pixel each, and no
  // green is left.
  std::vector<Rgba> narrow = draw(2);
  EXPECT_EQ(narrow[0], kRed);
  EXPECT_EQ(narrow[1], kBlue);
  EXPECT_EQ(narrow[2], kBlack);
}

TEST(Sprite, TilesStartAtTheOffsetAndEndWithTheBox) {
  auto sprite = Stripes();
  auto painter = Painter::OffScreen(12, 1);
  painter->BeginFrame();
  // An offset of -2/3 wraps round to 1/3 of the sprite, so the first pixel shows column 3, the
  // first green one. The next repeat starts at pixel 6 and is cut after 5 columns by the box's
  // width of 11.
  DrawTiled(*painter, *sprite, {0, 0, 11, 1}, 1, {}, {}, {}, {-2.0f / 3, 0});
  EXPECT_THAT(Row(painter->Read(), 0), ElementsAre(kGreen, kGreen, kGreen, kBlue, kBlue, kBlue, kRed, kRed,
                                                   kRed, kGreen, kGreen, kBlack));
  DrawTiled(*painter, *sprite, {0, 0, 11, 1}, 0);  // Ends.
}

TEST(Atlas, SpritesLieWhereTheyWereBeforeTrimming) {
  std::string folder = testing::TempDir() + "/atlas";
  Image page(8, 6);
  for (int i = 0; i < 4; ++i) page.At(4 + i % 2, 2 + i / 2) = i < 2 ? kRed : kGreen;
  ASSERT_TRUE(Files::Write(folder + "/atlas-0.png", page.EncodePng()));
  // The density of 0.5 makes the size of 8 x 8 only 4 x 4 page pixels, while rect and offset count
  // page pixels already. The patch of 2 x 2 thus lies one pixel from the left in a square of 4.
  ASSERT_TRUE(
      Files::Write(folder + "/sprites.json", R"({"pages": ["atlas-0.png"], "density": 0.5, "sprites": {
      "UI/Flag": {"page": 0, "rect": [4, 2, 2, 2], "offset": [1, 0], "size": [8, 8], "pivot": [0, 0.5],
                  "border": [1, 2, 3, 4], "pixelsPerUnit": 4}}})"));
  SpriteLibrary library;
  library.Add("built-in", Atlas::Load(folder));
  auto sprite = library.Find("UI/Flag");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->Name(), "Flag");
  // 8 pixels at 4 per unit are 2 units, and the pivot at half the height puts the lower edge at
  // -1.
  EXPECT_EQ(sprite->Bounds(), (Rect{0, -1, 2, 2}));
  EXPECT_EQ(sprite->border, (Sprite::Edges{1, 2, 3, 4}));
  auto painter = Painter::OffScreen(4, 4);
  painter->BeginFrame();
  DrawSprite(*painter, *sprite, {0, 0, 4, 4});
  Image image = painter->Read();
  EXPECT_THAT(Row(image, 0), ElementsAre(kBlack, kRed, kRed, kBlack));
  EXPECT_THAT(Row(image, 1), ElementsAre(kBlack, kGreen, kGreen, kBlack));
  EXPECT_THAT(Row(image, 2), testing::Each(kBlack));
}

TEST(Atlas, DownloadedOnesJoinAndBadOnesAreNamed) {
  auto picture = std::make_shared<Texture>(Image(4, 4, kBlue));
  SpriteLibrary library;
  library.Add("new.png", std::make_shared<Atlas>(
                             R"({"sprites": {"Hat": {"rect": [0, 0, 4, 2], "size": [4, 2]}}})", picture));
  ASSERT_TRUE(library.Has("new.png"));
  EXPECT_EQ(library.Find("Hat")->texture, picture);
  EXPECT_FALSE(library.Find("Shoe"));
  library.Remove("new.png");
  EXPECT_FALSE(library.Find("Hat"));

  for (const char* bad : {
           "{",
           R"({"sprites": 3})",
           R"({"sprites": {"Hat": {"rect": [2, 0, 4, 2], "size": [4, 2]}}})",  // Beyond the picture.
           R"({"sprites": {"Hat": {"page": 1, "rect": [0, 0, 4, 2], "size": [4, 2]}}})",  // No such page.
           R"({"sprites": {"Hat": {"rect": [0, 0, 4, 2], "size": [0, 2]}}})",
       }) {
    EXPECT_THROW(Atlas(bad, picture), DataError) << bad;
  }
  EXPECT_THROW(Atlas::Load("/nowhere"), DataError);
}

}  // namespace
}  // namespace engine
