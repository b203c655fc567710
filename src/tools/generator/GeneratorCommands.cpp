/*
 * Carries out the generator's commands on files. GenerateLevels reads what is there, makes each
 * level anew from its recorded origin and writes it only if more than the tuning differs.
 * WriteLevelSheet draws an even sample of levels as one picture. Both get their plans from
 * PlansOf, and a throw midway leaves the files written so far in place.
 */
#include "tools/generator/GeneratorCommands.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/files/Files.h"
#include "tools/generator/Generator.h"
#include "tools/generator/LevelSheet.h"
#include "tools/levels/LevelText.h"

namespace game::generator {
namespace {

// Cuts each line together with the newline before it, so no empty line is left to be mistaken for
// the one that BoardOf looks for.
std::string Untuned(std::string text) {
  for (const char* setting : {"\nshots:", "\nwinRate:", "\nsuper:"})
    if (const std::size_t at = text.find(setting); at != text.npos)
      text.erase(at, text.find('\n', at + 1) - at);
  return text;
}

// Legend and board follow the first empty line. Without such a line substr throws.
std::string BoardOf(const std::string& text) {
  return text.substr(text.find("\n\n"));
}

std::shared_ptr<FlatLevelData> Read(const std::string& text, const std::string& path) {
  std::vector<std::string> problems;
  auto level = ReadLevelText(text, problems);
  if (!level) throw std::runtime_error(path + ": " + problems.front());
  return level;
}

}  // namespace

int GenerateLevels(std::string_view levels, const std::string& folder) {
  std::map<std::string, std::string> pathOfBoard;
  int written = 0;
  for (const LevelPlan& plan : PlansOf(levels)) {
    const std::string path = folder + "/" + plan.TextPath();
    const std::optional<std::string> before = engine::Files::ReadText(path);
    // A missing file counts as the default origin, while one without a recipe line gives none and
    // is skipped below.
    const std::optional<Origin> origin = before ? OriginOf(*before) : Origin();
    if (plan.IsByHand() || !origin) continue;
    const std::string text = Generate(plan, *origin);
    // emplace keeps the earlier path when the board is known, so a different path means a
    // duplicate. Naming a level twice does no harm.
    if (const std::string& first = pathOfBoard.emplace(BoardOf(text), path).first->second; first != path)
      throw std::runtime_error(path + " would have the board of " + first);
    if (before && Untuned(*before) == Untuned(text)) continue;
    if (!engine::Files::Write(path, text)) throw std::runtime_error("Can't write " + path);
    ++written;
  }
  return written;
}

void WriteLevelSheet(std::string_view levels, const std::string& folder, const std::string& png) {
  const std::vector<LevelPlan> plans = PlansOf(levels);
  const std::size_t count = std::min(plans.size(), kBoardsOnSheet);
  std::vector<NumberedLevel> boards;
  for (std::size_t i = 0; i < count; ++i) {
    // Spreads the picks evenly: of 100 plans for 48 boards it takes 0, 2, 4 and so on up to 97.
    // With fewer plans than boards each is taken once.
    const LevelPlan& plan = plans[i * plans.size() / count];
    const std::string path = folder + "/" + plan.TextPath();
    const std::optional<std::string> text = engine::Files::ReadText(path);
    if (!text && plan.IsByHand()) throw std::runtime_error(path + ": there is no such file");
    boards.push_back({plan.number, Read(text ? *text : Generate(plan), path)});
  }
  if (!engine::Files::Write(png, DrawLevelSheet(boards).EncodePng()))
    throw std::runtime_error("Can't write " + png);
}

}  // namespace game::generator
