/*
 * Drives the level editor through its buttons, fields and keys and compares the board, the level
 * data and the saved state afterwards. Boards are mostly laid out from a short text with Lay and
 * read back as text with Row, so a test can state a whole row before and after an edit. Copy and
 * Paste work through the selection tool, the mouse position and the keys, and so depend on what
 * was last selected and hovered. Calling OpenEditor again stands for the next start of the editor
 * and shows what was kept.
 */
#include "engine/files/Files.h"
#include "engine/render/TextMesh.h"
#include "support/EditorTest.h"
#include "tools/editor/BoardScreenshot.h"
#include "tools/editor/BoardTimeLord.h"
#include "tools/editor/LevelEditorViewModel.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/RandomBubblePaintable.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LevelEditorTest : public EditorTest {
 protected:
  LevelEditorTest() { OpenEditor(); }

  // P and Q are the left and the right half of a pad.
  void Lay(const std::string& rows) {
    // Any problem the reader reports ends the laying out here, so a mistyped row isn't taken for a
    // fault of the editor.
    std::vector<std::string> problems;
    const auto level = ReadLevelText(
        "mode: PopBubbles\nshots: 12\nP = r + LillyPadBubble LillyPadOrientation=right\n"
        "Q = b + LillyPadBubbleDummy LillyPadOrientation=left\nboard:\n" +
            rows + "\n",
        problems);
    ASSERT_THAT(problems, IsEmpty());
    ASSERT_TRUE(Editor().Load(level.get()));
    // Scrolls up so that the first rows are in view and can be reached by the mouse.
    Editor().Top();
    Play().Frames();
  }
  // The first letter of each colour, or a question mark for none, up to the last bubble.
  static std::string Row(int row) {
    std::string text;
    for (int col = 0; col < Board().ColCount(); ++col) {
      // An empty cell gives a dot, which keeps the later letters at their column: the letter at
      // index n belongs to column n.
      const shooter::IBubble* bubble = At(col, row);
      text += !bubble                                  ? '.'
              : HasColor(bubble->GetBubbleColorMask()) ? engine::EnumName(bubble->GetBubbleColorMask())[0]
                                                       : '?';
    }
    // Cuts the dots after the last bubble. In an empty row nothing is found, and npos + 1 is 0, so
    // the whole text goes.
    return text.erase(text.find_last_not_of('.') + 1);
  }
  // Pads lie on layer 1, one entry for each half, so an odd count would mean a broken pad.
  static int PadHalves() { return static_cast<int>(Board().GetCells(1).size()); }
  static LevelEditorViewModel& ViewModel() { return Editor().ViewModel(); }
  // Key::C copies the rectangle and Key::X cuts it. The selection tool stays active, which Paste
  // relies on.
  void Copy(VectorHex first, VectorHex last, Key key = Key::C) {
    ViewModel().SetSelectionToolActive(true);
    Select(first, last);
    Hit(key);
  }
  // The cell under the mouse is where the clipboard's corner goes, so the hover must come before
  // the key.
  void Paste(VectorHex anchor) {
    Hover(anchor);
    Hit(Key::V);
  }
};

TEST_F(LevelEditorTest, TheColorCheckLeavesOneWeightForEachColor) {
  using enum BubbleColorMask;
  ILevelData level;
  // Blue appears twice, red | blue and colorless aren't single colours, and purple and teal are
  // missing.
  level.colorWeights = {{blue, 1}, {green, 2},     {blue, 3.5f}, {red | blue, 4},
                        {red, 5},  {colorless, 6}, {yellow, 7}};
  LevelEditor::ValidateAllColorsAreInColorWeights(&level);

  std::vector<std::pair<BubbleColorMask, float>> weights;
  for (const auto& pair : level.colorWeights) weights.emplace_back(pair.color, pair.weight);
  // Blue keeps its first place but takes the later weight 3.5. The two invalid entries go, and the
  // missing colours are added at the end with weight 0.
  EXPECT_EQ(weights,
            (decltype(weights){{blue, 3.5f}, {green, 2}, {red, 5}, {yellow, 7}, {purple, 0}, {teal, 0}}));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("for color blue. Ignoring value 1 and using 3.5 instead."),
                          HasSubstr("How did we miss purple?"), HasSubstr("How did we miss teal?"),
                          HasSubstr("had key "), HasSubstr("had key colorless. Removing it.")));
}

TEST_F(LevelEditorTest, ADesignerFindsThePaintedLevelAgainAtTheNextStart) {
  Click("RedTool");
  Click("GreenTool", MouseButton::Right);
  Stroke({Cell(0, 0), Cell(1, 0), Cell(2, 0)});
  // Paints green over the red bubble in the middle, so the saved row must be "rgr".
  Click(Cell(1, 0), MouseButton::Right);
  Write("QueueBlue", "2.5");
  // Not a number, so the 2.5 before it has to survive, also in the saved file.
  Write("QueueBlue", "much");
  Click("Starting2");
  Click("FileBar/SaveAs");
  Write("Dialog/FileName", engine::Files::PathOf(engine::Files::Folder::Persistent, "level_9"));

  OpenEditor();
  // The reference is kept through the edits and through New below, so it must go on showing the
  // current level.
  const ILevelData& level = Editor().GetLevelData();
  EXPECT_EQ(Row(0), "rgr");
  EXPECT_EQ(Play().TextOf("FileBar/LevelName"), "level_9");
  EXPECT_EQ(Play().TextOf("QueueBlue/Window/Text"), "2.5");
  EXPECT_EQ(level.startingBubbles[1], BubbleColorMask::red);

  Write("ShotsField", "7");
  EXPECT_EQ(level.bubbleCount, 7);
  Click("FileBar/New");
  // The question needs time to appear before Yes can be tapped, and its answer time to take
  // effect.
  Play().Wait(1);
  Play().Tap("Yes");
  Play().Wait(1);
  EXPECT_EQ(Board().GetSize(), 0);
  EXPECT_EQ(Play().TextOf("FileBar/LevelName"), "");
  EXPECT_EQ(Play().TextOf("ShotsField/Window/Text"), "30");
  // A new level resets the shots to 30 and clears the starting bubbles, but keeps the weights of
  // the queue.
  EXPECT_EQ(Play().TextOf("QueueBlue/Window/Text"), "2.5");
  EXPECT_EQ(level.startingBubbles[1], BubbleColorMask::colorless);
}

TEST_F(LevelEditorTest, TrimTakesRowsOffTheTopByTwos) {
  // The row of the only bubble before and after trimming. Odd rows are shifted by half a cell, so
  // rows go in pairs to keep the pattern: 3 becomes 1, 4 becomes 0, and 1 stays.
  for (const auto [first, then] : {std::pair{0, 0}, {1, 1}, {3, 1}, {4, 0}}) {
    std::string rows;
    for (int row = 0; row < first; ++row) rows += row % 2 ? " .\n" : ".\n";
    Lay(rows + (first % 2 ? " r" : "r"));
    // Adds empty rows below, which the trim must also take away: the bubble's row ends up as the
    // last.
    Board().Resize(Board().ColCount(), 30);
    Click("TrimButton");
    EXPECT_EQ(Row(then), "r") << first;
    EXPECT_EQ(Board().RowCount(), then + 1) << first;
  }
  Click("ClearButton");
  Board().Resize(Board().ColCount(), 5);
  Click("TrimButton");
  // With no bubble left there is no row to keep, so the trim goes down to zero.
  EXPECT_EQ(Board().RowCount(), 0);
}

TEST_F(LevelEditorTest, TheRowNumbersCountUpFromTheLowestBubble) {
  auto numbers = [this] {
    Play().Frames(3);
    std::string all;
    // The labels come from the top row down, so three rows read "321": the lowest bubble's row is
    // number 1.
    for (const auto* label : Board().BubbleContainer().GetAllInChildren<engine::TextMesh>())
      all += label->text;
    return all;
  };
  Click("RedTool");
  Click(Cell(0, 0));
  EXPECT_EQ(numbers(), "1");
  Click(Cell(0, 2));
  EXPECT_EQ(numbers(), "321");
  // Cutting the lowest bubble makes row 0 the lowest again, and the numbers start over from there.
  Copy(Cell(0, 2), Cell(0, 2), Key::X);
  EXPECT_EQ(numbers(), "1");
  Click("ClearButton");
  EXPECT_EQ(numbers(), "");
}

TEST_F(LevelEditorTest, TopAndBottomScrollALongBoard) {
  Lay("r");
  Board().Resize(Board().ColCount(), 40);
  // The point lies just below the upper edge of the view, so that it falls inside the top row and
  // not on its border.
  auto highestRow = [] { return Board().GetIndexFromWorldPoint({0, Board().MaxY() - 0.1f}).Row(); };
  Click("BottomButton");
  EXPECT_EQ(highestRow(), 30);
  Click("TopButton");
  EXPECT_EQ(highestRow(), 0);
}

TEST_F(LevelEditorTest, TheHistoryGoesBothWaysAndForgetsWhatWasUndoneAtTheNextEdit) {
  Lay("r g b");
  // Loading is the beginning of the history, so there is nothing to undo yet.
  Hit(Key::Z);
  EXPECT_EQ(Row(0), "rgb");

  Copy(Cell(2, 0), Cell(2, 0), Key::X);
  Hit(Key::Z);
  EXPECT_EQ(Row(0), "rgb");
  Hit(Key::RightShift, Key::Z);
  EXPECT_EQ(Row(0), "rg");
  // The redo was used up by the one before; another must change nothing.
  Hit(Key::RightShift, Key::Z);
  EXPECT_EQ(Row(0), "rg");

  Hit(Key::Z);
  // A new cut after an undo drops the undone one. The redo that follows finds nothing, and the
  // board stays at ".gb".
  Copy(Cell(0, 0), Cell(0, 0), Key::X);
  Hit(Key::RightShift, Key::Z);
  EXPECT_EQ(Row(0), ".gb");
  EXPECT_EQ(Editor().UndoTimeLord().Count(), 2);
}

TEST_F(LevelEditorTest, RandomBubblesKeepTheirRandomizerThroughPasteAndUndo) {
  // The digit stands for a random bubble, which Row shows as a question mark until it is given a
  // colour.
  Lay("1 g");
  Copy(Cell(0, 0), Cell(0, 0));
  Paste(Cell(2, 0));
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(Row(0), "?g?");
    Click("RandomizeButton");
    EXPECT_THAT(Row(0), testing::MatchesRegex("[rgby]g[rgby]"));
    // Takes the drawn colours away again. The undo and redo then rebuild the bubbles, and the
    // second round shows that both, the pasted one included, can still be randomized.
    Click("RedrawButton");
    Hit(Key::Z);
    Hit(Key::RightShift, Key::Z);
  }
}

// No Lay here: the board comes straight from the opened editor, so the restored bubble has to find
// its randomizer without a level having been loaded.
TEST_F(LevelEditorTest, ARandomBubbleOnABoardThatWasNeverLoadedSurvivesAnUndo) {
  Editor().SetActivePaint1(Editor().RandomPaintables().at(0).Get());
  Click(Cell(0, 0));
  Click(Cell(1, 0));
  // Removes only the second bubble; the first is the one that must still get a colour.
  Hit(Key::Z);
  Editor().Randomize();
  EXPECT_THAT(Row(0), testing::MatchesRegex("[rgby]"));
}

TEST_F(LevelEditorTest, APasteKeepsTheShapeAndDropsWhatFallsOffTheBoard) {
  Lay(". . . .\n . r g\n. . b y");
  Copy(Cell(1, 1), Cell(3, 2));
  // The top row was an odd one, which moves the shape one column to the right.
  Paste(Cell(4, 4));
  // The red bubble goes from column 1 to 5 and the blue one from 2 to 5. Row 4 is even and row 5
  // odd, so blue still lies half a cell to the right of red.
  EXPECT_EQ(Row(4), ".....rg");
  EXPECT_EQ(Row(5), ".....by");
  Paste(Cell(8, 7));
  // Green would land in column 10 of an odd row and yellow in column 11 of an even one, both past
  // the edge. Only red and blue are pasted.
  EXPECT_EQ(Row(7), ".........r");
  EXPECT_EQ(Row(8), "..........b");
}

TEST_F(LevelEditorTest, EmptyCellsOfTheClipboardEraseOnlyIfAskedTo) {
  Lay("r . r . g g g . b b b");
  Copy(Cell(0, 0), Cell(2, 0));
  // Below the bubbles there is nothing to copy.
  Copy(Cell(0, 4), Cell(2, 4));
  // The empty selection didn't replace the clipboard, which still holds "r . r". Its gap erases
  // the green bubble in column 5.
  Paste(Cell(4, 0));
  ViewModel().SetPasteNegativeSpace(false);
  // With the option off the gap leaves what is there, so the blue bubble in column 9 stays: "rbr".
  Paste(Cell(8, 0));
  EXPECT_EQ(Row(0), "r.r.r.r.rbr");
  OpenEditor();
  // The choice outlasts the opening of the editor.
  EXPECT_FALSE(ViewModel().PasteNegativeSpace());
}

TEST_F(LevelEditorTest, NoCutOrPasteLeavesHalfAPad) {
  // The copy runs from column 0 to lastCopied. An empty pastedAt means no paste, and halves counts
  // what is left on the whole board.
  struct Case {
    const char* what;
    int lastCopied;
    Key key;
    std::optional<int> pastedAt;
    int halves;
  };
  // The pad lies in columns 1 and 2. Copied whole to column 5 it makes 4 halves. At column 9 its
  // second half would fall on 11, off the board, so only the old 2 remain. Pasting g onto column 2
  // hits one half and removes both.
  for (const Case& c : {Case{"whole", 2, Key::C, 5, 4},
                        {"half copied", 1, Key::C, 5, 2},
                        {"half cut", 1, Key::X, {}, 0},
                        {"half beyond the edge", 2, Key::C, 9, 2},
                        {"half pasted over", 0, Key::C, 2, 0}}) {
    Lay("g P Q");
    Copy(Cell(0, 0), Cell(c.lastCopied, 0), c.key);
    if (c.pastedAt) Paste(Cell(*c.pastedAt, 0));
    EXPECT_EQ(PadHalves(), c.halves) << c.what;
  }
}

TEST_F(LevelEditorTest, TheClipboardsKeysNeedTheSelectionToolAndComeOneAtATime) {
  Lay("r g");
  Copy(Cell(0, 0), Cell(0, 0));
  // C stays down while X is hit, so the two keys meet. Neither acts: the row is unchanged, and the
  // log says why.
  engine::Input::KeyDown(Key::C);
  Hit(Key::X);
  LetGo(Key::C);
  EXPECT_THAT(Log(), HasSubstr("You hit multiple keys in the same frame."));
  ViewModel().SetSelectionToolActive(false);
  // The rectangle still covers the red bubble, but without the tool the key must do nothing.
  Hit(Key::X);
  EXPECT_EQ(Row(0), "rg");

  // A click on a panel doesn't move the rectangle.
  ViewModel().SetSelectionToolActive(true);
  Click("RedrawButton");
  // Cuts the cell chosen by the first Copy, which shows that the rectangle outlived both the
  // switch of the tool and the click on the panel.
  Hit(Key::X);
  EXPECT_EQ(Row(0), ".g");
}

TEST_F(LevelEditorTest, TheScreenshotShowsTheCornersOfShortAndOfLongBoards) {
  // Three rows are fewer than the picture's least height of 26 allows for, while 31 rows make the
  // scale follow the board, with 31 / 2 * 2 = 30.
  for (int rows : {3, 31}) {
    std::string text = "r . . . . . . . . . r\n";
    for (int row = 1; row < rows - 1; ++row) text += row % 2 ? " .\n" : ".\n";
    Lay(text + "r . . . . . . . . . r");
    const engine::Image picture = TakeBoardScreenshot(Board());
    int red = 0;
    // Counts pixels that are bright in red and clearly redder than blue, so grey or white ones
    // don't count.
    for (engine::Rgba pixel : picture.pixels) red += pixel.r > 150 && pixel.r > pixel.b + 60;
    // Half of the square around a red bubble is red.
    const double diameter = picture.height / std::max(26.0, rows / 2 * 2.0);
    // Four bubbles should give about 4 * 0.5 = 2 squares of red, and the bound is 1.8. With one
    // corner cut off only about 1.5 would be left, and the test fails.
    EXPECT_GT(red, 4 * 0.45 * diameter * diameter) << rows;
  }
}

}  // namespace
}  // namespace game
