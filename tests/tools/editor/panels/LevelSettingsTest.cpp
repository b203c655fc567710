/*
 * Checks that the editor's panels and a level's settings agree, in both directions. Many tests go
 * in a circle: Parse turns text into level data, Open writes that to a file and loads it into the
 * editor, and Saved lets the editor write a second file and reads it back. Others click and type
 * in the controls, then look at the level or at what the controls show. The last ones try single
 * parts: the grid, the ink slots and the arrow button. Errors that a test provokes on purpose are
 * collected with TakeErrors and compared.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Toggle.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "support/EditorTest.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/BasePaintable.h"
#include "tools/editor/panels/BoardGridDrawer.h"
#include "tools/editor/panels/LeftRightButton.h"
#include "tools/editor/panels/LevelEditorIconDatabase.h"
#include "tools/editor/panels/SuperColorPicker.h"
#include "tools/editor/selection/SegmentSeparator.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/MixedLevel.h"

namespace game {
namespace {

using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Begins with a line break so that it can be put straight behind a line of settings.
constexpr const char* kBoard = "\nboard:\nr r b\n g g\n";

class LevelSettingsTest : public EditorTest {
 protected:
  LevelSettingsTest() { OpenEditor(); }

  static ILevelData& Level() { return Editor().GetLevelData(); }
  static bool SegmentsShown() { return engine::FindFirst<SegmentSeparator>()->IsVisible(); }
  std::string Field(std::string_view name) { return Play().Find(name).Get<engine::InputField>()->GetText(); }

  // Opens the dropdown and looks for the option's text below an object whose name starts with
  // "Item", which leaves out other texts that read the same, such as a caption. Items are told
  // apart by their text but clicked by name, so the one that was found is renamed first.
  void Choose(const std::string& dropdown, const std::string& option) {
    Click(dropdown);
    for (engine::Text* item : Play().Find("Screen").GetAllInChildren<engine::Text>()) {
      if (item->GetText() != option || !item->Object().Parent()->Name().starts_with("Item")) continue;
      item->Object().Parent()->SetName("Wanted");
      return Click("Wanted");
    }
    FAIL() << dropdown << " doesn't offer " << option;
  }

  // Throws the reader's first problem, so a mistake in a test's text shows as such and not as a
  // fault of the editor.
  static std::shared_ptr<FlatLevelData> Parse(const std::string& text) {
    std::vector<std::string> problems;
    auto level = ReadLevelText(text, problems);
    if (!level) throw std::runtime_error(problems.front());
    return level;
  }
  // Answers whether the editor took the level, which tests of refused levels need. Writing the
  // file has to succeed in either case.
  bool Open(const FlatLevelData& level) {
    EXPECT_TRUE(LevelLoader::Instance().Save(Device().Path("opened.bytes"), level));
    return Editor().Load(Device().Path("opened.bytes"));
  }
  // Shows what the editor would put on disk, not what it holds in memory.
  std::shared_ptr<FlatLevelData> Saved() {
    EXPECT_TRUE(Editor().Save(Device().Path("saved.bytes")));
    return LevelLoader::Instance().TryLoadFromAbsolutePath(Device().Path("saved.bytes"));
  }
};

// Without what a save may change: the count of rows and the order of the bubbles.
std::string Essence(FlatLevelData level) {
  // The level is passed by value, so these changes don't reach the caller's copy. The sort
  // compares types alone and is stable, so bubbles of one type stay in the order they had.
  level.rowCount = 0;
  std::ranges::stable_sort(level.bubbles, {}, &BubbleTypeBubbleDataPair::bubbleType);
  return WriteLevelText(level);
}

// Opens and saves levels from several sources: the files of the Gym folder, mixed levels from
// seeds 0 to 13, and two texts for bubbles and settings that deserve a level of their own. What
// they cover together is checked at the end.
TEST_F(LevelSettingsTest, EveryKindAndModeIsSavedAsItWasOpened) {
  std::vector<std::pair<std::string, std::string>> texts;
  for (const auto& file :
       std::filesystem::directory_iterator(Files::PathOf(Files::Folder::Data, "Levels/Gym")))
    texts.emplace_back(file.path().filename(), *Files::ReadText(file.path()));
  for (int seed = 0; seed < 14; ++seed)
    texts.emplace_back("mixed " + std::to_string(seed), MixedLevelText(seed));
  texts.emplace_back("those that are usually shot", R"(
A = SuperBubble
B = BounceSuper
C = NorthSuper
D = VSplit
E = HorizontalZapBubble
F = VerticalZapBubble
G = ColorClearBooster
H = FireballBubble
board:
A B C D E F G H)");
  texts.emplace_back("every setting", R"(
version: "third draft"
stars: 100, 200, 300
location: beachLocation
winRate: 12
queue: r g . b y p t . r g b b
weights: red 0.25, teal 3
random r2: once, purple 1.5, teal 2
attack: off, health 10
attack: health 70, cover 20, attacks 3
board:
1 2 2 r)");

  std::set<std::string> modes;
  std::set<shooter::BubbleType> kinds;
  for (const auto& [name, text] : texts) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(Open(*Parse(text)));
    // The comparison is with the file as the loader reads it, not with the parsed text, so both
    // sides have been written and read once.
    auto opened = LevelLoader::Instance().TryLoadFromAbsolutePath(Device().Path("opened.bytes"));
    // If running for a few frames changed the level, the save below would show it.
    Play().Frames(2);
    EXPECT_EQ(Essence(*Saved()), Essence(*opened));
    modes.insert(opened->gameMode);
    for (const auto& bubble : opened->bubbles) kinds.insert(bubble.bubbleType);
  }

  // Guards the list of texts itself: together they must hold seven modes and every kind of bubble
  // but "Unsupported". Whoever adds a mode or a kind has to add a level with it, or this fails.
  EXPECT_EQ(modes.size(), 7u);
  std::vector<std::string_view> untried;
  for (const auto& [name, number] : EnumTableOf(shooter::BubbleType{}).Entries())
    if (!kinds.contains(static_cast<shooter::BubbleType>(number))) untried.push_back(name);
  EXPECT_THAT(untried, ElementsAre("Unsupported"));
}

// One long session at the controls, then a second start of the editor that must show and save the
// same. Later steps rely on earlier ones, so their order matters.
TEST_F(LevelSettingsTest, WhatIsMadeWithMouseAndKeysIsThereAtTheNextStart) {
  Click("RedTool");
  Stroke({Cell(0, 0), Cell(1, 0), Cell(2, 0)});
  Click("RandomsTab");
  Click("Random3/Method");
  Write("Random3/Purple", "4");
  // Random 3 goes to the right button while red stays on the left, so cell 3 gets a random bubble
  // and cell 4 a red one.
  Click("Random3/Tool", MouseButton::Right);
  Click(Cell(3, 0), MouseButton::Right);
  Click(Cell(4, 0));
  // Five bubbles lie there now. Two undos take back the last two clicks and leave the three of the
  // stroke; Shift with Z then brings back the random one, which is why the saved row reads "r r r
  // 3".
  Hit(Key::Z);
  Hit(Key::Z);
  EXPECT_EQ(Board().GetSize(), 3);
  Hit(Key::LeftShift, Key::Z);
  EXPECT_EQ(Board().GetSize(), 4);

  // In a field, keys are letters and no commands.
  Click("WinRate");
  for (Key key : {Key::Z, Key::P}) Hit(key);
  EXPECT_EQ(Board().GetSize(), 4);
  EXPECT_EQ(Play().TextOf("FileBar/Message"), "");
  EXPECT_FALSE(SegmentsShown());
  Choose("GameMode", "BossQuibb");
  EXPECT_TRUE(SegmentsShown());
  // 41 typed and one more from the button make the 42 expected below.
  Write("ShotsField", "41");
  Click("MoreShots");
  Write("WinRate", "65");
  Write("QueueTeal", "2.5");
  // A left click goes forward from random to red, a right click backward to teal. These are the
  // two ends of the queue in the saved text.
  Click("Starting1");
  Click("Starting10", MouseButton::Right);
  Choose("SuperType", "V Split");
  Write("SuperQuantity", "18");
  Click("SuperColor");
  Click("BossTab");
  Click("Attack2/Enabled");
  int number = 0;
  // The numbers 1 to 12 are all different, so two fields that were mixed up would show in the
  // saved attack.
  for (std::string row : {"Health", "Cover", "Red", "Blue", "Yellow", "Green", "Teal", "Purple", "Stone",
                          "Gnashet", "Dragonfly", "Attacks"})
    Write("Attack2/" + row, std::to_string(++number));
  // The last entry is ended by the click, without Return.
  Click("FreezeBalls");
  Hit(Key::LeftControl, Key::A);
  engine::Input::Type("7");
  Play().Frames();
  Click("FileBar/SaveAs");
  Write("Dialog/FileName", Files::PathOf(Files::Folder::Persistent, "level_9"));

  // No file is named here: the new editor has to come back by itself to the level that was saved
  // last.
  OpenEditor();
  EXPECT_EQ(Play().TextOf("FileBar/LevelName"), "level_9");
  EXPECT_TRUE(SegmentsShown());
  EXPECT_EQ(Play().TextOf("SuperType/Caption"), "V Split");
  EXPECT_EQ(Field("ShotsField"), "42");
  Click("RandomsTab");
  EXPECT_EQ(Field("Random3/Purple"), "4");
  Picture("editor-level-tab");
  Click("BossTab");
  EXPECT_EQ(Field("Attack2/Attacks"), "12");
  Picture("editor-boss-tab");

  auto saved = Saved();
  EXPECT_THAT(
      WriteLevelText(*saved),
      testing::AllOf(HasSubstr("mode: BossQuibb\n"), HasSubstr("shots: 42\n"), HasSubstr("winRate: 65\n"),
                     HasSubstr("teal 2.5"), HasSubstr("queue: r . . . . . . . . t\n"),
                     HasSubstr("super: V Split, teal, 18\n"), HasSubstr("freezeBalls: 7\n"),
                     testing::ContainsRegex("random r3: once.*purple 4"), HasSubstr("board:\nr r r 3")));
  // The first attack was left alone but must still be there with its defaults, because the
  // position in the list tells which attack is meant.
  EXPECT_THAT(
      saved->vuvavedData.bossCounterAttacks,
      ElementsAre(CounterAttackSetting{}, CounterAttackSetting{true, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));

  Click("TuningTab");
  Choose("GameMode", "RescueWumple");
  EXPECT_FALSE(SegmentsShown());
}

// Types into number fields and expects the level and the field to agree afterwards, whether the
// entry was taken, limited or refused.
TEST_F(LevelSettingsTest, AFieldShowsWhatTheLevelHoldsWhateverIsTyped) {
  struct Case {
    const char *tab, *field, *typed;
    int kept;
  };
  const std::map<std::string, std::function<int()>> stored = {
      {"ShotsField", []() -> int { return Level().bubbleCount; }},
      {"WinRate", []() -> int { return Level().targetWinRate; }},
      {"SuperQuantity", [] { return Level().vuvavedData.superBubblesRequired; }},
      {"FreezeBalls", [] { return Level().vuvavedData.freezeBallsRequired; }},
      {"Attack6/Health", [] { return Level().vuvavedData.bossCounterAttacks.at(5).healthPercent; }}};
  // The cases share one level, so their order counts: "many" leaves the 32767 of the case before
  // it. Limits differ by field: 40000 shots become 32767, 70000 freeze balls are refused and leave
  // 5, and 40000 as an attack's health gives 0. For a win rate of 120 the level stays at 100, yet
  // the field still has to be rewritten.
  const Case cases[] = {
      {"TuningTab", "ShotsField", "40000", 32767}, {"TuningTab", "ShotsField", "many", 32767},
      {"TuningTab", "ShotsField", "-3", 0},        {"TuningTab", "WinRate", "150", 100},
      {"TuningTab", "WinRate", "120", 100},        {"TuningTab", "WinRate", "half", 100},
      {"TuningTab", "WinRate", "-5", 0},           {"TuningTab", "SuperQuantity", "12", 12},
      {"TuningTab", "SuperQuantity", "x", 12},     {"BossTab", "FreezeBalls", "5", 5},
      {"BossTab", "FreezeBalls", "70000", 5},      {"BossTab", "Attack6/Health", "80", 80},
      {"BossTab", "Attack6/Health", "40000", 0}};
  for (const Case& c : cases) {
    SCOPED_TRACE(std::string(c.field) + " " + c.typed);
    Click(c.tab);
    Write(c.field, c.typed);
    EXPECT_EQ(stored.at(c.field)(), c.kept);
    EXPECT_EQ(Field(c.field), std::to_string(c.kept));
  }
  // Of all the entries above, a single one logs an error.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("A non integer value was entered")));
}

TEST_F(LevelSettingsTest, ColorButtonsGoRound) {
  std::vector<std::string> shown;
  for (int i = 0; i < 7; ++i) {
    Click("Starting3");
    shown.push_back(Play().TextOf("Starting3/ColorName"));
  }
  EXPECT_THAT(shown, ElementsAre("RED", "YELLOW", "GREEN", "BLUE", "PURPLE", "TEAL", "RANDOM"));

  // The super colour has an order of its own and no entry for random, so six clicks make the
  // round.
  shown.clear();
  for (int i = 0; i < 6; ++i) {
    Click("SuperColor");
    shown.push_back(Level().vuvavedData.superColor);
  }
  EXPECT_THAT(shown, ElementsAre("teal", "yellow", "blue", "green", "purple", "red"));

  // Colorless is not part of the round and shows no icon; a click leads from it to red.
  engine::FindFirst<SuperColorPicker>()->SetColor(shooter::BubbleColorMask::colorless);
  EXPECT_FALSE(Play().IsShown("SuperColor/Icons/Red"));
  Click("SuperColor");
  EXPECT_TRUE(Play().IsShown("SuperColor/Icons/Red"));
}

// Opens a level with many settings and then one with none, whose controls must all be back at
// their defaults.
TEST_F(LevelSettingsTest, ALevelShowsItsSettingsAndKeepsNoneOfTheOneBefore) {
  auto boss =
      Parse(std::string("super: Bomb, green, 9\nattack: health 80\nattack: health 40, stone 3") + kBoard);
  // Opening finds the mode in spite of the small letters, and saving writes its proper spelling.
  boss->gameMode = "bossonly";
  ASSERT_TRUE(Open(*boss));
  EXPECT_EQ(Saved()->gameMode, "BossOnly");
  EXPECT_TRUE(SegmentsShown());
  EXPECT_EQ(Play().TextOf("GameMode/Caption"), "BossOnly");
  EXPECT_EQ(Play().TextOf("SuperType/Caption"), "Bomb");
  EXPECT_TRUE(Play().IsShown("SuperColor/Icons/Green"));
  Click("BossTab");
  EXPECT_EQ(Field("Attack2/Stone"), "3");

  // A level with an empty mode is opened as "PopBubbles".
  auto plain = Parse(kBoard);
  plain->gameMode = "";
  ASSERT_TRUE(Open(*plain));
  EXPECT_EQ(Level().gameMode, "PopBubbles");
  EXPECT_FALSE(SegmentsShown());
  EXPECT_EQ(Field("Attack2/Stone"), "0");
  EXPECT_FALSE(Play().Find("Attack1/Enabled").Get<engine::Toggle>()->IsOn());
  EXPECT_EQ(Saved()->vuvavedData, plain->vuvavedData);

  // Choosing a type must leave the colour on show and the colour in the saved level the same.
  Click("TuningTab");
  Choose("SuperType", "North");
  EXPECT_TRUE(Play().IsShown("SuperColor/Icons/Green"));
  EXPECT_EQ(Saved()->vuvavedData.superColor, "green");
}

// Both levels can be written to a file but not shown by the controls. A refused level must leave
// the open one untouched, send the reason through FailureEvent and log an error.
TEST_F(LevelSettingsTest, ALevelThatTheControlsCannotHoldChangesNothing) {
  Open(*Parse(std::string("shots: 12\nsuper: North, blue, 9") + kBoard));
  const std::string before = WriteLevelText(*Saved());
  auto strange = Parse("shots: 50\nboard:\ny");
  // Copied before the mode is spoilt, so that each of the two levels has just one thing wrong with
  // it.
  auto crowded = std::make_shared<FlatLevelData>(*strange);
  strange->gameMode = "Racing";
  crowded->vuvavedData.bossCounterAttacks.resize(7);
  std::string message;
  Editor().FailureEvent.Add([&](const std::string& text) { message = text; });

  for (const auto& [level, reason] :
       {std::pair(strange, "Racing"), std::pair(crowded, "7 counter attacks")}) {
    EXPECT_FALSE(Open(*level));
    EXPECT_THAT(message, HasSubstr(reason));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to load")));
    EXPECT_EQ(WriteLevelText(*Saved()), before);
  }
}

TEST_F(LevelSettingsTest, TheGridMarksEveryCellAsTheBoardChanges) {
  BoardGridDrawer& grid = *Editor().GetBoardGridDrawer();
  // Works out each marker's cell from where it stands and compares these with the valid cells of
  // the board. With multisets, a second marker on the same cell fails just as a missing one does.
  auto expectAllMarked = [&] {
    Play().Frames(2);
    std::multiset<std::pair<int, int>> marked, valid;
    for (engine::GameObject* marker : grid.Object().Children()) {
      VectorHex cell = Board().GetIndexFromWorldPoint(marker->transform.Position());
      marked.emplace(cell.Col(), cell.Row());
      EXPECT_EQ(marker->Name().starts_with("GridMarkerOdd"), cell.Row() % 2 == 1);
    }
    for (int row = 0; row < Board().RowCount(); ++row)
      for (int col = 0; col < Board().ColCount(); ++col)
        if (Board().IsValidGridPosition(Cell(col, row))) valid.emplace(col, row);
    EXPECT_EQ(marked, valid);
  };
  // A tall level scrolled to its end and then a tiny one: the grid has to follow the scrolling and
  // also give up markers it no longer needs.
  Open(*Parse(TallMixedLevelText(30)));
  Editor().Bottom();
  expectAllMarked();
  Open(*Parse(kBoard));
  expectAllMarked();

  // The level changes while the grid is hidden, so showing it again must build markers for the new
  // board and not bring back the old ones.
  grid.SetIsVisible(false);
  Open(*Parse(TallMixedLevelText(12)));
  EXPECT_THAT(grid.Object().Children(), IsEmpty());
  grid.SetIsVisible(true);
  expectAllMarked();
}

TEST_F(LevelSettingsTest, EachInkSlotShowsTheToolOfItsButton) {
  // Gives null for an image that is switched off, so that an empty slot can be told from one with
  // an icon. The search includes inactive objects, as a slot may be hidden.
  auto slot = [&](const char* name) {
    auto* image = engine::FindObject(name, engine::Inactive::Include)->Get<engine::ImageView>();
    return image->IsEnabled() ? image->GetSprite() : nullptr;
  };
  const LevelEditorIconDatabase& icons = *Editor().iconDatabase;
  BasePaintable& left = *Editor().Paintables().front();
  BasePaintable& right = *Editor().Paintables().back();
  Editor().SetActivePaint1(&left);
  Editor().SetActivePaint2(&right);
  EXPECT_NE(slot("LeftInkIcon"), slot("RightInkIcon"));
  EXPECT_EQ(slot("LeftInkIcon"), icons.GetIcon(left.IconKey()));
  // Taking the tool from one button must empty its own slot and leave the other.
  Editor().SetActivePaint1(nullptr);
  EXPECT_FALSE(slot("LeftInkIcon"));
  EXPECT_TRUE(slot("RightInkIcon"));

  EXPECT_TRUE(icons.GetIcon("RainbowChest")) << "one of the game's own";
  EXPECT_FALSE(icons.GetIcon(""));
  EXPECT_FALSE(icons.GetIcon("Teapot"));
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("Could not find icon for Teapot")));
}

TEST_F(LevelSettingsTest, AnArrowTurnsRoundAndKeepsItsSize) {
  // Builds an arrow of scale 2, since with scale 1 a turn that reset the size would go unnoticed.
  // The instance is named after its template with "(Clone)" added.
  engine::Instantiate(
      engine::BuildTemplate(engine::Json::Parse(R"({"name": "Arrow", "Rect": {"size": [40, 40]},
      "scale": 2, "Image": {}, "LeftRightButton": {"image": "."}})"),
                            "Arrow"),
      &Play().Find("Screen"));
  engine::GameObject& arrow = Play().Find("Arrow(Clone)");
  std::vector<bool> told;
  arrow.Get<LeftRightButton>()->DirectionChangedEvent.Add([&](bool isRight) { told.push_back(isRight); });
  // The arrow points left at first, which is a negative x scale. Of the two clicks below just one
  // turns it: x goes from -2 to 2, y stays 2, and a single event tells true.
  EXPECT_EQ(arrow.transform.LocalScale(), engine::Vec2(-2, 2));
  Click("Arrow(Clone)", MouseButton::Right);
  Click("Arrow(Clone)", MouseButton::Middle);
  EXPECT_EQ(arrow.transform.LocalScale(), engine::Vec2(2, 2));
  EXPECT_THAT(told, ElementsAre(true));
}

}  // namespace
}  // namespace game
