/*
 * Redraws just the tiles of a picture whose content has changed. Collect notes the shapes of a
 * list and folds their hashes into wanted_ for the tiles they touch; FindChanged compares that
 * with shown_; the places that differ are then drawn, on several threads if they are large. The
 * order matters, since drawing needs the shapes_ that Collect has gathered. Separately, untaken_
 * gathers changes over several draws until TakeChanged hands them out.
 */
#include "engine/render/memory/TiledPicture.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <thread>
#include <utility>

#include "engine/render/Bounds.h"
#include "engine/render/memory/Crew.h"
#include "engine/render/memory/MemoryTexture.h"

namespace engine {
namespace {

std::uint64_t Mix(std::uint64_t hash, std::uint64_t value) {
  // The result depends on the order of the values, so the same triangles drawn in another order
  // count as a change.
  hash = (hash ^ value) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 29;
}

std::uint64_t Mix(std::uint64_t hash, const Vertex& vertex) {
  // Zeroed so that bytes beyond the vertex don't vary from call to call.
  std::uint64_t words[3] = {};
  static_assert(sizeof vertex <= sizeof words);
  std::memcpy(words, &vertex, sizeof vertex);
  for (std::uint64_t word : words) hash = Mix(hash, word);
  return hash;
}

std::uint64_t HashOf(const DrawList::Batch& batch) {
  const PixelRect& clip = batch.clip;
  std::uint64_t hash = batch.content;
  for (int side : {clip.x, clip.y, clip.width, clip.height})
    hash = Mix(hash, static_cast<std::uint64_t>(side));
  return hash;
}

// So that no thread has much more to do than the others.
std::vector<PixelRect> CutIntoBands(const std::vector<PixelRect>& places) {
  // A place 150 rows high becomes bands of 64, 64 and 22.
  constexpr int kRows = 2 * TileGrid::kSide;
  std::vector<PixelRect> bands;
  for (const PixelRect& place : places)
    for (int y = 0; y < place.height; y += kRows)
      bands.push_back({place.x, place.y + y, place.width, std::min(kRows, place.height - y)});
  return bands;
}

}  // namespace

// Nothing has been taken yet, so the first TakeChanged reports the whole picture.
TiledPicture::TiledPicture(int width, int height)
    : pixels_(width, height), grid_(width, height), shown_(grid_.Count()), untaken_(grid_.Count(), true) {
  pixels_.Clear();
}

// Defined here, where Crew is a complete type, as unique_ptr needs it to be for deleting.
TiledPicture::TiledPicture(TiledPicture&&) noexcept = default;
TiledPicture& TiledPicture::operator=(TiledPicture&&) noexcept = default;
TiledPicture::~TiledPicture() = default;

void TiledPicture::Draw(const DrawList& list) {
  Collect(list);
  Draw(list, grid_.PlacesOf(FindChanged()));
}

std::vector<PixelRect> TiledPicture::TakeChanged() {
  return grid_.PlacesOf(std::exchange(untaken_, TileGrid::Marks(grid_.Count())));
}

void TiledPicture::Collect(const DrawList& list) {
  shapes_.clear();
  // Without a background the list is drawn over what is there, so its hashes go on from those
  // shown and the tiles it touches count as changed.
  wanted_ = shown_;
  if (list.Background()) std::ranges::fill(wanted_, Mix(1, std::bit_cast<std::uint32_t>(*list.Background())));
  for (const DrawList::Batch& batch : list.Batches()) Collect(list, batch);
}

void TiledPicture::Collect(const DrawList& list, const DrawList::Batch& batch) {
  const std::uint64_t hashOfBatch = HashOf(batch);
  const std::span vertices = list.VerticesOf(batch);
  for (std::span indices = list.IndicesOf(batch); indices.size() >= 3;) {
    const std::span shape = indices.first(IndicesOfShape(vertices, indices));
    indices = indices.subspan(shape.size());
    Bounds bounds;
    std::uint64_t hash = hashOfBatch;
    for (std::uint16_t index : shape) {
      bounds.Include(vertices[index].position);
      hash = Mix(hash, vertices[index]);
    }
    const PixelRect around = Intersect(bounds.Pixels(), batch.clip);
    if (around.IsEmpty()) continue;
    // Points into the list, so shapes_ is of use only while that list lives. The next Collect
    // clears it.
    shapes_.push_back({&batch, shape, around});
    grid_.Visit(around, [&](std::size_t tile) { wanted_[tile] = Mix(wanted_[tile], hash); });
  }
}

TileGrid::Marks TiledPicture::FindChanged() {
  TileGrid::Marks changed(grid_.Count());
  for (std::size_t tile = 0; tile < changed.size(); ++tile) {
    if (wanted_[tile] == shown_[tile]) continue;
    // changed serves this draw alone, while untaken_ keeps its mark until TakeChanged.
    changed[tile] = untaken_[tile] = true;
  }
  // wanted_ gets the old hashes, which the next Collect overwrites.
  shown_.swap(wanted_);
  return changed;
}

void TiledPicture::Draw(const DrawList& list, const std::vector<PixelRect>& places) {
  // Less is done sooner than others have woken up.
  constexpr int kMuch = 1 << 18;
  int pixels = 0;
  for (const PixelRect& place : places) pixels += place.width * place.height;
  if (pixels < kMuch) {
    for (const PixelRect& place : places) Draw(list, place);
    return;
  }
  constexpr int kMostThreads = 4;
  const int cores = static_cast<int>(std::thread::hardware_concurrency());
  // hardware_concurrency may return 0 where the number isn't known, which counts as one core and
  // gives a crew of 0; eight cores give 3. The crew is kept for later draws.
  if (!crew_) crew_ = std::make_unique<Crew>(std::clamp(cores, 1, kMostThreads) - 1);
  const std::vector<PixelRect> bands = CutIntoBands(places);
  // Bands don't overlap, so the threads write different pixels, and they merely read shapes_ and
  // the list.
  crew_->Do(static_cast<int>(bands.size()), [&](int i) { Draw(list, bands[i]); });
}

void TiledPicture::Draw(const DrawList& list, const PixelRect& place) {
  if (list.Background()) pixels_.Fill(place, *list.Background());
  for (const Shape& shape : shapes_) {
    // Shapes keep the list's order, so later ones cover earlier ones as in a full drawing.
    const PixelRect part = Intersect(shape.around, place);
    if (part.IsEmpty()) continue;
    DrawShape(pixels_, shape.batch->clip, part, MemoryTexture::BitmapOf(shape.batch->texture),
              list.VerticesOf(*shape.batch), shape.indices);
  }
}

}  // namespace engine
