/*
 * Draws lists into a picture in memory and redoes only the tiles whose content changed. Collect
 * hashes each shape into the tiles that it may touch, FindChanged compares these hashes with those
 * of the last drawing, PlacesOf joins the changed tiles into rectangles, and Draw renders the
 * shapes there, on several threads if it is much. TakeChanged hands out what changed since it was
 * last called. The shapes point into the list's batches, so they hold only while that list is
 * being drawn.
 */
#include "engine/render/TiledPicture.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/render/Crew.h"
#include "engine/render/MemoryTexture.h"

namespace engine {
namespace {

constexpr int kTile = 32;

// Rounds up: 33 pixels take 2 tiles.
int TilesIn(int pixels) {
  return (pixels + kTile - 1) / kTile;
}

std::uint64_t Mix(std::uint64_t hash, std::uint64_t value) {
  // Each step builds on the last, so the same shapes in another order give another hash, as they
  // may look different.
  hash = (hash ^ value) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 29;
}

std::uint64_t Mix(std::uint64_t hash, const Vertex& vertex) {
  // Zeroed first, so that bytes beyond the vertex don't vary.
  std::uint64_t words[3] = {};
  static_assert(sizeof vertex <= sizeof words);
  std::memcpy(words, &vertex, sizeof vertex);
  for (std::uint64_t word : words) hash = Mix(hash, word);
  return hash;
}

std::uint64_t HashOf(const DrawList::Batch& batch) {
  const PixelRect& clip = batch.clip;
  std::uint64_t hash = batch.content;
  // Another clip can change what is seen while the vertices stay the same.
  for (int side : {clip.x, clip.y, clip.width, clip.height})
    hash = Mix(hash, static_cast<std::uint64_t>(side));
  return hash;
}

// The pixels that it may touch.
class Bounds {
 public:
  void Include(Vec2 place) {
    least_ = {std::min(least_.x, place.x), std::min(least_.y, place.y)};
    most_ = {std::max(most_.x, place.x), std::max(most_.y, place.y)};
  }
  PixelRect Pixels() const {
    // Rounded outwards: from 3.2 to 7.1 gives 3 and a width of 5.
    const int left = Whole(std::floor(least_.x)), top = Whole(std::floor(least_.y));
    return {left, top, Whole(std::ceil(most_.x)) - left, Whole(std::ceil(most_.y)) - top};
  }

 private:
  static constexpr float kFar = 1e6f;
  // Clamped before the cast, which is undefined for a float that no int can hold.
  static int Whole(float place) { return static_cast<int>(std::clamp(place, -kFar, kFar)); }

  Vec2 least_{kFar, kFar};
  Vec2 most_{-kFar, -kFar};
};

// So that no thread has much more to do than the others.
std::vector<PixelRect> CutIntoBands(const std::vector<PixelRect>& places) {
  // A place 150 high is cut into 64, 64 and 22 rows.
  constexpr int kRows = 2 * kTile;
  std::vector<PixelRect> bands;
  for (const PixelRect& place : places)
    for (int y = 0; y < place.height; y += kRows)
      bands.push_back({place.x, place.y + y, place.width, std::min(kRows, place.height - y)});
  return bands;
}

}  // namespace

// No tile counts as taken yet, so the first TakeChanged returns the whole picture.
TiledPicture::TiledPicture(int width, int height)
    : pixels_(width, height),
      columns_(TilesIn(width)),
      rows_(TilesIn(height)),
      shown_(static_cast<std::size_t>(columns_) * rows_),
      untaken_(shown_.size(), true) {
  pixels_.Clear();
}

// Defaulted here, where Crew is a complete type, as crew_ needs it to be destroyed.
TiledPicture::TiledPicture(TiledPicture&&) noexcept = default;
TiledPicture& TiledPicture::operator=(TiledPicture&&) noexcept = default;
TiledPicture::~TiledPicture() = default;

void TiledPicture::Draw(const DrawList& list) {
  // Fills shapes_ and wanted_, on which the next line depends.
  Collect(list);
  Draw(list, PlacesOf(FindChanged()));
}

std::vector<PixelRect> TiledPicture::TakeChanged() {
  std::vector<PixelRect> places = PlacesOf(untaken_);
  untaken_.assign(untaken_.size(), false);
  return places;
}

void TiledPicture::Collect(const DrawList& list) {
  shapes_.clear();
  // Without a background the list is drawn over what is there, so the hashes go on from the shown
  // ones and a tile changes as soon as a shape touches it. With one, they start from its colour
  // alone, and drawing an equal list again changes nothing.
  wanted_ = shown_;
  if (list.Background()) std::ranges::fill(wanted_, Mix(1, std::bit_cast<std::uint32_t>(*list.Background())));
  for (const DrawList::Batch& batch : list.Batches()) Collect(list, batch);
}

void TiledPicture::Collect(const DrawList& list, const DrawList::Batch& batch) {
  const std::uint64_t hashOfBatch = HashOf(batch);
  const std::span vertices = list.VerticesOf(batch);
  const std::span indices = list.IndicesOf(batch);
  // count is set anew in each pass, to the indices of the next shape. Fewer than three left over
  // are ignored.
  for (std::size_t i = 0, count; i + 3 <= indices.size(); i += count) {
    count = IndicesOfShape(vertices, indices.subspan(i));
    Bounds bounds;
    std::uint64_t hash = hashOfBatch;
    for (std::uint16_t index : indices.subspan(i, count)) {
      bounds.Include(vertices[index].position);
      hash = Mix(hash, vertices[index]);
    }
    // Tiles are found from this without another check, so the clip has to lie within the picture.
    const PixelRect around = Intersect(bounds.Pixels(), batch.clip);
    if (around.IsEmpty()) continue;
    shapes_.push_back({&batch, i, count, around});
    // A shape from 30 to 35 touches rows 0 and 1, as TilesIn(35) is 2.
    for (int row = around.y / kTile; row < TilesIn(around.y + around.height); ++row)
      for (int column = around.x / kTile; column < TilesIn(around.x + around.width); ++column) {
        std::uint64_t& tile = wanted_[static_cast<std::size_t>(row) * columns_ + column];
        tile = Mix(tile, hash);
      }
  }
}

TiledPicture::Marks TiledPicture::FindChanged() {
  Marks changed(shown_.size());
  for (std::size_t i = 0; i < shown_.size(); ++i) {
    changed[i] = wanted_[i] != shown_[i];
    // Only ever set here: marks from earlier drawings wait until TakeChanged clears them.
    if (changed[i]) untaken_[i] = true;
  }
  // wanted_ is left with the old hashes, which the next Collect overwrites.
  shown_.swap(wanted_);
  return changed;
}

// Neighbours in a row together, and with those below that are as wide.
std::vector<PixelRect> TiledPicture::PlacesOf(const Marks& tiles) const {
  std::vector<PixelRect> places;
  std::vector<std::size_t> lastAt(columns_);  // That begins in a column, counted from 1.
  for (int row = 0; row < rows_; ++row) {
    const auto first = tiles.begin() + std::ptrdiff_t{row} * columns_, last = first + columns_;
    for (auto begin = std::find(first, last, true), end = begin; begin != last;
         begin = std::find(end, last, true)) {
      end = std::find(begin, last, false);
      const int x = static_cast<int>(begin - first) * kTile, y = row * kTile;
      // The last tiles may reach beyond the picture: at a width of 100 the fourth ends at 100, not
      // at 128.
      const PixelRect place = Intersect({x, y, static_cast<int>(end - begin) * kTile, kTile},
                                        {0, 0, pixels_.Width(), pixels_.Height()});
      // A run grows the place above if it begins in the same column, is as wide and touches it.
      // Columns 2 to 4 in rows 0 and 1 thus become one place of 96 by 64. An entry from a row
      // further up fails the last test.
      std::size_t& above = lastAt[begin - first];
      if (above > 0 && places[above - 1].width == place.width &&
          places[above - 1].y + places[above - 1].height == y) {
        places[above - 1].height += place.height;
      } else {
        places.push_back(place);
        above = places.size();
      }
    }
  }
  return places;
}

void TiledPicture::Draw(const DrawList& list, const std::vector<PixelRect>& places) {
  // Less is done sooner than others have woken up.
  constexpr int kMuch = 1 << 18;
  int pixels = 0;
  for (const PixelRect& place : places) pixels += place.width * place.height;
  // The limit is 262144 pixels, as many as 512 by 512.
  if (pixels < kMuch) {
    for (const PixelRect& place : places) DrawPlace(list, place);
    return;
  }
  constexpr int kMostThreads = 4;
  const int cores = static_cast<int>(std::thread::hardware_concurrency());
  // Made for the first big drawing and kept. The number is 3 with four cores or more, and 0 with
  // one or when it isn't known.
  if (!crew_) crew_ = std::make_unique<Crew>(std::clamp(cores, 1, kMostThreads) - 1);
  const std::vector<PixelRect> bands = CutIntoBands(places);
  // The bands don't overlap and shapes_ is only read, so the calls don't write to the same pixels.
  crew_->Do(static_cast<int>(bands.size()), [&](int i) { DrawPlace(list, bands[i]); });
}

void TiledPicture::DrawPlace(const DrawList& list, const PixelRect& place) {
  if (list.Background()) pixels_.Fill(place, *list.Background());
  // In the order of the list, so that later shapes cover earlier ones.
  for (const Shape& shape : shapes_) {
    // A shape may reach beyond the place into tiles that didn't change, so only its part within is
    // drawn.
    const PixelRect part = Intersect(shape.around, place);
    if (part.IsEmpty()) continue;
    const DrawList::Batch& batch = *shape.batch;
    DrawShape(pixels_, batch.clip, part, MemoryTexture::BitmapOf(batch.texture), list.VerticesOf(batch),
              list.IndicesOf(batch).subspan(shape.firstIndex, shape.indexCount));
  }
}

}  // namespace engine
