/*
 * Writes bundles to a test folder, opens them and checks what can then be loaded, drawn or
 * refused. Beach makes the contents in memory, WriteBundle puts them at path_ and
 * AssetBundle::Open reads them back. ColorOf draws a sprite, which tells from which bundle its
 * picture came. A refused bundle shows as a null result together with the one error that
 * TakeErrors hands over.
 */
#include "engine/canvas/ImageView.h"
#include "engine/render/Painter.h"
#include "engine/resources/AssetBundle.h"
#include "engine/resources/BundleOf.h"
#include "support/TestFolder.h"
#include "support/Webp.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class AssetBundleTest : public WorldTest {
 protected:
  // A picture of one colour, and a card that shows it.
  static std::map<std::string, std::string> Beach(Rgba color) {
    return {
        {"page.png", ToText(Image(2, 2, color).EncodePng())},
        {"sprites.json", R"({"pages":["page.png"],"sprites":{"beach/Sky":{"rect":[0,0,2,2],"size":[2,2]}}})"},
        {"Cards/Card.template.json", R"({"name":"Card","Image":{"sprite":"beach/Sky"}})"}};
  }
  // Draws the sprite over a target of a single pixel and reads that pixel, which is enough because
  // the pictures here have one colour.
  static Rgba ColorOf(const Sprite& sprite) {
    auto painter = Painter::OffScreen(1, 1);
    painter->BeginFrame();
    DrawSprite(*painter, sprite, {0, 0, 1, 1});
    return painter->Read().At(0, 0);
  }

  TestFolder folder_;
  std::string path_ = folder_.Path("beach.sd");
};

TEST_F(AssetBundleTest, ItsFilesAreFoundLikeThoseThatAreBuiltIn) {
  const Rgba red(255, 0, 0), blue(0, 0, 255);
  WriteBundle(path_, "beach", Beach(red));
  auto bundle = AssetBundle::Open(path_);
  ASSERT_TRUE(bundle);
  // A newer file comes while the old one is open, and its picture not read yet. Old ones have PNG pages.
  auto newer = Beach(blue);
  // The page keeps its name though it now holds WebP, so the ending of the name must not decide
  // how it is decoded.
  newer["page.png"] = ToText(WebpOf(Image(2, 2, blue)));
  WriteBundle(path_, "beach", newer);
  auto card = bundle->LoadAsset<Template>("Cards/Card");
  ASSERT_TRUE(card);
  EXPECT_EQ(ColorOf(*card->Root().Get<ImageView>()->GetSprite()), red);
  EXPECT_EQ(bundle->LoadAsset<Template>("Cards/Other"), nullptr);
  // A bundle answers for its own files only: UI/Panel is built in, so Load finds it and the bundle
  // does not.
  EXPECT_EQ(bundle->LoadAsset<Sprite>("UI/Panel"), nullptr);
  EXPECT_TRUE(Load<Sprite>("UI/Panel"));

  // The result is not kept, yet Load finds the new sprite, and finds it before that of the older
  // bundle, which is still open.
  ASSERT_TRUE(AssetBundle::Open(path_));
  EXPECT_EQ(ColorOf(*Load<Sprite>("beach/Sky")), blue);
}

TEST_F(AssetBundleTest, APictureThatNoTextureCanHoldIsRefused) {
  const Image longest(Image::kLongestSide, 1), tooWide(Image::kLongestSide + 1, 1),
      tooHigh(1, Image::kLongestSide + 1);
  EXPECT_EQ(Image::Decode(longest.EncodeJpeg()).width, longest.width);
  for (const Bytes& file :
       {tooWide.EncodePng(), tooHigh.EncodePng(), tooWide.EncodeJpeg(), tooHigh.EncodeJpeg()})
    EXPECT_THROW(Image::Decode(file), DataError);

  auto bundle = Beach({});
  // The sprite needs only 2 by 2 pixels of this page, but the whole page has to fit, and Open
  // already refuses it.
  bundle["page.png"] = ToText(tooWide.EncodePng());
  WriteBundle(path_, "beach", bundle);
  EXPECT_FALSE(AssetBundle::Open(path_));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("No texture can hold a picture of 8193 by 1")));
}

TEST_F(AssetBundleTest, WhatIsNoBundleIsNamedWithItsFault) {
  // This bundle is whole in itself, but its sprites.json names a page that it does not hold.
  auto bundle = Beach({});
  bundle.erase("page.png");
  WriteBundle(folder_.Path("torn"), "beach", bundle);
  WriteBundle(path_, "beach", Beach({}));
  const std::string whole = *Files::ReadText(path_);
  const std::pair<std::string, const char*> cases[] = {{whole.substr(0, whole.size() - 1), "cut off"},
                                                       {whole.substr(0, 20), "no list of its files"},
                                                       {"\x89PNG\r\n", "no list of its files"},
                                                       {"{\"files\": \n", "line 1"},
                                                       {"{}\n", "no name"},
                                                       {*Files::ReadText(folder_.Path("torn")), "page.png"}};
  // Each content replaces the last at the same path, and must give exactly one error with both the
  // path and the fault.
  for (const auto& [content, fault] : cases) {
    ASSERT_TRUE(Files::Write(path_, content));
    EXPECT_FALSE(AssetBundle::Open(path_));
    EXPECT_THAT(TakeErrors(), ElementsAre(AllOf(HasSubstr(path_), HasSubstr(fault))));
  }
}

}  // namespace
}  // namespace engine
