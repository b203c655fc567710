/*
 * Checks which bubbles a landed ColoredBubbleBase makes pop, and when. Draw sets up a board from
 * letters and remembers the capital one as the shot; Activate fires it and returns the scheduled
 * delays. Draw must come first, and the board is cleared before another one is drawn. The last
 * test covers how such a bubble takes its colour from the randomizers of a level.
 */
#include "BubbleShooterFramework/board/BoardTest.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

namespace shooter {
namespace {

using enum BubbleColorMask;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class MatchTest : public BoardTest {
 protected:
  // Rows of letters; the capital one has just landed.
  void Draw(std::initializer_list<std::string_view> rows) {
    shot = nullptr;
    int row = 0;
    for (std::string_view line : rows) {
      for (int col = 0; col < static_cast<int>(line.size()); ++col) {
        const char letter = line[col];
        if (letter == ' ') continue;
        auto& bubble = Make<ColoredBubbleBase>(plain);
        bubble.SetBubbleColorMask(ColorOf(letter));
        Put(col, row, bubble);
        // With several capitals the last one counts; without one, shot stays null and Activate
        // can't be called.
        if (std::isupper(letter)) shot = &bubble;
      }
      ++row;
    }
  }
  static BubbleColorMask ColorOf(char letter) {
    // x carries two colours at once and n none. Any other letter makes at() throw.
    static const std::map<char, BubbleColorMask> colors = {
        {'r', red}, {'b', blue}, {'x', red | blue}, {'n', colorless}};
    return colors.at(static_cast<char>(std::tolower(letter)));
  }
  // The delays of what is scheduled, in tenths of a second.
  std::vector<int> Activate() {
    std::vector<int> delays;
    for (IBubble* bubble : board->Cells())
      bubble->PopScheduledEvent.Add(
          [&](IBubble*, float delay) { delays.push_back(std::lround(delay * 10)); });
    shot->Activate();
    // The handlers refer to the local delays, so they must be gone before it goes out of scope.
    for (IBubble* bubble : board->Cells()) bubble->PopScheduledEvent.Clear();
    return delays;
  }

  ColoredBubbleBase* shot = nullptr;
};

TEST_F(MatchTest, PopsThreeOrMoreOutwardFromTheShot) {
  // Each step away from the shot adds a tenth of a second. In the last board the shot is in row 2:
  // rows 1 and 3 follow after 1, row 0 after 2. In the sixth, r cuts off the x behind it.
  struct {
    std::initializer_list<std::string_view> rows;
    std::vector<int> delays;
  } const boards[] = {
      {{"Rrr"}, {0, 1, 2}},
      {{"Rrb", "r"}, {0, 1, 1}},
      {{"Rrb"}, {}},
      {{"Rxr"}, {0, 1, 2}},  // Matches a colour of a mixed one,
      {{"Xrr"}, {}},         // but a mixed one only its like.
      {{"Xxrx", "x"}, {0, 1, 1}},
      {{"Nnn"}, {}},  // No colour matches nothing.
      {{"r", "r", "R", "r"}, {0, 1, 1, 2}},
  };
  for (const auto& [rows, delays] : boards) {
    Draw(rows);
    EXPECT_EQ(Activate(), delays) << *rows.begin();
    board->ClearAndDestroyBubbles();
  }
}

TEST_F(MatchTest, LeavesOutWhatCantJoin) {
  Draw({"Rrrr"});
  // A locked third bubble also cuts off the fourth, which leaves two, too few for a match. One
  // that is already due to pop has the same effect, and its cause must not change to Match.
  board->GetCell(2, 0, 0)->AddLock();
  EXPECT_THAT(Activate(), IsEmpty());
  board->GetCell(2, 0, 0)->RemoveLock();
  board->GetCell(2, 0, 0)->SchedulePop(9, false);
  EXPECT_THAT(Activate(), IsEmpty());
  EXPECT_EQ(board->GetCell(2, 0, 0)->WasPoppedBy(), PopCondition::Unknown);
}

TEST_F(MatchTest, AnnouncesABigMatchBeforeItPops) {
  // The second row is one bubble longer, which is just enough for a big match.
  for (auto [row, announced] : {std::pair{"Rrrrrrrrr", false}, {"Rrrrrrrrrr", true}}) {
    Draw({row});
    bool wasAnnounced = false;
    // Records the order too: it turns true only if the shot isn't scheduled yet when the event
    // arrives.
    shot->WouldTriggerBigDropEvent.Add([&](IBubble* bubble) { wasAnnounced = !bubble->IsScheduledToPop(); });
    Activate();
    EXPECT_EQ(wasAnnounced, announced);
    EXPECT_EQ(shot->WasPoppedBy(), PopCondition::Match);
    board->ClearAndDestroyBubbles();
  }
}

TEST_F(MatchTest, TakesColorsFromTheLevelsRandomizers) {
  // Blue and red are drawn; red alone is left for a complement of blue, and the reverse.
  const ColorRandomizers level = {
      {RandomType::r1, std::make_shared<ColorRandomizer>(RandomType::r1, RandomMethod::once,
                                                         ColorRandomizer::Weights{1, 1})}};
  auto make = [&](RandomType type, bool isComplement) {
    auto& bubble = Make<ColoredBubbleBase>(plain);
    // The bubble's own colour, 16, is purple. It shows when no randomizer of the wanted type
    // exists, as with r2 below.
    bubble.Load({{"colorMask", 16},
                 {"isRandomizable", true},
                 {"randomType", type},
                 {"isRandomComplement", isComplement},
                 {"randomComplementMethod", RandomComplementMethod::notOnce}});
    bubble.TakeColor(level);
    return bubble.GetBubbleColorMask();
  };
  const BubbleColorMask shared = make(RandomType::r1, false), other = make(RandomType::r1, true);
  EXPECT_THAT((std::vector{shared, other}), UnorderedElementsAre(red, blue));
  EXPECT_EQ(make(RandomType::r1, false), shared);
  EXPECT_EQ(make(RandomType::r1, true), other);
  EXPECT_EQ(make(RandomType::r2, false), purple) << "the level has no such randomizer";
}

}  // namespace
}  // namespace shooter
