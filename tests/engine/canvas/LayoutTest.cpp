/*
 * Checks where layout groups, content fitters and the safe area put rectangles and how large they
 * make them. Each test builds a screen from JSON with Show, changes it through its objects, has
 * Canvas::UpdateLayouts work it out and compares the result. Placed runs that update itself and
 * writes each child as rounded text, so a change can be checked right after it is made. Calls that
 * read a Size directly need an update before them.
 */
#include "engine/canvas/Layout.h"
#include "support/ScreenTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

class LayoutTest : public ScreenTest {
 protected:
  // "x y width height" of the children, from the upper left corner of their parent.
  static std::vector<std::string> Placed(std::string_view name) {
    Canvas::UpdateLayouts();
    RectTransform& parent = RectTransform::Of(At(name));
    std::vector<std::string> places;
    for (GameObject* child : At(name).Children()) {
      // Groups give inactive children no room, so they are left out of the result as well.
      if (!child->IsActiveSelf()) continue;
      RectTransform& rect = RectTransform::Of(*child);
      // The local position is that of the pivot, so the rectangle's own left and top are added to
      // reach the corner. With pivots in the middle, a 50 by 20 child at (-70, 34) has its corner
      // at (-95, 44); less the corner (-100, 50) of a 200 by 100 parent that is (5, -6), written
      // as "5 6".
      Vec2 corner =
          Vec2(child->transform.LocalPosition()) + Vec2{rect.LocalRect().x, rect.LocalRect().Max().y};
      corner = corner - Vec2{parent.LocalRect().x, parent.LocalRect().Max().y};
      std::string text;
      // The y axis points up, so it is negated to count downwards from the top.
      for (float number : {corner.x, -corner.y, rect.Width(), rect.Height()})
        text += (text.empty() ? "" : " ") + std::to_string(std::lround(number));
      places.push_back(text);
    }
    return places;
  }
  // The size is JSON text put in as it is, so it may be a pair such as "[50,20]" or a single
  // number.
  static std::string Rows(int count, const char* size) {
    std::string rows;
    for (int i = 0; i < count; ++i)
      rows += std::string(i ? "," : "") + R"({"name":"row","Rect":{"size":)" + size + "}}";
    return rows;
  }
};

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
  struct Case {
    const char* layout;
    std::vector<std::string> places;
  };
  // Two rows of 50 by 20 in a group of 200 by 100. Centred with spacing 10 they take 110, so the
  // first begins at (200 - 110) / 2 = 45. Filled with padding 5, the 190 left less the spacing of
  // 10 give 90 each. In the last grid 60 + 80 + 60 is exactly 200, so both cells fit into one
  // line. Padding is given as left, top, right, bottom.
  const Case cases[] = {
      {R"("HorizontalLayout":{"spacing":10,"padding":[5,6,7,8]})", {"5 6 50 20", "65 6 50 20"}},
      {R"("HorizontalLayout":{"spacing":10,"align":"center"})", {"45 40 50 20", "105 40 50 20"}},
      {R"("HorizontalLayout":{"spacing":10,"width":"Fill","height":"Fill","padding":5})",
       {"5 5 90 90", "105 5 90 90"}},
      {R"("VerticalLayout":{"spacing":10,"align":"bottom-right"})", {"150 50 50 20", "150 80 50 20"}},
      {R"("VerticalLayout":{"width":"Fill"})", {"0 0 200 20", "0 20 200 20"}},
      {R"("GridLayout":{"cellSize":[60,30],"spacing":[10,5],"columns":1})", {"0 0 60 30", "0 35 60 30"}},
      {R"("GridLayout":{"cellSize":[60,30],"spacing":[80,5],"align":"center"})",
       {"0 35 60 30", "140 35 60 30"}},
  };
  for (const Case& c : cases) {
    GameObject& screen = Show(R"({"name":"group","Rect":{"size":[200,100]},)" + std::string(c.layout) +
                              R"(,"children":[)" + Rows(2, "[50,20]") + "]}");
    EXPECT_EQ(Placed("group"), c.places) << c.layout;
    // The next case uses the same name, so the old group has to be gone before it is looked up.
    DestroyNow(&screen);
  }
}

TEST_F(LayoutTest, FollowsWhatChangesAndOnlyThat) {
  // The child "back" is marked free: the group neither places it nor makes room for it, and it
  // keeps filling the parent.
  Show(R"({"name":"group","Rect":{"size":[200,100]},"VerticalLayout":{},"children":[)" + Rows(3, "[50,20]") +
       R"(,{"name":"back","Rect":{"anchor":"stretch","free":true}}]})");
  GameObject& group = At("group");
  EXPECT_THAT(Placed("group"), ElementsAre("0 0 50 20", "0 20 50 20", "0 40 50 20", "0 0 200 100"));
  group.Children()[0]->SetActive(false);
  EXPECT_THAT(Placed("group"), ElementsAre("0 0 50 20", "0 20 50 20", "0 0 200 100"));
  // Children also counts the inactive row, so index 1 is still the second one. It becomes the
  // first when the returning row moves behind it.
  group.Children()[1]->Get<RectTransform>()->SetHeight(30);
  group.Children()[0]->SetActive(true);
  group.Children()[0]->SetSiblingIndex(1);
  EXPECT_THAT(Placed("group"), ElementsAre("0 0 50 30", "0 30 50 20", "0 50 50 20", "0 0 200 100"));

  // What a tween moves stays where it is until the layout changes, or is switched off and on.
  group.Children()[0]->transform.SetLocalPosition({0, 0});
  // Position 0 is the middle of the group, so the corner lies at 100 - 25 = 75 and 50 - 15 = 35.
  // Placed has updated the layouts here, and that alone must not pull the row back.
  EXPECT_EQ(Placed("group")[0], "75 35 50 30");
  group.Get<VerticalLayout>()->SetEnabled(false);
  Frames(1);
  group.Get<VerticalLayout>()->SetEnabled(true);
  EXPECT_EQ(Placed("group")[0], "0 0 50 30");
}

TEST_F(LayoutTest, FittersFollowTheirContentThroughSeveralLevels) {
  Show(R"({"name":"outer","Rect":{"size":[10,10]},"ContentFitter":{"width":true,"height":true},
    "VerticalLayout":{"padding":5,"spacing":5},"children":[
      {"name":"inner","ContentFitter":{"width":true,"height":true},"HorizontalLayout":{},"children":[)" +
       Rows(2, "[50,20]") + R"(]},
      {"name":"grid","ContentFitter":{"height":true},"Rect":{"size":[100,0]},
       "GridLayout":{"cellSize":40,"spacing":10},"children":[)" +
       Rows(3, "1") + R"(]}]})");
  // Sizes grow from the inside out. The inner row is 2 * 50 wide; the grid fits two cells of 40
  // into 100, so three need two lines, 40 + 10 + 40 = 90. The outer one adds its padding and
  // spacing: 5 + 20 + 5 + 90 + 5 = 125.
  EXPECT_THAT(Placed("outer"), ElementsAre("5 5 100 20", "5 30 100 90"));
  EXPECT_EQ(The<RectTransform>("outer").Size(), Vec2(110, 125));
  Destroy(At("grid").Children()[0]);
  Frames(1);
  Canvas::UpdateLayouts();
  // Two cells fit into one line, so the grid shrinks to 40 and the outer height to 75.
  EXPECT_EQ(The<RectTransform>("outer").Size(), Vec2(110, 75));
}

TEST_F(LayoutTest, KeepsTheSafeArea) {
  Show(R"({"name":"safe","SafeArea":{}})");
  Screen::Resize({1080, 2400}, {0, 100, 1080, 2200});
  Canvas::UpdateLayouts();
  EXPECT_EQ(The<RectTransform>("safe").Size(), Vec2(1080, 2200));
  // The middle of the safe part is 100 + 2200 / 2 = 1200.
  EXPECT_EQ(PlaceOf("safe"), Vec2(540, 1200));
}

}  // namespace
}  // namespace engine
