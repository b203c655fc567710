// Expands a short schedule, which is the same each year, into dated rows from 2026 to ten years past the
// build (generated_tables in cmake/Content.cmake). The schedule is a list with one table for each output:
//
//   [{ "frame": { "events": "{rows}" },       // the file; "{rows}" is where the rows go
//      "key": "EVENT{n}",                     // the rows become an object with these names, else a list
//      "dateFormat": "MM/dd/yyyy HH:mm:ss",
//      "mayOverlap": false,                   // else rows that run at the same time are an error
//      "series": [{
//        "weekday": "Friday", "hours": 144,   // each row starts at 12:00:00 on that day
//        "weekOfMonth": 1, "months": [3, 9],  // both optional: only the first Friday, only in these months
//        "row": { "id": "Map_{year}_{week}", "from": "{start}", "to": "{end}", "soon": "{start-24}" },
//        // Members added to the rows in turn, and by the month of the start:
//        "inTurn": [{ "prize": "A" }, { "prize": "B" }],
//        "byMonth": [{ "months": [12, 1, 2], "row": { "look": "Winter" } }]
//      }] }]
//
// Rows stand in the order of their starts. {n} counts them from 1 and {week} counts the weekday within its
// year, so a later build only adds rows. {start} and {end} take an offset in hours. The first member of a row
// is its id, which no other may have.

#include <algorithm>
#include <iostream>
#include <regex>
#include <set>

#include "engine/base/Json.h"
#include "engine/data/DataError.h"
#include "engine/data/DateTime.h"
#include "engine/files/Files.h"

namespace {

using engine::DataError;
using engine::DateTime;
using engine::Json;
using engine::TimeSpan;

constexpr int kFirstYear = 2026;
constexpr int kYearsAhead = 10;

struct Occasion {
  DateTime start, end;
  Json row;
};

DateTime FirstNoonOf(int year) {
  return *DateTime::Of(year, 1, 1, 12, 0, 0, engine::Zone::Utc);
}

void CheckMembers(const Json& object, std::initializer_list<std::string_view> known) {
  for (const auto& [name, value] : object.Members())
    if (std::ranges::count(known, name) == 0) throw DataError("there is no setting \"" + name + "\"");
}

int WeekdayOf(const std::string& name) {
  const std::vector<std::string> days{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                      "Thursday", "Friday", "Saturday"};
  const auto day = std::ranges::find(days, name);
  if (day == days.end()) throw DataError("\"" + name + "\" is no weekday");
  return static_cast<int>(day - days.begin());
}

bool IsInMonths(const Json& rule, DateTime day) {
  return !rule.Has("months") || std::ranges::count(rule["months"].Elements(), Json(day.Month())) > 0;
}

Json RowOf(const Json& series, DateTime start, std::size_t turn) {
  Json row = series["row"];
  const auto add = [&](const Json& more) {
    for (const auto& [name, value] : more.Members()) row.Set(name, value);
  };
  if (const Json& turns = series["inTurn"]; turns.Size() > 0) add(turns.At(turn % turns.Size()));
  for (const Json& season : series["byMonth"].Elements())
    if (IsInMonths(season, start)) add(season["row"]);
  return row;
}

void AddOccasions(const Json& series, std::vector<Occasion>& occasions) {
  CheckMembers(series, {"weekday", "hours", "weekOfMonth", "months", "row", "inTurn", "byMonth"});
  const int weekday = WeekdayOf(series["weekday"].AsText());
  const TimeSpan length = TimeSpan::FromHours(series["hours"].AsDouble());
  if (length <= TimeSpan()) throw DataError("a series needs \"hours\" above 0");

  const DateTime first = FirstNoonOf(kFirstYear),
                 last = FirstNoonOf(DateTime::UtcNow().Year() + kYearsAhead + 1);
  std::size_t turn = 0;
  for (DateTime day = first + TimeSpan::FromDays((weekday - first.Weekday() + 7) % 7); day < last;
       day = day + TimeSpan::FromDays(7)) {
    const int weekOfMonth = (day.Day() + 6) / 7;
    if (IsInMonths(series, day) && series["weekOfMonth"].AsInt(weekOfMonth) == weekOfMonth)
      occasions.insert(std::ranges::upper_bound(occasions, day, {}, &Occasion::start),
                       {day, day + length, RowOf(series, day, turn++)});
  }
}

// Writes what an occasion knows into the texts of its row.
struct Filler {
  const Occasion& occasion;
  std::size_t number;
  const std::string& dateFormat;

  std::string ValueOf(const std::string& name, int hours) const {
    const DateTime start = occasion.start;
    if (name == "n") return std::to_string(number);
    if (name == "year") return std::to_string(start.Year());
    if (name == "week") return std::to_string((start - FirstNoonOf(start.Year())).Days() / 7 + 1);
    if (name != "start" && name != "end") throw DataError("{" + name + "} stands for nothing");
    return ((name == "start" ? start : occasion.end) + TimeSpan::FromHours(hours)).Format(dateFormat);
  }

  std::string Filled(std::string text) const {
    static const std::regex kBlank(R"(\{([a-z]+)([+-]\d+)?\})");
    for (std::smatch blank; std::regex_search(text, blank, kBlank);)
      text = blank.prefix().str() + ValueOf(blank[1], blank[2].matched ? std::stoi(blank[2]) : 0) +
             blank.suffix().str();
    return text;
  }

  void Fill(Json& value) const {
    if (value.IsText()) value = Filled(value.AsText());
    for (Json& element : value.Elements()) Fill(element);
    for (auto& [name, member] : value.Members()) Fill(member);
  }
};

bool PutRows(Json& frame, const Json& rows) {
  if (frame.IsText() && frame.AsText() == "{rows}") return frame = rows, true;
  return std::ranges::any_of(frame.Elements(), [&](Json& element) { return PutRows(element, rows); }) ||
         std::ranges::any_of(frame.Members(),
                             [&](Json::Member& member) { return PutRows(member.second, rows); });
}

Json Expand(const Json& table) {
  CheckMembers(table, {"frame", "key", "dateFormat", "mayOverlap", "series"});
  std::vector<Occasion> occasions;
  for (const Json& series : table["series"].Elements()) AddOccasions(series, occasions);

  const std::string dateFormat = table["dateFormat"].AsText("MM/dd/yyyy HH:mm:ss");
  Json rows = table.Has("key") ? Json::MakeObject() : Json::MakeArray();
  std::set<std::string> ids;
  for (std::size_t i = 0; i < occasions.size(); ++i) {
    if (i > 0 && occasions[i].start < occasions[i - 1].end && !table["mayOverlap"].AsBool())
      throw DataError("two rows run on " + occasions[i].start.Format("yyyy-MM-dd"));
    const Filler filler{occasions[i], i + 1, dateFormat};
    Json row = occasions[i].row;
    filler.Fill(row);
    const std::string id = row.Members().begin()->second.AsText();
    if (!ids.insert(id).second) throw DataError("two rows have the id " + id);
    table.Has("key") ? rows.Set(filler.Filled(table["key"].AsText()), row) : rows.Add(row);
  }
  Json file = table.Has("frame") ? table["frame"] : Json("{rows}");
  if (!PutRows(file, rows)) throw DataError("the frame has no \"{rows}\"");
  return file;
}

}  // namespace

int main(int count, char** words) {
  if (count < 3) {
    std::cerr << "usage: expand_schedule SCHEDULE OUTPUT...\n";
    return 2;
  }
  try {
    const std::optional<std::string> text = engine::Files::ReadText(words[1]);
    if (!text) throw DataError("it can't be read");
    const Json tables = Json::Parse(*text, true);
    if (std::ssize(tables.Elements()) != count - 2) throw DataError("it must list one table for each output");
    for (int i = 2; i < count; ++i)
      if (!engine::Files::Write(words[i], Expand(tables.At(static_cast<std::size_t>(i) - 2)).Write()))
        return 1;
    return 0;
  } catch (const std::exception& error) {
    std::cerr << words[1] << ": " << error.what() << "\n";
    return 1;
  }
}
