/*
 * Checks which object a press, drag or scroll goes to, and in what order the handlers are called.
 * Listener and Strip are components that write each call they get into one shared list, while the
 * tests act through Tap, Press, Swipe, Release or Input itself. TakeTold hands over the list and
 * empties it, so an expectation covers just what happened since the one before.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"
#include "support/ScreenTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// One list for all objects, so that the order of calls between different objects can be checked
// too.
std::vector<std::string> told;
std::vector<std::string> TakeTold() {
  return std::exchange(told, {});
}

class Listener : public HitArea,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public PointerExitHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override { Say("down", event); }
  // An up that comes because a drag took over the press is told apart from an ordinary one.
  void OnPointerUp(const PointerEvent& event) override { Say(event.isDragging ? "let go" : "up", event); }
  void OnPointerClick(const PointerEvent& event) override {
    Say("click", event);
    // The object is destroyed within its own click, so nothing of it may be used after this; that
    // is why the click is noted first.
    if (Object().Name() == "closes") DestroyNow(&Object());
  }
  void OnPointerExit(const PointerEvent& event) override { Say("exit", event); }
  void OnPointerReturn(const PointerEvent& event) override { Say("return", event); }

 private:
  void Say(const char* what, const PointerEvent& event) {
    // Pointer 0 is left out to keep the common case short. A second finger gives "down 1" and the
    // right mouse button "down -2".
    told.push_back(Object().Name() + " " + what + (event.pointer ? " " + std::to_string(event.pointer) : ""));
  }
};
ENGINE_COMPONENT(Listener);

class Strip : public HitArea, public DragHandler, public ScrollHandler {
 public:
  // Judges the whole way since the press, not the last step. A way of (80, 0) is taken and (0, 60)
  // refused; an exact diagonal is refused too.
  bool WantsDrag(const PointerEvent& event) override {
    Vec2 way = event.position - event.pressPosition;
    return std::abs(way.x) > std::abs(way.y);
  }
  void OnBeginDrag(const PointerEvent&) override { told.push_back(Object().Name() + " begins"); }
  void OnDrag(const PointerEvent& event) override {
    told.push_back(Object().Name() + " drags " + std::to_string(int(event.delta.x)));
  }
  void OnEndDrag(const PointerEvent&) override { told.push_back(Object().Name() + " ends"); }
  void OnScroll(const PointerEvent&) override { told.push_back(Object().Name() + " scrolls"); }
};
ENGINE_COMPONENT(Strip);

class PointersTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // The list is global, so what an earlier test left behind would show up in this one.
    told.clear();
  }
};

TEST_F(PointersTest, TheTopmostThatCatchesTouchesGetsTheEvents) {
  Show(R"({"name":"below","Listener":{},"Rect":{"size":[300,300]}},
      {"name":"above","Listener":{},"Rect":{"size":[100,100]},"children":[
          {"name":"label","HitArea":{"catchesTouches":false}}, {"name":"icon","HitArea":{}}]})");
  // The icon catches the touch but handles nothing, so the event climbs to its parent "above". The
  // label lets touches through.
  Tap("above");
  EXPECT_THAT(TakeTold(), ElementsAre("above down", "above up", "above click"));
  // 100 to the right is outside "above", which reaches 50 from its middle, and inside "below",
  // which reaches 150.
  Tap(PlaceOf("above") + Vec2{100, 0});
  EXPECT_THAT(TakeTold(), ElementsAre("below down", "below up", "below click"));

  // Each of these takes "above" out of the way of touches, by itself or by its order, so the same
  // tap has to reach "below".
  const std::function<void()> hides[] = {
      [] { At("above").SetActive(false); },
      [] { At("above").Add<CanvasGroup>().SetBlocksTouches(false); },
      [] { At("above").SetSiblingIndex(0); },
      [] { The<Canvas>("above").SetTakesTouches(false); },
      [] { The<Canvas>("above").SetEnabled(false); },
      [] { At("above").transform.SetLocalScale(0); },
  };
  for (const auto& hide : hides) {
    GameObject& before = At("Screen(Clone)");
    Instantiate(before).SetName("fresh");
    // With the original switched off, the names lead to the copy. What a case changes then goes
    // away with the copy, and the next one starts afresh.
    before.SetActive(false);
    At("above").Add<Canvas>();
    hide();
    Tap(Vec2{540, 960});
    EXPECT_THAT(TakeTold(), ElementsAre("below down", "below up", "below click"));
    DestroyNow(&At("fresh"));
    before.SetActive(true);
  }

  At("below").Add<Canvas>().SetOverrideSorting(true);
  // "below" comes first among its siblings, so without a sort order of its own it would stay
  // underneath.
  The<Canvas>("below").SetSortOrder(1);
  Tap("above");
  EXPECT_THAT(TakeTold(), ElementsAre("below down", "below up", "below click"));
}

TEST_F(PointersTest, APressIsFollowedToItsEnd) {
  Show(R"({"name":"one","Listener":{},"Rect":{"size":[100,100]}},
      {"name":"closes","Listener":{},"Rect":{"size":[100,100],"offset":[200,0]}})");
  Vec2 one = PlaceOf("one");
  Press(one);
  // The object reaches 50 from its middle, so 80 is outside and 10 is inside again. The press
  // stays with it all the while, but letting go outside gives an up without a click.
  Input::TouchMove(1, one + Vec2{80, 0});
  Frames(1);
  Input::TouchMove(1, one + Vec2{10, 0});
  Frames(1);
  Input::TouchMove(1, one + Vec2{80, 0});
  Frames(1);
  Release(one + Vec2{80, 0});
  EXPECT_THAT(TakeTold(), ElementsAre("one down", "one exit", "one return", "one exit", "one up"));

  Press(one);
  Press(PlaceOf("closes"), 2);
  // The click destroys "closes" while the first finger still holds "one"; that press must go on
  // undisturbed.
  Release(PlaceOf("closes"), 2);
  // A cancelled touch ends with an up and no click, though the finger is still on the object.
  Input::TouchCancel(1);
  Frames(1);
  EXPECT_THAT(TakeTold(),
              ElementsAre("one down", "closes down 1", "closes up 1", "closes click 1", "one up"));

  Input::MouseMove(one);
  Input::MouseDown(MouseButton::Right);
  Input::MouseUp(MouseButton::Right);
  Frames(3);
  EXPECT_THAT(TakeTold(), ElementsAre("one down -2", "one up -2", "one click -2"));
}

TEST_F(PointersTest, ADragIsNoClickAndGoesToWhoWantsIt) {
  Show(R"({"name":"strip","Strip":{},"Rect":{"size":[600,300]},"children":[
      {"name":"cell","Listener":{},"Rect":{"size":[200,200]}}]})");
  Vec2 cell = PlaceOf("cell");
  // Two steps of 40. The strip takes the drag over, so the cell gets its up at once, and letting
  // go later gives it no click.
  Swipe(cell, cell + Vec2{80, 0}, 2);
  Release(cell + Vec2{80, 0});
  EXPECT_THAT(TakeTold(), ElementsAre("cell down", "strip begins", "cell let go", "strip drags 40",
                                      "strip drags 40", "strip ends"));
  // The strip refuses a vertical way. As nobody drags, the press stays with the cell, and 60 is
  // still within its 100, so it is a click.
  Swipe(cell, cell + Vec2{0, 60});
  Release(cell + Vec2{0, 60});
  EXPECT_THAT(TakeTold(), ElementsAre("cell down", "cell up", "cell click"));

  Input::MouseMove(cell);
  // The cell handles no scrolling, so the wheel goes on to the strip around it.
  Input::MouseWheel({0, 1});
  Frames(1);
  EXPECT_THAT(TakeTold(), ElementsAre("strip scrolls"));
}

TEST_F(PointersTest, APressOnTheInterfaceIsNeverAShot) {
  EXPECT_FALSE(Pointers::IsOverInterface());
  Show(R"({"name":"closes","Listener":{},"Rect":{"size":[100,100]}})");
  Vec2 place = PlaceOf("closes"), board{100, 100};
  Press(board);
  EXPECT_FALSE(Pointers::IsOverInterface(0) || Pointers::IsOverInterface(-1));
  // A press that began on the board counts as over the interface while the finger is there.
  Input::TouchMove(1, place);
  Frames(1);
  EXPECT_TRUE(Pointers::IsOverInterface(0) && Pointers::IsOverInterface(-1));
  Release(board);
  EXPECT_FALSE(Pointers::IsOverInterface(0));

  // The finger that closed a popup still belongs to it, wherever it is let go.
  Press(place);
  Input::TouchMove(1, board);
  Frames(1);
  EXPECT_TRUE(Pointers::IsOverInterface(0));
  Release(place);
  EXPECT_FALSE(FindObject("closes"));
  // Letting go clicked and so destroyed "closes", but the finger must belong to the interface for
  // the rest of this frame, or game code that runs now would take the release for its own.
  EXPECT_TRUE(Pointers::IsOverInterface(0));
  Frames(1);
  EXPECT_FALSE(Pointers::IsOverInterface(0));
  Input::MouseMove(place);
  Frames(1);
  EXPECT_FALSE(Pointers::IsOverInterface(-1));
}

}  // namespace
}  // namespace engine
