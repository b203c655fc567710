/*
 * Checks how a level given by path, number or name becomes the one that is played. The tests write
 * a text into a folder of their own, construct a ChosenLevel from it and then ask
 * BaseGameInitializer and LevelLoader what the game would load. A mistake is thrown while a
 * ChosenLevel is constructed, but goes to the log when the text is read again later.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/files/Files.h"
#include "support/CapturedLog.h"
#include "support/TestFolder.h"
#include "tools/levels/ChosenLevel.h"

namespace game {
namespace {

using shooter::BaseGameInitializer;
using testing::ElementsAre;
using testing::HasSubstr;

class ChosenLevelTest : public testing::Test {
 protected:
  void Write(const std::string& text) { ASSERT_TRUE(engine::Files::Write(text_, text)); }
  // What the scene would play.
  static int Shots() {
    const auto file = BaseGameInitializer::GetLevelConfiguration(
        BaseGameInitializer::levelAbsoluteFilepathKey, std::string());
    return LevelLoader::Instance().TryLoadFromAbsolutePath(file)->bubbleCount;
  }

  engine::TestFolder folder_;
  std::string text_ = folder_.Path("level.txt");
  CapturedLog log_;
};

TEST_F(ChosenLevelTest, AChangedTextCountsWhenItIsPlayedAgain) {
  Write("shots: 5\nboard:\nr");
  ChosenLevel level(text_);
  EXPECT_EQ(Shots(), 5);
  Write("shots: 7\nboard:\nr");
  // Stands for playing again: after it the changed text counts, so that Shots() finds 7 rather
  // than 5.
  shooter::LoadingScreen::PreLoadLevelEvent();
  EXPECT_EQ(Shots(), 7);
  // With a mistake in it, the level stays as it was.
  Write("shots: many\nboard:\nr");
  shooter::LoadingScreen::PreLoadLevelEvent();
  EXPECT_EQ(Shots(), 7);
  EXPECT_THAT(log_.lines, ElementsAre(HasSubstr("line 1: \"many\" is no number")));
}

TEST_F(ChosenLevelTest, ANumberIsItsTextAndANameOfItsOwnIsPlayedLikeTheFirst) {
  Write("shots: 5\nboard:\nr");
  // Indices count from 0: a text with a name of its own gives 0, while level 7 gives 6, whether by
  // number or by path.
  for (const auto& [level, index] :
       {std::pair(text_, 0), {"7", 6}, {"Data/Levels/0/level_7.txt", 6}, {"4491", 4490}}) {
    const ChosenLevel chosen(level);
    EXPECT_EQ(BaseGameInitializer::LevelIndex(), index) << level;
  }
}

TEST_F(ChosenLevelTest, TellsWhatCannotBePlayed) {
  Write("shots: many\nboard:\nr");
  EXPECT_THAT([&] { ChosenLevel level(text_); },
              testing::ThrowsMessage<std::runtime_error>(HasSubstr("\"many\" is no number")));
  // None of these names a level, so the message differs from that for a text with a mistake.
  for (const char* missing : {"6001", "nothing.bytes", "nothing.txt"})
    EXPECT_THAT([&] { ChosenLevel level(missing); },
                testing::ThrowsMessage<std::runtime_error>(HasSubstr("there is no such")));
}

}  // namespace
}  // namespace game
