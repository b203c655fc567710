/*
 * Checks the making of level files from a shelf of level texts. The fixture writes texts into one
 * folder, MakeLevelFiles turns them into files in another, and the tests look at the returned
 * count, the files and the problems. The count tells how many levels were made anew, so a second
 * run without changes gives 0.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "support/TestFolder.h"
#include "tools/levels/LevelShelf.h"

namespace game {
namespace {

using engine::Files;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

constexpr const char* kPlain = "shots: 5\nboard:\nr";
constexpr const char* kMission = "shots: 5\nN = NpcBubble\nboard:\nr N";

// The first number that plays an earlier level, and that level.
constexpr int kRepeating = MaxPlayableLevel::MaxLevelToStartLoop;
constexpr int kRepeated = kRepeating - MaxPlayableLevel::LevelOffset;

std::string PathOf(int number) {
  return ShelvedLevel{.number = number}.TextPath();
}

class LevelShelfTest : public testing::Test {
 protected:
  void Write(const std::string& path, const std::string& text = kPlain) {
    ASSERT_TRUE(Files::Write(folder_.Path("texts/" + path), text));
  }
  int Make(const std::string& makerVersion = "1") {
    // Clears what an earlier run told, so problems_ holds the problems of the latest run alone.
    problems_.clear();
    return MakeLevelFiles(folder_.Path("texts"), folder_.Path("files"), makerVersion, problems_);
  }
  std::string File(const std::string& path) { return folder_.Path("files/" + path); }
  std::vector<int> MissionNumbers() {
    LevelMetaDatabase::InitializeFrom(Files::ReadText(File("LevelMetaData.txt")).value());
    std::vector<int> numbers;
    // levelIndex counts from 0, the numbers in the names of the texts from 1.
    for (const LevelMetaData& level : *LevelMetaDatabase::GetAllLevelMetaData())
      if (level.isMissionLevel) numbers.push_back(level.levelIndex + 1);
    return numbers;
  }

  engine::TestFolder folder_;
  std::vector<std::string> problems_;
};

TEST_F(LevelShelfTest, MakesOnlyWhatHasChanged) {
  for (const char* path : {"0/level_7.txt", "1/level_100.txt", "Endless/Hard/level_1.txt", "Gym/ice.txt"})
    Write(path);
  // Gym/ice.txt does not count, so three of the four are made.
  EXPECT_EQ(Make(), 3);
  EXPECT_EQ(Make(), 0);
  // Another maker version makes the files out of date, though their texts are the same.
  EXPECT_EQ(Make("2"), 3);

  Write("0/level_7.txt", "shots: 12\nboard:\nr");
  Files::Delete(folder_.Path("texts/1/level_100.txt"));
  Files::Delete(File("EndlessPlaylist/HardLevels/level_1.bytes"));
  // The changed text and the deleted file make 2. The deleted text takes its file along, but does
  // not count.
  EXPECT_EQ(Make("2"), 2);
  EXPECT_THAT(problems_, IsEmpty());
  EXPECT_EQ(LevelLoader::Instance().TryLoadFromAbsolutePath(File("level_7.bytes"))->bubbleCount, 12);
  EXPECT_FALSE(Files::Exists(File("level_100.bytes")));
  EXPECT_TRUE(Files::Exists(File("EndlessPlaylist/HardLevels/level_1.bytes")));
}

TEST_F(LevelShelfTest, ListsMissionsUnderEveryNumberThatPlaysThemAndCountsTheEndless) {
  for (const int number : {kRepeated - 1, kRepeated, 3000, 3001}) Write(PathOf(number), kMission);
  for (const char* path :
       {"Endless/Easy/level_1.txt", "Endless/Hard/level_1.txt", "Endless/Hard/level_2.txt"})
    Write(path, kMission);
  Write("0/level_7.txt");
  Make();
  // kRepeated stands for two numbers, its own and kRepeating. kRepeated - 1 has no second one, as
  // the repeating begins one later. The endless missions add nothing here, but are counted in the
  // file below.
  EXPECT_THAT(MissionNumbers(),
              ElementsAre(1, 10, 20, 25, kRepeated - 1, kRepeated, 3000, 3001, kRepeating, 6000));
  EXPECT_EQ(engine::Json::Parse(Files::ReadText(File("EndlessPlaylist/InfinityLevelsInfo.txt")).value()),
            engine::Json::Parse(R"({"easyLevelsCount": 1, "mediumLevelsCount": 0, "hardLevelsCount": 2})"));

  // One changed text takes two numbers off the list, kRepeated and kRepeating.
  Write(PathOf(kRepeated));
  EXPECT_EQ(Make(), 1);
  EXPECT_THAT(MissionNumbers(), ElementsAre(1, 10, 20, 25, kRepeated - 1, 3000, 3001, 6000));
}

TEST_F(LevelShelfTest, TellsOfAFaultyTextUntilItIsMended) {
  const struct {
    std::string path, text, problem;
  } cases[] = {
      {"0/level_7.txt", "shots: many", "level_7.txt: line 1: \"many\" is no number"},
      {"0/level_7.txt", "", "level_7.txt: has no bubbles or no shots"},
      {"0/level_100.txt", kPlain, "should be 1/level_100.txt"},
      {"0/level_7 copy.txt", kPlain, "should be 0/level_7.txt"},
      {PathOf(kRepeating), kPlain, "is not named after a level that the game would load"},
      {"Endless/Easy/level_2.txt", kPlain, "Endless/Easy/level_1.txt: is missing from its playlist"},
  };
  for (const auto& c : cases) {
    Write(c.path, c.text);
    // The second run has to tell the problem again, though the text has not changed since the
    // first.
    Make();
    Make();
    EXPECT_THAT(problems_, ElementsAre(EndsWith(c.problem)));
    // Otherwise the next case would meet this text as well.
    Files::Delete(folder_.Path("texts/" + c.path));
  }
}

}  // namespace
}  // namespace game
