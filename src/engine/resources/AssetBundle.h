#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/resources/Asset.h"

namespace engine {

// A folder of resources in one file, so that it can be downloaded; the build packs it (cmake/Art.cmake). Once
// the bundle is open its files are found as if the folder stood in Data/Resources, by its own templates too:
// "Images/Sky" of the bundle "beach" is "beach/Images/Sky". They are read when they are asked for.
//
//   {"name":"beach","files":{"Sky.template.json":312,"sprites.json":190,...}}
//       one line, with sizes in bytes; after it the files in the same order
class AssetBundle {
 public:
  // Takes the place of a bundle of the same name. Null, and an error in the log, for what is no whole bundle.
  static std::shared_ptr<AssetBundle> Open(const std::string& file);

  // Its files are no longer found, unless another bundle has taken its place. What was loaded stays good for
  // those who hold it; on request its pictures leave the painter's memory until they are drawn again.
  void Close(bool freePictures);

  const std::string& Name() const { return name_; }
  // By its path within the bundle; null for one that isn't there.
  template <class T>
  std::shared_ptr<T> LoadAsset(std::string_view name) const {
    return Load<T>(name_ + "/" + std::string(name));
  }

 private:
  explicit AssetBundle(std::string name) : name_(std::move(name)) {}

  std::string name_;
};

}  // namespace engine
