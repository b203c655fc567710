#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/render/Rasterizer.h"

namespace engine {

class Crew;

// What a device shows that draws in memory. Little changes from one frame to the next, so only those tiles
// are drawn whose triangles aren't the ones that they show. The pixels are the same as if all were drawn.
class TiledPicture {
 public:
  TiledPicture(int width, int height);
  TiledPicture(TiledPicture&&) noexcept;
  TiledPicture& operator=(TiledPicture&&) noexcept;
  ~TiledPicture();

  void Draw(const DrawList& list);
  const Bitmap& Pixels() const { return pixels_; }
  // The places that have changed since the last call.
  std::vector<PixelRect> TakeChanged();

 private:
  // One or two triangles.
  struct Shape {
    const DrawList::Batch* batch;
    std::size_t firstIndex;  // In the batch.
    std::size_t indexCount;
    PixelRect around;
  };
  using Marks = std::vector<bool>;  // One for each tile.

  void Collect(const DrawList& list);
  void Collect(const DrawList& list, const DrawList::Batch& batch);
  Marks FindChanged();
  std::vector<PixelRect> PlacesOf(const Marks& tiles) const;
  void Draw(const DrawList& list, const std::vector<PixelRect>& places);
  void DrawPlace(const DrawList& list, const PixelRect& place);

  Bitmap pixels_;
  int columns_;
  int rows_;
  // Hashes of the triangles in each tile.
  std::vector<std::uint64_t> shown_;
  std::vector<std::uint64_t> wanted_;
  Marks untaken_;
  std::vector<Shape> shapes_;
  std::unique_ptr<Crew> crew_;  // Only where much changes at once.
};

}  // namespace engine
