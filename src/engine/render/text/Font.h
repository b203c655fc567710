#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/render/device/Vertex.h"
#include "engine/resources/Asset.h"

namespace engine {

// A letter as drawn at one size: its picture, and where that lies from the pen in pixels, y pointing up.
struct Glyph {
  std::shared_ptr<Texture> page;  // None for a blank.
  UvRect uv;
  Rect place;
};

// The letters of a font file, and of others where it lacks them. Lengths are parts of the font's size.
// Load<Font>("Quicksand-Bold") finds those in Data/Fonts.
class Font : public Asset {
 public:
  // A file and the fallbacks that fallbacks.json beside it lists; those that this machine lacks are passed
  // over. Throws DataError for a file that is no font.
  static std::shared_ptr<Font> Load(const std::string& file);
  Font(const std::string& file, std::vector<std::string> fallbacks);
  ~Font() override;

  float Ascent() const { return ascent_; }
  float Descent() const { return descent_; }  // Below 0.
  float LineHeight() const { return lineHeight_; }
  float Advance(char32_t letter);
  // How much closer or further apart than usual two letters stand.
  float Kerning(char32_t first, char32_t second);

  // Drawn once and kept; the outline, in pixels, lies around the letter and includes it.
  const Glyph& Draw(char32_t letter, int pixels, int outline);
  // Changes when the pictures kept have been dropped, as too many sizes were asked for: those in use are then
  // to be fetched again, so that the old ones can go.
  int Generation() const { return generation_; }

 private:
  class Face;

  Face& FaceFor(char32_t letter);
  // Fallbacks are opened when a letter needs them; false when there is none left.
  bool OpenFallback();
  Glyph Store(const Image& picture);

  std::vector<std::unique_ptr<Face>> faces_;
  std::vector<std::string> fallbacks_;
  float ascent_ = 0;
  float descent_ = 0;
  float lineHeight_ = 0;
  std::unordered_map<char32_t, std::size_t> faceOf_;
  std::unordered_map<char32_t, float> advances_;
  std::unordered_map<std::uint64_t, float> kernings_;
  std::unordered_map<std::uint64_t, Glyph> glyphs_;
  std::vector<std::shared_ptr<Texture>> pages_;
  // Where the next picture goes: pages are filled row by row.
  int x_ = 0;
  int y_ = 0;
  int rowHeight_ = 0;
  int generation_ = 0;
};

}  // namespace engine
