/*
 * Turns pages with two buttons, first in a scrolling strip and then in a carousel whose items move
 * between fixed slots. Helpers assemble the JSON: ShowPager() adds the buttons and the pager
 * around whatever children the strip or the carousel needs. Tests then tap or call SetPage(), let
 * frames pass for the slide and check positions. Listen() collects the reported pages in one list,
 * which is compared as a whole at the end.
 */
#include "support/ScreenTest.h"
#include "ui/widgets/PageButtonHorizontalScrollCarousel.h"

namespace game {
namespace {

using testing::ElementsAre;

class PagesTest : public ScreenTest {
 protected:
  // Two buttons, and a component that they belong to.
  static void ShowPager(const std::string& pager, const std::string& children) {
    // The % marks the x offset. `at` fills it in on a copy, so the pattern serves for both
    // buttons.
    const std::string button =
        R"("Rect": {"offset": [%, -400], "size": [100, 100]}, "HitArea": {}, "Button": {}})";
    auto at = [&](const char* x) { return std::string(button).replace(button.find('%'), 1, x); };
    Show(R"({"name": "Left", )" + at("-200") + R"(, {"name": "Right", )" + at("200") + ", " + children +
         R"(, {"name": "Pager", )" + pager + "}");
  }
  void Listen(PageButtonHorizontalScroll& pager) {
    pager.OnPageScrollChanged.Add([this](int page) { pages_.push_back(page); });
  }
  static std::string Pages(int count) {
    std::string pages;
    for (int i = 0; i < count; ++i)
      pages +=
          (i ? ", " : "") + (R"({"name": "Page)" + std::to_string(i) + R"(", "Rect": {"size": [300, 200]}})");
    return pages;
  }
  // The window is as wide as one page, 300, so page i of n lies at i / (n - 1) of the scroll
  // range: page 1 of 4 at 1/3.
  static void ShowStrip(int count) {
    ShowPager(
        R"("PageButtonHorizontalScroll": {"m_canvasGroup": "Strip", "m_scrollRect": "Strip", "m_leftButton": "Left", "m_rightButton": "Right"})",
        R"({"name": "Strip", "Rect": {"size": [300, 200]}, "CanvasGroup": {}, "ScrollView": {"content": "Content", "horizontal": true},
                  "children": [{"name": "Content", "Rect": {"anchor": "left", "size": [)" +
            std::to_string(300 * count) + R"(, 200]}, "HorizontalLayout": {}, "children": [)" + Pages(count) +
            "]}]}");
    Frames(2);
  }
  static float Position() { return The<engine::ScrollView>("Strip").NormalizedPosition().x; }
  static bool IsOpen(const char* name) { return The<engine::Button>(name).IsInteractable(); }

  std::vector<int> pages_;
};

TEST_F(PagesTest, ButtonsTurnThePagesOfAStripFromEndToEnd) {
  ShowStrip(4);
  auto& pager = The<PageButtonHorizontalScroll>("Pager");
  Listen(pager);
  EXPECT_FALSE(IsOpen("Left"));
  Tap("Right");
  // Still short of 1/3: the tap starts a slide and doesn't jump.
  EXPECT_GT(Position(), -0.01f);
  EXPECT_LT(Position(), 0.3f);
  Frames(20);
  EXPECT_NEAR(Position(), 1 / 3.0f, 1e-3f);
  // 9 is beyond the end and becomes 3, the last page, which is also what the event reports. A fast
  // change needs no frame.
  pager.SetPage(9, true);
  EXPECT_NEAR(Position(), 1, 1e-3f);
  EXPECT_TRUE(IsOpen("Left"));
  EXPECT_FALSE(IsOpen("Right"));
  pager.SetPage(0, false);
  Frames(20);
  EXPECT_NEAR(Position(), 0, 1e-3f);
  EXPECT_THAT(pages_, ElementsAre(1, 3, 0));

  pager.SetEnabled(false);
  EXPECT_FALSE(IsOpen("Right"));
  // Right opens again because page 0 of 4 has pages after it.
  pager.SetEnabled(true);
  EXPECT_TRUE(IsOpen("Right"));
}

TEST_F(PagesTest, AStripOfOnePageStandsAtItsBeginning) {
  ShowStrip(1);
  auto& pager = The<PageButtonHorizontalScroll>("Pager");
  for (bool fast : {true, false}) {
    // A single page leaves no range to scroll, and i / (n - 1) would divide by zero. Asking for
    // page 1 must leave page 0 in the centre of the 1080 wide screen.
    pager.SetPage(1, fast);
    Frames(20);
    EXPECT_EQ(Position(), 0);
    EXPECT_NEAR(PlaceOf("Page0").x, 540, 0.01f);
  }
  EXPECT_FALSE(IsOpen("Right"));
}

class CarouselTest : public PagesTest {
 protected:
  static void ShowCarousel(int count, int slotCount = 5) {
    std::string slots, slotNames, items;
    for (int i = 0; i < slotCount; ++i) {
      // Slots lie 150 apart with slot 2 at x = 0: five reach from -300 to 300, four from -300 to
      // 150.
      slots += R"({"name": "Slot)" + std::to_string(i) + R"(", "Rect": {"offset": [)" +
               std::to_string(150 * (i - 2)) + ", 0]}}, ";
      slotNames += (i ? ", " : "") + ("\"Slot" + std::to_string(i) + "\"");
    }
    for (int i = 0; i < count; ++i) items += (i ? ", " : "") + ("\"Page" + std::to_string(i) + "\"");
    ShowPager(
        R"("PageButtonHorizontalScrollCarousel": {"m_HiddenContainer": "Away", "m_leftButton": "Left", "m_rightButton": "Right",
                 "m_Containers": [)" +
            slotNames + R"(], "m_Items": [)" + items + "]}",
        slots + R"({"name": "Away", "Rect": {"offset": [0, 900]}}, )" + Pages(count));
  }
  // The items in view, from left to right; the large one is marked.
  static std::vector<std::string> Shown(int count) {
    // The map sorts by x, which gives the order from left to right. Two items in the same place
    // would share a key, and one name would be missing.
    std::map<float, std::string> shown;
    for (int i = 0; i < count; ++i) {
      engine::GameObject* item = engine::FindObject("Page" + std::to_string(i));
      // An item that can't be found counts as out of view.
      if (!item) continue;
      shown[engine::RectTransform::Of(*item).AnchoredPosition().x] =
          std::to_string(i) + (item->transform.LocalScale().x == 1 ? "!" : "");
    }
    std::vector<std::string> names;
    for (auto& [x, name] : shown) names.push_back(name);
    return names;
  }
};

TEST_F(CarouselTest, GoesRoundAndRoundWithThePresentItemInTheMiddle) {
  ShowCarousel(7);
  auto& carousel = The<PageButtonHorizontalScrollCarousel>("Pager");
  Listen(carousel);
  // SetPage() counts from 1 here and the event from 0: page 1 puts item 0 in the middle and
  // reports 0. The seven items form a ring, so 5 and 6 stand to its left.
  carousel.SetPage(1, true);
  EXPECT_THAT(Shown(7), ElementsAre("5", "6", "0!", "1", "2"));
  Tap("Left");
  Frames(10);
  EXPECT_THAT(Shown(7), ElementsAre("4", "5", "6!", "0", "1"));
  // From page 7 two steps lead past page 1 to page 2, so the second must build on where the first
  // was heading.
  Tap("Right");
  // Another step before the first is done.
  Tap("Right");
  Frames(10);
  EXPECT_THAT(Shown(7), ElementsAre("6", "0", "1!", "2", "3"));
  EXPECT_THAT(pages_, ElementsAre(0, 6, 0, 1));

  int ended = 0;
  carousel.CarouselFTUEEnded.Add([&] { ++ended; });
  // Goes back from page 2 to page 1 and reports the end without waiting for a frame.
  carousel.FTUE_ForcePrevPage();
  EXPECT_EQ(carousel.CurrentPage(), 1);
  EXPECT_EQ(ended, 1);
}

TEST_F(CarouselTest, FillsAnEvenNumberOfSlots) {
  ShowCarousel(7, 4);
  // With four slots the large item still takes slot 2, which leaves two neighbours on its left and
  // one on its right.
  The<PageButtonHorizontalScrollCarousel>("Pager").SetPage(1, true);
  EXPECT_THAT(Shown(7), ElementsAre("5", "6", "0!", "1"));
}

TEST_F(CarouselTest, FewItemsStandAroundTheMiddle) {
  ShowCarousel(1);
  auto& one = The<PageButtonHorizontalScrollCarousel>("Pager");
  one.SetPage(1, true);
  EXPECT_THAT(Shown(1), ElementsAre("0!"));
  EXPECT_EQ(engine::RectTransform::Of(At("Page0")).AnchoredPosition().x, 0);
  // A single item has no neighbour to turn to, so the page stays at 1 and the other slots stay
  // empty.
  Tap("Right");
  Frames(10);
  EXPECT_EQ(one.CurrentPage(), 1);
  EXPECT_THAT(Shown(1), ElementsAre("0!"));
}

}  // namespace
}  // namespace game
