/*
 * Opens a file that packs several others behind a one-line JSON list and makes them available
 * under the bundle's name. Open splits it into views, adds its sprites to the SpriteLibrary and a
 * reader to the resources. Close or the end of the run takes both back. A later bundle of the same
 * name replaces the earlier one.
 */
#include "engine/resources/AssetBundle.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/data/DataError.h"
#include "engine/files/FileView.h"
#include "engine/render/Atlas.h"

namespace engine {
namespace {

constexpr const char* kSprites = "sprites.json";

using Contents = std::map<std::string, FileView, std::less<>>;

Contents ReadContents(const FileView& file, std::string& name) {
  const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
  std::size_t at = text.find('\n');
  if (!text.starts_with('{') || at == text.npos) throw DataError("it has no list of its files");
  // With the line break at 40 the list is the 40 characters before it, and the first file starts
  // at 41.
  const Json head = Json::Parse(text.substr(0, at++));
  name = head["name"].AsText();
  if (name.empty()) throw DataError("it has no name");
  Contents contents;
  for (const auto& [path, size] : head["files"].Members()) {
    const std::int64_t count = size.AsInt(-1);
    // Compared with what is left rather than added to at, so a huge size can't overflow. After 41,
    // sizes 10 and 20 give parts at 41 and 51, so the list must follow the files' order.
    if (count < 0 || static_cast<std::size_t>(count) > text.size() - at) throw DataError("it is cut off");
    contents.emplace(path, file.Part(at, static_cast<std::size_t>(count)));
    at += static_cast<std::size_t>(count);
  }
  return contents;
}

std::shared_ptr<Atlas> ReadSprites(const Contents& contents) {
  return Atlas::Read(kSprites, ToText(contents.at(kSprites)), [&contents](const std::string& page) {
    auto picture = contents.find(page);
    if (picture == contents.end()) throw DataError("there is no page " + page);
    return Texture::Of(picture->second);
  });
}

// Which bundle answers for each name.
PerRun<std::map<std::string, std::shared_ptr<AssetBundle>>> openBundles;

void Withdraw(const std::string& name) {
  SpriteLibrary::Instance().Remove(name);
  AddResources(name, nullptr);
}

}  // namespace

void AssetBundle::Close(bool freePictures) {
  auto open = openBundles->find(name_);
  // If a newer bundle has taken the name, the older one must not withdraw it.
  if (open == openBundles->end() || open->second.get() != this) return;
  // Before Withdraw, after which the library no longer finds the atlas.
  if (auto sprites = SpriteLibrary::Instance().FindAtlas(name_); sprites && freePictures) sprites->Unload();
  Withdraw(name_);
  // Last, since this may free the bundle itself.
  openBundles->erase(open);
}

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::string& file) {
  try {
    std::string name;
    Contents contents = ReadContents(FileView::Open(file), name);
    SpriteLibrary& sprites = SpriteLibrary::Instance();
    if (contents.contains(kSprites)) {
      // The sprites are read before anything is registered, so a faulty page leaves an earlier
      // bundle of the name in place.
      sprites.Add(name, ReadSprites(contents));
    } else {
      // Else the sprites of an earlier bundle with this name would remain.
      sprites.Remove(name);
    }
    WhenRunEnds([name] { Withdraw(name); });
    AddResources(name, [contents = std::move(contents)](std::string_view path, std::string& bytes) {
      auto found = contents.find(path);
      if (found != contents.end()) bytes = ToText(found->second);
      return found != contents.end();
    });
    return (*openBundles)[name] = std::shared_ptr<AssetBundle>(new AssetBundle(name));
  } catch (const std::runtime_error& problem) {
    Log::Error("Can't open the asset bundle " + file + ": " + problem.what());
    return nullptr;
  }
}

}  // namespace engine
