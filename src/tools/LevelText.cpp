/*
 * Converts a single level file, where the extension of the source alone decides the direction: a
 * binary level becomes text, and anything else is read as text and saved as a level.
 */
#include "tools/LevelText.h"

#include "engine/machine/Files.h"
#include "level/FlatBuffersLoader.h"
#include "level/FlatLevelData.h"
#include "level/LevelLoader.h"

namespace game {

bool ConvertLevel(const std::string& from, const std::string& to, std::vector<std::string>& problems) {
  const std::size_t before = problems.size();
  if (from.ends_with(FlatBuffersLoader::FileExtension)) {
    auto level = LevelLoader::TryLoadFromAbsolutePath(from);
    if (!level) {
      problems.push_back(from + ": there is no such level file, or it is damaged");
    } else if (!engine::Files::Write(to, WriteLevelText(*level))) {
      problems.push_back(to + ": can't be written");
    }
  } else if (auto text = engine::Files::ReadText(from); !text) {
    problems.push_back(from + ": there is no such file");
  } else if (auto level = ReadLevelText(*text, problems)) {
    if (!LevelLoader::Save(to, *level)) problems.push_back(to + ": can't be written");
  } else {
    // Only the problems that this call has added get the file's name in front: with 2 there
    // before, it starts at index 2.
    for (std::size_t i = before; i < problems.size(); ++i) problems[i] = from + ": " + problems[i];
  }
  return problems.size() == before;
}

}  // namespace game
