/*
 * Turns the words the program was started with into a map of options, and runs the game by them.
 * The constructor checks each word against the help text, so that text is also the list of what is
 * accepted. Play then keeps a fixed order: language and log, the player's folders, the link, the
 * window, the services, and last the loop that runs until the window closes. A game that is only
 * tried out never claims the player's folders.
 */
#include "startup/CommandLine.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "content/bundles/AssetBundleManagerRuntimeConfig.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "foundation/texts/Localization.h"
#include "online/Hosts.h"
#include "online/links/AppLinks.h"
#include "startup/ServiceInitializer.h"

namespace game {
namespace {

constexpr const char* kTitle = "Wumple Valley";
constexpr std::string_view kHelp = R"(Opens the game. Options:
  --help                       this text
  --language German            in place of the device's
  --link URL                   open the event's map, also in the running game: valley://open?minimap
  --frames 60                  close after so many frames
  --log Info                   tell all that happens, or also warnings (Warning), not only errors
)";

// SetSink hands back the sink it replaces, so the one in place is taken out first and the new one
// passes on to it what is severe enough. With Warning as the lowest level, an Info line is
// dropped.
void LogFrom(const std::string& name) {
  engine::LogLevel lowest;
  if (!engine::ParseEnum(name, lowest)) throw std::runtime_error("Nothing logs \"" + name + "\"; try --help");
  engine::Log::Sink console = engine::Log::SetSink(nullptr);
  engine::Log::SetSink([=](engine::LogLevel level, std::string_view text) {
    if (level >= lowest) console(level, text);
  });
}

// Two games with one save would each undo what the other has saved. False when the one that is open has taken
// the link.
bool OpenPlayersFolders(const std::string& link) {
  engine::Files::UsePlayersFolders();
  if (engine::Files::ClaimPlayersFolder()) return true;
  if (!link.empty() && online::AppLinks::HandOver(link)) return false;
  // ServiceInitializer hasn't run yet at this point, so the texts are made here, without a
  // download manager, just to tell the player why the game won't open.
  Localization::CreateInstance(nullptr);
  const std::string problem = Localization::GetText("GameIsOpen_Text");
  engine::Application::ShowError(kTitle, problem);
  throw std::runtime_error(problem);
}

}  // namespace

// Every option that the help names has a value, but --help.
CommandLine::CommandLine(int count, char** words, std::string_view furtherHelp)
    : help_(std::string(kHelp).append(furtherHelp)) {
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    if (word == "--help") {
      options_["help"];
    } else if (word.starts_with("--") && help_.find(word + " ") != help_.npos && i + 1 < count) {
      // The space that is added to the word makes it match whole: --frames is found in the help,
      // --fram is not. The name is stored without its dashes, and ++i keeps the value from being
      // read as an option.
      options_[word.substr(2)] = words[++i];
    } else {
      throw std::runtime_error("\"" + word + "\" says nothing here; try --help");
    }
  }
}

std::string CommandLine::Text(std::string_view name, std::string otherwise) const {
  auto found = options_.find(name);
  return found == options_.end() ? otherwise : found->second;
}

int CommandLine::Number(std::string_view name, int otherwise) const {
  // The fallback counts only when the option is absent. A value that doesn't begin with a number
  // gives 0: --frames abc is 0, not -1.
  return Has(name) ? std::atoi(Text(name).c_str()) : otherwise;
}

bool CommandLine::ShowHelp() const {
  if (Has("help")) std::fputs(help_.c_str(), stdout);
  return Has("help");
}

void CommandLine::ApplyLanguage() const {
  std::string& language = engine::Device::Instance().language;
  language = Text("language", language);
}

void CommandLine::Play(engine::Application::Options window, bool isTriedOut) const {
  ApplyLanguage();
  LogFrom(Text("log", "Error"));
  if (isTriedOut)
    engine::Settings::Set("NOTIFICATION_PERMISSION", "Denied");  // There is nobody to remind.
  else if (!OpenPlayersFolders(Text("link")))
    return;
  *online::AppLinks::launchLink = Text("link");
  online::CountOwnServerAsOnline();
  // Which pictures the scene has depends on the device.
  AssetBundleManagerRuntimeConfig::SetAssetBundleManagerRuntimeConfig();
  engine::Application::Prepare(window.scene);
  ServiceInitializer::Initialize(window.scene);
  window.title = kTitle;
  window.frames = Number("frames", -1);
  engine::Application::Run(window);
  online::StopEmbeddedServer();
}

}  // namespace game
