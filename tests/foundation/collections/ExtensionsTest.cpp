/*
 * Checks free helper functions for time, logging, event dispatch, time span texts and transforms
 * against worked values. Log output is read back through a CapturedLog, whose lines have to match
 * in number and order. The device and the language are shared by the whole process, so a test that
 * changes one sets it back before it ends.
 */
#include <gmock/gmock.h>

#include "engine/device/Device.h"
#include "foundation/collections/ActionExtensions.h"
#include "foundation/logging/LogEvent.h"
#include "foundation/objects/TransformExtensions.h"
#include "foundation/services/DateTimeOffsetExtensions.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "support/CapturedLog.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ToEpochTimeTest, KeepsTheFractionAndMindsTheOffset) {
  // Two hours of offset come off 02:00:10.25, which leaves 10.25 seconds after the epoch.
  EXPECT_EQ(ToEpochTime(*engine::DateTimeOffset::Parse("1970-01-01T02:00:10.25+02:00")), 10.25);
}

TEST(LogEventTest, WritesPlainLinesAndOnlyWithCheats) {
  CapturedLog log;
  // The pass without cheats must write nothing, so both expected lines come from the second pass.
  // The braces in the text must come out as they are, not be read as a placeholder.
  for (bool cheats : {false, true}) {
    engine::Device::Instance().cheats = cheats;
    LogEvent::LogError(typeid(CapturedLog), "{lost}");
    LogEvent::Log(7, "found", "pink");
  }
  engine::Device::Instance() = {};
  EXPECT_THAT(log.lines,
              ElementsAre("<color=red> ERROR: </color> <color=orange> game::CapturedLog </color> - {lost}",
                          "<color=pink> LOG: </color> <color=pink> 7 </color> - found"));
}

TEST(DispatchTest, KeepsFailuresFromTheCaller) {
  CapturedLog log;
  engine::Event<int> landed;
  Dispatch(landed, 1);
  EXPECT_THAT(log.lines, IsEmpty());

  int sum = 0;
  landed.Add([&](int row) {
    // The row is added before the throw, so the sum of 3 shows that the listener ran both times
    // and that only its exception was held back.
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
  // With an argument an empty function is skipped in silence, without one it is logged as an
  // error.
  Dispatch(std::function<void(int)>(), 1);
  EXPECT_THAT(log.lines, IsEmpty());
  Dispatch(std::function<void()>());
  EXPECT_THAT(log.lines, ElementsAre("error: ActionExtensions: null actionToDispatch"));
}

TEST(TimeSpanExtensionsTest, WritesTheLeadingUnitsOrAClock) {
  using engine::TimeSpan;
  // The pretty form names at most two units and skips those that are zero, as in 2d 4m. The colon
  // form folds days into hours, 2 * 24 + 3 = 51, and drops the hours when there are none.
  struct {
    int days, hours, minutes, seconds;
    const char *pretty, *colons;
  } cases[] = {
      {2, 3, 4, 0, "2d 3h", "51:04:00"}, {2, 0, 4, 5, "2d 4m", "48:04:05"},
      {1, 0, 0, 0, "1d", "24:00:00"},    {0, 23, 59, 59, "23h 59m", "23:59:59"},
      {0, 1, 0, 5, "1h 5s", "1:00:05"},  {0, 0, 59, 59, "59m 59s", "59:59"},
      {0, 0, 5, 0, "5m", "05:00"},       {0, 0, 0, 42, "42s", "00:42"},
      {0, 0, 0, 0, "0s", "00:00"},
  };
  for (const auto& each : cases) {
    const TimeSpan span = TimeSpan::FromDays(each.days) + TimeSpan::FromHours(each.hours) +
                          TimeSpan::FromMinutes(each.minutes) + TimeSpan::FromSeconds(each.seconds);
    EXPECT_EQ(ToPrettyString(span), each.pretty);
    EXPECT_EQ(ToColonSeparatedString(span), each.colons);
  }
  EXPECT_EQ(DaysToPrettyString(TimeSpan::FromMinutes(5)), "0d 5m");
  // 48 hours are two whole days, so the hours part is 0 and the days are not shown.
  EXPECT_EQ(HoursToPrettyString(TimeSpan::FromHours(48) + TimeSpan::FromMinutes(5)), "0h 5m");
  EXPECT_EQ(ToClockString(TimeSpan::FromHours(100)), "100:00:00");
  EXPECT_EQ(ToClockString(TimeSpan::FromSeconds(-42)), "00:00:00");
  Localization::SetLanguage(Language::German);
  EXPECT_EQ(ToPrettyString(TimeSpan::FromDays(1)), "1T");
  Localization::SetLanguage(Language::English);
}

class TransformExtensionsTest : public WorldTest {};

TEST_F(TransformExtensionsTest, LeavesOutTheScale) {
  engine::GameObject& parent = engine::NewObject("Parent");
  parent.transform.SetLocalScale(3);
  engine::GameObject& mat = engine::NewObject("Mat", &parent);
  mat.transform.SetPosition({10, 20});
  mat.transform.SetRotation(90);
  // Turned by 90 degrees, (2, 1) becomes (-1, 2), and the position makes it (9, 22). With the
  // parent's scale of 3 it would be (7, 26).
  engine::Vec2 world = TransformPointUnscaled(mat.transform, {2, 1});
  EXPECT_NEAR(world.x, 9, 1e-4f);
  EXPECT_NEAR(world.y, 22, 1e-4f);
  engine::Vec2 back = InverseTransformPointUnscaled(mat.transform, world);
  EXPECT_NEAR(back.x, 2, 1e-4f);
  EXPECT_NEAR(back.y, 1, 1e-4f);
}

}  // namespace
}  // namespace game
