/*
 * Draws canvases built from JSON into a small picture without a window and checks the colours at
 * chosen places, along with touches and layout. Each drawing first runs a frame, then paints all
 * canvases and reads the pixels back. Places are given in canvas units from the middle, with y
 * upwards, and turned into pixels for a screen of a tenth of that size.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Sorting.h"
#include "engine/canvas/Text.h"
#include "engine/render/Painter.h"
#include "support/ScreenTest.h"

namespace engine {

// Lets failed checks print colours as numbers. It stands outside of the unnamed namespace, beside
// Rgba, so that GoogleTest finds it by the type of its argument.
void PrintTo(Rgba c, std::ostream* out) {
  *out << int(c.r) << " " << int(c.g) << " " << int(c.b);
}

namespace {

const Rgba kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kBlack{0, 0, 0};

class DrawingTest : public ScreenTest {
 protected:
  // The screen is a tenth of the canvas's size.
  static Image Draw(Vec2 screen = {108, 192}) {
    Screen::Resize(screen);
    Frames(1);
    auto painter = Painter::OffScreen(static_cast<int>(screen.x), static_cast<int>(screen.y));
    painter->BeginFrame();
    Canvas::DrawAll(*painter);
    Image image = painter->Read();
    painter->EndFrame();
    return image;
  }
  // At a place of the canvas, from its middle.
  static Rgba ColorAt(const Image& image, Vec2 place) {
    // Pixel rows count downwards, so y is turned over: {0, 300} is column 54, row 96 - 1 - 30 =
    // 65. Rounding down, unlike a plain cast, keeps places just left of or below the middle on
    // their own side.
    return image.At(image.width / 2 + static_cast<int>(std::floor(place.x / 10)),
                    image.height / 2 - 1 - static_cast<int>(std::floor(place.y / 10)));
  }
};

TEST_F(DrawingTest, WithinAScopeWhatIsSortedHighestIsSeenAndTouched) {
  Show(R"({"name":"scope","SortingScope":{},"children":[
      {"name":"holder","CanvasGroup":{},"children":[{"name":"red","SortingGroup":{"sortingOrder":2},"Image":{"color":"#FF0000"}}]},
      {"name":"green","SortingGroup":{"sortingOrder":1},"Image":{"color":"#00FF00"}},
      {"name":"unsorted","Image":{"color":"#FFFFFF"}}]},
    {"name":"blue","active":false,"Image":{"color":"#0000FF"}})");
  const auto top = [] { return std::pair(ColorAt(Draw(), {}), Canvas::Hit({54, 96})->Name()); };
  EXPECT_THAT(top(), testing::Pair(kRed, "red"));
  // The layer counts before the order: green wins with order 1 against 2.
  The<SortingGroup>("green").SetSortingLayer("OnTop");
  EXPECT_THAT(top(), testing::Pair(kGreen, "green"));

  The<SortingGroup>("red").SetSortingLayer("OnTop");
  // Red would win again by its order, now that both share a layer. Its group hides it from the eye
  // with the alpha and from touches with the second call.
  The<CanvasGroup>("holder").SetAlpha(0);
  The<CanvasGroup>("holder").SetBlocksTouches(false);
  EXPECT_THAT(top(), testing::Pair(kGreen, "green"));
  FindObject("blue", Inactive::Include)->SetActive(true);
  // Blue has no sorting at all, but comes after the scope in the hierarchy, and so lies above
  // everything within it.
  EXPECT_THAT(top(), testing::Pair(kBlue, "blue")) << "no layer leads out of its scope";
}

TEST_F(DrawingTest, DrawsInTheOrderOfTheHierarchyWithinMasksAndGroups) {
  Show(R"({"name":"back","Image":{"color":"#FF0000"},"Rect":{"size":[800,800]}},
    {"name":"window","Mask":{},"Rect":{"size":[400,400]},"children":[
      {"name":"wide","Image":{"color":"#00FF00"},"Rect":{"size":[700,200]}}]},
    {"name":"group","CanvasGroup":{},"Rect":{"size":[100,100],"offset":[0,300]},"children":[
      {"name":"top","Image":{"color":"#0000FF"}}]})");
  auto colors = [&] {
    Image image = Draw();
    // The middle of the window; a place where the mask cuts off the wide image, which would reach
    // to 350; the group; and a place above the back, which ends at 400.
    return std::vector<Rgba>{ColorAt(image, {0, 0}), ColorAt(image, {300, 0}), ColorAt(image, {0, 300}),
                             ColorAt(image, {0, 500})};
  };
  EXPECT_THAT(colors(), testing::ElementsAre(kGreen, kRed, kBlue, kBlack));

  The<CanvasGroup>("group").SetAlpha(0.5f);
  // Half of the blue group lets half of the red behind it through.
  EXPECT_NEAR(colors()[2].r, 128, 2);
  The<CanvasGroup>("group").SetAlpha(1);
  // Shrunk from 100 to 40, the group still covers four pixels each way at its new place.
  At("group").transform.SetLocalScale({0.4f, 0.4f});
  At("group").transform.SetLocalPosition({300, 0});
  The<Graphic>("wide").SetEnabled(false);
  EXPECT_THAT(colors(), testing::ElementsAre(kRed, kBlue, kRed, kBlack));
  // Sorted by itself with order 1, the back now covers its later siblings, and the blue is gone.
  At("back").Add<Canvas>().SetOverrideSorting(true);
  The<Canvas>("back").SetSortOrder(1);
  EXPECT_THAT(colors(), testing::ElementsAre(kRed, kRed, kRed, kBlack));
}

TEST_F(DrawingTest, ImagesFillAsFarAsTheyShould) {
  // Three quarters full: what is seen of the left, right, upper and lower part, and of the corners.
  struct Case {
    const char* fill;
    std::vector<Vec2> full;
    std::vector<Vec2> empty;
  };
  // The meter reaches from -400 to 400, so three quarters end at 200, counted from the left or
  // from below. The radial one runs clockwise from the top and leaves out the upper left quarter.
  const Case cases[] = {
      {R"("fill":"Horizontal")", {{-350, 0}, {150, 0}}, {{350, 0}}},
      {R"("fill":"Vertical")", {{0, -350}, {0, 150}}, {{0, 350}}},
      {R"("fill":"Radial")", {{350, 350}, {350, -350}, {-350, -350}, {50, 300}}, {{-350, 350}, {-50, 300}}},
  };
  auto green = Sprite::Of(std::make_shared<Texture>(Image(8, 8, kGreen)));
  for (const Case& c : cases) {
    GameObject& screen = Show(R"({"name":"meter","Rect":{"size":[800,800]},"Image":{"fillAmount":0.75,)" +
                              std::string(c.fill) + "}}");
    The<ImageView>("meter").SetSprite(green);
    Image image = Draw();
    for (Vec2 place : c.full) EXPECT_EQ(ColorAt(image, place), kGreen) << c.fill << place.x << "," << place.y;
    for (Vec2 place : c.empty)
      EXPECT_EQ(ColorAt(image, place), kBlack) << c.fill << place.x << "," << place.y;
    // The next case shows another object of the same name, which has to be the only one.
    DestroyNow(&screen);
  }
}

TEST_F(DrawingTest, TextsSizeThemselvesAndKnowTheirLinks) {
  Show(R"({"name":"column","Rect":{"anchor":"top","size":[600,0]},"ContentFitter":{"height":true},
    "VerticalLayout":{"width":"Fill","height":"Content"},"children":[
      {"name":"line","Text":{"size":40,"text":"Short"}},
      {"name":"terms","Text":{"size":40,"align":"left","text":"<link=terms>Terms</link> and so on"}}]},
    {"name":"fits","Rect":{"size":[300,60]},"Text":{"size":80,"minSize":20,"bestFit":true,"text":"Play now"}})");
  Frames(1);
  float line = The<RectTransform>("line").Height();
  EXPECT_GT(line, 40);
  EXPECT_EQ(The<RectTransform>("column").Height(), 2 * line);
  The<Text>("line").SetText("A line that is far too long to find room in a column of this width");
  Frames(1);
  // The long text breaks into three lines, and the column grows with it: three and the one of the
  // other text.
  EXPECT_EQ(The<RectTransform>("column").Height(), 4 * line);

  // From the middle of a text 600 wide, 280 to the left is 20 inside its left edge, on the linked
  // word. Another 300 to the right lies past the link.
  Vec2 left = PlaceOf("terms") - Vec2{280, 0};
  EXPECT_EQ(The<Text>("terms").LinkAt(left), "terms");
  EXPECT_EQ(The<Text>("terms").LinkAt(left + Vec2{300, 0}), "");

  float size = The<Text>("fits").BestFitSize();
  EXPECT_GT(size, 30);
  EXPECT_LT(size, 60);
  Screen::Resize({540, 960});
  // The size is measured in pixels of the screen, so half the screen halves it, and it is worked
  // out anew without a frame in between.
  EXPECT_EQ(The<Text>("fits").BestFitSize(), size / 2);
  The<Text>("fits").SetText("Play now or in a while");
  EXPECT_LT(The<Text>("fits").BestFitSize(), size / 2);
}

// All widgets of the interface, on the narrowest and the widest screen.
TEST_F(DrawingTest, EveryTemplateOfTheInterfaceCanBeShown) {
  int shown = 0;
  for (const std::string& path : ListResources("UI")) {
    std::size_t ending = path.find(".template.json");
    // An empty canvas is no widget.
    if (ending == path.npos || path.starts_with("UI/CanvasMain.")) continue;
    GameObject& screen = Show("");
    GameObject& widget = Instantiate(Load<Template>(path.substr(0, ending)), &screen);
    // A scroll view gets a row that is higher than either screen, so that it has something to
    // show.
    if (auto* view = widget.Get<ScrollView>())
      NewObject<ImageView>("row", &view->Content().Object()).GetRect().SetSize({500, 4000});
    // The first is 3 to 4, the second 3 to 7.
    for (Vec2 size : {Vec2{150, 200}, Vec2{90, 210}}) {
      Image image = Draw(size);
      auto seen = std::ranges::count_if(image.pixels, [](Rgba pixel) { return pixel != kBlack; });
      EXPECT_GT(seen, 20) << path;
    }
    EXPECT_GT(RectTransform::Of(widget).Height(), 50) << path;
    DestroyNow(&screen);
    ++shown;
  }
  // An empty folder would otherwise pass without a single check.
  EXPECT_GT(shown, 0);
}

}  // namespace
}  // namespace engine
