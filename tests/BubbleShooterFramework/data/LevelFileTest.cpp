/*
 * Checks how levels are turned into bytes and back, and how their files are found and saved.
 * FlatBuffersLoader handles one format; LevelLoader stands above it, asks its formats in turn and
 * deals with names and folders. A stored level in hex fixes the layout, while the other tests
 * write a level and read it again. Errors are compared through the captured log, and taking its
 * lines empties it for the next step.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "foundation/downloads/DownloadManager.h"
#include "support/CapturedLog.h"
#include "support/FixedLevels.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::RandomMethod;
using shooter::RandomType;
using shooter::SaveData;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A file with every field set, as levels in players' hands are laid out. It must read like this for ever.
constexpr std::string_view kStoredLevel =
    "2400000020003200040008000c002c001000140018001c0020002e0024000000280030002000000030000000340000003c"
    "000000a0860100400d0300e09304004c000000580000005c000000700000001f000c002d00000002000000040000000100"
    "0000100000000000204001000000030001000000803f0000004000004040000080400000a0400000c04008000000426f73"
    "734f6e6c7900000000020000007632000001000000680000001000180004000800140016000c0010001000000088000000"
    "90000000940000009c0000001400060000003a00360008000a000c000e003000100031001200140032001600180033001a"
    "001c001e00200004002200240026003400280035002a002c002e003a000000740000005f00030007000100050002000800"
    "0a000b000200030001001000120013000800160001000400e6ff0101010101010000050000004e6f727468000000030000"
    "00726564000400000068696c6c00000000010000000100320033003400350036003700380039003a003b003c003d000000"
    "04000000706c756d00";

// Each pair of digits becomes one byte, so "2400" gives 0x24 and 0x00. The text must consist of
// whole pairs of hex digits, as nothing here reports others.
engine::Bytes FromHex(std::string_view hex) {
  engine::Bytes bytes;
  for (std::size_t i = 0; i < hex.size(); i += 2)
    bytes.push_back(
        static_cast<std::uint8_t>(std::strtol(std::string(hex.substr(i, 2)).c_str(), nullptr, 16)));
  return bytes;
}

// Sends a level through the file format and back. A failed write is recorded but doesn't end the
// test, so the result can be null.
std::shared_ptr<FlatLevelData> WriteAndRead(const FlatLevelData& level) {
  engine::Bytes bytes;
  EXPECT_TRUE(FlatBuffersLoader().TryToBytes(level, bytes));
  return FlatBuffersLoader().TryLoad(bytes);
}

TEST(LevelFileTest, ReadsAStoredLevel) {
  auto level = FlatBuffersLoader().TryLoad(FromHex(kStoredLevel));
  ASSERT_TRUE(level);
  EXPECT_EQ(level->version, "v2");
  EXPECT_EQ(level->rowCount, 12);
  EXPECT_EQ(level->bubbleCount, 31);
  EXPECT_EQ(level->gameMode, "BossOnly");
  EXPECT_EQ(level->starScore1, 100000);
  EXPECT_EQ(level->starScore3, 300000);
  EXPECT_EQ(level->targetWinRate, 45);
  EXPECT_THAT(level->startingBubbles, ElementsAre(BubbleColorMask::green, BubbleColorMask::colorless));
  ASSERT_EQ(level->colorWeights.size(), 1u);
  EXPECT_EQ(level->colorWeights[0].color, BubbleColorMask::purple);
  EXPECT_EQ(level->colorWeights[0].weight, 2.5f);
  ASSERT_EQ(level->colorRandomizers.size(), 1u);
  const shooter::ColorRandomizer& randomizer = *level->colorRandomizers[0];
  EXPECT_EQ(randomizer.randomType, RandomType::r3);
  EXPECT_EQ(randomizer.randomMethod, RandomMethod::once);
  // The weights differ from colour to colour, so two that were swapped would show. Yellow follows
  // below with 4.
  EXPECT_EQ(randomizer.RandomWeight(BubbleColorMask::blue), 1);
  EXPECT_EQ(randomizer.RandomWeight(BubbleColorMask::green), 3);
  EXPECT_EQ(randomizer.RandomWeight(BubbleColorMask::teal), 6);
  // The numbers run from 50 to 61 in the order of the fields, so that any two fields mixed up in
  // reading make the comparison fail.
  const CounterAttackSetting attack{true, 50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61};
  EXPECT_EQ(level->vuvavedData, (VuvavedLevelData{"North", "red", 20, 6, "hill", {attack}}));

  ASSERT_EQ(level->bubbles.size(), 1u);
  EXPECT_EQ(level->bubbles[0].bubbleType, BubbleType::DoubleColorBubble);
  // Reading doesn't ask which keys suit the kind: this DoubleColorBubble also gets a cauldron
  // radius and a firework direction. Keys that share a stored field each come back with its value.
  // The -26 at the end shows that the sign survives.
  const SaveData expected = {{"col", 3},
                             {"row", 7},
                             {"colorMask", 1},
                             {"LeftColor", 1},
                             {"RightColor", 8},
                             {"isRandomizable", true},
                             {"isLeftRandomizable", true},
                             {"isRightRandomizable", true},
                             {"randomType", 5},
                             {"leftRandomType", 5},
                             {"rightRandomType", 22},
                             {"isRandomComplement", true},
                             {"isLeftRandomComplement", true},
                             {"isRightRandomComplement", true},
                             {"randomComplementMethod", 2},
                             {"leftRandomComplementMethod", 2},
                             {"rightRandomComplementMethod", 1},
                             {"kel_Letter", 8},
                             {"kel_wrongLetter", true},
                             {"kel_randomletterindex", 10},
                             {"amount", 11},
                             {"state", 3},
                             {"BlastIndex", 3},
                             {"npcCenter", true},
                             {"primed", true},
                             {"isOn", true},
                             {"GhostVis", true},
                             {"isMorphVariant", true},
                             {"isCauldronActive", true},
                             {"direction", 2},
                             {"RotationIndex", 2},
                             {"layer", 1},
                             {"LivesLeft", 16},
                             {"kel_fireworkDirection", true},
                             {"item", "plum"},
                             {"npcId", "plum"},
                             {"CauldronRadius", 18},
                             {"LillyPadOrientation", 4},
                             {"fillAmount", -26}};
  EXPECT_EQ(level->bubbles[0].bubbleData, expected);

  // What was read can be written again and is still the same, also where values share a field.
  auto again = WriteAndRead(*level);
  ASSERT_TRUE(again);
  EXPECT_EQ(again->bubbles, level->bubbles);
  EXPECT_EQ(again->vuvavedData, level->vuvavedData);
  EXPECT_EQ(again->starScore2, 200000);
  EXPECT_EQ(again->colorRandomizers[0]->RandomWeight(BubbleColorMask::yellow), 4);
}

TEST(LevelFileTest, AnEmptyFileOfTheFormIsALevelWithoutAnything) {
  // What the file leaves out reads as empty or 0. That differs from a newly made FlatLevelData,
  // which starts with 15 randomizers, 6 weights and 50 starting bubbles, so reading must not leave
  // those defaults in place.
  auto level = FlatBuffersLoader().TryLoad(FromHex("080000000400040004000000"));
  ASSERT_TRUE(level);
  EXPECT_THAT(level->bubbles, IsEmpty());
  EXPECT_THAT(level->colorRandomizers, IsEmpty());
  EXPECT_THAT(level->startingBubbles, IsEmpty());
  EXPECT_THAT(level->colorWeights, IsEmpty());
  EXPECT_EQ(level->bubbleCount, 0);
  EXPECT_EQ(level->gameMode, "");
  EXPECT_EQ(level->vuvavedData, VuvavedLevelData{});
}

TEST(LevelFileTest, DamagedFilesAreRefused) {
  CapturedLog log;
  const engine::Bytes whole = FromHex(kStoredLevel);
  // An empty buffer has a message of its own, which names the level. Shorter and longer pieces of
  // a file share the general one below.
  EXPECT_FALSE(FlatBuffersLoader().TryLoad(engine::Bytes(), "level_1"));
  EXPECT_THAT(log.Take(), ElementsAre("error: FlatBuffersLoader: level_1: buf has Length 0"));
  // Cuts the file at each length from one byte to one less than the whole. Even the loss of the
  // last byte must be noticed.
  for (std::size_t size = 1; size < whole.size(); ++size)
    EXPECT_FALSE(FlatBuffersLoader().TryLoad(engine::Bytes(whole.begin(), whole.begin() + size))) << size;
  EXPECT_THAT(log.Take(), testing::Each(HasSubstr("The level is damaged or no level file")));
  // Whatever a wrong byte does, it never leads out of the buffer.
  for (std::size_t i = 0; i < whole.size(); ++i)
    for (std::uint8_t wrong : {0x00, 0x7F, 0xFF}) {
      // Starts from a fresh copy, so one byte at a time is wrong. The answer isn't checked,
      // because a changed number can still make a readable level; what counts is that reading
      // comes to an end without a crash.
      engine::Bytes bytes = whole;
      bytes[i] = wrong;
      FlatBuffersLoader().TryLoad(bytes);
    }
}

TEST(LevelFileTest, BubblesTurnRoundWithEachSave) {
  FlatLevelData level;
  // The order is reversed by one trip through the file: 1, 2, 3 comes back as 3, 2, 1. A
  // comparison of whole lists after a single save must allow for this; the stored level above has
  // one bubble, where it can't show.
  for (int col : {1, 2, 3}) level.bubbles.push_back({BubbleType::NormalColored, {{"col", col}}});
  auto read = WriteAndRead(level);
  std::vector<std::int64_t> cols;
  for (const auto& bubble : read->bubbles) cols.push_back(bubble.bubbleData.Find("col")->AsInt());
  EXPECT_THAT(cols, ElementsAre(3, 2, 1));
}

TEST(LevelFileTest, ReportsValuesThatFilesDoNotHold) {
  CapturedLog log;
  FlatLevelData level;
  // Three of the five values can't be stored: an unknown key, a bool where a number belongs and a
  // number where a bool belongs. They are reported in the order of the data, and the good values
  // before and after them are still written.
  level.bubbles.push_back({BubbleType::GhostBubble,
                           {{"col", 5}, {"smell", "sweet"}, {"layer", true}, {"GhostVis", 1}, {"row", 7}}});
  auto read = WriteAndRead(level);
  EXPECT_THAT(log.lines,
              ElementsAre("error: FlatBuffersLoader: Unknown bubble data key smell which has value sweet",
                          "error: FlatBuffersLoader: layer had unexpected type bool",
                          "error: FlatBuffersLoader: GhostVis had unexpected type number"));
  const SaveData& data = read->bubbles.at(0).bubbleData;
  EXPECT_EQ(*data.Find("col"), 5);
  EXPECT_EQ(*data.Find("row"), 7);
  // The refused value isn't converted to 1; the field is left out and reads as 0.
  EXPECT_EQ(*data.Find("layer"), 0);
}

// Gives each test a resource folder of its own and puts the former one back afterwards, so that
// tests which need the real resources aren't disturbed.
class LevelLoaderTest : public testing::Test {
 protected:
  LevelLoaderTest() {
    UseRealLevels();
    engine::SetResourceFolder(folder_.Path("Resources"));
  }
  ~LevelLoaderTest() override { engine::SetResourceFolder(resources_); }

  engine::TestFolder folder_;
  // Members are set before the body of the constructor runs, so this still gets the former folder.
  // Read any later, it would hold the test's own folder and the destructor would restore nothing.
  const std::string resources_ = engine::ResourceFolder();
  CapturedLog log_;
};

TEST_F(LevelLoaderTest, FindsLevelsByNameWithAnyEnding) {
  FlatLevelData level;
  level.bubbles.push_back({BubbleType::NormalColored, {{"col", 1}, {"row", 2}}});
  level.bubbleCount = 7;
  ASSERT_TRUE(LevelLoader::Instance().Save(folder_.Path("Resources/LevelData/level_12.bytes"), level));
  level.bubbleCount = 8;
  // The counts 7 and 8 tell the two sources apart. The name has a dot of its own: ".10" belongs to
  // it and must not be cut off like ".bytes" or ".txt".
  ASSERT_TRUE(LevelLoader::Instance().Save(folder_.Path("persistent/Downloads/level_12B_3.10.bytes"), level));
  // The file is already there, but without a DownloadManager the answer is null.
  EXPECT_FALSE(LevelLoader::Instance().TryLoadFromDownloadManager("level_12B_3.10"))
      << "nobody looks after downloads yet";
  engine::World::Restart();
  auto& downloads = engine::NewObject<DownloadManager>("DownloadManager");
  // The loader is given nothing here; it finds the downloads through this instance, which must be
  // set before the lookups below.
  DownloadManager::SetInstance(&downloads);
  downloads.Initialize("no host/", "no host/");
  for (const char* ending : {"", ".bytes", ".txt"}) {
    auto builtIn = LevelLoader::Instance().TryLoadFromResources("level_12" + std::string(ending));
    ASSERT_TRUE(builtIn) << ending;
    EXPECT_EQ(builtIn->bubbleCount, 7);
    auto downloaded =
        LevelLoader::Instance().TryLoadFromDownloadManager("level_12B_3.10" + std::string(ending));
    ASSERT_TRUE(downloaded) << ending;
    EXPECT_EQ(downloaded->bubbleCount, 8);
  }
  EXPECT_FALSE(LevelLoader::Instance().TryLoadFromResources("level_13"));
  // Each source looks in its own place: level_12 exists among the resources but not among the
  // downloads.
  EXPECT_FALSE(LevelLoader::Instance().TryLoadFromDownloadManager("level_12"));
  EXPECT_FALSE(LevelLoader::Instance().TryLoadFromAbsolutePath(""));
  EXPECT_THAT(log_.lines, IsEmpty()) << "a level that isn't there is no error";
  engine::World::Restart();
}

TEST_F(LevelLoaderTest, ALevelThatFilesCannotHoldLeavesTheOldFile) {
  const std::string path = folder_.Path("level.bytes");
  FlatLevelData level;
  level.bubbles.push_back({BubbleType::NormalColored, {{"col", 1}, {"row", 2}}});
  ASSERT_TRUE(LevelLoader::Instance().Save(path, level));
  // The type number doesn't fit into the file, so the whole level is refused, including the good
  // first bubble.
  level.bubbles.push_back({static_cast<BubbleType>(40000), {}});
  EXPECT_FALSE(LevelLoader::Instance().Save(path, level));
  // Replaces the bad bubble instead of adding another, so that this refusal comes from the amount
  // alone.
  level.bubbles.back() = {BubbleType::SuperFillBubble, {{"fillAmount", -40000}}};
  EXPECT_FALSE(LevelLoader::Instance().Save(path, level));
  EXPECT_THAT(log_.lines,
              ElementsAre("error: FlatBuffersLoader: Bubble type 40000 is too big for a level file",
                          "error: FlatBuffersLoader: fillAmount -40000 is too big for a level file"));
  auto kept = LevelLoader::Instance().TryLoadFromAbsolutePath(path);
  ASSERT_TRUE(kept);
  // Both refused levels had two bubbles. One bubble means that the file of the first save is
  // untouched, so a level must be turned into bytes before its file is opened for writing.
  EXPECT_EQ(kept->bubbles.size(), 1u);
}

TEST_F(LevelLoaderTest, AsksTheNextFormatWhenOneFails) {
  // Claims success although its bytes hold no level. Loading isn't overridden, so there it fails
  // just like the stub.
  struct Terse : StubLevelLoader {
    bool TryToBytes(const FlatLevelData&, engine::Bytes& bytes) const override {
      bytes.resize(4);
      return true;
    }
  };
  // The order of the list is the order of asking. The stub throws, Terse at index 1 is turned down
  // for its bytes, and FlatBuffersLoader at last delivers.
  const LevelLoader loader({std::make_shared<StubLevelLoader>(), std::make_shared<Terse>(),
                            std::make_shared<FlatBuffersLoader>()});
  FlatLevelData level;
  level.bubbleCount = 7;
  engine::Bytes bytes;
  ASSERT_TRUE(loader.TryToBytes(level, bytes));
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("Exception on TryToBytes"),
                                       HasSubstr("Received a null bytes from Implementations[1]")));
  ASSERT_TRUE(loader.Save(folder_.Path("level.bytes"), level));
  // The failures were reported by the call before; this save adds no line to the log.
  EXPECT_THAT(log_.Take(), IsEmpty());
  for (const auto& read :
       {loader.TryLoad(bytes, "level"), loader.TryLoadFromAbsolutePath(folder_.Path("level.bytes"))})
    EXPECT_TRUE(read && read->bubbleCount == 7);
  // Two reads each pass two formats that throw before the third succeeds, which makes four lines.
  EXPECT_THAT(log_.Take(), testing::Contains(HasSubstr("Exception on TryLoad")).Times(4));

  const LevelLoader none(LevelLoader::Implementations{});
  EXPECT_FALSE(none.TryToBytes(level, bytes));
  // The buffer still held the bytes of the successful call. A failed one empties it, so that old
  // bytes can't be taken for a result.
  EXPECT_THAT(bytes, IsEmpty());
  EXPECT_FALSE(none.Save(folder_.Path("level.bytes"), level));
  EXPECT_EQ(none.FileExtension(), "");
  // Two refused writes and the question for an extension leave two lines in all.
  EXPECT_THAT(log_.lines, ElementsAre(HasSubstr("No Implementations."), HasSubstr("RegisterImplementation")));
}

}  // namespace
}  // namespace game
