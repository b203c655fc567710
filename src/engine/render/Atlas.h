#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/render/Sprite.h"

namespace engine {

// Sprites packed on a few pages. A page is read when one of its sprites is first drawn.
class Atlas {
 public:
  // A folder that the build has packed: sprites.json beside its pages. Throws DataError.
  static std::shared_ptr<Atlas> Load(const std::string& folder);
  // A description in the same form, its sprites all on the one picture given. Throws DataError.
  Atlas(std::string_view description, std::shared_ptr<Texture> picture);

  // Null for a name that isn't there.
  std::shared_ptr<Sprite> Find(const std::string& name) const;
  const OrderedMap<std::string, std::shared_ptr<Sprite>>& Sprites() const { return sprites_; }

  // Frees the memory of the pages; drawing a sprite brings its page back.
  void Unload();

 private:
  Atlas() = default;
  void Read(const std::string& source, std::string_view description, const std::string& folder);

  std::vector<std::shared_ptr<Texture>> pages_;
  OrderedMap<std::string, std::shared_ptr<Sprite>> sprites_;
};

// Finds sprites by name over all atlases, whether they came with the game or were downloaded.
class SpriteLibrary {
 public:
  // Replaces an atlas of the same name.
  void Add(const std::string& name, std::shared_ptr<Atlas> atlas) { atlases_[name] = std::move(atlas); }
  void Remove(const std::string& name) { atlases_.Erase(name); }
  bool Has(const std::string& name) const { return atlases_.Has(name); }
  // From the first atlas that holds it; null when none does.
  std::shared_ptr<Sprite> Find(const std::string& sprite) const;

 private:
  OrderedMap<std::string, std::shared_ptr<Atlas>> atlases_;
};

}  // namespace engine
