/*
 * Checks that a value read once is kept and handed out as copies for as long as keeping is on.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "engine/base/AcrossRuns.h"

namespace engine {
namespace {

TEST(AcrossRunsTest, IsReadOnceAndNoRunSeesWhatAnotherHasChanged) {
  int reads = 0;
  const auto read = [&] {
    if (++reads == 1) throw std::runtime_error("is torn");
    return std::vector<int>{reads};
  };
  const auto ask = [&] { return AcrossRuns::Copy<std::vector<int>>("rows", read); };

  AcrossRuns::Keep(true);
  // A failed read leaves nothing behind, so the next call reads again and gets {2}.
  EXPECT_THROW(ask(), std::runtime_error);
  std::vector<int> rows = ask();
  rows.push_back(7);
  EXPECT_EQ(ask(), std::vector<int>{2});

  AcrossRuns::Keep(false);
  // Without keeping, the third read takes place.
  EXPECT_EQ(ask(), std::vector<int>{3});
}

}  // namespace
}  // namespace engine
