/*
 * Tests the editor's selection, first as plain data and then in the running editor. The plain
 * tests turn and mirror small regions and compare both the cells and the records of the bubbles.
 * The others open the editor and use it through keys, strokes, clicks and the wheel, then read the
 * board, the chosen tools or the ghost board that previews a paste. Within a test the input builds
 * up: a key stays down from Hold to LetGo, and the mouse stays where the last step left it.
 */
#include <gtest/gtest.h>

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/TextMesh.h"
#include "rules/bubbles/LillyPadBubble.h"
#include "support/EditorTest.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/EditedBoard.h"
#include "tools/editor/LevelEditorViewModel.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/ColoredBubblePaintable.h"
#include "tools/editor/paint/RandomBubblePaintable.h"
#include "tools/editor/paint/RemoveBubbleLayerPaintable.h"
#include "tools/editor/panels/BoardGridDrawer.h"
#include "tools/editor/selection/LevelEditorKeyboardShortcuts.h"
#include "tools/editor/selection/LevelEditorSelection.h"
#include "tools/editor/selection/SegmentSeparator.h"
#include "tools/editor/selection/SelectionBoxView.h"

namespace game {
namespace {

using engine::Input;
using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::VectorHex;
using Selection = LevelEditorSelection;
using Cells = std::vector<std::pair<int, int>>;  // Columns and rows.
using Transform = Selection (Selection::*)() const;

// The key under which half a pad saves the direction to its other half. Turning a selection has to
// change this value along with the cells.
constexpr const char* kOrientation = LillyPadHalf::lillyPadOrientationKey;

// With a bubble in every cell.
Selection Region(const Cells& cells) {
  // Positions and records are filled in step, so the same index means the same bubble. Each record
  // also names its own column and row, which a transform must rewrite; ExpectSame would otherwise
  // find the old ones.
  Selection region;
  for (auto [col, row] : cells) {
    region.SelectionPositions.push_back(VectorHex::FromColumnRowCoordinates(col, row));
    region.BubbleData.push_back({BubbleType::NormalColored, {{"col", col}, {"row", row}}});
  }
  return region;
}

void ExpectSame(const Selection& actual, const Selection& expected) {
  EXPECT_EQ(actual.SelectionPositions, expected.SelectionPositions);
  EXPECT_EQ(actual.BubbleData, expected.BubbleData);
}

TEST(LevelEditorSelection, TurnsAndMirrorsIntoTheTopLeftCorner) {
  const struct {
    Transform transform;
    Cells before, after;
  } cases[] = {{&Selection::RotateClockwise, {{0, 0}, {1, 0}}, {{0, 0}, {0, 1}}},
               {&Selection::RotateCounterClockwise, {{0, 0}, {1, 0}}, {{0, 1}, {1, 0}}},
               {&Selection::FlipHorizontally, {{0, 0}, {0, 1}}, {{1, 0}, {0, 1}}},
               {&Selection::FlipVertically, {{0, 0}, {0, 1}}, {{0, 1}, {1, 0}}},
               {&Selection::AlignToTopLeft, {{4, 3}, {4, 4}}, {{1, 0}, {0, 1}}},
               {&Selection::RotateClockwise, {{1, 0}}, {{0, 0}}},
               {&Selection::FlipVertically, {}, {}}};
  // Odd rows are shifted by half a cell, so moving a region isn't plain subtraction. Aligning
  // (4,3) and (4,4) gives (1,0) and (0,1): the second bubble was down to the left of the first and
  // still is. Taking 4 from both columns would have put it down to the right. The order of the
  // bubbles stays the same, so results are compared index by index.
  for (const auto& [transform, before, after] : cases) {
    SCOPED_TRACE(testing::PrintToString(before) + " to " + testing::PrintToString(after));
    ExpectSame((Region(before).*transform)(), Region(after));
  }
}

TEST(LevelEditorSelection, APadKeepsTogetherAllTheWayRound) {
  Selection start = Region({{2, 1}, {3, 2}, {5, 4}, {1, 5}});
  // The first two bubbles are the halves of a pad, at (2,1) and (3,2), each pointing to the other.
  // The other two make the shape uneven, so that a wrong turn can't look like the right one.
  start.BubbleData[0].bubbleData.Set(kOrientation, LillyPadOrientation::downRight);
  start.BubbleData[1].bubbleData.Set(kOrientation, LillyPadOrientation::upLeft);
  const std::pair<Transform, int> rounds[] = {{&Selection::RotateClockwise, 6},
                                              {&Selection::RotateCounterClockwise, 6},
                                              {&Selection::FlipHorizontally, 2},
                                              {&Selection::FlipVertically, 2}};
  // A step turns by a sixth of a circle, so six lead back to the start, and two flips do the same.
  // As the transforms move their result to the corner, the end is compared with the aligned start
  // and not with the start itself.
  for (auto [transform, steps] : rounds) {
    Selection region = start;
    for (int step = 0; step < steps; ++step) {
      region = (region.*transform)();
      for (int half : {0, 1}) {
        const auto orientation =
            region.BubbleData[half].bubbleData.Find(kOrientation)->As<LillyPadOrientation>();
        // Following the saved direction from one half must lead to the cell of the other, after
        // every single step.
        EXPECT_EQ(LillyPadHalf::GetConnectedPosition(region.SelectionPositions[half], orientation),
                  region.SelectionPositions[1 - half]);
      }
    }
    ExpectSame(region, start.AlignToTopLeft());
  }
}

TEST(LevelEditorSelection, RefusesABubbleWithoutItsCell) {
  // One record, no positions, and a column that is text: the flip has to throw rather than make up
  // a cell.
  const Selection broken{{}, {{BubbleType::NormalColored, {{"col", "left"}, {"row", 0}}}}};
  EXPECT_THROW(broken.FlipVertically(), std::invalid_argument);
}

class EditorSelection : public EditorTest {
 protected:
  EditorSelection() { OpenEditor(); }

  void Paint(Key toolKey, std::initializer_list<VectorHex> cells) {
    Hit(toolKey);
    Stroke(cells);
  }
  // Its other half lies to the right.
  static void PutPad(VectorHex cell) {
    // Sets down both halves as records, without the pad tool. Their directions must be opposite,
    // or the halves wouldn't point to each other.
    PlaceRecordedBubble(Editor(), Board(),
                        {BubbleType::LillyPadBubble, {{kOrientation, LillyPadOrientation::right}}}, cell);
    PlaceRecordedBubble(Editor(), Board(),
                        {BubbleType::LillyPadBubbleDummy, {{kOrientation, LillyPadOrientation::left}}},
                        cell + VectorHex::Right);
  }
  // Copies the bubble at (0,0), so there has to be one. The count includes row 0: with 16, rows 1
  // to 15 are filled.
  static void FillColumn(int rows) {
    const auto red = BubbleTypeBubbleDataPair::FromBubble(*At(0, 0));
    for (int row = 1; row < rows; ++row) PlaceRecordedBubble(Editor(), Board(), red, Cell(0, row));
  }
  static SelectionBoxView& Box() { return *engine::FindFirst<SelectionBoxView>(); }
  // Needs a ghost board, so copy something and hover over the board first. Having no group of
  // marks counts as 0.
  static std::size_t EraseMarks() {
    const engine::GameObject* marks = Box().GhostBoard()->GetGameObject().Find("EraserIndicators");
    return marks ? marks->Children().size() : 0;
  }
  // Colorless also stands for no tool and for a tool without a colour, since the cast gives null
  // for both.
  static BubbleColorMask ColorOf(IPaintable* tool) {
    const auto* colored = dynamic_cast<ColoredBubblePaintable*>(tool);
    return colored ? colored->color : BubbleColorMask::colorless;
  }
  // How many rows the bubbles have moved up since the board was at its top.
  static int Scrolled() {
    // The distance from the top position in row heights, rounded. Two rows further down the level
    // gives 2; pulling the board one row below its top gives -1.
    return static_cast<int>(std::lround((Board().BubbleContainer().transform.Position().y - Board().MaxY()) /
                                        Board().VerticalDistanceBetweenBubbles()));
  }
  // Answers with its file.
  std::string Screenshot(const std::string& name) {
    const std::string file = engine::Files::PathOf(engine::Files::Folder::Cache, name + ".jpg");
    Click("ScreenshotButton");
    Write("FileName", file);
    if (Play().IsShown("Confirm")) Click("Confirm");
    return file;
  }
  // Acts wherever the mouse was left, so hover over the board first if it is meant to scroll.
  void Wheel(float notches) {
    Input::MouseWheel({0, notches});
    Play().Frames();
  }
};

TEST_F(EditorSelection, ARegionIsCopiedTurnedMirroredAndPasted) {
  Paint(Key::Digit4, {Cell(0, 0), Cell(1, 0)});
  for (VectorHex cell : {Cell(2, 0), Cell(0, 1)}) Paint(Key::Digit5, {cell});
  PutPad(Cell(0, 0));
  Paint(Key::Digit3,
        {Cell(5, 6), Cell(6, 6), Cell(7, 6), Cell(5, 7), Cell(6, 7), Cell(7, 7), Cell(5, 8), Cell(6, 8)});
  EXPECT_FALSE(Play().Find("TurnRightButton").Get<engine::Button>()->IsInteractable());

  Click("SelectionToolButton");
  Select(Cell(0, 0), Cell(2, 1));
  EXPECT_TRUE(Box().Object().GetInChildren<engine::LineRenderer>()->IsEnabled());
  EXPECT_FALSE(Box().GhostBoard());
  Hit(Key::C);
  Hover(Cell(5, 2));
  ASSERT_TRUE(Box().GhostBoard());
  // Six bubbles: two red, two random and the two halves of the pad. The selection is three cells
  // wide and two high, and its two empty cells, (1,1) and (2,1), carry the erase marks.
  EXPECT_EQ(Box().GhostBoard()->GetSize(), 6);
  EXPECT_EQ(EraseMarks(), 2u);
  EXPECT_EQ(Box().GhostBoard()->GetCell(2, 0, 0)->GetGameObject().GetInChildren<engine::TextMesh>()->text,
            "R1");
  Picture("selection-copied");

  // With the switch off, empty cells of the selection no longer erase what is under them. The
  // second click turns it on again, which the paste below relies on.
  Click("NegativeSpaceToggle");
  EXPECT_EQ(EraseMarks(), 0u);
  Click("NegativeSpaceToggle");
  Hit(Key::A);
  Click("MirrorButton");
  Hover(Cell(5, 6));
  Picture("selection-turned");
  Hit(Key::V);
  Hit(Key::L);
  EXPECT_FALSE(Box().GhostBoard());
  EXPECT_FALSE(Box().Object().GetInChildren<engine::LineRenderer>()->IsEnabled());
  Picture("selection-pasted");

  // The top row ran to the right; now it runs down to the left.
  const auto* pad = dynamic_cast<LillyPadBubble*>(At(6, 6, 1));
  ASSERT_TRUE(pad);
  EXPECT_EQ(pad->Orientation(), LillyPadOrientation::downLeft);
  EXPECT_EQ(pad->GetConnectedBubbles(), std::vector{At(5, 7, 1)});
  EXPECT_EQ(At(5, 7)->GetBubbleColorMask(), BubbleColorMask::red);
  EXPECT_FALSE(At(6, 8)) << "Was under an erase mark";
  EXPECT_EQ(At(5, 8)->GetBubbleColorMask(), BubbleColorMask::colorless);
  // Q gives the random bubbles a colour and E takes it away again; without one their mask is
  // colorless.
  Hit(Key::Q);
  EXPECT_NE(At(5, 8)->GetBubbleColorMask(), BubbleColorMask::colorless);
  Hit(Key::E);
  EXPECT_EQ(At(5, 8)->GetBubbleColorMask(), BubbleColorMask::colorless);
}

TEST_F(EditorSelection, ThePreviewOfATurnedColumnIsWholeAndInNoScreenshot) {
  Paint(Key::Digit4, {Cell(0, 0)});
  FillColumn(16);
  const std::string plain = Screenshot("plain");
  EXPECT_GT(engine::Image::Load(plain).height, 1600);
  Hit(Key::L);
  Select(Cell(0, 0), Cell(0, 15));
  Hit(Key::C);
  // The turned column runs across more columns than the board has, so the ghost board must be
  // wider than the board and still hold all 16 bubbles.
  Hit(Key::LeftShift, Key::A);
  Hover(Cell(2, 2));
  EXPECT_GT(Box().GhostBoard()->ColCount(), Board().ColCount());
  EXPECT_EQ(Box().GhostBoard()->GetSize(), 16);
  // The files have to be equal byte for byte. Comparing inside EXPECT_TRUE keeps the picture's
  // bytes out of the message if they aren't.
  EXPECT_TRUE(engine::Files::ReadText(Screenshot("selecting")) == engine::Files::ReadText(plain));
  // Taking the screenshot moved the mouse to its dialog, so it has to return to the board before
  // the ghost is looked at.
  Hover(Cell(2, 2));

  // The ghost goes away while the button is down and comes back once it is released.
  Input::MouseDown();
  Play().Frames();
  EXPECT_FALSE(Box().GhostBoard());
  Input::MouseUp();
  Play().Frames();
  EXPECT_TRUE(Box().GhostBoard());
}

TEST_F(EditorSelection, TheEyedropperPicksToolsAndPaintsNothing) {
  Paint(Key::Digit5, {Cell(1, 0)});
  IPaintable* random = Editor().ActivePaint1();
  Paint(Key::Digit2, {Cell(0, 0)});
  PutPad(Cell(0, 0));
  // The pad was put down without a stroke, so it needs this snapshot; the undo below would
  // otherwise have no state that includes it.
  Editor().TakeSnapshot();
  Paint(Key::Digit1, {Cell(5, 0)});
  Hit(Key::Z);  // Restored bubbles are still those of their randomizer's tool.

  Hold(Key::LeftShift);
  // Cell (3,3) is empty: picking from it must neither paint there nor change the tool, which is
  // still the blue one.
  Click(Cell(3, 3));
  EXPECT_FALSE(At(3, 3));
  EXPECT_EQ(ColorOf(Editor().ActivePaint1()), BubbleColorMask::blue);
  Click(Cell(0, 0));
  Click(Cell(1, 0), MouseButton::Right);
  EXPECT_EQ(ColorOf(Editor().ActivePaint1()), BubbleColorMask::yellow);
  EXPECT_EQ(Editor().ActivePaint2(), random);
  // With Tab held as well, the same cell gives the tool of the pad and not that of the yellow
  // bubble beneath it.
  Hold(Key::Tab);
  Click(Cell(0, 0));
  EXPECT_EQ(dynamic_cast<BubblePaintable&>(*Editor().ActivePaint1()).bubbleType, BubbleType::LillyPadBubble);
  LetGo(Key::LeftShift);

  // Without Shift a click paints again, here with the random tool just picked for the right
  // button.
  Click(Cell(3, 3), MouseButton::Right);
  EXPECT_TRUE(At(3, 3));
}

TEST_F(EditorSelection, CtrlAndAltLendTheErasers) {
  auto& keys = *engine::FindFirst<LevelEditorKeyboardShortcuts>();
  // Alt and Ctrl each lend an eraser, and the later one wins. Letting go of Ctrl must return to
  // the eraser of Alt, which is still held, and letting go of both to the green chosen at first.
  Hit(Key::Digit3);
  Hold(Key::LeftAlt);
  Hold(Key::LeftControl);
  EXPECT_EQ(Editor().ActivePaint1(), keys.GetRemoveBubblePaintable());
  LetGo(Key::LeftControl);
  EXPECT_EQ(Editor().ActivePaint1(), keys.GetRemoveBubbleLayerPaintable());
  LetGo(Key::LeftAlt);
  EXPECT_EQ(ColorOf(Editor().ActivePaint1()), BubbleColorMask::green);

  // An eraser that was chosen stays.
  const std::pair<Key, IPaintable*> erasers[] = {{Key::LeftControl, keys.GetRemoveBubblePaintable()},
                                                 {Key::LeftAlt, keys.GetRemoveBubbleLayerPaintable()}};
  for (auto [key, eraser] : erasers) {
    ASSERT_TRUE(eraser);
    Editor().SetActivePaint1(eraser);
    Hit(key);
    EXPECT_EQ(Editor().ActivePaint1(), eraser);
  }
}

TEST_F(EditorSelection, KeysAndWheelScrollTheBoard) {
  Paint(Key::Digit4, {Cell(0, 0)});
  FillColumn(40);
  Click("TopButton");
  Wheel(-2);
  EXPECT_EQ(Scrolled(), 0) << "The mouse is over a panel";
  Hover(Cell(3, 3));
  // Notches of one turn of the wheel, then the rows scrolled after it, counted on from the pair
  // before. Turning down by 3.5 moves two rows, 0.5 up moves none and 1.2 up moves one. The last
  // pair pulls the board one row beyond its top.
  for (auto [notches, scrolled] : {std::pair{-3.5f, 2}, {0.5f, 2}, {1.2f, 1}, {1, 0}, {1, -1}}) {
    Wheel(notches);
    EXPECT_EQ(Scrolled(), scrolled) << notches;
  }
  EXPECT_EQ(Board().FirstOccupiedRow(), 0);
  // One more notch up moves the level down by two rows and the view back to its top. An even
  // number of rows keeps the half-cell shift of each bubble's row.
  Wheel(1);
  EXPECT_EQ(Board().FirstOccupiedRow(), 2) << "Room is made above the level";
  EXPECT_EQ(Scrolled(), 0);

  Play().Wait(0.2);
  // Holding S scrolls one row at once and then pauses before it repeats: nothing more after three
  // frames, the second row after four others.
  Hold(Key::S);
  EXPECT_EQ(Scrolled(), 1);
  Play().Frames(3);
  EXPECT_EQ(Scrolled(), 1);
  Play().Frames(4);
  EXPECT_EQ(Scrolled(), 2);
  Play().Wait(4);
  // The column filled rows 0 to 39 and has since moved down by two, so its last row is 41.
  const float lastRow = Board().GetWorldPosition(Cell(0, 41)).y;
  EXPECT_NEAR(lastRow, Board().MinY() + 1, 1) << "It ends with the last row in view";
}

TEST_F(EditorSelection, GridBackgroundRowNumbersAndKeysAreSwitched) {
  // How the grid starts isn't assumed; the test looks only for the change.
  const bool hadGrid = Editor().GetBoardGridDrawer()->IsVisible();
  Hit(Key::R);
  EXPECT_NE(Editor().GetBoardGridDrawer()->IsVisible(), hadGrid);
  const engine::GameObject& background = *engine::FindObject("Background");
  Hit(Key::RightControl, Key::B);
  EXPECT_TRUE(background.IsActive());
  Hit(Key::B);
  EXPECT_FALSE(background.IsActive());

  Paint(Key::Digit4, {Cell(0, 2)});
  auto numbers = [] { return Board().BubbleContainer().GetAllInChildren<engine::TextMesh>().size(); };
  // Rows are counted from the top down to the last bubble, so a single one in row 2 brings the
  // numbers of rows 0 to 2.
  EXPECT_EQ(numbers(), 3u) << "The board has not grown";
  Click("RowNumbersToggle");
  EXPECT_EQ(numbers(), 0u);
  Click("RowNumbersToggle");
  EXPECT_EQ(numbers(), 3u);
  Hold(Key::LeftControl);
  Click(Cell(0, 2));
  LetGo(Key::LeftControl);
  EXPECT_EQ(numbers(), 0u) << "The only bubble is erased";

  Click("KeysToggle");
  EXPECT_TRUE(Play().IsShown("KeyList"));
  Picture("selection-keys");
}

TEST_F(EditorSelection, TheBoardTakesNoKeysWhileAPopupLiesOverIt) {
  Paint(Key::Digit4, {Cell(0, 0), Cell(1, 0)});
  const bool showsGrid = Editor().GetBoardGridDrawer()->IsVisible();
  // Opens the popup. Ctrl also lends the eraser here, and must give it back although a popup now
  // lies over the board.
  Hit(Key::LeftControl, Key::Tab);
  Hit(Key::Z);
  EXPECT_TRUE(At(1, 0)) << "it is opening";
  Play().Wait(1);
  ASSERT_TRUE(Play().IsShown("DebugConsolePopup(Clone)"));
  // On the free board these keys do something, so the checks below would notice a change of the
  // grid, the selection tool, the chosen colour or the undo history.
  for (Key key : {Key::R, Key::Digit1, Key::L, Key::Q, Key::P}) Hit(key);
  Hit(Key::LeftControl, Key::Z);
  EXPECT_EQ(Editor().GetBoardGridDrawer()->IsVisible(), showsGrid);
  EXPECT_FALSE(Editor().ViewModel().SelectionToolActive());
  EXPECT_EQ(Editor().UndoTimeLord().Count(), 2);
  EXPECT_FALSE(shooter::LoadingScreen::IsLoading());
  EXPECT_EQ(ColorOf(Editor().ActivePaint1()), BubbleColorMask::red) << "the key that opened it lent another";
  EXPECT_TRUE(At(1, 0));

  // The same undo works once the popup is gone, which shows that it was the popup that held it
  // back.
  Play().Back();
  Play().Wait(1);
  Hit(Key::LeftControl, Key::Z);
  EXPECT_FALSE(At(1, 0));
}

TEST_F(EditorSelection, SegmentLinesFollowTheOccupiedRows) {
  auto& separator = *engine::FindFirst<SegmentSeparator>();
  // Finds the row above each line by asking for the cell half a unit higher. A line above the
  // first row gives -1.
  auto rowsAboveLines = [&] {
    std::vector<int> rows;
    for (const engine::GameObject* line : separator.Object().Children())
      rows.push_back(
          Board()
              .GetIndexFromWorldPoint(engine::Vec2(line->transform.Position()) + engine::Vec2{0, 0.5f})
              .Row());
    return rows;
  };
  separator.SetIsVisible(true);
  Paint(Key::Digit4, {Cell(0, 0)});
  EXPECT_EQ(rowsAboveLines(), std::vector<int>{});
  // Rows 0 to 20 are filled. With ten rows to a segment, lines lie above row 0 and below rows 9
  // and 19; with five, also below 4 and 14. Rows are compared, not heights, so the scrolling must
  // make no difference.
  FillColumn(21);
  Wheel(-2);
  EXPECT_EQ(rowsAboveLines(), (std::vector{-1, 9, 19}));
  separator.SetSegmentSize(5);
  EXPECT_EQ(rowsAboveLines(), (std::vector{-1, 4, 9, 14, 19}));
  Picture("selection-segments");
  separator.SetIsVisible(false);
  EXPECT_EQ(rowsAboveLines(), std::vector<int>{});
}

TEST_F(EditorSelection, AScreenshotThatTheDiskRefusesSaysSo) {
  // Has to come before the attempt, since the failed write logs an error that would otherwise
  // count against the test.
  AllowErrors("Cannot create");
  std::string message;
  Editor().FailureEvent.Add([&](const std::string& text) { message = text; });
  // Common file systems allow 255 bytes in a name, so 300 letters fail without any need to fill or
  // lock a disk.
  const std::string file = Screenshot(std::string(300, 'x'));  // Too long for a name.
  EXPECT_EQ(message, "No screenshot: could not write " + file);
}

}  // namespace
}  // namespace game
