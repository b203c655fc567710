/*
 * Checks the order of dotted versions, their text form and which texts are refused.
 */
#include <gtest/gtest.h>

#include "engine/device/Version.h"

namespace engine {
namespace {

TEST(VersionTest, OrdersDottedVersions) {
  // Parts compare as numbers, so 2.9 comes before 2.14 and 005001 equals 5001. A missing part
  // ranks below a zero: 2.14 comes before 2.14.0.
  const char* const kInOrder[] = {"0.1", "0.2", "2.9", "2.14", "2.14.0", "2.14.005001", "2.14.5001.0", "3.1"};
  for (const char* const* at = kInOrder; at + 1 != std::end(kInOrder); ++at)
    EXPECT_LT(*Version::Parse(at[0]), *Version::Parse(at[1])) << at[0];
  EXPECT_EQ(Version::Parse(" 2.14.005001\n")->ToText(), "2.14.5001");
  EXPECT_EQ(Version::Parse("3.10")->ToText(), "3.10");
  // Two to four parts are needed, each with digits only and small enough to fit.
  for (const char* wrong :
       {"", "3", "3.", "3.1.", "3.1.2.3.4", "3.1.2.3.", "3.-1", "a.b", "3.1b", "3.99999999999"})
    EXPECT_FALSE(Version::Parse(wrong)) << wrong;
}

}  // namespace
}  // namespace engine
