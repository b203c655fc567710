/*
 * Looks up named texts in three layers: values set in this run, the environment, and the settings
 * files merged into one table. The files are read at the first use of any setting and kept until
 * Reload. Every public method holds the one lock while it works with these shared tables.
 */
#include "engine/device/Settings.h"

#include <cstdlib>
#include <mutex>
#include <optional>
#include <unordered_map>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

using Values = std::unordered_map<std::string, std::string>;

void Read(const std::string& path, Values& values) {
  std::optional<std::string> text = Files::ReadText(path);
  // A file that can't be read is passed over without a word, so each of them may be absent.
  if (!text) return;
  try {
    Json file = Json::Parse(*text, true);
    // A name that is already there is overwritten, so the file read last wins. Values that aren't
    // texts are kept as their JSON: 8080 becomes "8080".
    for (const auto& [name, value] : file.Members())
      values[name] = value.IsText() ? value.AsText() : value.Write();
  } catch (const JsonError& error) {
    // The place alone: the rest quotes the file.
    std::string what = error.what();
    Log::Error(path + " cannot be read: " + what.substr(0, what.find(':')));
  }
}

struct Sources {
  Values set;
  Values files;

  Sources() {
    Read(Files::PathOf(Files::Folder::Data, "settings.json"), files);
#ifndef RELEASE_BUILD
    Read(Files::PathOf(Files::Folder::Data, "Tools/settings.json"), files);
#endif
    Read(Files::PathOf(Files::Folder::Data, "../settings.local.json"), files);
  }
};

// Recursive, so a thread that holds it can ask for a setting again without blocking itself.
std::recursive_mutex lock;

std::optional<Sources>& Current() {
  static std::optional<Sources> sources;
  if (!sources) sources.emplace();
  return sources;
}

}  // namespace

std::string Settings::Get(const std::string& name) {
  std::lock_guard guard(lock);
  const Sources& sources = *Current();
  if (auto found = sources.set.find(name); found != sources.set.end()) return found->second;
  // A variable that exists but is empty still counts, and hides the files' value.
  if (const char* value = std::getenv(("VALLEY_" + name).c_str())) return value;
  if (auto found = sources.files.find(name); found != sources.files.end()) return found->second;
  Log::Error("The setting " + name + " is missing");
  return {};
}

void Settings::Set(const std::string& name, const std::string& value) {
  std::lock_guard guard(lock);
  Current()->set[name] = value;
}

void Settings::Reload() {
  std::lock_guard guard(lock);
  Current().emplace();
}

}  // namespace engine
