/*
 * Drives the level editor's paint tools and checks what they leave on the board. The fixture opens
 * the editor before a test runs; tests then either call a tool's OnClick through Paint, or go the
 * user's way with a click on the tool's button and another on a cell. Results are read back as the
 * types in one cell, as saved records of the whole board, or as a count of bubbles that exist
 * without being on it. One editor and one board serve a whole test, so the table-driven cases call
 * ClearBoard before they paint.
 */
#include <gtest/gtest.h>

#include <set>

#include "BubbleShooterFramework/board/BoardMemento.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/data/LillyPadOrientation.h"
#include "engine/canvas/ImageView.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "support/EditorTest.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/RandomBubblePaintable.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::SaveData;
using Types = std::set<BubbleType>;
using enum BubbleType;

class PaletteTest : public EditorTest {
 protected:
  void SetUp() override {
    EditorTest::SetUp();
    OpenEditor();
  }

  // "Random" is the first of the random tools.
  static BasePaintable& Tool(const std::string& name) {
    if (name == "Random") return *Editor().RandomPaintables().at(0);
    // Other names get "Tool" added, so "Red" finds the object "RedTool". A misspelt name throws
    // and fails the test, instead of handing out a tool that doesn't exist.
    for (const auto& tool : Editor().Paintables())
      if (tool->Object().Name() == name + "Tool") return *tool;
    throw std::logic_error("There is no tool " + name);
  }
  // Applies the tools in order to the same cell. It calls OnClick directly, so the tools chosen
  // for the mouse buttons don't matter, and tools on hidden tabs work too.
  static void Paint(const std::vector<std::string>& tools, int col = 4, int row = 2) {
    for (const std::string& name : tools) Tool(name).OnClick(Editor(), Cell(col, row));
  }
  // As a set, the answer tells neither the order of the layers nor whether a type occurs twice.
  static Types TypesAt(int col, int row) {
    Types types;
    for (const auto* bubble : Board().GetCells(Cell(col, row))) types.insert(bubble->GetBubbleType());
    return types;
  }
  // Writes each bubble as its type followed by its saved keys and values. The multiset makes two
  // boards comparable whatever the order of their bubbles, and still counts equal ones.
  static std::multiset<std::string> Records() {
    std::multiset<std::string> records;
    for (const auto& [type, data] : Board().CreateMemento().Bubbles) {
      std::string record = engine::EnumName(type);
      for (const auto& [key, value] : data) record += " " + key + "=" + value.ToString();
      records.insert(record);
    }
    return records;
  }
  // Bubbles in the world less those on the board. Above zero means that a replaced bubble was not
  // destroyed, or that a refused one was created and left behind.
  static int Strays() { return std::ssize(engine::FindAll<shooter::BaseBubble>()) - Board().GetSize(); }

  // Tries the tabs in turn until the tool can be seen. The test before each click means that
  // nothing is clicked once the right tab is open.
  void ShowTabOf(const BasePaintable& tool) {
    for (const char* tab : {"ObstaclesTab", "CollectablesTab", "CreaturesTab", "RandomsTab"})
      if (!tool.Object().IsActive()) Click(tab);
  }
};

TEST_F(PaletteTest, EveryKindHasAToolThatPaintsOnBothButtonsAndIsSaved) {
  const std::string file = engine::Files::PathOf(engine::Files::Folder::Cache, "level_1.bytes");
  Types painted;
  for (const auto& each : Editor().Paintables()) {
    // Null for a tool that is no BubblePaintable; the check below skips it.
    auto* tool = dynamic_cast<BubblePaintable*>(each.Get());
    const std::string name = each->Object().Name();
    // Those paint no kind of their own.
    if (!tool || dynamic_cast<RandomPaintableBase*>(tool) || name == "StripTool") continue;
    SCOPED_TRACE(name);
    ShowTabOf(*tool);
    Editor().ClearBoard();
    Paint({"Red"}, 0, 0);
    for (const auto& [button, col] : {std::pair{MouseButton::Left, 3}, {MouseButton::Right, 7}}) {
      // Everything goes on a random bubble.
      Paint({"Random"}, col, 2);
      // Taken after the random bubble is down, because the type alone could mislead: a random
      // bubble is NormalColored too, so a colour tool that did nothing would still pass the check
      // for its type.
      const auto before = Records();
      // The first click gives the tool to this mouse button, the second uses it on the cell with
      // the same button.
      Click(name, button);
      Click(Cell(col, 2), button);
      EXPECT_TRUE(TypesAt(col, 2).contains(tool->bubbleType));
      EXPECT_NE(Records(), before);
    }
    for (const char* slot : {"LeftInkIcon", "RightInkIcon"})
      EXPECT_TRUE(Play().Find(slot).Get<engine::ImageView>()->GetSprite());
    EXPECT_EQ(Strays(), 0);
    // Collects whatever lies on the board, not just the tool's own type, so that a kind which
    // comes along with another counts as well, as LillyPadBubbleDummy does with a pad.
    for (const auto* bubble : Board().Cells()) painted.insert(bubble->GetBubbleType());

    // Clearing between saving and loading makes sure that the records compared at the end come
    // from the file.
    const auto records = Records();
    ASSERT_TRUE(Editor().Save(file));
    Editor().ClearBoard();
    ASSERT_TRUE(Editor().Load(file));
    EXPECT_EQ(Records(), records);
  }
  // Works both ways: an entry of the enum with a number other than 0 must have been painted by
  // some tool, and the one with 0 must not. A new kind of bubble without a tool fails here.
  for (const auto& [name, number] : EnumTableOf(BubbleType{}).Entries())
    EXPECT_EQ(painted.contains(static_cast<BubbleType>(number)), number != 0)
        << name << " needs a picture, or tools of its own";
}

TEST_F(PaletteTest, EachKindGoesOnlyWhereItMayAndReplacesWhatItShould) {
  // Tools in the order they are used, then exactly what the cell holds afterwards. Stone after Red
  // and Fog leaves just the stone, so it replaced both; Cover after Red and Floating changes
  // nothing, so it was refused. An empty set is an empty cell.
  const std::pair<std::vector<std::string>, Types> cases[] = {
      {{"Stone", "Stone"}, {StoneBubble}},
      {{"Red", "Fog", "Stone"}, {StoneBubble}},
      {{"Stone", "Red"}, {NormalColored}},
      {{"Red", "Fog", "Blue"}, {NormalColored, FogBubble}},
      {{"Red", "Fog", "Cover"}, {NormalColored, CoverBubble}},
      {{"Red", "Floating", "Cover"}, {FreeFloatingBubble}},
      {{"Red", "Fog", "Floating"}, {FreeFloatingBubble, FogBubble}},
      {{"Red", "Fog", "Ingredient"}, {IngredientBubble}},
      {{"Red", "Fog", "SpikesOut"}, {RetractableSpikeBubble}},
      {{"Red", "SpikesOut", "Ingredient"}, {RetractableSpikeBubble}},
      {{"Red", "Ingredient", "SpikesOut"}, {IngredientBubble}},
      {{"Red", "SpawnerLeft"}, {NormalColored}},
      {{"Red", "SuperFill1", "SuperDrain1"}, {NormalColored, SuperDrainBubble}},
      {{"Red", "Fog", "Duplicator", "Duplicator"}, {DuplicatorBubble}},
      {{"Duplicator", "Red"}, {NormalColored}},
      {{"Duplicator", "Random"}, {NormalColored}},
      {{"Duplicator", "Eraser", "Eraser"}, {}},
      {{"Red", "Ghost", "Eraser"}, {}},
      {{"Red", "PadRight"}, {NormalColored, LillyPadBubble}},
      {{"Red", "Fog", "PadRight"}, {NormalColored, FogBubble}},
      {{"Red", "Floating", "PadRight"}, {FreeFloatingBubble}},
  };
  for (const auto& [tools, expected] : cases) {
    SCOPED_TRACE(testing::PrintToString(tools));
    Editor().ClearBoard();
    Paint(tools);
    EXPECT_EQ(TypesAt(4, 2), expected);
    EXPECT_EQ(Strays(), 0);
  }

  // The tools below must do nothing on a stone and nothing on an empty cell. Since the board has
  // to stay as it is, it isn't cleared between them, and one comparison of the records covers both
  // cells.
  Editor().ClearBoard();
  Paint({"Stone"}, 0, 0);
  const auto stone = Records();
  for (const char* tool : {"Fog", "Cover", "Ghost", "ButterflyRed", "Mirror", "SpawnerLeft", "DragonflyRed",
                           "FreezeBall", "SuperFill1", "Floating", "Ingredient", "SpikesOut"}) {
    Paint({tool}, 0, 0);
    Paint({tool}, 1, 0);
    EXPECT_EQ(Records(), stone) << tool;
    EXPECT_EQ(Strays(), 0) << tool;
  }
}

// Looks at the saved data of one bubble after several tools. Only the keys listed in a case are
// compared; others may be there.
TEST_F(PaletteTest, ToolsWriteTheirSettingsAndKeepTheColourThatIsThere) {
  struct Case {
    std::vector<std::string> tools;
    // Which bubble of the cell to look at: 0 is the one at the bottom, 1 what lies over it. A pad
    // is found at 1 even with no bubble beneath it.
    int layer;
    SaveData expected;
  };
  // What the first random tool writes. Spikes, ingredients and floating bubbles painted over it
  // must take it over, until a colour such as Teal ends it and sets randomType back to 0.
  const SaveData firstRandom{{"isRandomizable", true}, {"randomType", shooter::RandomType::r1}};
  // A second tool of the same family sets its value and doesn't add to it: SuperFill1 and then
  // SuperFill3 give 3, not 4. A second pad is refused, so the first one's downLeft stays.
  const Case cases[] = {
      {{"Random", "SpikesOut"}, 0, firstRandom},
      {{"Random", "Ingredient"}, 0, firstRandom},
      {{"Random", "Floating", "Floating"}, 0, firstRandom},
      {{"Random", "SpikesOut", "Teal"},
       0,
       {{"isOn", true}, {"colorMask", BubbleColorMask::teal}, {"isRandomizable", false}, {"randomType", 0}}},
      {{"Red", "SpikesOut", "SpikesIn"}, 0, {{"isOn", false}, {"colorMask", BubbleColorMask::red}}},
      {{"Red", "Ghost"}, 1, {{"GhostVis", true}}},
      {{"Red", "Ghost", "GhostHidden"}, 1, {{"GhostVis", false}}},
      {{"Red", "ButterflyTeal", "ButterflyBlue"}, 1, {{"colorMask", BubbleColorMask::blue}}},
      {{"Red", "DragonflyTeal", "DragonflyBlue"}, 1, {{"colorMask", BubbleColorMask::blue}}},
      {{"Red", "SuperFill1", "SuperFill3"}, 1, {{"fillAmount", 3}}},
      {{"Random", "SpawnerRight", "SpawnerBoth"}, 1, {{"direction", 2}}},
      {{"Cauldron1", "Cauldron2On"}, 0, {{"CauldronRadius", 2}, {"isCauldronActive", true}}},
      {{"Unprimed", "Primed"}, 0, {{"primed", true}}},
      {{"BlastUpCw", "BlastRightCcw"}, 0, {{"BlastIndex", 1}, {"RotationIndex", -1}}},
      {{"PadDownLeft", "PadRight"}, 1, {{"LillyPadOrientation", LillyPadOrientation::downLeft}}},
  };
  for (const auto& [tools, layer, expected] : cases) {
    SCOPED_TRACE(testing::PrintToString(tools));
    Editor().ClearBoard();
    Paint(tools);
    ASSERT_TRUE(At(4, 2, layer));
    const SaveData saved = At(4, 2, layer)->GetSaveData();
    for (const auto& [key, value] : expected)
      EXPECT_TRUE(saved.Find(key) && *saved.Find(key) == value) << key;
  }
}

TEST_F(PaletteTest, APadIsOnTheBoardWholeOrNotAtAll) {
  struct Case {
    const char* tool;
    int row;
    // Only 0 and 2 are right; 1 would be a pad torn apart.
    int halvesLeft;
  };
  // The pad lies on rows 2 and 3.
  const Case cases[] = {{"Eraser", 2, 0},     {"Eraser", 3, 0},     {"Stone", 3, 0},     {"Duplicator", 3, 0},
                        {"Mirror", 2, 0},     {"Blue", 2, 2},       {"AddRows", 3, 0},   {"AddRows", 2, 2},
                        {"RemoveRows", 1, 0}, {"RemoveRows", 3, 0}, {"RemoveRows", 0, 2}};
  // The row tools work on two rows at a time. AddRows at 3 would part rows 2 and 3, so the pad
  // goes; at 2 it pushes both halves down together. RemoveRows at 1 takes rows 1 and 2 and hits
  // the upper half, while at 0 it ends just above the pad.
  for (const auto& [tool, row, halvesLeft] : cases) {
    SCOPED_TRACE(tool + std::to_string(row));
    Editor().ClearBoard();
    Paint({"Red"}, 0, 6);
    Paint({"Red", "PadDownRight"});
    ASSERT_EQ(TypesAt(4, 3), Types{LillyPadBubbleDummy});
    Paint({tool}, 4, row);
    EXPECT_EQ(std::ranges::count_if(
                  Board().Cells(), [](auto* each) { return dynamic_cast<shooter::IConnectedBubble*>(each); }),
              halvesLeft);
    EXPECT_EQ(Strays(), 0);
  }

  // Both pads at the corner would reach outside the board, and the one at column 4 would need the
  // stone's cell. All three are refused, which leaves the stone alone.
  Editor().ClearBoard();
  Paint({"PadLeft", "PadUpRight"}, 0, 0);
  Paint({"Stone"}, 5, 2);
  Paint({"PadRight"}, 4, 2);
  EXPECT_EQ(Board().GetSize(), 1);
}

TEST_F(PaletteTest, RowToolsAndTheEraserWorkOnBothButtonsAndShowWhere) {
  Paint({"Red"}, 0, 4);
  // The red bubble now lies in the last row. AddRows at row 2 moves it from 4 to 6 and RemoveRows
  // brings it back, so the round with the right button starts from the same board.
  Board().Resize(Board().ColCount(), 5);
  for (MouseButton button : {MouseButton::Left, MouseButton::Right}) {
    Click("AddRowsTool", button);
    Click(Cell(2, 2), button);
    EXPECT_TRUE(At(0, 6));
    Click("RemoveRowsTool", button);
    Click(Cell(2, 2), button);
    EXPECT_TRUE(At(0, 4));
    Paint({"Red"}, 2, 2);
    Click("EraserTool", button);
    Click(Cell(2, 2), button);
    EXPECT_EQ(Board().GetSize(), 1);
  }
  // The middle button chooses nothing: both slots keep the eraser from the last turn of each
  // button.
  Click("RedTool", MouseButton::Middle);
  EXPECT_EQ(Editor().ActivePaint1(), &Tool("Eraser"));
  EXPECT_EQ(Editor().ActivePaint2(), &Tool("Eraser"));

  // The last row of the five where the tool still works, and where its preview lies, in row
  // heights from that row's centre. RemoveRows needs a row below the one pointed at, so it ends at
  // 3, and its preview sits between the two rows it would take.
  for (const auto& [tool, lastRow, above] : {std::tuple{"AddRows", 4, 0.5f}, {"RemoveRows", 3, -0.5f}}) {
    Click(tool + std::string("Tool"));
    const engine::GameObject& preview = *Tool(tool).Preview();
    Hover(Cell(2, lastRow));
    EXPECT_TRUE(preview.IsActive());
    EXPECT_NEAR(
        preview.transform.Position().y,
        Board().GetWorldPosition(Cell(2, lastRow)).y + above * Board().VerticalDistanceBetweenBubbles(),
        0.001);
    Click(Cell(2, lastRow + 1));
    EXPECT_FALSE(preview.IsActive());
    EXPECT_EQ(Board().RowCount(), 5);
  }

  // Removing two rows of two would leave a board without rows, so the tool has to refuse.
  Editor().ClearBoard();
  Board().Resize(Board().ColCount(), 2);
  Paint({"RemoveRows"}, 0, 0);
  EXPECT_EQ(Board().RowCount(), 2);
}

}  // namespace
}  // namespace game
