#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/Fields.h"

namespace engine {

// Something authored that the code loads by its path below Data/Resources, without an ending.
class Asset {
 public:
  virtual ~Asset() = default;
  const std::string& Path() const { return path_; }
  // The last part of the path.
  std::string_view Name() const { return std::string_view(path_).substr(path_.rfind('/') + 1); }
  void SetPath(std::string path) { path_ = std::move(path); }
  // False while a part of it is still being read in the background; who uses it all the same waits for that.
  virtual bool IsReady() const { return true; }

 private:
  std::string path_;
};

// A data asset: a JSON file read into the fields of its class. Register the class with ENGINE_DATA_ASSET; the
// file's first member, "type", names it.
class DataAsset : public Asset {
 public:
  virtual void Fields(engine::Fields& fields) = 0;
};

using AssetLoader = std::shared_ptr<Asset> (*)(const std::string& path);

// Each kind of asset has one loader, which answers null when there is no such file. The ending tells the
// files of the kind; the test that loads every authored file goes by it.
bool RegisterAssetLoader(const std::type_info& type, std::string ending, AssetLoader loader);

std::shared_ptr<Asset> LoadAsset(std::type_index type, std::string_view path);

// The same object for the same path, as long as somebody holds it or until unused ones are let go. Null if
// absent, and with an error in the log if it can't be read.
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  return std::static_pointer_cast<T>(LoadAsset(typeid(T), path));
}

// Lets go of what nobody but the cache holds.
void UnloadUnusedAssets();

// Loads every authored file once; what is broken goes to the log.
void LoadEveryAsset();

// --- files below Data/Resources ---

void SetResourceFolder(std::string folder);
const std::string& ResourceFolder();
// The file's bytes, with its ending; false when it isn't there, nor among what the build generated.
bool ReadResource(std::string_view path, std::string& bytes);
// Files that lie elsewhere, found as if they stood in a folder of that name right below Data/Resources; the
// reader gets their paths within it. Takes the place of what was there under the name, loaded assets too.
using ResourceReader = std::function<bool(std::string_view path, std::string& bytes)>;
void AddResources(const std::string& folder, ResourceReader reader);
// The paths of all files below a folder, in order, with their endings.
std::vector<std::string> ListResources(std::string_view folder = "");
// Null and an error in the log for a file with a fault; null alone for one that isn't there.
Json ReadJsonResource(const std::string& path);

namespace detail {
// How often another folder has been set.
int ResourceMoves();
}  // namespace detail

// Something that is read once from the resources, and again where another folder takes their place.
template <class T>
class KeptResource {
 public:
  explicit KeptResource(T (*read)()) : read_(read) {}
  const T& Get() {
    if (std::exchange(moves_, detail::ResourceMoves()) != detail::ResourceMoves()) value_ = read_();
    return value_;
  }

 private:
  T (*read_)();
  T value_;
  int moves_ = -1;
};

// Tells the log of everything that reading found wrong.
void LogProblems(const FieldReader& reader);

namespace detail {

bool RegisterDataAsset(std::type_index type, std::string name, std::shared_ptr<DataAsset> (*create)());
std::shared_ptr<Asset> LoadDataAsset(std::type_index type, std::string_view path);

}  // namespace detail

template <class T>
  requires std::is_base_of_v<Asset, T>
struct FieldType<std::shared_ptr<T>> {
  static void Read(std::shared_ptr<T>& value, const Json& from, FieldReader& reader) {
    if (from.IsNull() || (from.IsText() && from.AsText().empty())) return value.reset();
    value = from.IsText() ? Load<T>(from.AsText()) : nullptr;
    if (!value) reader.Problem("there is no such asset: " + from.Write());
  }
  static Json Write(const std::shared_ptr<T>& value) { return value ? Json(value->Path()) : Json(); }
};

}  // namespace engine

// In the class's .cpp file, in its namespace.
#define ENGINE_DATA_ASSET(Type)                                                               \
  [[maybe_unused]] static const bool Type##_registered = ::engine::detail::RegisterDataAsset( \
      typeid(Type), #Type,                                                                    \
      []() -> std::shared_ptr<::engine::DataAsset> { return std::make_shared<Type>(); })
