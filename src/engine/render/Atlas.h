#pragma once

#include <functional>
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
  // A description in the same form whose pages lie elsewhere. Throws DataError with the name of the source.
  using PageReader = std::function<std::shared_ptr<Texture>(const std::string& page)>;
  static std::shared_ptr<Atlas> Read(const std::string& source, std::string_view description,
                                     const PageReader& readPage);
  // The same, its sprites all on the one picture given. Throws DataError.
  Atlas(std::string_view description, std::shared_ptr<Texture> picture);

  // Null for a name that isn't there.
  std::shared_ptr<Sprite> Find(const std::string& name) const;
  const OrderedMap<std::string, std::shared_ptr<Sprite>>& Sprites() const { return sprites_; }

  // Frees the memory of the pages; drawing a sprite brings its page back.
  void Unload();

 private:
  Atlas() = default;
  void Fill(const std::string& source, std::string_view description, const PageReader& readPage);

  std::vector<std::shared_ptr<Texture>> pages_;
  OrderedMap<std::string, std::shared_ptr<Sprite>> sprites_;
};

// Finds sprites by name, be they built in or downloaded. Load<Sprite>("UI/Panel") asks here.
class SpriteLibrary {
 public:
  static SpriteLibrary& Instance();

  // Takes the drawings that came with the game from art/<density> of the build: "hd", as at first, or
  // "sd" for machines with little memory. Holds for sprites that are loaded from then on.
  void SetDensity(std::string density);
  // For who will draw: the pictures of sprites are read in the background as soon as these are loaded.
  void ReadAhead(bool isOn = true) { readsAhead_ = isOn; }
  bool ReadsAhead() const { return readsAhead_; }
  // Replaces an atlas of the same name.
  void Add(const std::string& name, std::shared_ptr<Atlas> atlas) { atlases_[name] = std::move(atlas); }
  void Remove(const std::string& name) { atlases_.Erase(name); }
  bool Has(const std::string& name) const { return atlases_.Has(name); }
  // Null for one that wasn't added.
  std::shared_ptr<Atlas> FindAtlas(const std::string& name) const;

  // What was added comes before what is built in. Null where none has it.
  std::shared_ptr<Sprite> Find(const std::string& sprite);
  // Frees the memory of all pages; drawing a sprite brings its page back.
  void Unload();

 private:
  std::string density_ = "hd";
  bool readsAhead_ = false;
  std::shared_ptr<Atlas> builtIn_;
  OrderedMap<std::string, std::shared_ptr<Atlas>> atlases_;
};

}  // namespace engine
