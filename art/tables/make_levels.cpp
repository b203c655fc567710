// make_levels TEXTS FILES: brings a folder of level files up to date, as tools/levels/LevelShelf.h tells.
#include <filesystem>
#include <iostream>

#include "foundation/logging/LogIt.h"
#include "tools/levels/LevelShelf.h"

// The game's log needs the running game. Here an error is a problem of the level at hand.
void game::LogIt::Error(Reporter, std::string_view message, const Parameters&) {
  throw std::runtime_error(std::string(message));
}

int main(int count, char** arguments) try {
  if (count != 3) throw std::invalid_argument("usage: make_levels TEXTS FILES");
  const auto built = std::filesystem::last_write_time(arguments[0]).time_since_epoch().count();
  std::vector<std::string> problems;
  game::MakeLevelFiles(arguments[1], arguments[2], std::to_string(built), problems);
  for (const std::string& problem : problems) std::cerr << problem << '\n';
  return problems.empty() ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
