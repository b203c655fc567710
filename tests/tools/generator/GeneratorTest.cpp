/*
 * Checks the level generator from the plan of a level to the files on disk. A LevelPlan says what
 * a level should hold, recipes give sketches that are stacked, coloured and split, and Generate
 * turns the plan into text. Reading that text back with ReadLevelText shows whether the level
 * keeps to its plan. Small stencils test the single steps, while long runs of level numbers test
 * the rules that hold between levels.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "support/TestFolder.h"
#include "tools/generator/Generator.h"
#include "tools/generator/GeneratorCommands.h"
#include "tools/generator/GroupModel.h"
#include "tools/generator/Keystones.h"
#include "tools/generator/RecipeDeck.h"
#include "tools/generator/Stacking.h"
#include "tools/generator/recipes/Strokes.h"
#include "tools/levels/LevelText.h"

namespace game::generator {
namespace {

using engine::Files;
using shooter::BubbleType;

// Walks the first 500 levels in order, since the rules about neighbours and first meetings depend
// on what came before. No hard level may come before number 15 or right after another.
TEST(Campaign, DifficultyRunsInWavesAndNewKindsComeAloneInEasyLevels) {
  int counts[3] = {};
  std::set<BubbleType> met;
  Difficulty before = Difficulty::Easy;
  for (int number = 0; number < 500; ++number) {
    SCOPED_TRACE(number);
    const LevelPlan plan = PlanOf(number);
    ++counts[static_cast<int>(plan.difficulty)];
    EXPECT_FALSE(plan.difficulty == Difficulty::Hard && (before == Difficulty::Hard || number < 15));
    before = plan.difficulty;
    // The insert reports true only the first time a kind is met. That level must be easy and have
    // no other kind.
    for (BubbleType kind : plan.kinds)
      if (met.insert(kind).second) EXPECT_TRUE(plan.kinds.size() == 1 && plan.difficulty == Difficulty::Easy);
    if (number >= kFirstGeneratedLevel && !plan.introducesKind)
      EXPECT_THAT(plan.kinds.size(), testing::AnyOf(2, 3));
  }
  EXPECT_EQ(met.size(), Debuts().size());
  // Out of 500 levels these are about 60 and 10 percent, with some room for the waves.
  EXPECT_NEAR(counts[0], 300, 15);
  EXPECT_NEAR(counts[2], 50, 5);
}

TEST(Campaign, NamesLevelsByRangesAndRefusesWhatNamesNone) {
  // One level, three of the range and 300 endless ones make 304.
  EXPECT_EQ(PlansOf("7,61-63,endless").size(), 304u);
  // The folder is the number divided by 100 and rounded down, so 1234 lies in 12.
  EXPECT_EQ(PlansOf("1234")[0].TextPath(), "12/level_1234.txt");
  EXPECT_EQ(PlansOf("endless").back().TextPath(), "Endless/Hard/level_105.txt");
  // Nothing at all, a range that runs backwards, one without a start, a number past the last file,
  // letters after the digits, and an empty entry after a comma.
  for (const std::string& wrong :
       std::vector<std::string>{"", "9-3", "-3", std::to_string(kLastLevelFile + 1), "12x", "1,"})
    EXPECT_THROW(PlansOf(wrong), std::runtime_error) << wrong;
}

TEST(Generator, NoRecipeComesTwiceWithinFiveLevelsAndEachLeadsSome) {
  std::map<const Recipe*, int> lastSeen;
  std::set<const Recipe*> leaders;
  for (int number = 0; number <= kLastLevel; ++number) {
    LevelPlan plan;
    // Numbers past the last file play earlier levels again. Counting on with the played number
    // also tests the gap where the repetition begins.
    plan.number = number > kLastLevelFile ? number - kRepeatedAfter : number;
    leaders.insert(HandOf(plan).front());
    // A recipe last seen at level 10 may return at 16 at the earliest. Each one is noted at once,
    // so a recipe that comes twice in the same hand fails as well.
    for (const Recipe* recipe : HandOf(plan)) {
      if (lastSeen.contains(recipe)) ASSERT_GT(number - lastSeen[recipe], 5) << recipe->name;
      lastSeen[recipe] = number;
    }
  }
  EXPECT_EQ(leaders.size(), ShapeRecipes().size() + StructureRecipes().size());
}

// Each stencil has two rows. Two tips touch in the middle and make four; the sides touch nothing
// of the tip, so a rail of two rows joins them and makes six.
TEST(Generator, ARailComesOnlyBetweenPanelsThatWouldNotHang) {
  const Sketch tip = Stencil({". . . . a a a . . . .", " . . . . b b . . . ."});
  const Sketch sides = Stencil({"a . . . . . . . . . a", " b . . . . . . . . b"});
  EXPECT_EQ(Stack(std::vector{tip, tip}).Rows(), 4);
  const Sketch railed = Stack(std::vector{tip, sides});
  EXPECT_EQ(railed.Rows(), 6);
  EXPECT_TRUE(Hangs(railed));
}

// The rows hold 11 and 2 bubbles. Clearing the three of "c" also drops the two of "f" below them,
// which gives 5 of 13.
TEST(Generator, ZonesThatTouchDifferAndMirrorImagesAreAlike) {
  const Sketch sketch = Stencil({"a a b b c c c d d e e", " . . . . f f . . . ."});
  const Coloring coloring = ColorZones(sketch, 3);
  const auto colorAt = [&](int column, int row) { return coloring.at(sketch[Sketch::At(column, row)].zone); };
  // Columns 0 and 2 mirror 10 and 8, so "a" matches "e" and "b" matches "d". Their neighbours two
  // columns on, "b" and "c", must differ from them.
  for (int column : {0, 2}) {
    EXPECT_EQ(colorAt(column, 0), colorAt(10 - column, 0));
    EXPECT_NE(colorAt(column, 0), colorAt(column + 2, 0));
  }
  EXPECT_NE(colorAt(4, 1), colorAt(5, 0));
  // The middle group takes what hangs on it along.
  EXPECT_FLOAT_EQ(GroupModel(sketch, coloring).LargestClearing(), 5.0f / 13);
}

TEST(Generator, WhatHoldsMuchEndsAsSingleBubbles) {
  // A beam that carries two bands, a post that carries a floor, and a neck of two.
  for (Sketch sketch :
       {Stencil({". . . . a a a . . . .", " . b b b b b b b b .", ". c c c c c c c c c ."}),
        Stencil({". . . . . a . . . . .", " . . . . a a . . . .", ". . . . . a . . . . .",
                 " . . . . a a . . . .", "c c d d e e e f f g g"}),
        Stencil({". . . . b c b . . . .", " . . . . a a . . . .", "c c d d e f e d d c c"})}) {
    // Takes the sketch by reference and colours it anew on each call, so the second call sees what
    // SplitKeystones has changed.
    const auto keystone = [&] { return GroupModel(sketch, ColorZones(sketch, 4)).FindKeystone(); };
    EXPECT_THAT(keystone(), testing::Not(testing::IsEmpty()));
    SplitKeystones(sketch, 4);
    EXPECT_THAT(keystone(), testing::IsEmpty());
  }
}

// The same plan and options must give the same text, or writing a level again would change it
// without a reason.
TEST(Generator, LevelsAreWhatTheirPlansSayAndTheSameEachTime) {
  for (const LevelPlan& plan : PlansOf("65,68,75,100,1001,4490")) {
    SCOPED_TRACE(plan.number);
    const std::string text = Generate(plan, {2, -1});
    EXPECT_EQ(text, Generate(plan, {2, -1}));
    // The options are recorded in the text itself and can be read back from it.
    EXPECT_EQ(OriginOf(text).value().length, -1);
    std::vector<std::string> problems;
    const auto level = ReadLevelText(text, problems);
    ASSERT_THAT(problems, testing::IsEmpty());
    const auto count = [&](BubbleType type) {
      return std::ranges::count(level->bubbles, type, &BubbleTypeBubbleDataPair::bubbleType);
    };
    // The seven are the boss's middle and its six neighbours.
    EXPECT_EQ(count(BubbleType::NpcBubble), plan.isMission ? 7 : 0);
    EXPECT_EQ(count(BubbleType::ItemBubble) > 0, plan.mode == GameMode::RescueWumple && !plan.isMission);
    for (BubbleType kind : plan.kinds) EXPECT_GT(count(kind), 0);
  }
  // Both texts come from the same plan and differ only in the length asked for, so the longer
  // level must give the longer text.
  EXPECT_LT(Generate(PlanOf(62), {0, kShortestLength}).size(),
            Generate(PlanOf(62), {0, kLongestLength}).size());
}

TEST(Generator, TheHeartsOfEndlessLevelsChangeTheirColourButNeverToANeighboursOwn) {
  int surprises = 0;
  for (int number = 2; number <= 40; number += 2) {
    SCOPED_TRACE(number);
    std::vector<std::string> problems;
    const auto level =
        ReadLevelText(Generate(PlanOf({.playlist = Difficulty::Hard, .number = number})), problems);
    ASSERT_THAT(problems, testing::IsEmpty());
    // A missing key reads as 0, so a bubble without a randomType counts as one that keeps its
    // colour.
    const auto valueOf = [](const BubbleTypeBubbleDataPair& bubble, const char* key) {
      const auto* value = bubble.bubbleData.Find(key);
      return value ? static_cast<int>(value->AsInt()) : 0;
    };
    const auto placeOf = [&](const BubbleTypeBubbleDataPair& bubble) {
      return Sketch::At(valueOf(bubble, "col"), valueOf(bubble, "row"));
    };
    for (const auto& hidden : level->bubbles) {
      if (valueOf(hidden, "randomType") == 0) continue;
      ++surprises;
      // Compares each changing bubble with the fixed ones next to it. The weight of a neighbour's
      // colour must be 0, or the bubble could turn into a match for it.
      for (const auto& other : level->bubbles) {
        const auto color = static_cast<shooter::BubbleColorMask>(valueOf(other, "colorMask"));
        if (valueOf(other, "randomType") == 0 && other.bubbleType == BubbleType::NormalColored &&
            placeOf(other).IsNeighbor(placeOf(hidden)))
          EXPECT_EQ(level->colorRandomizers.front()->RandomWeight(color), 0) << engine::EnumName(color);
      }
    }
  }
  // Twenty levels are read, so this asks for more than two such bubbles per level on average.
  // Without it the test would also pass if there were none.
  EXPECT_GT(surprises, 40);
}

// Level 61 is generated and then tuned, 62 is made by hand, and 60 and 63 have no file yet.
TEST(Generator, WritingAgainKeepsTuningAndWhatIsMadeByHand) {
  const engine::TestFolder folder;
  const std::string levels = folder.Path("Levels");
  std::string tuned = Generate(PlanOf(61), {3, 1});
  const std::vector<std::string> supers = SupersOf(PlanOf(61), {3, 1});
  // Swaps one set of supers for another that the generator itself offers for this level. The
  // comment added next goes to the end of the line before winRate.
  tuned.replace(tuned.find(supers.front()), supers.front().size(), supers.back());
  tuned.insert(tuned.find("\nwinRate"), "  // Measured.");
  ASSERT_TRUE(Files::Write(levels + "/0/level_61.txt", tuned));
  ASSERT_TRUE(Files::Write(levels + "/0/level_62.txt", std::string("board:\nr r r\n")));

  // Only 63 is written. 61 and 62 are there already, and 60 gets no file, which is why the sheet
  // for it alone throws at the end.
  EXPECT_EQ(GenerateLevels("60-63", levels), 1);
  EXPECT_EQ(Files::ReadText(levels + "/0/level_61.txt"), tuned);
  EXPECT_EQ(Files::ReadText(levels + "/0/level_63.txt"), Generate(PlanOf(63)));

  // Level 64 has no file, but a sheet needs only some of its levels to exist.
  WriteLevelSheet("61-64", levels, levels + "/sheet.png");
  EXPECT_GT(engine::Image::Load(levels + "/sheet.png").height, 100);
  EXPECT_THROW(WriteLevelSheet("60", levels, levels + "/sheet.png"), std::runtime_error);
}

}  // namespace
}  // namespace game::generator
