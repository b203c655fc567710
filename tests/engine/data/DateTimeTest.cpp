/*
 * Checks dates through arithmetic, patterns, parsing and JSON, with the local zone fixed to New
 * York. A time carries its zone kind along with its clock reading, and much of what is checked is
 * which of the two an operation keeps. Zone and clock are set globally, so the fixture puts both
 * back after each test.
 */
#include <gtest/gtest.h>

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"

namespace engine {
namespace {

constexpr std::string_view kPlain = "yyyy-MM-dd HH:mm:ss";

class DateTimeTest : public testing::Test {
 protected:
  // A fixed zone makes the expected hours independent of the machine: five hours behind UTC in
  // winter, four in summer.
  DateTimeTest() { SetTimeZone("America/New_York"); }
  ~DateTimeTest() {
    SetTimeZone("");
    SetUtcClock({});
  }
};

// Turns a failed parse into a word, so that good and bad texts fit into one table.
std::string Iso(const std::optional<DateTime>& time) {
  return time ? time->Format(kIsoPattern) : "nothing";
}

TEST_F(DateTimeTest, CountsTicksAndUnixTimeOnEveryClock) {
  DateTime time = *DateTime::Of(2026, 12, 18, 9, 0, 0, Zone::Utc);
  EXPECT_EQ(time.UnixSeconds(), 1797584400);
  EXPECT_EQ(time.Ticks(), 639331812000000000);
  // A time before 1970 has to round down, not towards zero, or the last millisecond of 1969 would
  // be lost.
  EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).Format(kIsoPattern), "1969-12-31T23:59:59.999Z");
  EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).UnixMilliseconds(), -1);
  EXPECT_EQ(DateTime::Of(2023, 2, 29, 0, 0, 0, Zone::Utc), std::nullopt);
  // Weekdays count from Sunday as 0, so 4 is Thursday.
  EXPECT_EQ(DateTime::Of(2024, 2, 29, 0, 0, 0, Zone::Utc)->Weekday(), 4);

  SetUtcClock([&] { return time; });
  DateTime local = DateTime::Now();
  EXPECT_EQ(local.Format(kPlain), "2026-12-18 04:00:00");
  // Equality compares the moment, not the reading: 04:00 in New York is 09:00 UTC.
  EXPECT_EQ(local, DateTime::UtcNow());
  EXPECT_EQ(local.UnixSeconds(), time.UnixSeconds());
  // As keeps the reading and only changes the zone, so 04:00 local becomes 04:00 UTC, five hours
  // before the original.
  EXPECT_LT(local.As(Zone::Utc), time);
  DateTime summer = *DateTime::Of(2026, 7, 1, 12, 0, 0, Zone::Utc);
  EXPECT_EQ(summer.ToLocal().Hour(), 8);
  EXPECT_EQ(summer.ToLocal().ToUtc().Hour(), 12);
}

TEST_F(DateTimeTest, NeverStaysNeverAndTheEndsHold) {
  // A default time has 0 ticks and counts as false. Conversions and subtraction leave it at 0
  // instead of shifting it by the zone or going below, and at the other end times are held within
  // the year 9999.
  DateTime never;
  EXPECT_FALSE(never);
  EXPECT_EQ(never.ToUtc().ToLocal().Ticks(), 0);
  EXPECT_FALSE(DateTimeOffset(never));
  EXPECT_EQ((never - TimeSpan::FromDays(1)).Ticks(), 0);
  EXPECT_EQ((DateTime::UtcNow() + TimeSpan::FromDays(1e9)).Year(), 9999);
  EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX).Year(), 9999);
}

TEST_F(DateTimeTest, WritesPatterns) {
  DateTime time = *DateTime::Of(2026, 3, 5, 15, 7, 9, Zone::Utc) + TimeSpan(1'200'000);
  // The 1,200,000 ticks of 100 nanoseconds are 0.12 seconds. The ISO pattern drops the zeros at
  // the end, the round trip pattern writes all seven digits. Two quotes between letters end one
  // quoted piece and start the next, so none is written.
  const std::pair<std::string_view, const char*> kPatterns[] = {
      {"MM/dd/yyyy HH:mm:ss", "03/05/2026 15:07:09"},
      {"M-d-yy h:m:s tt", "3-5-26 3:7:9 PM"},
      {"dddd, ddd dd MMMM MMM", "Thursday, Thu 05 March Mar"},
      {"HH 'o''clock'", "15 oclock"},
      {kIsoPattern, "2026-03-05T15:07:09.12Z"},
      {kRoundTripPattern, "2026-03-05T15:07:09.1200000Z"},
  };
  for (auto [pattern, text] : kPatterns) EXPECT_EQ(time.Format(pattern), text);
  EXPECT_EQ((time - TimeSpan(1'200'000)).ToLocal().Format(kIsoPattern), "2026-03-05T10:07:09-05:00");
}

TEST_F(DateTimeTest, ReadsAnyUsualForm) {
  // With slashes the month comes first, so 2/3 is February 3. A text without a zone gets none, and
  // one with an offset is turned into local time: 09:00 at +05:30 is 03:30 UTC, or 22:30 the day
  // before in New York. Digits of the second beyond the seventh are cut off.
  const std::pair<const char*, const char*> kTexts[] = {
      {"Fri, 18 Dec 2026 09:00:00 GMT", "2026-12-18T09:00:00Z"},
      {"2026-12-18 09:00:00", "2026-12-18T09:00:00"},
      {"12/18/2026 9:05 PM", "2026-12-18T21:05:00"},
      {"2/3/2026 12:05 AM", "2026-02-03T00:05:00"},
      {"12/18/2026,09:00:00", "2026-12-18T09:00:00"},
      {"12-18-2026 09:00:00", "2026-12-18T09:00:00"},
      {"December 18, 2026", "2026-12-18T00:00:00"},
      {"2026-12-18T09:00:00.123456789Z", "2026-12-18T09:00:00.1234567Z"},
      {"2026-12-18T09:00:00+0530", "2026-12-17T22:30:00-05:00"},
      {"1/2/26", "2026-01-02T00:00:00"},
      {"", "nothing"},
      {"soon", "nothing"},
      {"09:00:00", "nothing"},
      {"2026-13-18", "nothing"},
      {"12/18/2026 24:00:00", "nothing"},
      {"2026-12-18 09:", "nothing"},
      {"1 2 3 4", "nothing"},
      {"2026-12-18T09:00:00\xC3\xA9", "nothing"},
  };
  for (auto [text, expected] : kTexts) EXPECT_EQ(Iso(DateTime::Parse(text, Zone::None)), expected) << text;
}

struct Visit {
  DateTime seen;
  DateTimeOffset installed;
  void Fields(engine::Fields& f) {
    f("seen", seen);
    f("installed", installed);
  }
};

TEST_F(DateTimeTest, IsStoredAsItWasRead) {
  // Each text must come back letter for letter, so the zone kind has to survive: none, UTC or
  // local. The local offsets fit New York on their dates, -05:00 in December and -04:00 in July.
  for (const char* text : {
           R"({"seen":"0001-01-01T00:00:00","installed":"0001-01-01T00:00:00+00:00"})",
           R"({"seen":"2026-12-18T09:00:00.5Z","installed":"2026-12-18T09:00:00.5+02:00"})",
           R"({"seen":"2026-12-18T09:00:00-05:00","installed":"2026-07-18T09:00:00-04:00"})",
       })
    EXPECT_EQ(ToJson(FromJson<Visit>(Json::Parse(text))).Write(), text);

  Visit kept{.seen = DateTime::UtcNow()};
  EXPECT_TRUE(FromJson(Json::Parse(R"({"seen":"nonsense"})"), kept).seen)
      << "what cannot be read keeps its value";

  auto installed = DateTimeOffset::Parse("2026-12-18T09:00:00+02:00");
  EXPECT_EQ(installed->ToUtc().Hour(), 7);
  EXPECT_EQ(*installed, *DateTime::Of(2026, 12, 18, 7, 0, 0, Zone::Utc));
  // A local time takes the offset its zone has on that date, not the one of today.
  EXPECT_EQ(DateTimeOffset(*DateTime::Of(2026, 12, 18, 7, 0, 0, Zone::Local)).Offset().TotalHours(), -5);
}

}  // namespace
}  // namespace engine
