/*
 * Writes the challenge table to a file in a temporary folder, reads it back into a second database
 * and compares the two.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/data/DataError.h"
#include "events/challenges/ChallengeModeDatabase.h"
#include "support/TestFolder.h"

namespace game {
namespace {

// They are written and read where the editor works.
class ChallengeTableTest : public testing::Test {
 protected:
  ChallengeTableTest() { std::filesystem::current_path(working_.Path("")); }
  ~ChallengeTableTest() override { std::filesystem::current_path(before_); }

  // Read before the constructor's body changes the directory, and restored by the destructor
  // before working_ is destroyed.
  const std::filesystem::path before_ = std::filesystem::current_path();
  engine::TestFolder working_;
};

TEST_F(ChallengeTableTest, ATableComesBackFromItsFile) {
  ChallengeModeDatabase brunkos;
  brunkos.GenerateTests();
  ASSERT_TRUE(brunkos.JsonFromGoogle());
  ChallengeModeDatabase2 copy;
  copy.TestLoadFromJson();
  ASSERT_EQ(copy.data.size(), brunkos.data.size());
  EXPECT_EQ(copy.data.back().ID, brunkos.data.back().ID);

  // No table was written for the areas, so loading has to fail.
  AreaChallengeModeDatabase areas;
  EXPECT_THROW(areas.TestLoadFromJson(), engine::DataError);
}

}  // namespace
}  // namespace game
