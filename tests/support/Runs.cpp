/*
 * Sets the fixed levels before each test, and after it restarts the world, forgets the run's state
 * and removes leftover test folders.
 */
#include <gtest/gtest.h>

#include "engine/base/PerRun.h"
#include "engine/objects/World.h"
#include "support/FixedLevels.h"
#include "support/TestFolder.h"

namespace {

// Each test is a run of its own.
class Runs : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { game::UseFixedLevels(); }
  void OnTestEnd(const testing::TestInfo&) override {
    engine::World::Restart();
    engine::ForgetRun();
    engine::TestFolder::RemoveLeftOnes();
  }
};
// Initialized for its side effect, which adds the listener; GoogleTest then owns it.
[[maybe_unused]] const bool listens = (testing::UnitTest::GetInstance()->listeners().Append(new Runs), true);

}  // namespace
