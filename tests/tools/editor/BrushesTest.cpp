/*
 * Paints on the level editor's board with simulated mouse and keys, and checks which cells change
 * and what the history makes of it. Tools are looked up in the palette and put in hand for the
 * left button with SetActivePaint1 or for the right one with SetActivePaint2. Clicks and strokes
 * then use them, and the tests count bubbles or read their kind, colour and randomizer labels. A
 * tool stays in hand until another replaces it, so the order of the steps decides what a click
 * paints.
 */
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/TextMesh.h"
#include "rules/rescues/NpcBubble.h"
#include "support/EditorTest.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/ColoredBubblePaintable.h"
#include "tools/editor/paint/DoubleColorPaintable.h"
#include "tools/editor/paint/RandomBubblePaintable.h"
#include "tools/editor/paint/RemoveBubbleLayerPaintable.h"

namespace game {
namespace {

using engine::Inactive;
using engine::Input;
using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::RandomComplementMethod;
using shooter::RandomMethod;
using shooter::RandomType;

class Brushes : public EditorTest {
 protected:
  // The base class has to be set up before the editor can be opened.
  void SetUp() override {
    EditorTest::SetUp();
    OpenEditor();
  }

  // Returns the first tool that passes the test. Inactive objects are searched too, because tools
  // on a closed tab are hidden. A missing tool throws, which names the cause better than a null
  // pointer would. The pointer isn't owned by the caller.
  template <class Tool, class Test>
  static Tool* ToolWhere(Test test) {
    for (Tool* tool : engine::FindAll<Tool>(Inactive::Include))
      if (test(*tool)) return tool;
    throw std::runtime_error("The palette lacks a tool");
  }
  static BubblePaintable* ToolOf(BubbleType type) {
    return ToolWhere<BubblePaintable>([=](auto& tool) { return tool.bubbleType == type; });
  }
  static ColoredBubblePaintable* Red() {
    return ToolWhere<ColoredBubblePaintable>([](auto& tool) { return tool.color == BubbleColorMask::red; });
  }
  // The number is that of the label and begins at 1, while the list begins at 0: Random(15) is
  // entry 14 and paints "R15".
  static RandomBubblePaintable* Random(int number) {
    return Editor().RandomPaintables().at(number - 1).Get();
  }

  // Replaces the left button's tool and leaves it in hand afterwards.
  void Paint(IPaintable* tool, VectorHex cell) {
    Editor().SetActivePaint1(tool);
    Click(cell);
  }

  // The names of the randomizers that a bubble shows.
  static std::string Labels(int col, int row) {
    std::string labels;
    // Joins the texts, so a bubble without a randomizer gives an empty string. The cell must hold
    // a bubble, since At is dereferenced unchecked.
    for (auto* label : At(col, row)->GetGameObject().GetAllInChildren<engine::TextMesh>())
      labels += label->text;
    return labels;
  }
};

TEST_F(Brushes, AStrokeOfEitherButtonIsOneStepOfTheHistory) {
  for (MouseButton button : {MouseButton::Left, MouseButton::Right}) {
    // Only the button under test holds a tool; the other hand is empty, so a mixed-up button would
    // paint nothing.
    Editor().SetActivePaint1(button == MouseButton::Left ? Red() : nullptr);
    Editor().SetActivePaint2(button == MouseButton::Right ? Red() : nullptr);
    Click(Cell(0, 0), button);
    Stroke({Cell(1, 1), Cell(2, 1), Cell(3, 1)}, button);
    // One bubble from the click and three from the stroke. The first undo takes the three
    // together, the second the single one.
    EXPECT_EQ(Board().GetSize(), 4);
    Editor().Undo();
    EXPECT_EQ(Board().GetSize(), 1);
    Editor().Undo();
    EXPECT_EQ(Board().GetSize(), 0);
  }
}

TEST_F(Brushes, AStrokeHasNoGapsHoweverFastTheMouseIs) {
  Click(Cell(0, 0));
  EXPECT_TRUE(At(0, 0)) << "the editor opens with a brush in hand";
  // Moves the mouse without running a frame, so that several events can fall between two frames.
  const auto moveTo = [](VectorHex cell) {
    Input::MouseMove(engine::Camera::Main()->WorldToScreen(Board().GetWorldPosition(cell)));
  };
  for (MouseButton button : {MouseButton::Left, MouseButton::Right}) {
    Editor().ClearBoard();
    Editor().SetActivePaint2(Red());
    Stroke({Cell(1, 1), Cell(4, 1), Cell(6, 5)}, button);
    // Row 1 gets columns 1 to 4, and the slanted line down to (6, 5) adds one cell in each of rows
    // 2 to 5: 4 + 4 = 8.
    EXPECT_EQ(Board().GetSize(), 8);
    // All of it between two frames.
    moveTo(Cell(0, 7));
    Input::MouseDown(button);
    moveTo(Cell(5, 7));
    Input::MouseUp(button);
    Play().Frames(3);
    // Columns 0 to 5 of row 7 are six cells, although the board saw no frame between press and
    // release. One undo must take all six.
    EXPECT_EQ(Board().GetSize(), 8 + 6);
    Editor().Undo();
    EXPECT_EQ(Board().GetSize(), 8);

    // Off the board and back: nothing joins the two.
    Stroke({Cell(0, 9), Cell(-2, 9), Cell(-2, 7), Cell(0, 7)}, button);
    // Only (0, 9) and (0, 7) are painted. If the two ends were joined across the gap, (0, 8) would
    // be filled as well.
    EXPECT_EQ(Board().GetSize(), 8 + 2);
  }
}

TEST_F(Brushes, AnUndoWithinAStrokeEndsItAndTakesBackNoOther) {
  Stroke({Cell(0, 0), Cell(2, 0)});
  Hover(Cell(0, 2));
  Input::MouseDown();
  Hover(Cell(3, 2));
  ASSERT_EQ(Board().GetSize(), 3 + 4);
  // Takes back the four cells of the unfinished stroke and leaves the three of the finished one.
  Hit(Key::Z);
  EXPECT_EQ(Board().GetSize(), 3);
  // The button is still down, but the stroke is over, so the drag to column 5 paints nothing. The
  // redo below then brings back four cells, not six.
  Hover(Cell(5, 2));
  Input::MouseUp();
  Play().Frames(3);
  EXPECT_EQ(Board().GetSize(), 3);
  Hit(Key::LeftShift, Key::Z);
  EXPECT_EQ(Board().GetSize(), 3 + 4);
}

TEST_F(Brushes, WhatBeganAsSomethingElseNeverBecomesAStroke) {
  const auto moveTo = [](VectorHex cell) {
    Input::MouseMove(engine::Camera::Main()->WorldToScreen(Board().GetWorldPosition(cell)));
  };
  // The eyedropper's key is let go before the button.
  Hover(Cell(0, 0));
  Hold(Key::LeftShift);
  // The press happens while the key is held, so it belongs to the eyedropper. Letting go of the
  // key first must not turn the rest of the drag into painting.
  moveTo(Cell(6, 6));
  Input::MouseDown();
  Play().Frames();
  LetGo(Key::LeftShift);
  moveTo(Cell(6, 8));
  Input::MouseUp();
  Play().Frames(3);
  EXPECT_EQ(Board().GetSize(), 0);

  // The selection tool comes up within a stroke, and goes again.
  Hover(Cell(0, 0));
  Input::MouseDown();
  Play().Frames();
  // The press has already painted (0, 0). Switching the selection tool on and off ends that
  // stroke, so the move to (6, 6) adds nothing and one bubble remains.
  Hit(Key::L);
  moveTo(Cell(6, 6));
  Play().Frames();
  Hit(Key::L);
  Input::MouseUp();
  Play().Frames(3);
  EXPECT_EQ(Board().GetSize(), 1);

  // All in one frame.
  for (Key key : {Key::LeftShift, Key::LeftControl}) {
    Hover(Cell(0, 0));
    Input::KeyDown(key);
    Input::MouseDown();
    Input::MouseUp();
    Input::KeyUp(key);
    Play().Frames(3);
    // The bubble from the step above is still there: a click with Shift leaves it, a click with
    // Control removes it. The keys must count even though they are up again before the frame runs.
    EXPECT_EQ(Board().GetSize(), key == Key::LeftShift ? 1 : 0);
  }
}

TEST_F(Brushes, OnlyTheLeftToolHoversAndOnlyOverTheBoard) {
  Editor().SetActivePaint1(Red());
  // The right button's tool is set as well, to show that it doesn't hover in spite of being in
  // hand.
  Editor().SetActivePaint2(Random(1));
  Hover(Cell(3, 3));
  EXPECT_TRUE(Red()->IsHovering());
  EXPECT_FALSE(Random(1)->IsHovering());

  Editor().SetActivePaint1(Random(2));
  Hover(Cell(3, 3));
  // Changing the tool must also end the hovering of the one put away, not just begin that of the
  // new one.
  EXPECT_FALSE(Red()->IsHovering());
  EXPECT_TRUE(Random(2)->IsHovering());

  Hover(Cell(-1, 3));
  EXPECT_FALSE(Random(2)->IsHovering());
}

TEST_F(Brushes, APressOnTheInterfacePaintsNothingWhereverItIsDragged) {
  Editor().SetActivePaint1(Red());
  Editor().SetActivePaint2(Red());
  for (MouseButton button : {MouseButton::Left, MouseButton::Right}) {
    // The bar at the bottom lies over cells of the board.
    Click("RedrawButton", button);
    // The mouse still rests on the button from the click before. This second press begins there
    // and is then dragged onto the board.
    Input::MouseDown(button);
    Play().Frames();
    Hover(Cell(3, 3));
    Input::MouseUp(button);
    Play().Frames();
    EXPECT_EQ(Board().GetSize(), 0);
  }
}

TEST_F(Brushes, ARowOfThePaletteEditsAndFollowsItsRandomizer) {
  Click("RandomsTab");
  shooter::ColorRandomizer& randomizer = *Editor().Randomizers().at(RandomType::r3);
  Write("Random3/Teal", "2.5");
  // Text that isn't a number is ignored and the weight stays at 1.
  Write("Random3/Red", "many");
  EXPECT_EQ(randomizer.RandomWeight(BubbleColorMask::teal), 2.5f);
  EXPECT_EQ(randomizer.RandomWeight(BubbleColorMask::red), 1.0f);

  engine::GameObject& row = *engine::FindObject("Random3");
  // RandomWeight returns a reference, so this changes the randomizer behind the row's back. The
  // field must show the new value all the same.
  randomizer.RandomWeight(BubbleColorMask::red) = 0.25f;
  EXPECT_EQ(row.Find("Red")->Get<engine::InputField>()->GetText(), "0.25");

  // A click switches to the other method, first to once and then to each. The two complement tools
  // are on show only under ONCE.
  for (RandomMethod method : {RandomMethod::once, RandomMethod::each}) {
    Click("Random3/Method");
    const bool once = method == RandomMethod::once;
    EXPECT_EQ(randomizer.randomMethod, method);
    EXPECT_EQ(row.Find("Method/Label")->Get<engine::Text>()->GetText(), once ? "ONCE" : "EACH");
    EXPECT_EQ(row.Find("NotOnce")->IsActiveSelf(), once);
    EXPECT_EQ(row.Find("NotEach")->IsActiveSelf(), once);
  }

  // The loop ended with EACH, which hides NotOnce and NotEach. One more click brings them back, or
  // they couldn't be clicked below.
  Click("Random3/Method");
  int col = 0;
  for (MouseButton button : {MouseButton::Left, MouseButton::Right})
    for (const auto& [tool, label] : {std::pair{"Tool", "R3"}, {"NotOnce", "O3"}, {"NotEach", "E3"}}) {
      Click(std::string("Random3/") + tool, button);
      Click(Cell(col, 0), button);
      // The column moves on after every tool, so no bubble is painted over: R3, O3 and E3 for the
      // left button, then again for the right.
      EXPECT_EQ(Labels(col++, 0), label);
    }
}

TEST_F(Brushes, ARandomToolKeepsAColoredKindUnlessSomethingLiesOverIt) {
  // The kind to be painted over, whether fog is laid on top of it, and the kind expected
  // afterwards.
  struct Case {
    BubbleType kind;
    bool fog;
    BubbleType result;
  };
  int col = 0;
  for (const Case& each :
       {Case{BubbleType::RetractableSpikeBubble, false, BubbleType::RetractableSpikeBubble},
        {BubbleType::StoneBubble, false, BubbleType::NormalColored},
        {BubbleType::IngredientBubble, true, BubbleType::NormalColored}}) {
    SCOPED_TRACE(engine::EnumName(each.kind));
    // A coloured bubble comes first, so that the kind painted next has something to lie on or take
    // its colour from.
    Paint(Red(), Cell(++col, 0));
    Paint(ToolOf(each.kind), Cell(col, 0));
    if (each.fog) Paint(ToolOf(BubbleType::FogBubble), Cell(col, 0));
    ASSERT_EQ(At(col, 0)->GetBubbleType(), each.kind);
    Paint(Random(15), Cell(col, 0));
    EXPECT_EQ(At(col, 0)->GetBubbleType(), each.result);
    EXPECT_EQ(Labels(col, 0), "R15");
    // The fog lies on layer 1 and must outlast the random tool, which changes only the bubble
    // beneath.
    EXPECT_EQ(At(col, 0, 1) != nullptr, each.fog);
  }
}

TEST_F(Brushes, RemovingLayersLeavesThePlainBubbleWithItsColorOrRandomizer) {
  Paint(Random(2), Cell(0, 0));
  Paint(Red(), Cell(1, 0));
  for (int col : {0, 1}) {
    Paint(ToolOf(BubbleType::IngredientBubble), Cell(col, 0));
    Paint(ToolOf(BubbleType::FogBubble), Cell(col, 0));
  }
  Paint(ToolOf(BubbleType::LillyPadBubble), Cell(5, 3));
  // Two cells of fog and the two halves of the pad, which takes two cells though it was painted
  // with one click.
  ASSERT_EQ(Board().GetCells(1).size(), 4u);
  ASSERT_EQ(At(0, 0)->GetBubbleType(), BubbleType::IngredientBubble);

  for (VectorHex cell : {Cell(0, 0), Cell(1, 0), Cell(5, 3)})
    Paint(engine::FindFirst<RemoveBubbleLayerPaintable>(Inactive::Include), cell);
  // One click clears the fog and the ingredient together, and a click on one half of the pad takes
  // the other with it.
  EXPECT_TRUE(Board().GetCells(1).empty());
  for (int col : {0, 1}) EXPECT_EQ(At(col, 0)->GetBubbleType(), BubbleType::NormalColored);
  EXPECT_EQ(Labels(0, 0), "R2");
  EXPECT_EQ(At(1, 0)->GetBubbleColorMask(), BubbleColorMask::red);
}

TEST_F(Brushes, ACharacterNeedsSevenCellsAndLeavesNoPartOfWhatItCovers) {
  IPaintable* character = ToolOf(BubbleType::NpcBubble);
  Paint(Red(), Cell(0, 2));
  // A character takes its centre and the six cells around it. At the left, top and right edge some
  // of these are missing, so nothing may change, not even the red bubble.
  for (VectorHex edge : {Cell(0, 2), Cell(4, 0), Cell(9, 1)}) Paint(character, edge);
  ASSERT_EQ(Board().GetSize(), 1);
  EXPECT_EQ(At(0, 2)->GetBubbleType(), BubbleType::NormalColored);

  Paint(ToolOf(BubbleType::FogBubble), Cell(0, 2));
  // Over a bubble with fog, beside the last one's centre, and on the edge of its ring.
  for (int col : {1, 2, 4}) {
    Paint(character, Cell(col, 2));
    // The new character replaces the old one whole. At column 4 it touches only the old ring's
    // edge, and leftover cells would make the count exceed seven.
    EXPECT_EQ(Board().GetSize(), 7);
    EXPECT_TRUE(NpcBubble::IsCenter(At(col, 2)));
    EXPECT_EQ(std::ranges::count_if(Board().Cells(), NpcBubble::IsCenter), 1);
  }
  EXPECT_TRUE(At(4, 2)->BubbleArt());

  // It acts on the press alone.
  Stroke({Cell(8, 6), Cell(3, 6)});
  // Seven cells are added by the press at (8, 6). A tool that followed the drag would have moved
  // or added characters on the way to column 3.
  EXPECT_EQ(Board().GetSize(), 14);
}

TEST_F(Brushes, TheTwoColorToolTakesItsHalvesFromBothButtons) {
  // The object's name is what Click needs to find the tool in the palette.
  const std::string button = engine::FindFirst<DoubleColorPaintable>(Inactive::Include)->Object().Name();
  Editor().SetActivePaint1(Red());
  // This complement tool becomes the right half: randomizer r2, with the method notEach.
  Editor().SetActivePaint2(ToolWhere<RandomComplementBubblePaintable>([](auto& tool) {
    return tool.colorRandomizer->randomType == RandomType::r2 &&
           tool.randomComplementMethod == RandomComplementMethod::notEach;
  }));
  // Taking up the tool replaces what the left button held, and the next click does so for the
  // right. The halves must still come from the tools held before.
  Click(button);
  Click(button, MouseButton::Right);
  Click(Cell(0, 0), MouseButton::Right);

  const shooter::SaveData saved = At(0, 0)->GetSaveData();
  // The left half is plain red. The right one has no colour of its own and keeps its randomizer
  // and method instead. Values are compared as numbers, whatever type they were saved with.
  for (const auto& [key, value] :
       shooter::SaveData{{"LeftColor", BubbleColorMask::red},
                         {"isLeftRandomizable", false},
                         {"RightColor", BubbleColorMask::colorless},
                         {"isRightRandomizable", true},
                         {"rightRandomType", RandomType::r2},
                         {"isRightRandomComplement", true},
                         {"rightRandomComplementMethod", RandomComplementMethod::notEach}})
    EXPECT_EQ(saved.Find(key)->AsInt(), value.AsInt()) << key;
  // Only the right half is random, so only one label shows.
  EXPECT_EQ(Labels(0, 0), "E2");
}

}  // namespace
}  // namespace game
