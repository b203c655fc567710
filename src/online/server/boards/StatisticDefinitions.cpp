/*
 * Reads the definitions of statistics from a JSON file on first use and answers lookups by name,
 * bracket or ranking board from them. All keeps them for as long as the program runs, so the
 * references and pointers handed out stay valid. A file that is missing or has a problem makes the
 * lookup throw.
 */
#include "online/server/boards/StatisticDefinitions.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/base/Fields.h"
#include "engine/files/Files.h"

namespace online {
namespace {

constexpr char kFile[] = "Server/Statistics.json";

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
  // Checked here because PeriodAt finds the schedule of a player's statistic with at(), which
  // would otherwise throw in the middle of a call.
  for (const auto& [name, definition] : definitions.players)
    if (!definition.schedule.empty() && !definitions.schedules.contains(definition.schedule))
      reader.Problem(name + " is reset by a schedule that isn't there");
  if (!reader.Problems().empty()) throw std::runtime_error(reader.Problems().front());
  return definitions;
}

const Definitions& All() {
  // If Load throws, the static stays uninitialised and the next call loads again.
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
  // Without the test for empty, every statistic that has no bracket would match.
  for (const auto& [name, definition] : All().players)
    if (!all.empty() && definition.bracketOf == all) brackets.push_back(name);
  return brackets;
}

const StatisticDefinition* StatisticDefinition::OfTeams(std::string_view name) {
  auto found = All().teams.find(std::string(name));
  return found == All().teams.end() ? nullptr : &found->second;
}

const std::string* StatisticDefinition::RankedOn(std::string_view teamBoard) {
  // The map is sorted, so of several statistics with the same board the first by name is found.
  for (const auto& [name, definition] : All().teams)
    if (!teamBoard.empty() && definition.rankedOn == teamBoard) return &name;
  return nullptr;
}

Period StatisticDefinition::PeriodAt(engine::DateTime now) const {
  // Without a schedule this is version 1 with no next reset, whatever the time.
  return schedule.empty() ? Period() : All().schedules.at(schedule).PeriodAt(now);
}

}  // namespace online
