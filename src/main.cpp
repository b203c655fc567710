#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Application.h"
#include "engine/app/Preview.h"
#include "engine/base/Log.h"
#include "engine/machine/Device.h"
#include "engine/machine/Files.h"
#include "engine/machine/Settings.h"
#include "foundation/texts/Localization.h"
#include "online/Hosts.h"
#include "online/links/AppLinks.h"
#include "startup/ServiceInitializer.h"
#include "tools/generator/GeneratorCommands.h"
#include "tools/levels/ChosenLevel.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/LevelCheck.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/LevelTuner.h"

namespace {

constexpr std::string_view kHelp = R"(Opens the game. Options:
  --scene NAME                 begin with another scene than the title
  --level FILE                 play a level: its file, its text, or the number of one of the game's own
  --link URL                   as if the platform had opened the game with this link
  --frames 60                  close after so many frames
  --log Info                   tell all that happens, or also warnings (Warning), not only errors
  --preview NAME --png FILE    draw a scene or template without a window; with --level, that level
      --size 1080x1920         the picture's size
      --seconds 1              how long it has been on show
  --convert-level FROM --to TO make a level file of a text, or the text of a level file; or of all in a folder
  --play-levels 1-20           let the game play these levels by itself, and tell how often it wins
      --games 50               how many times each
      --seed 1                 of the first game; the others follow, and each can be repeated by its own
      --skill fair             or beginner, or expert
  --play-mixed 2000            play so many games with boosters on boards that mix all bubbles, supers and modes;
                               fails on a hang, a logged error or a lost bubble. Also with a seed and a skill
  --generate-levels 61-4490    write their texts, to be tuned; or endless, event or all. With --to, into another folder
  --level-sheet 1000-1999      with --png: a picture of 48 of their boards
  --tune-levels 61-4490        set the shots and win rates by playing, on every core; or endless, event, all, a text.
                               Generates what is missing, and skips generated levels that are tuned
  --check-levels all           play these levels on every core, and tell whether they are as hard as they say.
                               Also with games (40) and a seed
      --in DIR                 where the texts are, if not in Data/Levels
  --language German            in place of the device's
  --help                       this text
)";

using Options = std::map<std::string, std::string, std::less<>>;

// Every option that the help names has a value, but --help.
Options ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    if (word == "--help") {
      options["help"];
    } else if (word.starts_with("--") && kHelp.find(word + " ") != kHelp.npos && i + 1 < count) {
      options[word.substr(2)] = words[++i];
    } else {
      throw std::runtime_error("\"" + word + "\" says nothing here; try --help");
    }
  }
  return options;
}

std::string ValueOf(const Options& options, std::string_view name, std::string otherwise) {
  auto found = options.find(name);
  return found == options.end() ? otherwise : found->second;
}

void LogFrom(const std::string& name) {
  engine::LogLevel lowest;
  if (!engine::ParseEnum(name, lowest)) throw std::runtime_error("Nothing logs \"" + name + "\"; try --help");
  engine::Log::Sink console = engine::Log::SetSink(nullptr);
  engine::Log::SetSink([=](engine::LogLevel level, std::string_view text) {
    if (level >= lowest) console(level, text);
  });
}

void Preview(const Options& options) {
  int width = 0, height = 0;
  std::string size = ValueOf(options, "size", "1080x1920");
  if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1)
    throw std::runtime_error("\"" + size + "\" is no size; write 1080x1920");
  double seconds = std::atof(ValueOf(options, "seconds", "1").c_str());
  std::string file = ValueOf(options, "png", "preview.png");
  engine::Image picture =
      engine::DrawPreview(ValueOf(options, "preview", ""), {float(width), float(height)}, seconds);
  if (!engine::Files::Write(file, picture.EncodePng())) throw std::runtime_error("Can't write " + file);
}

void ConvertLevel(const Options& options) {
  std::vector<std::string> problems;
  if (game::ConvertLevel(ValueOf(options, "convert-level", ""), ValueOf(options, "to", ""), problems)) return;
  std::string text = "Not converted:";
  for (const std::string& problem : problems) text += "\n" + problem;
  throw std::runtime_error(text);
}

void PlayLevels(const Options& options) {
  const std::string name = ValueOf(options, "skill", "fair");
  game::PlayerSkill skill;
  if (!engine::ParseEnum(name, skill)) throw std::runtime_error("Nobody plays \"" + name + "\"; try --help");
  const int seed = std::atoi(ValueOf(options, "seed", "1").c_str());
  if (options.contains("play-mixed"))
    return game::PlayMixedLevels(std::max(1, std::atoi(ValueOf(options, "play-mixed", "").c_str())), seed,
                                 skill);
  game::PlayLevels(ValueOf(options, "play-levels", ""),
                   std::max(1, std::atoi(ValueOf(options, "games", "50").c_str())), seed, skill);
}

std::string LevelFolder(const Options& options) {
  return ValueOf(options, "in", engine::Files::PathOf(engine::Files::Folder::Data, "Levels"));
}

void CheckLevels(const Options& options) {
  const int games = std::atoi(ValueOf(options, "games", std::to_string(game::kTuningGames)).c_str());
  game::CheckLevels(ValueOf(options, "check-levels", ""), LevelFolder(options), std::max(1, games),
                    std::atoi(ValueOf(options, "seed", "1").c_str()));
}

void GenerateLevels(const Options& options) {
  const int written = game::generator::GenerateLevels(ValueOf(options, "generate-levels", ""),
                                                      ValueOf(options, "to", LevelFolder(options)));
  std::printf("%d levels written\n", written);
}

void Run(const Options& options) {
  if (options.contains("help")) {
    std::fputs(kHelp.data(), stdout);
    return;
  }
  if (options.contains("convert-level")) return ConvertLevel(options);
  if (options.contains("play-levels") || options.contains("play-mixed")) return PlayLevels(options);
  if (options.contains("generate-levels")) return GenerateLevels(options);
  if (options.contains("level-sheet"))
    return game::generator::WriteLevelSheet(ValueOf(options, "level-sheet", ""), LevelFolder(options),
                                            ValueOf(options, "png", "sheet.png"));
  if (options.contains("tune-levels"))
    return game::TuneLevels(ValueOf(options, "tune-levels", ""), LevelFolder(options));
  if (options.contains("check-levels")) return CheckLevels(options);
  std::optional<game::ChosenLevel> level;
  if (options.contains("level")) level.emplace(ValueOf(options, "level", ""));
  std::string& language = engine::Device::Instance().language;
  language = ValueOf(options, "language", language);
  if (options.contains("preview")) {
    game::Localization::CreateInstance(nullptr);
    Preview(options);
  } else {
    LogFrom(ValueOf(options, "log", "Error"));
    // Trying out a level costs the player no life.
    if (!level) engine::Files::UsePlayersFolders();
    // Nor is there anybody to remind.
    if (level) engine::Settings::Set("NOTIFICATION_PERMISSION", "Denied");
    *online::AppLinks::launchLink = ValueOf(options, "link", "");
    online::CountOwnServerAsOnline();
    const std::string scene = ValueOf(options, "scene", level ? "VuvavedGameplay" : "Title");
    game::ServiceInitializer::Initialize(scene);
    int frames = std::atoi(ValueOf(options, "frames", "-1").c_str());
    engine::Application::Run({.title = "Wumple Valley", .scene = scene, .frames = frames});
    online::StopEmbeddedServer();
  }
}

}  // namespace

int main(int count, char** words) {
  try {
    Run(ReadOptions(count, words));
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
