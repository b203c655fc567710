#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/render/device/Vertex.h"

namespace engine {

class DeviceTexture;

// Triangles that wait to be drawn, in batches of one texture and one clip. Pixels and colours are multiplied
// by their alpha; y points down. Two lists are equal when they draw the same picture.
class DrawList {
 public:
  struct Batch {
    DeviceTexture* texture;  // None for colours alone.
    std::uint64_t content;   // The texture's, as it is to be drawn.
    PixelRect clip;
    std::size_t firstVertex;
    std::size_t vertexCount;
    std::size_t firstIndex;
    std::size_t indexCount;

    friend bool operator==(const Batch&, const Batch&) = default;
  };
  // Of a batch, to be filled in. Indices count from its first vertex.
  struct Part {
    Vertex* vertices;
    std::uint16_t* indices;
    std::size_t first;
  };
  static constexpr std::size_t kMostVertices = 65535;

  // Nothing is seen of what came before.
  void Clear(Rgba background);
  void Forget();
  Part Add(DeviceTexture* texture, const PixelRect& clip, std::size_t vertices, std::size_t indices);
  // A batch of another list, with a clip that shows as much of it.
  void Add(const DrawList& other, const Batch& batch, const PixelRect& clip);

  bool IsEmpty() const { return !background_ && batches_.empty(); }
  bool Uses(const DeviceTexture& texture) const;
  // None where the batches are drawn over what is there.
  const std::optional<Rgba>& Background() const { return background_; }
  const std::vector<Batch>& Batches() const { return batches_; }
  std::span<const Vertex> VerticesOf(const Batch& batch) const;
  std::span<const std::uint16_t> IndicesOf(const Batch& batch) const;

  friend bool operator==(const DrawList& a, const DrawList& b);

 private:
  Part Add(DeviceTexture* texture, std::uint64_t content, const PixelRect& clip, std::size_t vertices,
           std::size_t indices);
  Batch& BatchFor(DeviceTexture* texture, std::uint64_t content, const PixelRect& clip, std::size_t vertices);

  std::optional<Rgba> background_;
  std::vector<Batch> batches_;
  std::vector<Vertex> vertices_;
  std::vector<std::uint16_t> indices_;
};

}  // namespace engine
