/*
 * Converts levels between text and level file, one at a time or by the folder. ConvertLevel
 * chooses the direction by the ending of the source; for a folder, ConvertFolder calls it again
 * for each name inside. Success means that the list of problems hasn't grown, so a caller may pass
 * one that already holds some.
 */
#include "tools/levels/LevelText.h"

#include <filesystem>

#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "engine/files/Files.h"

namespace game {
namespace {

bool ConvertFolder(const std::string& from, const std::string& to, std::vector<std::string>& problems) {
  const std::vector<std::string> names = engine::Files::List(from);
  if (names.empty()) problems.push_back(from + ": holds no levels, but maybe its folders do");
  bool isRight = !names.empty();
  for (const std::string& name : names) {
    const bool isText = !name.ends_with(FlatBuffersLoader::kFileExtension);
    const std::string ending = isText ? FlatBuffersLoader::kFileExtension : ".txt";
    // The call is made even after a failure, so one bad level doesn't keep the rest from being
    // converted. "level_7.bytes" becomes "level_7.txt", and a name without a dot just gets the
    // ending.
    isRight &= ConvertLevel(from + "/" + name, to + "/" + name.substr(0, name.rfind('.')) + ending, problems);
  }
  return isRight;
}

}  // namespace

bool ConvertLevel(const std::string& from, const std::string& to, std::vector<std::string>& problems) {
  if (std::filesystem::is_directory(from)) return ConvertFolder(from, to, problems);
  const std::size_t before = problems.size();
  if (from.ends_with(FlatBuffersLoader::kFileExtension)) {
    auto level = LevelLoader::Instance().TryLoadFromAbsolutePath(from);
    if (!level) {
      problems.push_back(from + ": there is no such level file, or it is damaged");
    } else if (!engine::Files::Write(to, WriteLevelText(*level))) {
      problems.push_back(to + ": can't be written");
    }
  } else if (auto text = engine::Files::ReadText(from); !text) {
    problems.push_back(from + ": there is no such file");
  } else if (auto level = ReadLevelText(*text, problems)) {
    if (!LevelLoader::Instance().Save(to, *level)) problems.push_back(to + ": can't be written");
  } else {
    // The reader knows lines but not files, so the path is put before the problems it has just
    // added, and not before older ones.
    for (std::size_t i = before; i < problems.size(); ++i) problems[i] = from + ": " + problems[i];
  }
  return problems.size() == before;
}

}  // namespace game
