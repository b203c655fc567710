/*
 * Finds, reads and keeps what the game loads by path. Classes register a loader or a data class by
 * their C++ type; LoadAsset looks in the cache, then has the loader or LoadDataAsset make the
 * asset. Bytes come through ReadResource, which asks a reader added for the path's first folder,
 * or else goes through the authored folders and what the build generated. Changing the folder or a
 * reader also drops the cached assets concerned, so that the next load reads anew.
 */
#include "engine/resources/Asset.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/base/AcrossRuns.h"
#include "engine/base/Guarded.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentType.h"
#include "engine/resources/AssetCache.h"

namespace engine {
namespace {

struct Kind {
  std::string name;
  std::string ending;
  AssetLoader load;
};

struct DataKind {
  std::string name;
  std::shared_ptr<DataAsset> (*create)();
};

// Made on first use, because other files register while their statics are set up, in no fixed
// order among files.
std::map<std::type_index, Kind>& Kinds() {
  static std::map<std::type_index, Kind> kinds;
  return kinds;
}

std::map<std::type_index, DataKind>& DataKinds() {
  static std::map<std::type_index, DataKind> kinds;
  return kinds;
}

// By type and path, so one path can stand for assets of several types. The cache's own pointer
// counts as one use, which the unloading below relies on.
std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>, std::less<>>& Cache() {
  static std::map<std::pair<std::type_index, std::string>, std::shared_ptr<Asset>, std::less<>> cache;
  return cache;
}

std::map<std::string, ResourceReader, std::less<>>& Readers() {
  static std::map<std::string, ResourceReader, std::less<>> readers;
  return readers;
}

std::string& Folder() {
  static std::string folder = Files::PathOf(Files::Folder::Data, "Resources");
  return folder;
}

bool AreTheGamesOwn() {
  return Folder() == Files::PathOf(Files::Folder::Data, "Resources");
}

// What the tools bring counts as part of the game's own resources, not of a folder in their place.
std::vector<std::string> AuthoredFolders() {
#ifndef RELEASE_BUILD
  if (AreTheGamesOwn()) return {Folder(), Files::PathOf(Files::Folder::Data, "Tools")};
#endif
  return {Folder()};
}

// And so do the tables that the build generates.
std::optional<Bytes> ReadFile(const std::string& path) {
  // The first folder that has the file wins, and the built files are asked last.
  for (const std::string& folder : AuthoredFolders())
    if (auto bytes = Files::ReadBytes(folder + "/" + path)) return bytes;
  if (!AreTheGamesOwn()) return std::nullopt;
  return Files::ReadBytes(Files::PathOf(Files::Folder::Built, "Resources/" + path));
}

// KeptResource compares this with the number it last saw to know when to read again.
int moves = 0;

constexpr std::string_view kDataEnding = ".json";

std::string ShortName(const std::type_info& type) {
  const std::string name = ReadableTypeName(type);
  // From "engine::Sound" this leaves "Sound". Without a colon rfind gives npos, and npos + 1 is 0,
  // so the whole name stays.
  return name.substr(name.rfind(':') + 1);
}

// Of two members with one name only the last counts, which nobody means who writes a file by hand.
void ReportTwins(const Json& json, FieldReader& reader) {
  // Each object has its own list, so the same name may stand in different objects. For a, b, a the
  // second a is reported.
  std::vector<std::string_view> names;
  for (const auto& [name, member] : json.Members()) {
    FieldReader::Inside inside(reader, name);
    if (std::ranges::find(names, name) != names.end()) reader.Problem("stands there twice");
    names.push_back(name);
    ReportTwins(member, reader);
  }
  for (const Json& element : json.Elements()) ReportTwins(element, reader);
}

// What nobody finds who only reads the file: names that stand there twice, and a class that doesn't exist.
void CheckData(const std::string& path) {
  const Json content = ReadJsonResource(path);
  FieldReader reader(FieldReader::Source::Authored, path);
  ReportTwins(content, reader);
  // "levels/one.json" becomes "levels/one", the form LoadAsset takes.
  const std::string name = path.substr(0, path.size() - kDataEnding.size());
  const std::string& type = content["type"].AsText();
  auto kind = std::ranges::find(DataKinds(), type, [](const auto& entry) { return entry.second.name; });
  if (kind != DataKinds().end()) {
    // Loading reports what is wrong with the fields themselves.
    LoadAsset(kind->first, name);
  } else if (!type.empty() && name.find('.') == name.npos) {
    reader.Problem("there is no class " + type);
  }
  LogProblems(reader);
}

}  // namespace

bool RegisterAssetLoader(const std::type_info& type, std::string ending, AssetLoader loader) {
  // A second registration of the same type replaces the first. The result is there so that a
  // static can be initialised with the call.
  Kinds()[type] = {ShortName(type), std::move(ending), loader};
  return true;
}

std::shared_ptr<Asset> LoadAsset(std::type_index type, std::string_view path) {
  std::pair key(type, std::string(path));
  if (auto cached = Cache().find(key); cached != Cache().end()) return cached->second;
  // Loads nest when an asset refers to others. If A needs B and B needs A, the list holds A and B
  // when A is asked for again, and that inner load gets null instead of going round forever.
  static std::vector<decltype(key)> underWay;
  if (std::ranges::find(underWay, key) != underWay.end()) {
    Log::Error(key.second + " can't be read: it needs itself");
    return nullptr;
  }
  underWay.push_back(key);
  auto kind = Kinds().find(type);
  std::shared_ptr<Asset> asset;
  Guarded([&] { return key.second; },
          [&] {
            asset = kind == Kinds().end() ? detail::LoadDataAsset(type, path) : kind->second.load(key.second);
          });
  // Inner loads have taken their own keys off by now, so the last one is this load's.
  underWay.pop_back();
  // A failure isn't cached, so the next call tries again.
  if (!asset) return nullptr;
  asset->SetPath(key.second);
  return Cache()[key] = asset;
}

std::optional<std::type_index> FindAssetType(std::string_view name) {
  for (const auto& [type, kind] : Kinds())
    if (kind.name == name) return type;
  for (const auto& [type, kind] : DataKinds())
    if (kind.name == name) return type;
  return std::nullopt;
}

std::shared_ptr<Asset> LoadAcrossRuns(const std::string& path, const std::string& ending, AssetLoader load) {
  // Only the game's own files are kept across runs. For "ui/button" the reader looked for is "ui";
  // a path without a slash is looked up whole.
  const bool isOwn = AreTheGamesOwn() && !Readers().contains(path.substr(0, path.find('/')));
  if (!isOwn) return load(path);
  // The ending keeps apart files of two kinds with the same path.
  return AcrossRuns::Get<Asset>(path + ending, [&] { return load(path); });
}

void UnloadAsset(std::shared_ptr<Asset> asset) {
  constexpr long kCacheAndCaller = 2;
  // The parameter itself is the second use, so the caller has to move its pointer in. If it keeps
  // one of its own, the count is three and the asset stays.
  if (asset.use_count() == kCacheAndCaller)
    std::erase_if(Cache(), [&](const auto& entry) { return entry.second == asset; });
}

// Ends with the first pass that removes nothing. Assets that hold each other are never down to one
// use and stay.
void UnloadUnusedAssets() {
  // One asset may be all that holds another.
  while (std::erase_if(Cache(), [](const auto& entry) { return entry.second.use_count() == 1; }) > 0) {
  }
}

void LoadEveryAsset() {
  for (const std::string& path : ListResources()) {
    bool isSound = true;
    for (const auto& [type, kind] : Kinds())
      if (path.ends_with(kind.ending))
        isSound = LoadAsset(type, path.substr(0, path.size() - kind.ending.size())) != nullptr;
    // A file whose loader has failed isn't checked further.
    if (isSound && path.ends_with(kDataEnding)) CheckData(path);
  }
}

void SetResourceFolder(std::string folder) {
  Folder() = std::move(folder);
  // Who still holds an old asset keeps it, but the next load of its path makes a new one.
  Cache().clear();
  ++moves;
}

const std::string& ResourceFolder() {
  return Folder();
}

bool ReadResource(std::string_view path, std::string& bytes) {
  if (const std::size_t slash = path.find('/'); slash != path.npos) {
    auto reader = Readers().find(path.substr(0, slash));
    // The reader's answer is final: if it has no such file, the folders aren't searched. For
    // "ui/a.png" the reader "ui" gets "a.png".
    if (reader != Readers().end()) return reader->second(path.substr(slash + 1), bytes);
  }
  const std::optional<Bytes> read = ReadFile(std::string(path));
  if (read) bytes = ToText(*read);
  return read.has_value();
}

// Without a reader the files are gone again.
void AddResources(const std::string& folder, ResourceReader reader) {
  Readers().erase(folder);
  if (reader) Readers()[folder] = std::move(reader);
  // The slash keeps "uikit/a" in the cache when "ui" is replaced.
  std::erase_if(Cache(), [&](const auto& entry) { return entry.first.second.starts_with(folder + "/"); });
}

// Covers the authored folders only, not what the build generated or what readers provide.
std::vector<std::string> ListResources(std::string_view folder) {
  namespace fs = std::filesystem;
  std::vector<std::string> paths;
  // With an error code a folder that doesn't exist gives an empty walk instead of an exception.
  std::error_code none;
  for (const fs::path root : AuthoredFolders())
    for (const auto& entry : fs::recursive_directory_iterator(root / folder, none))
      if (entry.is_regular_file()) paths.push_back(entry.path().lexically_relative(root).generic_string());
  std::ranges::sort(paths);
  return paths;
}

Json ReadJsonResource(const std::string& path) {
  std::string text;
  if (!ReadResource(path, text)) return {};
  try {
    return AcrossRuns::Copy<Json>(text, [&] { return Json::Parse(text, true); });
  } catch (const JsonError& error) {
    Log::Error(path + ": " + error.what());
    return {};
  }
}

void LogProblems(const FieldReader& reader) {
  for (const std::string& problem : reader.Problems()) Log::Error(problem);
}

namespace detail {

int ResourceMoves() {
  return moves;
}

bool RegisterDataAsset(std::type_index type, std::string name, std::shared_ptr<DataAsset> (*create)()) {
  DataKinds()[type] = {std::move(name), create};
  return true;
}

std::shared_ptr<Asset> LoadDataAsset(std::type_index type, std::string_view path) {
  auto kind = DataKinds().find(type);
  if (kind == DataKinds().end()) {
    Log::Error("Nothing loads \"" + std::string(path) + "\": its class isn't registered");
    return nullptr;
  }
  std::string file = std::string(path) + std::string(kDataEnding);
  Json json = ReadJsonResource(file);
  if (json.IsNull()) return nullptr;
  std::string named = json["type"].AsText();
  // A file without a type is accepted as the class asked for; one that names another class is
  // refused.
  if (!named.empty() && named != kind->second.name) {
    Log::Error(file + ": is a " + named + ", not a " + kind->second.name);
    return nullptr;
  }
  // The type describes the file and is no field of the class, so it goes before the fields are
  // read.
  json.Remove("type");
  std::shared_ptr<DataAsset> asset = kind->second.create();
  FieldReader reader(FieldReader::Source::Authored, file);
  ReadFields(*asset, json, reader);
  // Faulty fields are logged, but the asset is still returned with what could be read.
  LogProblems(reader);
  return asset;
}

}  // namespace detail
}  // namespace engine
