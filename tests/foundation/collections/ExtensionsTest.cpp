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
  EXPECT_EQ(ToEpochTime(*engine::DateTimeOffset::Parse("1970-01-01T02:00:10.25+02:00")), 10.25);
}

TEST(LogEventTest, WritesPlainLinesAndOnlyWithCheats) {
  CapturedLog log;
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
  Dispatch(std::function<void()>());
  EXPECT_THAT(log.lines, ElementsAre("error: ActionExtensions: null actionToDispatch"));
}

TEST(TimeLeftTextTest, TellsTheTwoLargestUnitsAndSecondsInTheLastHour) {
  using engine::TimeSpan;
  const std::pair<TimeSpan, const char*> cases[] = {
      {TimeSpan::FromHours(4 * 24 + 20), "4d 20h"},
      {TimeSpan::FromDays(1), "1d 0h"},
      {TimeSpan::FromSeconds(24 * 3600 - 1), "23h 59m"},
      {TimeSpan::FromSeconds(3600), "1h 0m"},
      {TimeSpan::FromSeconds(3600 - 1), "59:59"},
      {TimeSpan::FromSeconds(42), "00:42"},
      {TimeSpan::FromSeconds(-42), "00:00"},
  };
  for (const auto& [left, text] : cases) EXPECT_EQ(TimeLeftText(left), text);
  Localization::SetLanguage(Language::German);
  EXPECT_EQ(TimeLeftText(TimeSpan::FromDays(2)), "2T 0h");
  Localization::SetLanguage(Language::English);
}

class TransformExtensionsTest : public WorldTest {};

TEST_F(TransformExtensionsTest, LeavesOutTheScale) {
  engine::GameObject& parent = engine::NewObject("Parent");
  parent.transform.SetLocalScale(3);
  engine::GameObject& mat = engine::NewObject("Mat", &parent);
  mat.transform.SetPosition({10, 20});
  mat.transform.SetRotation(90);
  engine::Vec2 world = TransformPointUnscaled(mat.transform, {2, 1});
  EXPECT_NEAR(world.x, 9, 1e-4f);
  EXPECT_NEAR(world.y, 22, 1e-4f);
  engine::Vec2 back = InverseTransformPointUnscaled(mat.transform, world);
  EXPECT_NEAR(back.x, 2, 1e-4f);
  EXPECT_NEAR(back.y, 1, 1e-4f);
}

}  // namespace
}  // namespace game
