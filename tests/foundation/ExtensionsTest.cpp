/*
 * Checks that Dispatch calls events and functions without letting a listener's exception reach the
 * caller; it is logged instead.
 */
#include <gmock/gmock.h>

#include "foundation/ActionExtensions.h"
#include "foundation/CapturedLog.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(DispatchTest, KeepsFailuresFromTheCaller) {
  CapturedLog log;
  engine::Event<int> landed;
  Dispatch(landed, 1);
  EXPECT_THAT(log.lines, IsEmpty());

  int sum = 0;
  // Adds before it throws, so the sum 1 + 2 = 3 shows that the failing call did arrive.
  landed.Add([&](int row) {
    sum += row;
    if (row == 2) throw std::runtime_error("no row");
  });
  Dispatch(landed, 1);
  Dispatch(landed, 2);
  EXPECT_EQ(sum, 3);
  EXPECT_THAT(log.Take(), ElementsAre("error: ActionExtensions: Received runtime_error: no row"));
}

TEST(DispatchTest, MissesAFunctionUnlessItIsOptional) {
  CapturedLog log;
  Dispatch(std::function<void(int)>(), 1);
  EXPECT_THAT(log.lines, IsEmpty());
  // An empty function without parameters is logged as an error, while the one taking an int above
  // is skipped silently.
  Dispatch(std::function<void()>());
  EXPECT_THAT(log.lines, ElementsAre("error: ActionExtensions: null actionToDispatch"));
}

}  // namespace
}  // namespace game
