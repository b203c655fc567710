/*
 * Collects triangles for later drawing, in one array of vertices and one of indices that the
 * batches share. Add hands out room at the end of both, which the caller fills in. It lengthens
 * the last batch where that is possible and else begins another, so the order of drawing is kept.
 * Only the last batch may grow, since its ranges end where the arrays end.
 */
#include "engine/render/device/DrawList.h"

#include <algorithm>
#include <cstring>

#include "engine/render/device/PainterDevice.h"

namespace engine {
namespace {

template <class T>
bool AreSameBytes(const std::vector<T>& a, const std::vector<T>& b) {
  // Compared bit by bit, so 0.0 and -0.0 count as different though they look alike. Empty vectors
  // are kept from memcmp, which mustn't get a null pointer.
  static_assert(std::is_trivially_copyable_v<T>);
  return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

}  // namespace

void DrawList::Clear(Rgba background) {
  Forget();
  background_ = background;
}

void DrawList::Forget() {
  background_.reset();
  batches_.clear();
  vertices_.clear();
  indices_.clear();
}

DrawList::Part DrawList::Add(DeviceTexture* texture, const PixelRect& clip, std::size_t vertices,
                             std::size_t indices) {
  // Contents of textures are numbered from 1, so 0 is free for none.
  return Add(texture, texture ? texture->Content() : 0, clip, vertices, indices);
}

void DrawList::Add(const DrawList& other, const Batch& batch, const PixelRect& clip) {
  // The content is the one noted in the batch, not the texture's present one. The other list can't
  // be this one, as growing moves the arrays that are read from. If the batch here already has 8
  // vertices, index 2 becomes 10.
  const Part part = Add(batch.texture, batch.content, clip, batch.vertexCount, batch.indexCount);
  std::ranges::copy(other.VerticesOf(batch), part.vertices);
  std::ranges::transform(other.IndicesOf(batch), part.indices,
                         [&](std::uint16_t index) { return static_cast<std::uint16_t>(part.first + index); });
}

DrawList::Part DrawList::Add(DeviceTexture* texture, std::uint64_t content, const PixelRect& clip,
                             std::size_t vertices, std::size_t indices) {
  Batch& batch = BatchFor(texture, content, clip, vertices);
  // Taken before the count grows: it is where the new part starts within its batch. The pointers
  // returned hold only until the next Add, which may move the arrays.
  const std::size_t first = batch.vertexCount;
  batch.vertexCount += vertices;
  batch.indexCount += indices;
  vertices_.resize(batch.firstVertex + batch.vertexCount);
  indices_.resize(batch.firstIndex + batch.indexCount);
  return {vertices_.data() + vertices_.size() - vertices, indices_.data() + indices_.size() - indices, first};
}

DrawList::Batch& DrawList::BatchFor(DeviceTexture* texture, std::uint64_t content, const PixelRect& clip,
                                    std::size_t vertices) {
  if (!batches_.empty()) {
    Batch& last = batches_.back();
    // The limit lets indices within a batch fit 16 bits: 6000 vertices after 60000 start a new
    // batch.
    if (last.texture == texture && last.content == content && last.clip == clip &&
        last.vertexCount + vertices <= kMostVertices)
      return last;
  }
  return batches_.emplace_back(Batch{texture, content, clip, vertices_.size(), 0, indices_.size(), 0});
}

bool DrawList::Uses(const DeviceTexture& texture) const {
  return std::ranges::find(batches_, &texture, &Batch::texture) != batches_.end();
}

std::span<const Vertex> DrawList::VerticesOf(const Batch& batch) const {
  return std::span(vertices_).subspan(batch.firstVertex, batch.vertexCount);
}

std::span<const std::uint16_t> DrawList::IndicesOf(const Batch& batch) const {
  return std::span(indices_).subspan(batch.firstIndex, batch.indexCount);
}

bool operator==(const DrawList& a, const DrawList& b) {
  return a.background_ == b.background_ && a.batches_ == b.batches_ &&
         AreSameBytes(a.vertices_, b.vertices_) && AreSameBytes(a.indices_, b.indices_);
}

}  // namespace engine
