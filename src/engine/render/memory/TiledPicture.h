#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/render/device/DrawList.h"
#include "engine/render/memory/Rasterizer.h"
#include "engine/render/memory/TileGrid.h"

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
  // One triangle, or two that make up a parallelogram.
  struct Shape {
    const DrawList::Batch* batch;
    std::span<const std::uint16_t> indices;
    PixelRect around;
  };

  void Collect(const DrawList& list);
  void Collect(const DrawList& list, const DrawList::Batch& batch);
  TileGrid::Marks FindChanged();
  void Draw(const DrawList& list, const std::vector<PixelRect>& places);
  void Draw(const DrawList& list, const PixelRect& place);

  Bitmap pixels_;
  TileGrid grid_;
  // For each tile a hash of its triangles.
  std::vector<std::uint64_t> shown_;
  std::vector<std::uint64_t> wanted_;
  TileGrid::Marks untaken_;
  std::vector<Shape> shapes_;
  std::unique_ptr<Crew> crew_;  // Only where much has changed at once.
};

}  // namespace engine
