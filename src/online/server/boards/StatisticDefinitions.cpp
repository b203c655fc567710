#include "online/server/boards/StatisticDefinitions.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/base/Fields.h"
#include "engine/machine/Files.h"
#include "engine/machine/Random.h"
#include "online/server/Database.h"

namespace online {
namespace {

using engine::DateTime;

constexpr char kFile[] = "Server/Statistics.json";

// In milliseconds.
constexpr std::int64_t kSecond = 1'000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour,
                       kWeek = 7 * kDay;

// From the first day of 1970.
enum class Weekday { Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday };
ENGINE_ENUM(Weekday, Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday)

struct Schedule {
  Weekday day = Weekday::Monday;
  int hour = 0;
  int minute = 0;
  // The points that a player can win.
  int pointsAMinute = 0;
  int pointsAtOnce = 0;

  std::int64_t FirstResetAfter(std::int64_t time) const {
    const std::int64_t inWeek = static_cast<int>(day) * kDay + hour * kHour + minute * kMinute;
    const std::int64_t reset = time - time % kWeek + inWeek;
    return reset > time ? reset : reset + kWeek;
  }

  void Fields(engine::Fields& f) {
    f("day", day);
    f("hour", hour);
    f("minute", minute);
    f("pointsAMinute", pointsAMinute);
    f("pointsAtOnce", pointsAtOnce);
  }
};

// An end that is further away than this was set by a clock that was wrong by months, and nobody waits for it.
constexpr std::int64_t kLongestRound = 5 * kWeek;
// Nobody was away for so long: the clock was put right, or wrong.
constexpr std::int64_t kMostMissed = 50;

// The live one of a schedule. The game reckons from its end which number another one had, so the two stay
// together: a round that began by a clock which ran ahead lasts the longer, for everybody.
struct Round {
  std::int64_t version = 0;
  std::int64_t ends = 0;
  // What was too far away. The clock may have run ahead until then, or be behind only now.
  std::int64_t formerEnd = 0;
  // The ends that games were told, one after the other, since time last leapt ahead. The game knows a
  // challenge that it has paid by its end, so another round ends a second later than one that was told.
  std::int64_t firstTold = 0, lastTold = 0;

  Round At(std::int64_t time, const Schedule& schedule) const {
    // It was behind, and nothing is over for that.
    if (formerEnd > 0 && time >= formerEnd - kWeek)
      return Round{version, formerEnd, 0, firstTold, lastTold}.At(time, schedule);
    if (ends > time + kLongestRound)
      return {version, schedule.FirstResetAfter(time) + kSecond, ends, firstTold, lastTold};
    return time < ends ? *this : Following(time, schedule);
  }

  bool operator==(const Round&) const = default;

 private:
  Round Following(std::int64_t time, const Schedule& schedule) const {
    const std::int64_t missed = (time - ends) / kWeek, reset = schedule.FirstResetAfter(time);
    const std::int64_t number = version + 1 + (missed < kMostMissed ? missed : 0);
    if (reset > lastTold) return {number, reset, 0, missed > 0 ? reset : firstTold, reset};
    return {number, reset >= firstTold ? reset + kSecond : reset, 0, firstTold, lastTold};
  }
};

struct Definitions {
  std::map<std::string, Schedule> schedules;
  std::map<std::string, StatisticDefinition> players, teams;

  void Fields(engine::Fields& f) {
    f("schedules", schedules);
    f("players", players);
    f("teams", teams);
  }
};

Definitions Load() {
  const auto text = engine::Files::ReadText(engine::Files::PathOf(engine::Files::Folder::Data, kFile));
  if (!text) throw std::runtime_error(std::string(kFile) + " is missing");
  engine::FieldReader reader(engine::FieldReader::Source::Authored, kFile);
  Definitions definitions;
  engine::ReadFields(definitions, engine::Json::Parse(*text, true), reader);
  for (const auto& [name, definition] : definitions.players)
    if (!definition.schedule.empty() && !definitions.schedules.contains(definition.schedule))
      reader.Problem(name + " is reset by a schedule that isn't there");
  if (!reader.Problems().empty()) throw std::runtime_error(reader.Problems().front());
  return definitions;
}

const Definitions& All() {
  static const Definitions definitions = Load();
  return definitions;
}

}  // namespace

void StatisticDefinition::Fields(engine::Fields& f) {
  f("sum", isSum);
  f("resets", schedule);
  f("gameServices", isGameServicesBoard);
  f("most", most);
  f("rankedOn", rankedOn);
  f("bracketOf", bracketOf);
}

const StatisticDefinition& StatisticDefinition::OfPlayers(std::string_view name) {
  static const StatisticDefinition kUnlisted;
  auto found = All().players.find(std::string(name));
  return found == All().players.end() ? kUnlisted : found->second;
}

const std::string& StatisticDefinition::ListedNames() {
  static const std::string names = [] {
    engine::Json list = engine::Json::MakeArray();
    for (const auto& [name, definition] : All().players) list.Add(name);
    return list.Write();
  }();
  return names;
}

std::vector<std::string> StatisticDefinition::BracketsOf(std::string_view all) {
  std::vector<std::string> brackets;
  for (const auto& [name, definition] : All().players)
    if (!all.empty() && definition.bracketOf == all) brackets.push_back(name);
  return brackets;
}

const StatisticDefinition* StatisticDefinition::OfTeams(std::string_view name) {
  auto found = All().teams.find(std::string(name));
  return found == All().teams.end() ? nullptr : &found->second;
}

const std::string* StatisticDefinition::RankedOn(std::string_view teamBoard) {
  for (const auto& [name, definition] : All().teams)
    if (!teamBoard.empty() && definition.rankedOn == teamBoard) return &name;
  return nullptr;
}

Period StatisticDefinition::PeriodAt(Transaction& db, DateTime now) const {
  if (schedule.empty()) return {};
  const auto stored = db.One(
      "SELECT version, ends, former_end, first_told, last_told, series FROM board_periods WHERE schedule = ?",
      schedule);
  const Round before =
      stored ? Round{stored->Int(0), stored->Int(1), stored->Int(2), stored->Int(3), stored->Int(4)}
             : Round();
  const std::string series = stored ? stored->Text(5) : engine::NewGuidDigits();
  const Round round = before.At(now.UnixMilliseconds(), All().schedules.at(schedule));
  if (round != before)
    db.Run(
        "REPLACE INTO board_periods (schedule, version, ends, former_end, first_told, last_told, series) "
        "VALUES (?, ?, ?, ?, ?, ?, ?)",
        schedule, round.version, round.ends, round.formerEnd, round.firstTold, round.lastTold, series);
  return {static_cast<int>(round.version), DateTime::FromUnixMilliseconds(round.ends), series};
}

int StatisticDefinition::MostIn(int version, const Period& live, DateTime now) const {
  if (schedule.empty()) return most;
  std::int64_t played = kWeek - live.nextReset->UnixMilliseconds() + now.UnixMilliseconds();
  // One that is over had its whole time. So may one that begins in the future, since the clock was set back.
  if (version < live.version || played < 0) played = kWeek;
  const Schedule& pace = All().schedules.at(schedule);
  return static_cast<int>(
      std::min<std::int64_t>(most, pace.pointsAtOnce + played / kMinute * pace.pointsAMinute));
}

}  // namespace online
