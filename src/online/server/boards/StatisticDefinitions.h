#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/DateTime.h"
#include "online/server/boards/Schedule.h"

namespace engine {
class Fields;
}

namespace online {

// How the server keeps a statistic, as Data/Server/Statistics.json says.
struct StatisticDefinition {
  // Whether a value that is sent is added; else it takes the place of the last.
  bool isSum = false;
  // Statistics of the same schedule are reset together; with none, never.
  std::string schedule;
  // Whether the game services keep a board of this name too.
  bool isGameServicesBoard = false;
  // Nobody gets above this.
  int most = 10'000'000;
  // Of a team's statistic: the board on which it is ranked.
  std::string rankedOn;
  // Of all with the same word here, a player has won points on one at most.
  std::string bracketOf;

  // One that the file doesn't list keeps the last value for ever.
  static const StatisticDefinition& OfPlayers(std::string_view name);
  // Of players' statistics, the names that the file lists, as a list in JSON.
  static const std::string& ListedNames();
  // All of one ranking, by that word.
  static std::vector<std::string> BracketsOf(std::string_view all);
  // Null where teams have no such statistic.
  static const StatisticDefinition* OfTeams(std::string_view name);
  // The name of the statistic that a board of teams ranks; null where there is no such board.
  static const std::string* RankedOn(std::string_view teamBoard);

  // See Schedule.
  Period PeriodAt(engine::DateTime now) const;

  void Fields(engine::Fields& f);
};

}  // namespace online
