/*
 * Reads the real values of the device, replaces some of them and checks that the identifier lasts
 * as long as the folder it is kept in.
 */
#include <gmock/gmock.h>

#include "engine/device/Device.h"
#include "engine/device/Version.h"
#include "support/TestFolder.h"

namespace engine {
namespace {

TEST(DeviceTest, KnowsItselfAndTakesOtherAnswers) {
  Device& device = Device::Instance();
  // The player's record tells older layouts by this version.
  EXPECT_GE(*Version::Parse(device.version), *Version::Parse("2.14.005001"));
  EXPECT_GT(device.memory, 100);
  EXPECT_THAT(device.locale, testing::MatchesRegex("[a-z]+(-[A-Z0-9]+)?"));
  EXPECT_THAT(device.language, testing::MatchesRegex("[A-Z].*"));

  std::string opened;
  // Sharing ends in openUrl, so replacing that catches the address and no mail program starts.
  device.openUrl = [&](const std::string& url) { opened = url; };
  device.language = "Meow";
  Device::Instance().share("Share", "Tea & cake", "Here:\nhttps://valley");
  EXPECT_EQ(opened, "mailto:?subject=Tea%20%26%20cake&body=Here%3a%0ahttps%3a%2f%2fvalley");
  // The instance is shared with other tests, so a fresh one is assigned to bring back the real
  // answers.
  device = {};
  EXPECT_NE(device.language, "Meow");
}

TEST(DeviceTest, KeepsItsIdentifier) {
  // Declared outside the block because the first folder must be gone before the second is made.
  std::string first;
  {
    TestFolder folder;
    first = Device::Instance().id();
    EXPECT_THAT(first, testing::MatchesRegex("[0-9a-f]{32}"));
    EXPECT_EQ(Device::Instance().id(), first);
  }
  TestFolder folder;
  EXPECT_NE(Device::Instance().id(), first);
}

}  // namespace
}  // namespace engine
