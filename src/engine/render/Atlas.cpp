/*
 * Turns a JSON description of packed pages into sprites and looks them up by name. Atlas::Load,
 * Read and the constructor all end in Fill, which reads the description into a PackedAtlas,
 * gathers the pages and has Unpack make a Sprite of each entry; one bad entry fails the whole
 * atlas. SpriteLibrary asks the added atlases and only then the built-in one, which it loads at
 * the first name that they lack. The loader registered for .svg paths goes through that same
 * lookup.
 */
#include "engine/render/Atlas.h"

#include <algorithm>

#include "engine/base/AcrossRuns.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// A sprite as the packer describes it.
struct PackedSprite {
  int page = 0;
  std::vector<float> rect;  // On the page, y pointing down; offset too is in the page's pixels.
  std::vector<float> offset{0, 0};
  std::vector<float> size;
  std::vector<float> pivot{0.5f, 0.5f};
  std::vector<float> border{0, 0, 0, 0};
  float pixelsPerUnit = 100;

  void Fields(engine::Fields& f) {
    f("page", page);
    f("rect", rect);
    f("offset", offset);
    f("size", size);
    f("pivot", pivot);
    f("border", border);
    f("pixelsPerUnit", pixelsPerUnit);
  }

  // Unpack indexes these lists without a check, so Fill must ask here first. Whether the page
  // exists and the rect lies on it is tested elsewhere, in Fill and Unpack.
  bool IsSound() const {
    return rect.size() == 4 && offset.size() == 2 && size.size() == 2 && pivot.size() == 2 &&
           border.size() == 4 && size[0] > 0 && size[1] > 0 && pixelsPerUnit > 0;
  }
};

struct PackedAtlas {
  std::vector<std::string> pages;
  float density = 1;  // Pixels of the page for each pixel of the full art.
  OrderedMap<std::string, PackedSprite> sprites;

  void Fields(engine::Fields& f) {
    f("pages", pages);
    f("density", density);
    f("sprites", sprites);
  }
};

std::shared_ptr<Sprite> Unpack(const PackedSprite& packed, float density, std::shared_ptr<Texture> page) {
  const std::vector<float>& rect = packed.rect;
  auto width = static_cast<float>(page->Width()), height = static_cast<float>(page->Height());
  // Null for a rect that runs off its page; Fill turns that into a DataError naming the sprite.
  if (rect[0] < 0 || rect[1] < 0 || rect[0] + rect[2] > width || rect[1] + rect[3] > height) return nullptr;
  auto sprite = std::make_shared<Sprite>();
  // The page is moved from here on, which is why its width and height were taken above.
  sprite->texture = std::move(page);
  // Fractions of the page: a rect at x 256, 128 wide, on a page of 1024 runs from 0.25 to 0.375.
  sprite->uv = {rect[0] / width, rect[1] / height, (rect[0] + rect[2]) / width, (rect[1] + rect[3]) / height};
  sprite->size = {packed.size[0], packed.size[1]};
  Vec2 kept = Vec2{rect[2], rect[3]} / density, offset = Vec2{packed.offset[0], packed.offset[1]} / density;
  // Measured from the lower edge of the full art, while the packer's offset counts from the upper
  // one. With density 0.5, size 100 by 80, offset 5, 10 and a rect of 40 by 20, kept is 80 by 40
  // and offset 10, 20, so y is 80 - 20 - 40 = 20.
  sprite->trimmed = {offset.x, packed.size[1] - offset.y - kept.y, kept.x, kept.y};
  sprite->pivot = {packed.pivot[0], packed.pivot[1]};
  sprite->border = {packed.border[0], packed.border[1], packed.border[2], packed.border[3]};
  sprite->pixelsPerUnit = packed.pixelsPerUnit;
  return sprite;
}

// An empty one where the drawings are missing, so that it is reported once.
std::shared_ptr<Atlas> LoadBuiltIn(const std::string& folder) {
  try {
    return Atlas::Load(folder);
  } catch (const DataError& problem) {
    Log::Error(problem.what());
    return std::make_shared<Atlas>("{}", nullptr);
  }
}

const bool registered = RegisterAssetLoader(typeid(Sprite), ".svg", [](const std::string& path) {
  SpriteLibrary& library = SpriteLibrary::Instance();
  std::shared_ptr<Sprite> sprite = library.Find(path);
  if (sprite && library.ReadsAhead()) sprite->texture->Prepare();
  return std::shared_ptr<Asset>(sprite);
});

}  // namespace

std::shared_ptr<Atlas> Atlas::Load(const std::string& folder) {
  std::string file = folder + "/sprites.json";
  std::optional<std::string> text = Files::ReadText(file);
  if (!text) throw DataError(file + ": can't be read");
  std::shared_ptr<Atlas> atlas(new Atlas);
  atlas->Fill(file, *text, [&](const std::string& page) { return Texture::FromFile(folder + "/" + page); });
  return atlas;
}

std::shared_ptr<Atlas> Atlas::Read(const std::string& source, std::string_view description,
                                   const PageReader& readPage) {
  std::shared_ptr<Atlas> atlas(new Atlas);
  atlas->Fill(source, description, readPage);
  return atlas;
}

Atlas::Atlas(std::string_view description, std::shared_ptr<Texture> picture) {
  pages_.push_back(std::move(picture));
  Fill("Atlas", description, {});
}

void Atlas::Fill(const std::string& source, std::string_view description, const PageReader& readPage) {
  PackedAtlas packed;
  FieldReader reader(FieldReader::Source::Stored, source);
  try {
    ReadFields(packed, Json::Parse(description), reader);
    // The constructor has put its picture in pages_ already, so its empty readPage isn't called
    // and pages named in the description are passed over.
    if (pages_.empty())
      for (const std::string& page : packed.pages) pages_.push_back(readPage(page));
  } catch (const std::runtime_error& problem) {
    throw DataError(source + ": " + problem.what());
  }
  if (!reader.Problems().empty()) throw DataError(reader.Problems().front());
  // Put as a negation so that NaN fails too; Unpack divides by the density.
  if (!(packed.density > 0)) throw DataError(source + ": a density must be above 0");
  for (const auto& [name, entry] : packed.sprites) {
    // A negative page becomes a huge number here and so fails the test against pages_.size().
    const auto page = static_cast<std::size_t>(entry.page);
    std::shared_ptr<Sprite> sprite;
    if (page < pages_.size() && entry.IsSound()) sprite = Unpack(entry, packed.density, pages_[page]);
    if (!sprite)
      throw DataError(source + ": the sprite \"" + name + "\" has no sound size and place on a page");
    sprite->SetPath(name);
    sprites_[name] = std::move(sprite);
  }
}

std::shared_ptr<Sprite> Atlas::Find(const std::string& name) const {
  const std::shared_ptr<Sprite>* sprite = sprites_.Find(name);
  return sprite ? *sprite : nullptr;
}

void Atlas::Unload() {
  for (const std::shared_ptr<Texture>& page : pages_) page->Unload();
}

SpriteLibrary& SpriteLibrary::Instance() {
  static SpriteLibrary library;
  return library;
}

void SpriteLibrary::SetDensity(std::string density) {
  // The same pages would be read twice.
  if (density == density_) return;
  density_ = std::move(density);
  // The next Find that gets past the added atlases loads the folder of the new density. Sprites
  // handed out before keep their own hold on their textures.
  builtIn_ = nullptr;
}

std::shared_ptr<Atlas> SpriteLibrary::FindAtlas(const std::string& name) const {
  const std::shared_ptr<Atlas>* atlas = atlases_.Find(name);
  return atlas ? *atlas : nullptr;
}

std::shared_ptr<Sprite> SpriteLibrary::Find(const std::string& name) {
  // The first atlas in the map's order that has the name wins.
  for (const auto& [key, atlas] : atlases_)
    if (std::shared_ptr<Sprite> sprite = atlas->Find(name)) return sprite;
  if (!builtIn_) {
    const std::string folder = Files::PathOf(Files::Folder::Built, "art/" + density_);
    builtIn_ = AcrossRuns::Get<Atlas>(folder, [&] { return LoadBuiltIn(folder); });
    // Lets go of the atlas when the run ends; the first Find after that which needs it asks
    // AcrossRuns again.
    WhenRunEnds([] { Instance().builtIn_ = nullptr; });
  }
  return builtIn_->Find(name);
}

void SpriteLibrary::Unload() {
  for (const auto& [name, atlas] : atlases_) atlas->Unload();
  if (builtIn_) builtIn_->Unload();
}

}  // namespace engine
