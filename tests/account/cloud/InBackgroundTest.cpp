/*
 * Checks that InBackground runs work without holding up a frame, and that the work is still done
 * when no thread can be had.
 */
#include <chrono>
#include <future>
#include <optional>
#include <string>
#include <thread>

#include "account/cloud/InBackground.h"
#include "support/NoThreads.h"
#include "support/WorldTest.h"

namespace game {
namespace {

class InBackgroundTest : public WorldTest {};

template <class Work>
engine::Routine Keep(Work work, std::optional<std::string>& result) {
  result = co_await InBackground(std::move(work));
}

TEST_F(InBackgroundTest, NoFrameWaitsForWorkThatTakesLong) {
  std::promise<void> hasGoneOn;
  std::optional<std::string> result;
  // The promise is kept only after ten frames, so a frame that waited for the work would let the
  // two seconds run out and give the other answer. A shared future keeps the lambda copyable, as
  // Keep takes it by value.
  const auto work = [wentOn = hasGoneOn.get_future().share()]() -> std::string {
    return wentOn.wait_for(std::chrono::seconds(2)) == std::future_status::ready ? "done" : "a frame waits";
  };
  engine::StartRoutine(Keep(work, result));
  Frames(10);
  EXPECT_EQ(result, std::nullopt);
  hasGoneOn.set_value();
  for (int i = 0; !result && i < 2000; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Frames(1);
  }
  EXPECT_EQ(result, "done");
}

TEST_F(InBackgroundTest, TheWorkIsDoneThoughTheSystemGivesNoThread) {
  std::optional<std::string> result;
  {
    const NoThreads memoryIsUsedUp;
    engine::StartRoutine(Keep([text = std::string("a long text to pack")] { return text; }, result));
  }
  Frames(3);
  EXPECT_EQ(result, "a long text to pack");
}

}  // namespace
}  // namespace game
