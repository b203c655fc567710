/*
 * Measures letters and draws them into shared texture pages. A Font owns one Face for its main
 * file and opens fallback files when a letter is lacking; FaceFor remembers which face serves
 * which letter. Advances and kernings are measured at one large size and kept as fractions of it,
 * while Draw makes a picture for each size and outline and has Store pack it into a page. When the
 * pages are full, Store discards them with the glyphs on them and raises generation_.
 */
#include "engine/render/text/Font.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cstring>
#include <filesystem>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// Lengths are measured at this size, once for all sizes.
constexpr int kMeasureSize = 1000;
constexpr int kPageSize = 1024;
constexpr std::size_t kMostPages = 4;

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

std::uint32_t Alpha(const SDL_Surface& surface, int x, int y) {
  // Outside there is nothing, so Draw can read the smaller picture with the coordinates of the
  // outlined one.
  if (x < 0 || y < 0 || x >= surface.w || y >= surface.h) return 0;
  const auto* row = static_cast<const std::uint8_t*>(surface.pixels) + std::ptrdiff_t{surface.pitch} * y;
  std::uint32_t pixel;
  std::memcpy(&pixel, row + std::ptrdiff_t{4} * x, sizeof pixel);
  return (pixel & surface.format->Amask) >> surface.format->Ashift;
}

// Of a letter below 0x800.
std::string Utf8(char32_t letter) {
  if (letter < 0x80) return {static_cast<char>(letter)};
  // Two bytes, the upper bits first: 0xE9 gives 0xC0 | 3 = 0xC3 and 0x80 | 0x29 = 0xA9. Kerning
  // lets no letter from 0x530 on through to here.
  return {static_cast<char>(0xC0 | letter >> 6), static_cast<char>(0x80 | (letter & 0x3F))};
}

const bool registered = RegisterAssetLoader(typeid(Font), ".ttf", [](const std::string& name) {
  std::string file = Files::PathOf(Files::Folder::Data, "Fonts/" + name + ".ttf");
  // A missing file gives null, while one that can't be opened as a font throws DataError.
  return std::shared_ptr<Asset>(Files::Exists(file) ? Font::Load(file) : nullptr);
});

}  // namespace

// One font file, set to one size and look at a time.
class Font::Face {
 public:
  // A letter's picture with the pen's place in it, from its upper left.
  struct Picture {
    Image image;
    int penX = 0;
    int penY = 0;
  };

  explicit Face(const std::string& file) {
    // Tried once for the whole program; if it fails, no Face can be made.
    static const bool kReady = TTF_Init() == 0;
    font_ = kReady ? TTF_OpenFont(file.c_str(), kMeasureSize) : nullptr;
    // A constructor that throws has no destructor run, so TTF_CloseFont isn't called with null.
    if (!font_) throw DataError(file + ": " + TTF_GetError());
    // Letters keep their shapes and distances at every size.
    TTF_SetFontHinting(font_, TTF_HINTING_NONE);
  }
  ~Face() { TTF_CloseFont(font_); }
  // Two copies would close the same font twice.
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  bool Has(char32_t letter) const { return TTF_GlyphIsProvided32(font_, letter) != 0; }
  // This and the next two read the font at whatever size is set. They must be called before Draw
  // changes it, as Font's constructor does.
  float Ascent() const { return static_cast<float>(TTF_FontAscent(font_)) / kMeasureSize; }
  float Descent() const { return static_cast<float>(TTF_FontDescent(font_)) / kMeasureSize; }
  float LineHeight() const { return static_cast<float>(TTF_FontLineSkip(font_)) / kMeasureSize; }

  float Advance(char32_t letter) {
    Set(kMeasureSize, 0);
    int advance = 0;
    TTF_GlyphMetrics32(font_, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return static_cast<float>(advance) / kMeasureSize;
  }

  // Between two bars, which have none, the pair's own kerning is what its width lacks.
  float Kerning(char32_t first, char32_t second) {
    Set(kMeasureSize, 0);
    int width = 0;
    TTF_SizeUTF8(font_, ("|" + Utf8(first) + Utf8(second) + "|").c_str(), &width, nullptr);
    // With a width of 1600, advances of 0.5 and 0.6 and bars of 0.26 each: 1.6 - 0.5 - 0.6 - 0.52
    // = -0.02.
    return static_cast<float>(width) / kMeasureSize - Advance(first) - Advance(second) - 2 * Advance('|');
  }

  Picture Draw(char32_t letter, int pixels, int outline) {
    Set(pixels, 0);
    int left = 0;
    TTF_GlyphMetrics32(font_, letter, &left, nullptr, nullptr, nullptr, nullptr);
    // A letter that reaches 3 pixels left of the pen has left = -3, and its picture then starts
    // there, which puts the pen at 3. An outline moves everything further in.
    int penX = std::max(0, -left) + outline, penY = TTF_FontAscent(font_) + outline;
    Surface fill(TTF_RenderGlyph32_Blended(font_, letter, {255, 255, 255, 255}));
    if (!fill) return {};
    Surface edge;
    if (outline > 0) {
      // The fill must be rendered before this, as the outline stays set in the font.
      Set(pixels, outline);
      edge.reset(TTF_RenderGlyph32_Blended(font_, letter, {255, 255, 255, 255}));
    }
    const SDL_Surface& larger = edge ? *edge : *fill;
    // The edge alone would be hollow.
    auto alpha = [&](int x, int y) {
      std::uint32_t inside = Alpha(*fill, x - outline, y - outline);
      return static_cast<std::uint8_t>(edge ? std::max(inside, Alpha(*edge, x, y)) : inside);
    };
    // Starts inside out, so a picture with no visible pixel, such as a space, leaves x0 >= x1 and
    // comes back empty.
    int x0 = larger.w, y0 = larger.h, x1 = 0, y1 = 0;
    for (int y = 0; y < larger.h; ++y) {
      for (int x = 0; x < larger.w; ++x) {
        if (alpha(x, y) == 0) continue;
        x0 = std::min(x0, x);
        x1 = std::max(x1, x + 1);
        y0 = std::min(y0, y);
        y1 = std::max(y1, y + 1);
      }
    }
    if (x0 >= x1) return {};
    // With a clear margin, so that its edges stay soft when it is scaled.
    Picture picture{Image(x1 - x0 + 2, y1 - y0 + 2), penX - x0 + 1, penY - y0 + 1};
    // Colour stays white throughout and only alpha carries the shape. The 1 leaves room for the
    // margin, which the pen's place above allows for too.
    for (int y = y0; y < y1; ++y)
      for (int x = x0; x < x1; ++x) picture.image.At(x - x0 + 1, y - y0 + 1) = {255, 255, 255, alpha(x, y)};
    return picture;
  }

 private:
  void Set(int pixels, int outline) {
    if (pixels != pixels_) TTF_SetFontSize(font_, pixels);
    if (outline != outline_) TTF_SetFontOutline(font_, outline);
    pixels_ = pixels;
    outline_ = outline;
  }

  TTF_Font* font_;
  // Must match the size with which the constructor opens the font, else Set would skip a change
  // that is needed.
  int pixels_ = kMeasureSize;
  int outline_ = 0;
};

std::shared_ptr<Font> Font::Load(const std::string& file) {
  std::filesystem::path folder = std::filesystem::path(file).parent_path();
  std::string list = (folder / "fallbacks.json").string();
  std::vector<std::string> fallbacks;
  // Without such a list there are simply no fallbacks.
  if (std::optional<std::string> text = Files::ReadText(list)) {
    try {
      fallbacks = FromJson<std::vector<std::string>>(Json::Parse(*text, true));
    } catch (const JsonError& problem) {
      throw DataError(list + ": " + problem.what());
    }
  }
  for (std::string& fallback : fallbacks) fallback = (folder / fallback).string();
  // The list may name this very file, which would otherwise be opened and searched twice.
  std::erase(fallbacks, file);
  return std::make_shared<Font>(file, std::move(fallbacks));
}

Font::Font(const std::string& file, std::vector<std::string> fallbacks) : fallbacks_(std::move(fallbacks)) {
  // Lines are measured by the main file alone; fallbacks have no say in their height.
  faces_.push_back(std::make_unique<Face>(file));
  ascent_ = faces_[0]->Ascent();
  descent_ = faces_[0]->Descent();
  lineHeight_ = faces_[0]->LineHeight();
}

Font::~Font() = default;

float Font::Advance(char32_t letter) {
  // Looks up and makes room in one step, so a letter is measured once.
  auto [place, isNew] = advances_.try_emplace(letter);
  if (isNew) place->second = FaceFor(letter).Advance(letter);
  return place->second;
}

float Font::Kerning(char32_t first, char32_t second) {
  // Only letters of the alphabets are kerned, so that the others needn't be measured.
  auto isKerned = [](char32_t letter) { return letter > ' ' && letter < 0x530; };
  if (!isKerned(first) || !isKerned(second)) return 0;
  // The first letter takes the upper half, so "AV" and "VA" have separate entries.
  auto [place, isNew] = kernings_.try_emplace(std::uint64_t{first} << 32 | second);
  if (isNew) {
    // Stays valid though FaceFor(second) may open a fallback: faces_ holds pointers, and growing
    // it doesn't move the faces. Letters from two different faces keep a kerning of 0.
    Face& face = FaceFor(first);
    // Quicksand would push "rv" so far apart that "Harvest" reads as two words.
    if (&face == &FaceFor(second)) place->second = std::min(0.0f, face.Kerning(first, second));
  }
  return place->second;
}

Font::Face& Font::FaceFor(char32_t letter) {
  // Index 0 remains if no face has the letter, so the main file then draws whatever it has for
  // unknown ones.
  auto [place, isNew] = faceOf_.try_emplace(letter, 0);
  if (isNew) {
    // Once the open faces are used up, OpenFallback adds exactly one or returns false, so
    // faces_[i] exists in the body.
    for (std::size_t i = 0; i < faces_.size() || OpenFallback(); ++i) {
      if (!faces_[i]->Has(letter)) continue;
      place->second = i;
      break;
    }
  }
  return *faces_[place->second];
}

bool Font::OpenFallback() {
  while (!fallbacks_.empty()) {
    std::string file = fallbacks_.front();
    // Removed before it is opened, so a file that is missing or broken isn't tried again.
    fallbacks_.erase(fallbacks_.begin());
    if (!Files::Exists(file)) continue;
    try {
      faces_.push_back(std::make_unique<Face>(file));
      return true;
    } catch (const DataError& problem) {
      Log::Warning(problem.what());
    }
  }
  return false;
}

const Glyph& Font::Draw(char32_t letter, int pixels, int outline) {
  // pixels and outline must lie within 0..65535, or they would spill into their neighbours: letter
  // 65 at 24 pixels with outline 2 is 65 << 32 | 24 << 16 | 2.
  std::uint64_t key = std::uint64_t{letter} << 32 | static_cast<std::uint64_t>(pixels) << 16 |
                      static_cast<std::uint64_t>(outline);
  if (auto found = glyphs_.find(key); found != glyphs_.end()) return found->second;
  Face::Picture drawn = FaceFor(letter).Draw(letter, pixels, outline);
  Glyph glyph;
  if (!drawn.image.pixels.empty()) {
    glyph = Store(drawn.image);
    glyph.place.x = static_cast<float>(-drawn.penX);
    // Measured upwards from the baseline to the lower side: 20 pixels high with the pen at 15
    // gives -5, so 5 rows hang below it.
    glyph.place.y = static_cast<float>(drawn.penY - drawn.image.height);
  }
  // Entered only after Store, which may have emptied glyphs_. Blank letters are kept as well, so
  // they aren't rendered again. The reference holds until glyphs_ is cleared.
  return glyphs_[key] = std::move(glyph);
}

Glyph Font::Store(const Image& picture) {
  // Pictures stand side by side in rows as high as their highest one. At x_ = 1000 a width of 30
  // would pass 1024, so a new row begins.
  if (x_ + picture.width > kPageSize) {
    x_ = 0;
    y_ += rowHeight_;
    rowHeight_ = 0;
  }
  if (pages_.empty() || y_ + picture.height > kPageSize) {
    if (pages_.size() == kMostPages) {
      pages_.clear();
      // These glyphs refer to the discarded pages, so both go together. The generation tells users
      // of older glyphs that they are out of date.
      glyphs_.clear();
      ++generation_;
    }
    pages_.push_back(std::make_shared<Texture>(Image(kPageSize, kPageSize)));
    // Just the last page is filled; room left on earlier ones isn't used again.
    x_ = y_ = rowHeight_ = 0;
  }
  pages_.back()->Write(x_, y_, picture);
  auto at = [](int place) { return static_cast<float>(place) / kPageSize; };
  Glyph glyph{pages_.back(), {at(x_), at(y_), at(x_ + picture.width), at(y_ + picture.height)}, {}};
  glyph.place.width = static_cast<float>(picture.width);
  glyph.place.height = static_cast<float>(picture.height);
  x_ += picture.width;
  rowHeight_ = std::max(rowHeight_, picture.height);
  return glyph;
}

}  // namespace engine
