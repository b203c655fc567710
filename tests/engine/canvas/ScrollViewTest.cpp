/*
 * Checks scrolling by finger, mouse, wheel and bar, and a list that shows thousands of rows with a
 * few reused cells. ShowView builds a view 500 high around content of a chosen length, so content
 * of 2000 can be scrolled by 1500. The tests then move the pointer frame by frame and compare how
 * far the content has come. Scrolled counts from 0 at the top, while the normalized position is 1
 * at the top and 0 at the end.
 */
#include "engine/canvas/Button.h"
#include "engine/canvas/RecyclingList.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "support/ScreenTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

class ScrollViewTest : public ScreenTest {
 protected:
  // A view of 400 by 500, and content of the given length.
  static ScrollView& ShowView(const std::string& length, const std::string& more = "",
                              const std::string& row = "") {
    // More components for the view are put in as they are, so that text has to begin with a comma.
    // The row is the JSON of the content's children.
    Show(
        R"({"name":"view","Rect":{"size":[400,500]},"HitArea":{},"Mask":{},"ScrollView":{"content":"content"})" +
        more + R"(,"children":[{"name":"content","Rect":{"anchor":"stretch-top","size":[0,)" + length +
        R"(]},"children":[)" + row + "]}]}");
    Frames(1);
    return The<ScrollView>("view");
  }
  // Hides the At that finds objects by name; the tests here get at them with The instead.
  static float At(const ScrollView& view) { return view.Scrolled().y; }
};

TEST_F(ScrollViewTest, ContentFollowsTheFingerAndSwingsOn) {
  ScrollView& view =
      ShowView("2000", "", R"({"name":"row","Rect":{"size":[300,300]},"HitArea":{},"Button":{}})");
  int clicks = 0;
  The<Button>("row").Clicked.Add([&] { ++clicks; });
  std::vector<float> positions;
  view.ValueChanged.Add([&](Vec2 position) { positions.push_back(position.y); });

  Vec2 place = PlaceOf("view");
  Swipe(place, place + Vec2{0, 200}, 4);
  EXPECT_TRUE(view.IsDragged());
  // A drag begins once the finger has gone a fiftieth of the screen's width, 21.6 pixels. The
  // content may lag behind the finger by that much.
  EXPECT_NEAR(At(view), 200, 1080 / 50.0f + 0.1f);
  float let = At(view);
  Release(place + Vec2{0, 200});
  EXPECT_EQ(clicks, 0);
  Frames(200);
  EXPECT_GT(At(view), let + 50);
  EXPECT_LT(At(view), 1500);
  EXPECT_FLOAT_EQ(positions.back(), 1 - At(view) / 1500);
  std::size_t told = positions.size();
  // Once the content has come to rest, nobody may be told of changes any more.
  Frames(60);
  EXPECT_EQ(positions.size(), told);

  // Another finger neither takes it along nor lets it go.
  Swipe(place, place + Vec2{0, 200}, 4);
  float held = At(view);
  Swipe(place, place - Vec2{0, 200}, 4, 2);
  // The view stays with the finger that began the drag, so the second one's way of 200 counts for
  // nothing.
  EXPECT_EQ(At(view), held);
  Release(place, 2);
  EXPECT_TRUE(view.IsDragged());
  Release(place + Vec2{0, 200});

  // A press stops it.
  view.SetNormalizedPosition({0, 1});
  Swipe(place, place + Vec2{0, 200}, 4);
  Release(place + Vec2{0, 200});
  // The press alone has to end the swing; the frames after the release must not take it up again.
  Press(place);
  float stopped = At(view);
  Release(place);
  Frames(10);
  EXPECT_EQ(At(view), stopped);
}

TEST_F(ScrollViewTest, FollowsAFlickThatFitsIntoAFrameAndASlowDragWithoutAJump) {
  ScrollView& view = ShowView("4000");
  const Vec2 place = PlaceOf("view"), there = place + Vec2{0, 200};
  for (bool byMouse : {false, true})
    for (int rest : {0, 10}) {
      SCOPED_TRACE(testing::Message() << (byMouse ? "mouse" : "finger") << " after frames: " << rest);
      view.SetNormalizedPosition({0, 1});
      if (byMouse) Input::MouseMove(place);
      byMouse ? Input::MouseDown() : Input::TouchDown(1, place);
      Frames(rest);
      byMouse ? Input::MouseMove(there) : Input::TouchMove(1, there);
      byMouse ? Input::MouseUp() : Input::TouchUp(1, there);
      // With no rest before it, the press still needs a frame of its own and the move comes in the
      // second. After ten frames the press is long over and one frame is enough. Either way the
      // release hasn't been seen yet, so this is the drag without its swing.
      Frames(rest ? 1 : 2);
      const float followed = At(view);
      EXPECT_NEAR(followed, 200 - 1080 / 50.0f, 0.1f) << "all but what a finger may tremble";
      Frames(30);
      EXPECT_GT(At(view), followed + 50) << "it swings on";
    }

  view.SetNormalizedPosition({0, 1});
  Press(place);
  for (int way = 2; way <= 60; way += 2) {
    // Steps of 2 pixels must move the content by no more than 2. When the drag begins, the 21.6
    // pixels gone until then are dropped rather than made up for in one jump, so 60 pixels end at
    // 38.4.
    const float before = At(view);
    Input::TouchMove(1, place + Vec2{0, float(way)});
    Frames(1);
    EXPECT_LE(At(view) - before, 2.01f);
  }
  EXPECT_NEAR(At(view), 60 - 1080 / 50.0f, 0.1f);
}

TEST_F(ScrollViewTest, ComesBackFromBeyondItsEnds) {
  ScrollView& view = ShowView("2000");
  Vec2 place = PlaceOf("view");
  Swipe(place, place - Vec2{0, 400}, 8);
  EXPECT_LT(At(view), -60);  // Far enough to ask for a reload.
  // Beyond its end the content gives way less and less than the finger asks: 400 pixels take it
  // less than 300.
  EXPECT_GT(At(view), -300);
  Release(place - Vec2{0, 400});
  Frames(90);
  EXPECT_EQ(At(view), 0);

  view.SetNormalizedPosition({0, 0});
  EXPECT_EQ(At(view), 1500);
  view.ScrollTo({0, 300}, 0.25f);
  Frames(20);
  EXPECT_EQ(At(view), 300);
  Input::MouseMove(place);
  Input::MouseWheel({0, -1});
  Frames(1);
  // One notch is 160 units, so from 300 it gets to 460.
  EXPECT_GT(At(view), 400);

  view.SetVertical(false);
  float before = At(view);
  Swipe(place, place + Vec2{0, 200}, 4);
  EXPECT_EQ(At(view), before);
}

TEST_F(ScrollViewTest, TurnsWithTheWheelEitherWayUnlessAFingerHoldsIt) {
  ScrollView& view = ShowView("2000");
  const Vec2 place = PlaceOf("view");
  Input::MouseMove(place);
  The<RectTransform>("content").SetSize({1400, 2000});
  view.SetHorizontal(true);
  // Starts from 500, 500 each time, where there is room either way, and gives the answer in
  // notches of 160 units.
  const auto turn = [&](Vec2 notches) {
    view.SetScrolled({500, 500});
    Input::MouseWheel(notches);
    Frames(1);
    return (view.Scrolled() - Vec2{500, 500}) / 160;
  };
  EXPECT_EQ(turn({0, -1}), Vec2(0, 1));
  EXPECT_EQ(turn({0.5f, 0}), Vec2(0.5f, 0));
  view.SetVertical(false);
  EXPECT_EQ(turn({0, -1}), Vec2(1, 0)) << "a wheel that turns one way only";

  view.SetScrolled({500, 500});
  // Swipe doesn't let go, so the finger still holds the view when the wheel turns.
  Swipe(place, place - Vec2{100, 0});
  const Vec2 held = view.Scrolled();
  Input::MouseWheel({0, -1});
  Frames(1);
  EXPECT_EQ(view.Scrolled(), held);
}

TEST_F(ScrollViewTest, IsMovedByItsBar) {
  Show(
      R"({"name":"view","Rect":{"size":[400,500]},"ScrollView":{"content":"content","verticalBar":"handle"},"children":[
      {"name":"window","Mask":{},"HitArea":{},"children":[
        {"name":"content","Rect":{"anchor":"stretch-top","size":[0,2000]}}]},
      {"name":"track","Rect":{"anchor":"stretch-right","size":[40,0]},"HitArea":{},"children":[{"name":"handle","Rect":{"anchor":"stretch"}}]}]})");
  Frames(1);
  ScrollView& view = The<ScrollView>("view");
  int drags = 0;
  view.DragBegan.Add([&] { ++drags; });
  // The handle shows 500 of 2000, a quarter of the track: 125 long, which leaves it a way of 375.
  // Half of that is half of 1500. It is gripped off its middle to see that it doesn't jump to the
  // finger.
  Vec2 handle = PlaceOf("handle"), grip = handle + Vec2{10, 30};
  Swipe(grip, grip - Vec2{0, 375.0f / 2});
  EXPECT_NEAR(At(view), 750, 1);
  Release(grip - Vec2{0, 375.0f / 2});
  Frames(30);
  EXPECT_NEAR(At(view), 750, 1) << "it doesn't swing on";
  // 245 below the middle is close to the lower end of the track, so the content goes all the way
  // to its end.
  Tap(PlaceOf("track") - Vec2{0, 245});
  EXPECT_EQ(At(view), 1500);
  // Moving the bar doesn't count as dragging the content.
  EXPECT_EQ(drags, 0);
}

class Hider : public Component {
 public:
  std::string told;
  void Tell(const std::string& what) { told += what + " "; }
  // Makes Tell callable by name, which is how the PointerCalls in the JSON below reach it.
  void Methods(engine::Methods& m) override { m("Tell", &Hider::Tell); }
};
ENGINE_COMPONENT(Hider);

TEST_F(ScrollViewTest, OthersHearOfItsDrags) {
  ScrollView& view = ShowView("2000", R"(,"Hider":{},"PointerCalls":{
      "down":{"call":"Hider.Tell","with":"down"},"up":{"call":"Hider.Tell","with":"up"},
      "beginDrag":{"call":"Hider.Tell","with":"begin"},"endDrag":{"call":"Hider.Tell","with":"end"}})");
  std::string events;
  view.DragBegan.Add([&] { events += "began "; });
  view.DragEnded.Add([&] { events += "ended "; });
  Vec2 place = PlaceOf("view");
  // The view scrolls up and down only, so it refuses a sideways drag: no begin, no end and no
  // event of its own.
  Swipe(place, place + Vec2{300, 0});
  Release(place + Vec2{300, 0});
  EXPECT_EQ(std::exchange(The<Hider>("view").told, {}), "down up ");
  Swipe(place, place + Vec2{0, 200});
  Release(place + Vec2{0, 200});
  EXPECT_EQ(std::exchange(The<Hider>("view").told, {}), "down begin up end ");
  EXPECT_EQ(std::exchange(events, {}), "began ended ");

  Swipe(place, place + Vec2{0, 200});
  // Switching the view off in the middle of a drag must still report the end, or a listener would
  // wait for it forever.
  view.Object().SetActive(false);
  EXPECT_EQ(events, "began ended ");
}

class Names : public Component, public ListSource {
 public:
  int count = 5000;
  std::shared_ptr<Template> cell;
  int CellCount(RecyclingList&) override { return count; }
  // The first row is taller, so places can't be had by multiplying the index by one size.
  float CellSize(RecyclingList&, int index) override { return index == 0 ? 200 : 100; }
  GameObject& CellFor(RecyclingList& list, int index) override {
    // The cell may have shown another row before, so its text is set each time.
    GameObject& row = list.TakeCell(cell);
    row.Get<Text>()->SetText(std::to_string(index));
    return row;
  }
};

class RecyclingListTest : public ScrollViewTest {
 protected:
  // The texts of the cells in view, from the top.
  static std::vector<std::string> Seen() {
    // The map sorts by its key, and the negated height puts the topmost first. Two texts at the
    // same height would count as one.
    std::map<float, std::string> seen;
    for (Text* text : engine::FindAll<Text>()) seen[-text->GetTransform().Position().y] = text->GetText();
    std::vector<std::string> texts;
    for (auto& [place, text] : seen) texts.push_back(text);
    return texts;
  }
};

TEST_F(RecyclingListTest, ShowsThousandsOfRowsWithFewObjects) {
  ScrollView& view = ShowView("0", R"(,"RecyclingList":{"spacing":10})");
  RecyclingList& list = The<RecyclingList>("view");
  Names& names = NewObject<Names>("source");
  names.cell = TemplateOf(R"({"name":"row","Text":{}})");
  list.SetSource(&names);
  list.Reload();
  EXPECT_THAT(Seen(), ElementsAre("0", "1", "2", "3"));
  // The 4999 rows after the first take 100 each plus the spacing of 10.
  EXPECT_EQ(The<RectTransform>("content").Height(), 200 + 4999 * 110);

  for (int to : {300, 20000, 100000, 99950}) {
    view.SetScrolled({0, static_cast<float>(to)});
    Frames(1);
  }
  // Row n begins at 210 + (n - 1) * 110. Row 907 covers 99870 to 99970 and still reaches into the
  // view at 99950; row 912 begins at 100420, just before its end at 100450.
  EXPECT_THAT(Seen(), ElementsAre("907", "908", "909", "910", "911", "912"));
  EXPECT_EQ(list.CellAt(908)->Get<Text>()->GetText(), "908");
  EXPECT_FALSE(list.CellAt(906) || list.CellAt(0));
  // Six cells are in view after jumps over thousands of rows, so cells that went out of view must
  // have been reused or removed.
  EXPECT_LE(The<RectTransform>("content").Object().Children().size(), 7u);

  names.count = 3;
  list.Refresh();
  // Three rows are shorter than the view, which is still scrolled far beyond them, so it gets time
  // to come back to the top.
  Frames(60);
  EXPECT_THAT(Seen(), ElementsAre("0", "1", "2"));
  names.count = 0;
  list.Reload();
  EXPECT_THAT(Seen(), ElementsAre());
}

class Rank : public Component, public ListCell<int> {
 public:
  // Gets the array's item for its row and shows it through the Text beside it on the same object.
  void ScrollCellContent(int& rank) override { Object().Get<Text>()->SetText("#" + std::to_string(rank)); }
};
ENGINE_COMPONENT(Rank);

TEST_F(RecyclingListTest, FillsCellsFromAnArrayBeginningAtAnyRow) {
  ShowView("0", R"(,"RecyclingList":{})");
  std::vector<int> ranks(201);
  for (int i = 0; i < 201; ++i) ranks[static_cast<std::size_t>(i)] = i + 1;
  ArraySource<int> source(ranks, TemplateOf(R"({"name":"row","Text":{},"Rank":{}})"), 250);
  RecyclingList& list = The<RecyclingList>("view");
  list.SetSource(&source);
  list.Reload(41);
  // Rows of 250 fill the view of 500 in pairs. Index 41 holds rank 42.
  EXPECT_THAT(Seen(), ElementsAre("#42", "#43"));
  list.Reload(200);
  // The last row can't stand at the top with nothing below it, so the list stops at its end and
  // shows the last two.
  EXPECT_THAT(Seen(), ElementsAre("#200", "#201"));
}

}  // namespace
}  // namespace engine
