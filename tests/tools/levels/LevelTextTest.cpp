/*
 * Checks the text form of levels in both directions: ReadLevelText builds a FlatLevelData and
 * gathers problems, WriteLevelText turns it back into text. kText is the common example, which
 * Read parses and FromFile sends through the bytes of a level file, so that a value lost on the
 * way shows as a difference. Further tests try bubbles with each field, texts with a mistake, and
 * whole files converted by ConvertLevel.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "BubbleShooterFramework/data/BubbleFields.h"
#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "support/CapturedLog.h"
#include "support/TestFolder.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using testing::ElementsAre;
using testing::IsEmpty;

// Has to stand as WriteLevelText would write it, down to blanks, quotes and the order of the
// lines, since two tests compare written text with it sign by sign. Odd rows of the board start
// with a blank and hold 10 cells, even ones 11.
constexpr std::string_view kText = R"(mode: BossOnly
shots: 32
winRate: 45
stars: 1000, 2000, 3000
super: V Split, red, 20
freezeBalls: 6
attack: health 80, cover 20, red 2, stone 1, attacks 3
attack: off
location: villageLocation
version: "2, the calm one"
queue: r g . b
weights: red 1, green 0.5
random r1: once, red 1, green 2
random r7: none
rows: 5

G = r + GhostBubble GhostVis
N = NpcBubble
D = DoubleColorBubble LeftColor=red RightColor=blue
L = 1 + LillyPadBubble LillyPadOrientation=right
n = NpcBubble npcCenter

at 11 0: CoverBubble

board:
r y g b p t . . 1 2 9
 G G . N N . D . L .
. . . N n N . . . . .
 . . . N N . . . . .
)";

std::shared_ptr<FlatLevelData> Read(std::string_view text) {
  std::vector<std::string> problems;
  auto level = ReadLevelText(text, problems);
  EXPECT_THAT(problems, IsEmpty());
  return level;
}

// As a level file gives it back, with the bubbles from left to right, row by row.
std::shared_ptr<FlatLevelData> FromFile(const FlatLevelData& level) {
  engine::Bytes bytes;
  EXPECT_TRUE(FlatBuffersLoader().TryToBytes(level, bytes));
  auto read = FlatBuffersLoader().TryLoad(bytes);
  // Sorted by row, column and kind, so that the order in which the loader gives the bubbles does
  // not matter. The kind settles which of two in one place comes first.
  std::ranges::sort(read->bubbles, {}, [](const BubbleTypeBubbleDataPair& bubble) {
    return std::tuple(bubble.bubbleData.Find("row")->AsInt(), bubble.bubbleData.Find("col")->AsInt(),
                      bubble.bubbleType);
  });
  return read;
}

TEST(LevelTextTest, SaysWhatALevelHolds) {
  auto level = Read(kText);
  ASSERT_TRUE(level);
  EXPECT_EQ(level->bubbleCount, 32);
  EXPECT_EQ(level->rowCount, 5);
  EXPECT_THAT(std::vector(level->startingBubbles.begin(), level->startingBubbles.begin() + 5),
              ElementsAre(BubbleColorMask::red, BubbleColorMask::green, BubbleColorMask::colorless,
                          BubbleColorMask::blue, BubbleColorMask::colorless));
  // The queue names four bubbles, yet the list has 50, and the fifth is colorless like the dot.
  EXPECT_EQ(level->startingBubbles.size(), 50u);
  EXPECT_EQ(level->colorRandomizers.size(), 14u);
  EXPECT_EQ(level->colorRandomizers[0]->RandomWeight(BubbleColorMask::green), 2);
  EXPECT_EQ(level->colorWeights.size(), 6u);
  EXPECT_EQ(level->vuvavedData.superType, "V Split");
  ASSERT_EQ(level->vuvavedData.bossCounterAttacks.size(), 2u);
  EXPECT_EQ(level->vuvavedData.bossCounterAttacks[0].numberOfAttacks, 3);
  EXPECT_FALSE(level->vuvavedData.bossCounterAttacks[1].enabled);

  auto find = [&](int col, int row) {
    std::vector<BubbleType> found;
    for (const auto& bubble : level->bubbles)
      if (*bubble.bubbleData.Find("col") == col && *bubble.bubbleData.Find("row") == row)
        found.push_back(bubble.bubbleType);
    return found;
  };
  // G stands for two bubbles, which share the second place of row 1.
  EXPECT_THAT(find(1, 1), ElementsAre(BubbleType::NormalColored, BubbleType::GhostBubble));
  EXPECT_THAT(find(4, 2), ElementsAre(BubbleType::NpcBubble));
  // Row 0 ends with column 10, so this bubble beyond the edge needs the line with "at".
  EXPECT_THAT(find(11, 0), ElementsAre(BubbleType::CoverBubble));
  EXPECT_THAT(find(6, 0), IsEmpty());
}

TEST(LevelTextTest, ComesBackFromALevelFileAsItWas) {
  EXPECT_EQ(WriteLevelText(*Read(kText)), kText);
  // Goes through the bytes as well, so what the level file drops would be missing from the text.
  EXPECT_EQ(WriteLevelText(*FromFile(*Read(kText))), kText);
  // A new level needs no more than this.
  EXPECT_EQ(WriteLevelText(FlatLevelData()), "mode: \"\"\nshots: 0\n\nboard:\n");
}

TEST(LevelTextTest, KeepsEveryKindOfBubbleWithEveryValue) {
  FlatLevelData level;
  // Bare numbers join the kinds that the table names, and the text has to bring them back, too.
  std::vector<BubbleType> types = {static_cast<BubbleType>(3), static_cast<BubbleType>(-7)};
  for (const auto& [name, type] : EnumTableOf(BubbleType{}).Entries())
    types.push_back(static_cast<BubbleType>(type));
  for (BubbleType type : types)
    for (const BubbleField& field : BubbleFields()) {
      // Every bubble gets a place of its own, 10 to a row: number 23 stands at column 3, row 2.
      // Thus the sorting in FromFile has one outcome.
      const int place = static_cast<int>(level.bubbles.size());
      shooter::SaveData data = {{"col", place % 10}, {"row", place / 10}};
      if (field.kind == BubbleField::Kind::Text) {
        // Quotes have to be escaped, and two slashes within a text must not begin a comment.
        data.Set(field.key, "a \"b\" // c");
      } else if (field.kind != BubbleField::Kind::Number) {
        data.Set(field.key, true);
      } else if (field.key != "col" && field.key != "row") {
        // Gives 1, 2 or 3. The fields col and row are left alone, as another value would move the
        // bubble.
        data.Set(field.key, 1 + place % 3);
      }
      level.bubbles.push_back({type, data});
    }
  // Both sides go through a file, so that they are compared in the same order and form.
  auto expected = FromFile(level);
  auto read = Read(WriteLevelText(*expected));
  ASSERT_TRUE(read);
  EXPECT_EQ(FromFile(*read)->bubbles, expected->bubbles);
}

TEST(LevelTextTest, NamesTheLineOfEachProblem) {
  const struct {
    std::string_view text;
    std::string_view problem;
  } cases[] = {
      {"shots: many", "line 1: \"many\" is no number"},
      {"// note\n\nshots: 40000 // too many", "line 3: \"40000\" is too big"},
      {"mode: popbubbles", "line 1: \"popbubbles\" is no game mode"},
      {"super: Northern, red, 2", "line 1: \"Northern\" is no super"},
      {"lives: 3", "line 1: \"lives\" is no setting"},
      {"shots 3", "line 1: \"shots 3\" is neither a setting (name: value) nor an entry (symbol = bubbles)"},
      {"version: \"2", "line 1: \"\"2\" is no text: a quote or an escape is wrong"},
      {"random r1: twice, red 1", "line 1: \"twice\" is no RandomMethod"},
      {"attack: noise 3", "line 1: \"noise\" is nothing that an attack has"},
      {"r = StoneBubble", "line 1: \"r\" has a meaning already"},
      {"S = StonyBubble", "line 1: \"StonyBubble\" is no kind of bubble"},
      {"S = r + x", "line 1: \"x\" has no entry"},
      {"S = GhostBubble smell=3", "line 1: \"smell\" is no value of a bubble"},
      {"S = GhostBubble GhostVis=maybe",
       "line 1: \"GhostVis=maybe\" is either there or not, without a value"},
      {"board:\nr r\nr r", "line 3: \"r r\" is out of line at column 1: this row starts with one blank"},
      {"board:\nr r  r", "line 2: \"r r  r\" is out of line at column 6: this row starts with none"},
      {"board:\n. . X", "line 2: \"X\" has no entry"},
      {"board:\n.\n r r r r r r r r r r r", "line 3: \"r r r r r r r r r r r\" is longer than the board"},
  };
  for (const auto& c : cases) {
    std::vector<std::string> problems;
    // One mistake is enough to get no level at all.
    EXPECT_FALSE(ReadLevelText(c.text, problems)) << c.text;
    EXPECT_THAT(problems, ElementsAre(c.problem));
  }
}

TEST(LevelTextTest, ConvertsFilesBothWays) {
  engine::TestFolder folder;
  CapturedLog log;
  std::vector<std::string> problems;
  ASSERT_TRUE(engine::Files::Write(folder.Path("1.level"), kText));
  EXPECT_TRUE(ConvertLevel(folder.Path("1.level"), folder.Path("1.bytes"), problems));
  EXPECT_TRUE(ConvertLevel(folder.Path("1.bytes"), folder.Path("2.level"), problems));
  EXPECT_EQ(engine::Files::ReadText(folder.Path("2.level")), kText);
  EXPECT_THAT(problems, IsEmpty());

  ASSERT_TRUE(engine::Files::Write(folder.Path("2.level"), "shots: 3\nboard:\n?"));
  EXPECT_FALSE(ConvertLevel(folder.Path("2.level"), folder.Path("1.bytes"), problems));
  // ConvertLevel puts the path before the problem. The list was still empty, so this is the one
  // new entry.
  EXPECT_THAT(problems, ElementsAre(folder.Path("2.level") + ": line 3: \"?\" has no entry"));
  EXPECT_EQ(LevelLoader::Instance().TryLoadFromAbsolutePath(folder.Path("1.bytes"))->bubbleCount, 32)
      << "the old file stays";
  for (const char* missing : {"3.level", "3.bytes"})
    EXPECT_FALSE(ConvertLevel(folder.Path(missing), folder.Path("4"), problems));
  EXPECT_FALSE(engine::Files::Exists(folder.Path("4")));
  EXPECT_FALSE(ConvertLevel("Data/Levels", folder.Path(""), problems)) << "they are in folders below";
}

}  // namespace
}  // namespace game
