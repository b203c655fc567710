/*
 * Tests the board as a place in the world: where cells are, where a shot snaps, which events
 * changes raise, and how it is saved, scrolled and hidden. Most tests place bubbles with Put and
 * read the board or the bubbles back. Rows are numbered downwards while world heights go up, so
 * positions below the top edge are negative. Odd rows sit half a bubble to the right.
 */
#include "BubbleShooterFramework/board/BoardTest.h"

#include "BubbleShooterFramework/board/BoardMemento.h"
#include "BubbleShooterFramework/board/BoardOnScreenDetector.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TextMesh.h"

namespace shooter {
namespace {

using enum BubbleColorMask;
using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

VectorHex Cell(int col, int row) {
  return VectorHex::FromColumnRowCoordinates(col, row);
}

TEST_F(BoardTest, KnowsWhereItsCellsAre) {
  // Half the square root of 3, the distance between rows of touching bubbles one unit wide.
  constexpr float kRow = 0.8660254f;
  for (auto [col, row, x, y] :
       {std::tuple{0, 0, 0.5f, -0.5f}, {0, 1, 1.0f, -0.5f - kRow}, {3, 2, 3.5f, -0.5f - 2 * kRow}}) {
    EXPECT_THAT(board->GetLocalPosition(Cell(col, row)).x, FloatNear(x, 1e-5f));
    EXPECT_THAT(board->GetLocalPosition(Cell(col, row)).y, FloatNear(y, 1e-5f));
  }
  EXPECT_TRUE(board->IsValidGridPosition(Cell(10, 0)));
  // Odd rows are shifted by half a unit, so they have room for ten bubbles, not eleven.
  EXPECT_FALSE(board->IsValidGridPosition(Cell(10, 1)));
  EXPECT_TRUE(board->IsValidGridPosition(Cell(0, 500)));
  EXPECT_FALSE(board->IsValidGridPosition(Cell(-1, 0)));

  board->Object().transform.SetPosition({2, 3});
  EXPECT_EQ(board->GetIndexFromWorldPoint({2.5f, 2.5f}), Cell(0, 0));
  // Relative to the board this is (0.9, -1). It is about 0.38 from the centre of (0, 1) and 0.64
  // from that of (0, 0).
  EXPECT_EQ(board->GetIndexFromWorldPoint({2.9f, 2.0f}), Cell(0, 1));
  // A point above the board gives row -1 instead of being pulled into row 0.
  EXPECT_EQ(board->GetIndexFromWorldPoint({2.9f, 3.5f}).Row(), -1);
}

TEST_F(BoardTest, SnapsToTheNearestFreeCellBesideAPoint) {
  VectorHex cell;
  Put(3, 3);
  const engine::Vec2 middle = board->GetWorldPosition(Cell(3, 3));
  EXPECT_TRUE(board->GetNearestAvailableIndexFromWorldPoint(board->GetWorldPosition(Cell(5, 5)), cell));
  EXPECT_EQ(cell, Cell(5, 5));
  // The cell itself is taken, and from its centre its six neighbours are equally far.
  EXPECT_TRUE(board->GetNearestAvailableIndexFromWorldPoint(middle, cell));
  EXPECT_EQ(cell, Cell(4, 3)) << "the right one of equally near ones";
  EXPECT_TRUE(board->GetNearestAvailableIndexFromWorldPoint(middle + engine::Vec2{-0.2f, 0.1f}, cell));
  EXPECT_EQ(cell, Cell(2, 3));
  // What is left free lies above the first row.
  for (auto [col, row] : {std::pair{2, 3}, {4, 3}, {3, 4}, {4, 4}}) Put(col, row);
  // Still empty are (3, 2) and (4, 2), but they lie above row 3, the first with bubbles. The call
  // fails and gives back the occupied cell.
  EXPECT_FALSE(board->GetNearestAvailableIndexFromWorldPoint(middle, cell));
  EXPECT_EQ(cell, Cell(3, 3));
  const auto& ours = dynamic_cast<game::WumpleBoard&>(*board);
  EXPECT_TRUE(ours.GetNearestAvailableIndexFromWorldPoint(middle, std::nullopt, cell));
  EXPECT_EQ(cell, Cell(4, 3)) << "without a list of what gives way, everything does";
}

TEST_F(BoardTest, TellsWhatComesAndGoes) {
  std::vector<std::string> heard;
  board->BubbleAddedEvent.Add(
      [&](IBubble* bubble) { heard.push_back("+" + std::to_string(bubble->Position().Col())); });
  board->BubbleRemovedEvent.Add(
      [&](IBubble* bubble) { heard.push_back("-" + std::to_string(bubble->Position().Col())); });
  BaseBubble& bubble = Put(2, 4);
  EXPECT_TRUE(bubble.IsOnBoard());
  EXPECT_EQ(bubble.Object().Layer(), kBoardLayer);
  EXPECT_EQ(engine::Vec2(bubble.GetTransform().Position()), board->GetWorldPosition(Cell(2, 4)));
  // Row 1 has no column 10, so nothing is added and no event follows.
  board->SetCell(10, 1, &Make(), 0);
  board->InsertRows(0, 2);
  EXPECT_EQ(engine::Vec2(bubble.GetTransform().Position()), board->GetWorldPosition(Cell(2, 6)));
  // Takes the place of the first bubble, which the inserted rows moved from row 4 to 6. The old
  // one is reported as removed before the new one is added.
  Put(2, 6);
  EXPECT_FALSE(bubble.IsOnBoard());
  EXPECT_EQ(bubble.Object().Parent(), nullptr);
  EXPECT_THAT(heard, ElementsAre("+2", "-2", "+2"));
  EXPECT_EQ(board->GetHighestDestroyedBubbleRow(), 6);

  // An empty place gives an error and no event.
  board->RemoveCell(2, 3, 0);
  EXPECT_THAT(
      TakeErrors(),
      ElementsAre(HasSubstr("asked to remove a bubble at col 2, row 3 that does not exist on layer 0")));
  EXPECT_THAT(heard, SizeIs(3));
}

TEST_F(BoardTest, CountsTheColorsThatCanStillBeMatched) {
  Put(0, 0, green);
  Put(1, 0, red | blue);
  // A mask with its six lowest bits set matches many colours, but adds none to the result.
  Put(2, 0, static_cast<BubbleColorMask>(63));
  // A bubble that is about to pop no longer counts.
  Put(3, 0, purple).SchedulePop(1, false);
  Put(4, 0, teal).SetBubbleType(BubbleType::DragonflyBubble);
  EXPECT_EQ(board->GetBubbleColorsOnBoard(false), green | red | blue);
  // The flag lets in the teal bubble, which is left out otherwise because of its type.
  EXPECT_EQ(board->GetBubbleColorsOnBoard(true), green | red | blue | teal);
  EXPECT_THAT(board->GetBubbleColorsOnBoardAsArray(false), ElementsAre(colorless, green, red, blue));
}

TEST_F(BoardTest, ScrollsToItsLowerRows) {
  const float row = board->VerticalDistanceBetweenBubbles(), top = 10 - 1.2f;
  Put(0, 3);
  Put(0, 5);
  // An argument of 10 exceeds the six rows down to row 5. The amount then includes 3 rows, the
  // number of the first occupied one.
  EXPECT_THAT(board->GetScrollAmount(10, true), FloatNear(top + 3 * row, 1e-4f));
  board->Object().transform.SetPosition({0, 2});
  // The 2 taken off is the height at which the board already stands.
  EXPECT_THAT(board->GetScrollAmount(2, true), FloatNear(top + 4 * row - 2, 1e-4f));
  EXPECT_THAT(board->GetScrollAmount(2, false), FloatNear(top + 8 * row - 2, 1e-4f));
}

class Kinds : public IBubbleDatabase {
 public:
  std::map<BubbleType, BaseBubble::Prefab> prefabs;
  // Gives null for a type it doesn't know. The board then falls back on the prefab for unsupported
  // bubbles, as type 77 shows.
  BaseBubble::Prefab GetBubblePrefab(BubbleType bubbleType) const override {
    auto found = prefabs.find(bubbleType);
    return found == prefabs.end() ? nullptr : found->second;
  }
};

TEST_F(BoardTest, ComesBackFromASnapshot) {
  auto randomizer = [](RandomType type) {
    return std::make_shared<ColorRandomizer>(type, RandomMethod::each, ColorRandomizer::Weights{1});
  };
  Kinds kinds;
  kinds.prefabs = {{BubbleType::Unsupported, TemplateOf(R"({"name":"Unsupported","BaseBubble":{}})")},
                   {BubbleType::NormalColored, plain}};
  // Only r3 has a randomizer, so the bubble that asks for r9 has to keep its loaded colour.
  board->currentColorRandomizers = {{RandomType::r3, randomizer(RandomType::r3)}};
  auto putRandom = [&](int col, RandomType type, RandomComplementMethod method) {
    auto& bubble = Make<ColoredBubbleBase>(plain);
    bubble.SetBubbleType(BubbleType::NormalColored);
    bubble.Load({{"colorMask", 2},
                 {"isRandomizable", true},
                 {"randomType", type},
                 {"isRandomComplement", method != RandomComplementMethod::undefined},
                 {"randomComplementMethod", method}});
    Put(col, 2, bubble);
  };
  putRandom(0, RandomType::r3, RandomComplementMethod::undefined);
  putRandom(1, RandomType::r3, RandomComplementMethod::notOnce);
  putRandom(2, RandomType::r3, RandomComplementMethod::notEach);
  putRandom(3, RandomType::r9, RandomComplementMethod::undefined);
  Put(4, 0, red).SetBubbleType(static_cast<BubbleType>(77));

  const BoardMemento memento = board->CreateMemento();
  // The bubbles are still on the board. Loading replaces them, so there are five afterwards and
  // not ten.
  board->LoadMemento(memento, kinds);
  EXPECT_THAT(board->Cells(), SizeIs(5));
  for (auto [col, name] : {std::pair{0, "R3"}, {1, "O3"}, {2, "E3"}}) {
    IBubble* bubble = board->GetCell(col, 2, 0);
    // Waiting for its randomizer, the bubble shows no colour but a label, whose letter depends on
    // the complement method.
    EXPECT_EQ(bubble->GetBubbleColorMask(), colorless);
    EXPECT_EQ(bubble->GetGameObject().GetInChildren<engine::TextMesh>()->text, name);
  }
  EXPECT_EQ(board->GetCell(3, 2, 0)->GetBubbleColorMask(), yellow) << "its randomizer is gone";
  EXPECT_EQ(board->GetCell(4, 0, 0)->GetBubbleType(), BubbleType::Unsupported);

  // What a narrower board has no cell for doesn't stay in the scene.
  board->ClearAndDestroyBubbles();
  board->Resize(3, 5);
  board->LoadMemento(memento, kinds);
  EXPECT_THAT(board->Cells(), SizeIs(3));
  EXPECT_THAT(engine::FindAll<BaseBubble>(), SizeIs(3));
}

TEST_F(BoardTest, HidesWhatIsScrolledOffTheScreen) {
  board->Object().Add<BoardOnScreenDetector>();
  auto put = [&](int row) {
    // With a radius of 1 the renderer stays on until the bubble's centre is more than a unit off
    // the screen.
    BaseBubble& bubble = Make(R"("BaseBubble":{"m_onScreenRadius":1}, "SpriteRenderer":{})");
    return Put(0, row, bubble).Object().Get<engine::SpriteRenderer>();
  };
  auto *upper = put(0), *lower = put(9);
  auto scrollTo = [&](float y) {
    board->Object().transform.SetPosition({0, y});
    Frames(1);
    return std::pair(upper->IsEnabled(), lower->IsEnabled());
  };
  EXPECT_EQ(scrollTo(0), std::pair(true, true));
  // Row 0 is centred at 10.5 and reaches down to 9.5, below the screen's edge at 10. At 14 it only
  // reaches 12.5 and is hidden.
  EXPECT_EQ(scrollTo(11), std::pair(true, true)) << "half of it still shows";
  EXPECT_EQ(scrollTo(14), std::pair(false, true));
  board->InsertRows(0, 6);
  EXPECT_EQ(scrollTo(14), std::pair(true, true)) << "new rows have pushed it down";
  // The lower bubble is now in row 15, about 14.5 below the top of the screen's middle, and so out
  // of sight.
  EXPECT_EQ(scrollTo(-1), std::pair(true, false));
  board->RemoveCell(0, 15, 0);
  // It was hidden when it left the board. It must be visible again, as the detector no longer
  // looks after it.
  EXPECT_TRUE(lower->IsEnabled());
}

}  // namespace
}  // namespace shooter
