/*
 * Turns a path or a level number into a level file for the test play and holds that choice until
 * the object goes. A level file is used where it lies; anything else is converted into the cache
 * folder, and again at each preload event of the loading screen. The constructor loads the file
 * before it chooses it, so a damaged level throws instead of reaching the scene.
 */
#include "tools/levels/ChosenLevel.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "tools/levels/LevelShelf.h"
#include "tools/levels/LevelText.h"
#include "tools/testplay/TestPlay.h"

namespace game {
namespace {

using engine::Files;

// "7" and "level_7.txt" are the seventh. A name of another kind is played like the first: the prologue has
// neither pause nor super.
int IndexOf(const std::string& file) {
  std::string name = std::filesystem::path(file).stem();
  if (name.starts_with("level_")) name.erase(0, 6);
  // Stays 1 if no number follows, which gives index 0; "level_7" gives 6.
  int number = 1;
  std::sscanf(name.c_str(), "%d", &number);
  return number - 1;
}

std::string TextOf(int number) {
  if (number <= MaxPlayableLevel::MaxLevelNumberIncludedWithClient)
    number = MaxPlayableLevel::FileNumberOf(number);
  return Files::PathOf(Files::Folder::Data, "Levels/" + ShelvedLevel{.number = number}.TextPath());
}

}  // namespace

ChosenLevel::ChosenLevel(const std::string& fileOrNumber) : file_(fileOrNumber) {
  if (!file_.empty() && file_.find_first_not_of("0123456789") == std::string::npos)
    file_ = TextOf(std::atoi(file_.c_str()));
  if (!file_.ends_with(FlatBuffersLoader::kFileExtension)) {
    // The path given moves to text_, and file_ becomes that of the converted copy. The process id
    // in its name keeps two running tools from overwriting each other's copy.
    text_ = std::exchange(file_, Files::PathOf(Files::Folder::Cache, "level" + std::to_string(getpid()) +
                                                                         FlatBuffersLoader::kFileExtension));
    std::vector<std::string> problems;
    if (!ConvertLevel(text_, file_, problems)) throw std::runtime_error(problems.front());
    shooter::LoadingScreen::PreLoadLevelEvent.Add(this, &ChosenLevel::ReadText);
  }
  if (!LevelLoader::Instance().TryLoadFromAbsolutePath(file_))
    throw std::runtime_error(file_ + ": there is no such level file, or it is damaged");
  ChooseTestPlay(file_, kPlainTestGame, IndexOf(fileOrNumber));
}

// A file_ without a text_ is the one that was passed in, so it must stay on the disk; with a text_
// it is our own copy.
ChosenLevel::~ChosenLevel() {
  shooter::BaseGameInitializer::Choose({});
  if (!text_.empty()) Files::Delete(file_);
}

void ChosenLevel::ReadText() {
  // With a fault in it, the level stays as it was.
  std::vector<std::string> problems;
  ConvertLevel(text_, file_, problems);
  for (const std::string& problem : problems) engine::Log::Error(problem);
}

}  // namespace game
