/*
 * Turns the command line of a development build into one job: converting, playing, generating,
 * drawing, tuning or checking levels, or else opening the game's window. RunWithTools asks for the
 * options in a fixed order and the first match takes the run, so an option for another job has no
 * effect unless the chosen one reads it too. Each job fetches its own settings and fills the gaps
 * with defaults. Input that is refused here is reported by throwing, and nothing here catches it.
 */
#include "tools/ToolCommands.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <stdexcept>

#include "engine/app/Preview.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "foundation/texts/Localization.h"
#include "level/play/TestGame.h"
#include "startup/CommandLine.h"
#include "tools/InstallTools.h"
#include "tools/generator/GeneratorCommands.h"
#include "tools/levels/ChosenLevel.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/LevelCheck.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/LevelTuner.h"

namespace game {
namespace {

constexpr std::string_view kHelp = R"(For those who make it:
  --scene NAME                 begin with another scene than the title
  --level FILE                 play a level: its file, its text, or the number of one of the game's own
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
                               Generates what is missing, and skips generated levels that are tuned, but for those with
                               too many useless shots or weak supers
  --check-levels all           play these levels on every core, and tell how often each is won, how often it says
                               so, and for how many shots there is nothing to clear. Also with games and a seed
      --in DIR                 where the texts are, if not in Data/Levels
)";

void Preview(const CommandLine& options) {
  options.ApplyLanguage();
  Localization::CreateInstance(nullptr);
  int width = 0, height = 0;
  std::string size = options.Text("size", "1080x1920");
  // Both numbers must be read and be at least 1: "1080" yields only one of them and is refused,
  // and so is "0x1920".
  if (std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1)
    throw std::runtime_error("\"" + size + "\" is no size; write 1080x1920");
  // Text that doesn't begin with a number counts as 0 seconds.
  double seconds = std::atof(options.Text("seconds", "1").c_str());
  std::string file = options.Text("png", "preview.png");
  engine::Image picture =
      engine::DrawPreview(options.Text("preview"), {float(width), float(height)}, seconds);
  if (!engine::Files::Write(file, picture.EncodePng())) throw std::runtime_error("Can't write " + file);
}

// Success is silent. Otherwise all problems go into one exception, each on a line of its own, so
// that a designer sees them together.
void Convert(const CommandLine& options) {
  std::vector<std::string> problems;
  if (ConvertLevel(options.Text("convert-level"), options.Text("to"), problems)) return;
  std::string text = "Not converted:";
  for (const std::string& problem : problems) text += "\n" + problem;
  throw std::runtime_error(text);
}

void PlayByItself(const CommandLine& options) {
  const std::string name = options.Text("skill", "fair");
  PlayerSkill skill;
  // A skill that the enum doesn't have ends the run before any game is played.
  if (!engine::ParseEnum(name, skill)) throw std::runtime_error("Nobody plays \"" + name + "\"; try --help");
  const int seed = options.Number("seed", 1);
  // If both are given, the mixed games go ahead and the numbered levels are not played. The count
  // is raised to at least 1, so 0 still plays one game.
  if (options.Has("play-mixed"))
    return PlayMixedLevels(std::max(1, options.Number("play-mixed", 0)), seed, skill);
  PlayLevels(options.Text("play-levels"), std::max(1, options.Number("games", 50)), seed, skill);
}

std::string LevelFolder(const CommandLine& options) {
  return options.Text("in", engine::Files::PathOf(engine::Files::Folder::Data, "Levels"));
}

// Empty if no number was given, so that tuning and checking can tell that from a chosen one. A
// given number below 1 becomes 1.
std::optional<int> Games(const CommandLine& options) {
  if (!options.Has("games")) return {};
  return std::max(1, options.Number("games", 1));
}

void Check(const CommandLine& options) {
  CheckLevels(options.Text("check-levels"), LevelFolder(options), Games(options), options.Number("seed", 1));
}

void Generate(const CommandLine& options) {
  // Without "to", the texts are written where the other commands look for them: "in" then names
  // the folder for writing as well.
  const int written =
      generator::GenerateLevels(options.Text("generate-levels"), options.Text("to", LevelFolder(options)));
  std::printf("%d levels written\n", written);
}

void OpenWindow(const CommandLine& options, bool hasLevel) {
  // A named scene comes first; without one, a chosen level leads to the gameplay scene and
  // anything else to the title.
  engine::Application::Options window{.scene = options.Text("scene", hasLevel ? "VuvavedGameplay" : "Title"),
                                      .wideScenes = {"VuvavedLevelEditor", "EventsEditor"}};
  // Who tries a single scene needs no reminders of lives, nor the question about them.
  if (options.Has("scene")) engine::Settings::Set("NOTIFICATION_PERMISSION", "Denied");
  // In any other picture a test play leaves bars, or its own bar on top sticks out at both sides.
  if (hasLevel || window.scene == "VuvavedLevelEditor")
    window.aspects = {TestGame::kAspect, TestGame::kAspect};
  // The width follows from the window's height: at an aspect of 0.5, a height of 1001 would give
  // 500, as the cast drops the fraction. The level editor gets the same aspect limits above but
  // keeps its default width, unless a level was chosen.
  if (hasLevel) window.width = static_cast<int>(static_cast<float>(window.height) * TestGame::kAspect);
  options.Play(window, hasLevel);
}

}  // namespace

void RunWithTools(int count, char** words) {
  const CommandLine options(count, words, kHelp);
  if (options.ShowHelp()) return;
  // This comes before all jobs, because the hooks must be in place when the services are made.
  InstallTools();
  if (options.Has("convert-level")) return Convert(options);
  if (options.Has("play-levels") || options.Has("play-mixed")) return PlayByItself(options);
  if (options.Has("generate-levels")) return Generate(options);
  if (options.Has("level-sheet"))
    return generator::WriteLevelSheet(options.Text("level-sheet"), LevelFolder(options),
                                      options.Text("png", "sheet.png"));
  if (options.Has("tune-levels"))
    return TuneLevels(options.Text("tune-levels"), LevelFolder(options), Games(options));
  if (options.Has("check-levels")) return Check(options);

  // Declared out here so that the chosen level lasts until the picture is drawn or OpenWindow
  // returns; inside the condition it would be gone before either began. It precedes the question
  // for a preview because a preview can show a chosen level too.
  std::optional<ChosenLevel> level;
  if (options.Has("level")) level.emplace(options.Text("level"));
  if (options.Has("preview")) return Preview(options);
  OpenWindow(options, level.has_value());
}

}  // namespace game
