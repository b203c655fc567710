#include <cstdio>
#include <cstdlib>
#include <exception>
#include <map>
#include <string>
#include <string_view>

#include "engine/app/Application.h"
#include "engine/app/Preview.h"
#include "engine/machine/Device.h"
#include "engine/machine/Files.h"
#include "foundation/Localization.h"
#include "foundation/ServiceInitializer.h"

namespace {

constexpr const char* kHelp = R"(Opens the game. Options:
  --scene NAME                 begin with another scene than the title
  --frames 60                  close after so many frames
  --preview NAME --png FILE    draw a scene or template without a window
      --size 1080x1920         the picture's size
      --seconds 1              how long it has been on show
  --language German            in place of the device's
  --help                       this text
)";

using Options = std::map<std::string, std::string, std::less<>>;

// Every option has a value, but --help.
Options ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string_view word = words[i];
    if (word == "--help") {
      options["help"];
    } else if (word.starts_with("--") && i + 1 < count) {
      options[std::string(word.substr(2))] = words[++i];
    } else {
      throw std::runtime_error("\"" + std::string(word) + "\" says nothing here; try --help");
    }
  }
  return options;
}

std::string ValueOf(const Options& options, std::string_view name, std::string otherwise) {
  auto found = options.find(name);
  return found == options.end() ? otherwise : found->second;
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

void Run(const Options& options) {
  if (options.contains("help")) {
    std::fputs(kHelp, stdout);
    return;
  }
  std::string& language = engine::Device::Get().language;
  language = ValueOf(options, "language", language);
  if (options.contains("preview")) {
    game::Localization::CreateInstance(nullptr);
    Preview(options);
  } else {
    game::ServiceInitializer::Initialize();
    int frames = std::atoi(ValueOf(options, "frames", "-1").c_str());
    engine::Application::Run(
        {.title = "Wumple Valley", .scene = ValueOf(options, "scene", "Title"), .frames = frames});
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
