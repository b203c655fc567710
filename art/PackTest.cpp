/*
 * Runs art_pack and art_draw as processes of their own on small drawings in a temporary folder,
 * and checks the files they leave. A test calls Draw for its drawings, which renders them and
 * lists their names, and then Pack, which runs the modes folder, index and pair in turn. The pages
 * and JSON are then read back and compared with the rendered pictures. Messages of the last
 * command lie in a file named errors, from which the tests take the reason of a failure.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <webp/decode.h>

#include <cmath>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <map>
#include <sstream>

#include "Picture.h"
#include "engine/base/Json.h"

namespace art {
namespace {

namespace fs = std::filesystem;
using engine::Json;
using testing::HasSubstr;

// A missing file reads as empty text instead of throwing, so that the comparison after it fails
// and not the helper.
std::string ReadText(const fs::path& file) {
  std::ifstream in(file);
  return {std::istreambuf_iterator<char>(in), {}};
}

// Empty if the file is missing or damaged.
Picture ReadWebp(const fs::path& file) {
  const std::string bytes = ReadText(file);
  const auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
  int width = 0, height = 0;
  if (!WebPGetInfo(data, bytes.size(), &width, &height)) return {};
  Picture picture(width, height);
  // Four bytes a pixel, written as red, green, blue, alpha. On a little-endian machine this puts
  // red in the lowest byte and alpha in the highest.
  const std::size_t size = picture.pixels.size() * 4;
  auto* pixels = reinterpret_cast<std::uint8_t*>(picture.pixels.data());
  return WebPDecodeRGBAInto(data, bytes.size(), pixels, size, width * 4) ? picture : Picture();
}

// A tool that was built beside these tests.
std::string Tool(const std::string& name) {
  // Goes by where the test program lies, so the working directory doesn't matter.
  return fs::read_symlink("/proc/self/exe").replace_filename(name).string();
}

// Renders and packs drawings as the build does.
class PackTest : public testing::Test {
 protected:
  void SetUp() override { fs::create_directories(home_ / "Kit"); }
  void TearDown() override { fs::remove_all(home_); }

  // Name holds the folder too, as in Kit/Ball, and its SVG and PNG end up side by side. Names are
  // appended to Kit.txt, so who draws the same name again must remove that list first. The density
  // has to be the one later given to Pack, which rejects pictures of another size.
  bool Draw(const std::string& name, const std::string& svg, double density = 1) {
    std::ofstream(home_ / (name + ".svg")) << svg;
    std::ofstream(home_ / "Kit.txt", std::ios::app) << name << '\n';
    std::string file = (home_ / name).string();
    return Run(RSVG_CONVERT " --zoom " + std::to_string(density) + " -o " + file + ".png " + file + ".svg");
  }
  // The home folder serves as drawings, as rendered and, unless told otherwise, as the store of
  // written pages. What is passed as written is joined to its path as it stands, and so begins
  // with a slash. The first mode that fails ends the chain, which keeps its message from being
  // overwritten.
  bool Pack(const std::string& density = "1", const std::string& written = {}) {
    std::string home = home_.string() + ' ';
    fs::create_directories(home_ / "pages");
    return Run(Tool("art_pack") + " folder Kit " + density + ' ' + home + home + home_.string() +
               "/pages 512 " + home_.string() + written) &&
           Run(Tool("art_pack") + " index " + density + ' ' + home + home_.string() + "/pages Kit") &&
           Run(Tool("art_pack") + " pair Kit " + density + ' ' + home + home + home_.string() + "/Pair");
  }
  bool Run(const std::string& command) {
    return std::system((command + " 2>" + (home_ / "errors").string()).c_str()) == 0;
  }

  // The process id keeps test programs that run side by side out of each other's files.
  fs::path home_ = fs::path(testing::TempDir()) / ("art_pack_test_" + std::to_string(::getpid()));
};

std::string Svg(int width, int height, const std::string& inside, const std::string& attributes = "") {
  std::ostringstream out;
  out << "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 " << width << ' ' << height << "\" "
      << attributes << ">" << inside << "</svg>";
  return out.str();
}

// Puts a sprite together again from its page, as the game does, and compares it with what was drawn.
void ExpectWhole(const Picture& drawn, const Picture& page, const Json& sprite, const std::string& name) {
  // The rect is where the part lies on the page, the offset where it was cut out of the picture.
  const Json &rect = sprite["rect"], &offset = sprite["offset"];
  int left = offset.At(0).AsInt(), top = offset.At(1).AsInt(), w = rect.At(2).AsInt(), h = rect.At(3).AsInt();
  int x0 = rect.At(0).AsInt(), y0 = rect.At(1).AsInt();
  // Counted, so that a sprite one pixel off gives one failure and not thousands.
  int wrong = 0;
  for (int y = 0; y < drawn.height; ++y) {
    for (int x = 0; x < drawn.width; ++x) {
      std::uint32_t pixel = drawn.At(x, y);
      bool inside = x >= left && x < left + w && y >= top && y < top + h;
      if (!inside) {
        wrong += Picture::Alpha(pixel) != 0;
      } else if (Picture::Alpha(pixel) != 0) {
        wrong += page.At(x0 + x - left, y0 + y - top) != pixel;
      } else {
        // The colour of an invisible pixel may differ, but it must stay invisible.
        wrong += Picture::Alpha(page.At(x0 + x - left, y0 + y - top)) != 0;
      }
    }
  }
  EXPECT_EQ(wrong, 0) << name;
}

TEST_F(PackTest, EverySpriteComesBackWholeFromItsPage) {
  const std::string full = "<rect width=\"100%\" height=\"100%\" fill=\"#8a5a34\"/>";
  for (double density : {1.0, 0.5}) {
    // Draw appends, so the second density would otherwise list every sprite twice.
    fs::remove(home_ / "Kit.txt");
    std::vector<std::string> names{"Kit/Ball", "Kit/Panel", "Kit/Backdrop"};
    ASSERT_TRUE(Draw(names[0],
                     Svg(129, 97, "<circle cx=\"60\" cy=\"50\" r=\"20\" fill=\"red\" opacity=\".5\"/>",
                         "data-pivot=\"0.5 0\" data-pixels-per-unit=\"50\""),
                     density));
    ASSERT_TRUE(
        Draw(names[1],
             Svg(90, 90, "<rect x=\"9\" y=\"9\" width=\"72\" height=\"72\"/>", "data-border=\"30 31 32 28\""),
             density));
    ASSERT_TRUE(Draw(names[2], Svg(2000, 600, full), density));
    // At density 1 a tile takes up to 404 by 349 with its padding, so a page of 512 holds one. At
    // 0.5 it takes about 204 by 175, and at most four fit.
    for (int i = 0; i < 6; ++i) {  // More than one page takes.
      names.push_back("Kit/Tile" + std::to_string(i));
      ASSERT_TRUE(Draw(names.back(), Svg(400 - i, 340 + i, full), density));
    }
    ASSERT_TRUE(Pack(density == 1 ? "1" : "0.5")) << ReadText(home_ / "errors");

    Json atlas = Json::Parse(ReadText(home_ / "pages/sprites.json"));
    EXPECT_EQ(atlas["density"].AsDouble(), density);
    std::vector<Picture> pages;
    for (const Json& page : atlas["pages"].Elements()) {
      pages.push_back(ReadWebp(home_ / "pages" / page.AsText()));
      ASSERT_FALSE(pages.back().pixels.empty()) << page.AsText();
      // The backdrop is wider than 512 at both densities and gets a page to itself without
      // padding. At density 1 that is exactly 2000 by 600, so one more row would fail here.
      EXPECT_LE(pages.back().width * pages.back().height, 2000 * 600);
    }
    const Picture onlyPage = ReadPng(home_ / "Pair.png");
    const Json pair = Json::Parse(ReadText(home_ / "Pair.txt"));
    for (const std::string& name : names) {
      const Json& sprite = atlas["sprites"][name];
      ASSERT_TRUE(sprite.IsObject()) << name;
      const Picture drawn = ReadPng(home_ / (name + ".png"));
      ExpectWhole(drawn, pages.at(sprite["page"].AsInt()), sprite, name);
      ExpectWhole(drawn, onlyPage, pair["sprites"][name], name + " of the pair");
    }
    const Json& ball = atlas["sprites"]["Kit/Ball"];
    EXPECT_EQ(ball["size"].Write(), "[129,97]");
    EXPECT_EQ(ball["pivot"].Write(), "[0.5,0]");
    EXPECT_EQ(ball["pixelsPerUnit"].AsInt(), 50);
    // The circle is 40 wide and keeps an empty pixel on either side: about 42 of the 45 allowed at
    // density 1, and 22 of 23.5 at 0.5.
    EXPECT_LE(ball["rect"].At(2).AsInt(), 43 * density + 2) << "empty edges stay";
    EXPECT_EQ(atlas["sprites"]["Kit/Panel"]["border"].Write(), "[30,31,32,28]");
    EXPECT_EQ(atlas["sprites"]["Kit/Panel"]["offset"].Write(), "[0,0]") << "a sliced sprite stays whole";

    // Two pixels around each sprite repeat its edge, so that a neighbour never shines in.
    const Json &tile = atlas["sprites"]["Kit/Tile3"], &rect = tile["rect"];
    const Picture& page = pages[tile["page"].AsInt()];
    int left = rect.At(0).AsInt(), top = rect.At(1).AsInt(), right = left + rect.At(2).AsInt() - 1;
    for (int away : {1, 2}) {
      // This is #8a5a34, opaque, with red in the lowest byte. The corner is filled as well as the
      // sides.
      EXPECT_EQ(page.At(left - away, top - away), 0xff345a8au);
      EXPECT_EQ(page.At(right + away, top), page.At(right, top));
    }
  }
}

TEST_F(PackTest, ABrokenDrawingIsNamedWithItsFault) {
  const std::string dot = "<circle r=\"9\"/>";
  const std::map<std::string, std::string> faults{
      {Svg(20, 20, "<rect width=\"9\" height=\"9\" fill=\"url(#sky)\"/>"), "refers to #sky"},
      {Svg(20, 20, "<g/>"), "shows nothing"},
      {Svg(20, 20, dot, "data-pivot=\"0.5\""), "data-pivot needs 2 numbers"},
      {Svg(20, 20, dot, "data-border=\"12 0 12 0\""), "data-border is larger"},
      {Svg(20, 20, dot, "width=\"40\""), "larger or smaller than its viewBox"},
      {Svg(2500, 20, "<rect width=\"2500\" height=\"9\"/>"), "larger than a page"},
  };
  for (const auto& [svg, fault] : faults) {
    fs::remove(home_ / "Kit.txt");
    // The renderer accepts all of these; it is the packer that has to find the fault.
    ASSERT_TRUE(Draw("Kit/Broken", svg));
    EXPECT_FALSE(Pack()) << fault;
    EXPECT_THAT(ReadText(home_ / "errors"), AllOf(HasSubstr("Kit/Broken.svg"), HasSubstr(fault)));
  }
}

// Pages are packed with a slight loss.
TEST_F(PackTest, NoShadeIsOffByWhatOneCouldSeeAndAPageIsPackedOnce) {
  std::string meadow =
      "<radialGradient id=\"sun\"><stop stop-color=\"#fe8\"/><stop offset=\"1\" "
      "stop-color=\"#48c\" stop-opacity=\".1\"/></radialGradient>"
      "<rect width=\"500\" height=\"360\" fill=\"url(#sun)\"/>";
  // Multiples and remainders scatter the circles without chance, so the picture is the same in
  // each run.
  for (int i = 0; i < 300; ++i) {
    meadow += "<circle cx=\"" + std::to_string(i * 37 % 500) + "\" cy=\"" + std::to_string(i * 53 % 360) +
              "\" r=\"" + std::to_string(3 + i % 9) + "\" fill=\"hsl(" + std::to_string(i * 71 % 360) +
              ",80%,50%)\" stroke=\"#630\" opacity=\"." + std::to_string(3 + i % 7) + "\"/>";
  }
  ASSERT_TRUE(Draw("Kit/Meadow", Svg(500, 360, meadow)));
  ASSERT_TRUE(Pack()) << ReadText(home_ / "errors");
  // With padding the meadow takes 504 by 364, alone on its page in both outputs. So pixels of the
  // same index belong together, and the PNG shows what the WebP was made from.
  const Picture drawn = ReadPng(home_ / "Pair.png"), packed = ReadWebp(home_ / "pages/atlas-Kit-0.webp");
  ASSERT_EQ(packed.pixels.size(), drawn.pixels.size());
  int farthest = 0;
  for (std::size_t i = 0; i < drawn.pixels.size(); ++i) {
    const std::uint32_t one = drawn.pixels[i], other = packed.pixels[i];
    const int alpha = Picture::Alpha(one), otherAlpha = Picture::Alpha(other);
    farthest = std::max(farthest, std::abs(alpha - otherAlpha));
    for (int shift : {0, 8, 16}) {
      // Colours count by their alpha: 200 against 210 at an alpha of 26 differs by 260, which is 1
      // after the division.
      const int shade = int(one >> shift & 255) * alpha, otherShade = int(other >> shift & 255) * otherAlpha;
      farthest = std::max(farthest, std::abs(shade - otherShade) / 255);
    }
  }
  EXPECT_LE(farthest, 4);

  fs::path written;
  for (const fs::directory_entry& entry : fs::directory_iterator(home_))
    if (entry.path().extension() == ".webp") written = entry;
  // The second name holds on to the file itself. A new file put in its place, even with the same
  // bytes, would no longer be equivalent to it.
  fs::create_hard_link(written, home_ / "first");
  ASSERT_TRUE(Pack());
  EXPECT_TRUE(fs::equivalent(written, home_ / "first"));
}

// Builds share pages. One that was stopped, or a machine without power, may have left half of them.
TEST_F(PackTest, WhatLiesThereFromEarlierBuildsIsOnlyTakenIfItIsWhole) {
  const std::string sky = Svg(600, 40, "<rect width=\"600\" height=\"30\" fill=\"#8a5a34\"/>");
  // At 600 wide each is too large for a shared page, which makes twelve equal pages that are
  // written at the same time.
  for (int i = 0; i < 12; ++i) ASSERT_TRUE(Draw("Kit/Sky" + std::to_string(i), sky));
  ASSERT_TRUE(Pack()) << "Pages that are alike are written together: " << ReadText(home_ / "errors");

  const fs::path page = home_ / "pages/atlas-Kit-0.webp";
  const std::string whole = ReadText(page);
  // The last one shows the same, and still isn't what a build without it makes.
  for (const std::string& left : {std::string(), whole.substr(0, whole.size() * 0.6), whole + "more"}) {
    for (const fs::directory_entry& entry : fs::directory_iterator(home_)) {
      if (entry.path().extension() == ".webp") std::ofstream(entry.path(), std::ios::binary) << left;
    }
    ASSERT_TRUE(Pack()) << ReadText(home_ / "errors");
    EXPECT_EQ(ReadText(page), whole) << left.size();
  }
}

// The folder of all clones lies outside them: it may be deleted while they build, or its disk be full.
TEST_F(PackTest, APageIsPackedWhereItCannotBeKept) {
  ASSERT_TRUE(Draw("Kit/Sky", Svg(20, 20, "<rect width=\"9\" height=\"9\"/>")));
  ASSERT_TRUE(Pack());
  const fs::path page = home_ / "pages/atlas-Kit-0.webp";
  const std::string whole = ReadText(page);
  // Otherwise the page of the first run could pass for that of the second.
  fs::remove(page);
  // Kit.txt is a file, so no folder can be made below it, whatever the user's rights.
  EXPECT_TRUE(Pack("1", "/Kit.txt/pages")) << ReadText(home_ / "errors");
  EXPECT_EQ(ReadText(page), whole);
}

// The build would take half a list for a whole one.
TEST_F(PackTest, OnAFullDiskNoHalfListIsLeft) {
  const std::string sky = Svg(4, 4, "<rect width=\"4\" height=\"4\"/>");
  // Twelve descriptions take more than the 512 bytes allowed below, while the page of small plain
  // squares stays under them.
  for (int i = 0; i < 12; ++i) ASSERT_TRUE(Draw("Kit/Sky" + std::to_string(i), sky));
  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  const rlimit little{512, usual.rlim_max};
  // A write beyond the limit would kill the tool by this signal. Ignored, which child processes
  // inherit along with the limit, it becomes a failed write.
  std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &little);
  // Kept for later, so that the limit is lifted before an expectation has anything to report.
  const bool isPacked = Pack();
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_FALSE(isPacked);
  EXPECT_THAT(ReadText(home_ / "errors"), HasSubstr("Kit.json: cannot be written"));
  EXPECT_TRUE(fs::exists(home_ / "pages/atlas-Kit-0.webp"));
  EXPECT_FALSE(fs::exists(home_ / "Kit.json"));
}

// As a branch does that lacks them, or a release the tools. The build packs again what has no list.
TEST_F(PackTest, DrawingsThatWereAwayArePackedAgain) {
  ASSERT_TRUE(Draw("Kit/Sky", Svg(20, 20, "<rect width=\"9\" height=\"9\"/>")));
  ASSERT_TRUE(Pack());
  // No folder is named, so the page belongs to none. From atlas-Kit-0.webp the index mode takes
  // the name Kit and removes that list too.
  ASSERT_TRUE(Run(Tool("art_pack") + " index 1 " + home_.string() + ' ' + home_.string() + "/pages"));
  EXPECT_FALSE(fs::exists(home_ / "pages/atlas-Kit-0.webp"));
  EXPECT_FALSE(fs::exists(home_ / "Kit.json"));
}

TEST_F(PackTest, AShownPictureIsAlwaysThatOfItsDrawing) {
  const fs::path drawings = home_ / "Kit", picture = home_ / "pictures/Sky.png";
  const auto isDrawn = [&](std::uint32_t colour, int zoom = 1) {
    const std::string folders = drawings.string() + ' ' + picture.parent_path().string() + ' ';
    if (!Run(Tool("art_draw") + ' ' + folders + std::to_string(zoom))) return false;
    const Picture drawn = ReadPng(picture);
    return drawn.width == 20 * zoom && drawn.At(0, 0) == colour;
  };
  // Written before the picture of the sky exists and renamed later, it is older than the picture
  // it must replace. A comparison of times would miss that.
  std::ofstream(drawings / "Night.svg") << Svg(20, 20, "<rect width=\"20\" height=\"20\" fill=\"#000\"/>");
  std::ofstream(drawings / "Sky.svg") << Svg(20, 20, "<rect width=\"20\" height=\"20\" fill=\"#fff\"/>");
  EXPECT_TRUE(isDrawn(0xffffffff));
  fs::rename(drawings / "Night.svg", drawings / "Sky.svg");
  EXPECT_TRUE(isDrawn(0xff000000)) << "an older drawing took its place";
  EXPECT_TRUE(isDrawn(0xff000000, 2)) << "a density changed";
  EXPECT_TRUE(isDrawn(0xff000000));
  const std::string whole = ReadText(picture);
  std::string damaged = whole;
  // One bit changes but neither the length nor the origin at the end, so it takes the sum to
  // notice.
  damaged[50] ^= 1;
  for (const std::string& left : {whole.substr(0, 50), damaged}) {
    std::ofstream(picture, std::ios::binary) << left;
    EXPECT_TRUE(isDrawn(0xff000000));
    EXPECT_EQ(ReadText(picture), whole) << left.size();
  }
}

}  // namespace
}  // namespace art
