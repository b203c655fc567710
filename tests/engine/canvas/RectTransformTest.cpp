/*
 * Checks how anchors, pivots, offsets and margins turn into rectangles, and that these stay right
 * when parents, screens or cameras change. Most tests build a screen from JSON, read a rectangle
 * with Seen and compare it in pixels counted from the lower left. Unless a test resizes it, the
 * screen is 1080 by 1920, the size the layouts are written for, so units and pixels are the same.
 * On other sizes the canvas's scale factor comes between them.
 */
#include "engine/canvas/RectTransform.h"
#include "engine/render/Camera.h"
#include "support/ScreenTest.h"

namespace engine {

// GoogleTest finds this through the namespace of its argument and prints failed comparisons with
// it. Inside the unnamed namespace below it would not be found.
void PrintTo(const Rect& r, std::ostream* out) {
  *out << r.x << ", " << r.y << ", " << r.width << " x " << r.height;
}

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class RectTransformTest : public ScreenTest {
 protected:
  // In pixels of the screen.
  static Rect Seen(std::string_view name) {
    // The corners begin at the lower left and go on over the upper left, so 0 and 2 lie opposite
    // each other. The result holds for rectangles that aren't rotated.
    auto corners = RectTransform::Of(At(name)).WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
};

TEST_F(RectTransformTest, AuthoredAnchorsPlaceRectangles) {
  // Without a pivot of its own, a rectangle hangs by the side it is anchored to: at the top left
  // with offset -20 and height 50 its lower edge is 1920 - 20 - 50 = 1850. Margins are left, top,
  // right, bottom, so [10, 20, 30, 40] leave 1080 - 40 = 1040 by 1920 - 60 = 1860, beginning at
  // 10, 40.
  const std::pair<const char*, Rect> cases[] = {
      {R"("size": [100, 50])", {490, 935, 100, 50}},
      {R"("anchor": "top-left", "offset": [10, -20], "size": [100, 50])", {10, 1850, 100, 50}},
      {R"("anchor": "bottom", "offset": [0, 30], "size": [100, 50])", {490, 30, 100, 50}},
      {R"("anchor": "stretch", "margins": [10, 20, 30, 40])", {10, 40, 1040, 1860}},
      {R"("anchor": "stretch", "margins": 10, "pivot": [0, 1])", {10, 10, 1060, 1900}},
      {R"("anchor": "stretch-top", "margins": 10, "size": [0, 50])", {10, 1860, 1060, 50}},
      {R"("anchor": "stretch-right", "size": [100, 0])", {980, 0, 100, 1920}},
      {R"("anchor": "stretch-x", "size": [0, 50])", {0, 935, 1080, 50}},
      {R"("anchor": [[0.25, 0], [0.75, 0.5]])", {270, 0, 540, 960}},
      {R"("anchor": "right", "pivot": [0, 0.5], "offset": [-100, 0], "size": [50, 50])", {980, 935, 50, 50}},
  };
  for (const auto& [rect, expected] : cases) {
    GameObject& screen = Show(std::string(R"({"name":"it","Rect":{)") + rect + "}}");
    EXPECT_EQ(Seen("it"), expected) << rect;
    DestroyNow(&screen);
  }
  // Wrong values are reported as errors, one for each, and don't stop the screen from being shown.
  Show(R"({"name":"bad","Rect":{"anchor":"topleft","margins":[1,2,3]}})");
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("\"topleft\" is no anchor"), HasSubstr("one, two or four")));
}

TEST_F(RectTransformTest, FollowsItsParentAndTheObjectsMoves) {
  Show(R"({"name":"panel","Rect":{"size":[400,200]},"children":[
      {"name":"plain","children":[{"name":"corner","Rect":{"anchor":"top-right","size":[20,20]}}]}]})");
  // "plain" has no Rect and fills the panel, whose upper right corner is at 540 + 200, 960 + 100.
  // The 20 by 20 square hangs from there.
  EXPECT_EQ(Seen("corner"), Rect(720, 1040, 20, 20));

  // A tween moves the transform, then the panel grows.
  Transform& moved = At("corner").transform;
  moved.SetLocalPosition(moved.LocalPosition() - Vec3(5, 10));
  // The move of the transform has to arrive in the anchored position, or the next layout would
  // undo it.
  EXPECT_EQ(The<RectTransform>("corner").AnchoredPosition(), Vec2(-5, -10));
  The<RectTransform>("panel").SetSize({600, 400});
  // The panel's corner is now at 840, 1160, and the square keeps its shift of 5 and 10 from it:
  // 840 - 20 - 5 = 815.
  EXPECT_EQ(Seen("corner"), Rect(815, 1130, 20, 20));

  The<RectTransform>("plain").SetMargins({10, 20, 30, 40});
  EXPECT_EQ(Seen("plain"), Rect(250, 800, 560, 340));
  EXPECT_EQ(The<RectTransform>("plain").GetMargins(), Margins(10, 20, 30, 40));
  // Fills the panel again, so that the copy made below hangs from the same corner as before.
  The<RectTransform>("plain").SetMargins({});

  // A copy stands where its original does.
  GameObject& copy = Instantiate(At("corner"), &At("plain"));
  EXPECT_EQ(Seen("corner(Clone)"), Seen("corner"));

  // Without the second argument the place on the screen is kept; with false the anchored values
  // are, so the object moves along to its new parent's corner.
  copy.SetParent(&At("Screen(Clone)"));
  EXPECT_EQ(Seen("corner(Clone)"), Seen("corner"));
  copy.SetParent(&At("plain"), false);
  copy.SetParent(&At("Screen(Clone)"), false);
  The<RectTransform>("corner(Clone)").SetAnchoredPosition({0, 0});
  EXPECT_EQ(Seen("corner(Clone)"), Rect(1060, 1900, 20, 20));

  // It is moved before its new parent is laid out.
  copy.SetParent(&At("panel"), false);
  // The layout that is still due for the new parent must take this place over and not put the
  // object back.
  copy.transform.SetPosition({540, 960});
  Canvas::UpdateLayouts();
  EXPECT_EQ(copy.transform.Position(), Vec3(540, 960));
}

TEST_F(RectTransformTest, TheReferenceSizeFitsEveryScreen) {
  struct Case {
    Vec2 screen;
    Rect safe;
    float scale;
    Vec2 size;
    Rect safeArea;
  };
  // The scale is the smaller of width / 1080 and height / 1920, so the reference size fits whole
  // and the other side gets more units. For 1536 by 2048 that is 2048 / 1920, which leaves 1536 /
  // 1.0667 = 1440 units of width. Safe areas count from the middle: (30 - 630) / 0.5 = -1200.
  const Case cases[] = {
      {{540, 960}, {0, 0, 540, 960}, 0.5f, {1080, 1920}, {-540, -960, 1080, 1920}},
      {{1536, 2048}, {0, 0, 1536, 2048}, 2048 / 1920.0f, {1440, 1920}, {-720, -960, 1440, 1920}},
      {{540, 1260}, {0, 30, 540, 1180}, 0.5f, {1080, 2520}, {-540, -1200, 1080, 2360}},
  };
  Show(R"({"name":"corner","Rect":{"anchor":"top-right","size":[100,100]}})");
  Canvas& canvas = The<Canvas>("Screen(Clone)");
  for (const Case& c : cases) {
    Screen::Resize(c.screen, c.safe);
    Canvas::UpdateLayouts();
    EXPECT_FLOAT_EQ(canvas.ScaleFactor(), c.scale);
    EXPECT_LT(Distance(canvas.Size(), c.size), 0.001f);
    EXPECT_LT(Distance(canvas.SafeArea().Min(), c.safeArea.Min()), 0.001f);
    EXPECT_LT(Distance(canvas.SafeArea().Max(), c.safeArea.Max()), 0.001f);
    EXPECT_NEAR(Seen("corner").x, c.screen.x - 100 * c.scale, 0.001f);
    // Canvas points count from the middle, so half the size is the upper right corner of the
    // screen and minus half is pixel 0, 0.
    EXPECT_LT(Distance(canvas.ToScreen(c.size / 2), c.screen), 0.001f);
    EXPECT_LT(canvas.ToScreen(c.size / -2).Length(), 0.001f);
    EXPECT_TRUE(The<RectTransform>("corner").ContainsScreenPoint(c.screen - Vec2{5, 5}));
    EXPECT_FALSE(The<RectTransform>("corner").ContainsScreenPoint(c.screen - Vec2{5, 200}));
  }
}

TEST_F(RectTransformTest, AScreenCanBecomeAPartOfAnother) {
  Screen::Resize({540, 960});
  Show(R"({"name":"half","Rect":{"anchor":[[0,0],[1,0.5]]}})");
  for (bool keepsPlace : {false, true}) {
    GameObject& popup = Instantiate(TemplateOf(R"({"name":"popup","Canvas":{},"children":[
        {"name":"corner","Rect":{"anchor":"top-left","size":[100,100]}}]})"));
    // The popup is laid out as a screen of its own first, at scale 0.5, before it becomes a part
    // of the other.
    Frames(1);
    EXPECT_EQ(Seen("corner"), Rect(0, 910, 50, 50));
    popup.SetParent(&At("half"), keepsPlace);
    Frames(1);
    // The outer screen already scales by 0.5. The popup must not scale again, and it takes the
    // size of its new parent, whether or not it was asked to keep its place.
    EXPECT_EQ(popup.transform.LocalScale(), Vec2(1, 1));
    EXPECT_EQ(popup.Get<RectTransform>()->Size(), Vec2(1080, 960));
    if (!keepsPlace) {
      // The lower half ends at pixel 480, so the corner of 50 pixels begins at 430.
      EXPECT_EQ(Seen("corner"), Rect(0, 430, 50, 50));
    }
    DestroyNow(&popup);
  }
}

TEST_F(RectTransformTest, StandsInTheWorldWhereItsCameraLooks) {
  Camera& camera = NewObject<Camera>("camera");
  camera.Object().SetTag("MainCamera");
  camera.GetTransform().SetPosition({20, 10, -5});
  camera.GetTransform().SetRotation(30);
  camera.orthographicSize = 9.6f;
  Show(R"({"name":"corner","Rect":{"anchor":"top-left","offset":[40,-60],"size":[100,100]}})");
  RectTransform& corner = The<RectTransform>("corner");
  // The camera is moved and turned, so world places aren't pixels here and are led back through
  // it. The offset of 40, -60 from the upper left gives 40, 1920 - 60 = 1860.
  EXPECT_LT(Distance(camera.WorldToScreen(corner.WorldCorners()[1]), {40, 1860}), 0.01f);
  EXPECT_TRUE(corner.ContainsScreenPoint({50, 1850}));

  // It goes along, and draws and is touched at the same place until it does.
  camera.GetTransform().SetPosition({0, 0});
  EXPECT_TRUE(corner.ContainsScreenPoint({50, 1850}));
  Canvas::UpdateLayouts();
  EXPECT_LT(Distance(camera.WorldToScreen(corner.WorldCorners()[1]), {40, 1860}), 0.01f);
  EXPECT_TRUE(corner.ContainsScreenPoint({50, 1850}));
}

}  // namespace
}  // namespace engine
