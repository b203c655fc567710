/*
 * Draws the same picture with fewer changes of texture, by moving batches forward to earlier ones
 * of their kind. Each visible batch becomes a Member and joins a Group, if no group that it would
 * overtake touches its pixels. The groups are then written to a new list one after the other,
 * where DrawList joins their members into one batch.
 */
#include "engine/render/device/GatheredBatches.h"

#include <algorithm>

#include "engine/render/Bounds.h"
#include "engine/render/memory/Rasterizer.h"

namespace engine {
namespace {

using Batch = DrawList::Batch;

struct Member {
  // Points into the list that is being gathered, which must not change meanwhile.
  const Batch* batch;
  PixelRect place;
};

PixelRect Around(const PixelRect& a, const PixelRect& b) {
  const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

// What is drawn together.
struct Group {
  PixelRect clip;
  std::size_t vertices = 0;
  PixelRect place;
  std::vector<Member> members = {};
  // Of the members, the last one of all that come late: thousands take too long to go through.
  std::vector<PixelRect> places = {};

  bool Takes(const Batch& batch, const PixelRect& itsClip) const {
    // Needs a first member, so a new group must get one before the next search.
    const Batch& own = *members.front().batch;
    return own.texture == batch.texture && own.content == batch.content && clip == itsClip &&
           vertices + batch.vertexCount <= DrawList::kMostVertices;
  }
  bool Touches(const PixelRect& other) const {
    const auto touches = [&](const PixelRect& mine) { return !Intersect(mine, other).IsEmpty(); };
    // The rectangle around all members rules out most cases quickly. A merged place may claim a
    // touch where there is none, which costs a batch but never changes the picture.
    return touches(place) && std::ranges::any_of(places, touches);
  }
  void Add(const Member& member) {
    constexpr std::size_t kMostPlaces = 64;
    place = members.empty() ? member.place : Around(place, member.place);
    // From the 65th member on, the last place grows instead.
    if (places.size() < kMostPlaces)
      places.push_back(member.place);
    else
      places.back() = Around(places.back(), member.place);
    vertices += member.batch->vertexCount;
    members.push_back(member);
  }
};

Group& GroupFor(std::vector<Group>& groups, const Member& member, const PixelRect& clip) {
  // Looking further back gains little.
  constexpr std::size_t kMostLookedAt = 64;
  // Of 100 groups, those from 99 down to 36 are looked at.
  const std::size_t end = groups.size() - std::min(groups.size(), kMostLookedAt);
  for (std::size_t i = groups.size(); i > end; --i) {
    // Asked before Touches, since a member may overlap its own group: it is still drawn after the
    // others there. Overlapping a group of another kind ends the search, as going further back
    // would put it underneath.
    if (groups[i - 1].Takes(*member.batch, clip)) return groups[i - 1];
    if (groups[i - 1].Touches(member.place)) break;
  }
  return groups.emplace_back(Group{.clip = clip});
}

}  // namespace

DrawList GatherBatches(const DrawList& list) {
  PixelRect all;
  for (const Batch& batch : list.Batches()) all = Around(all, batch.clip);
  std::vector<Group> groups;
  for (const Batch& batch : list.Batches()) {
    Bounds bounds;
    for (const Vertex& vertex : list.VerticesOf(batch)) bounds.Include(vertex.position);
    const PixelRect pixels = bounds.Pixels(), seen = Intersect(pixels, batch.clip);
    // What lies wholly outside its clip is left out.
    if (seen.IsEmpty()) continue;
    // A clip that cuts nothing off keeps nothing apart.
    const Member member{&batch, seen};
    // Pixels that lie within their own clip also lie within the one around all clips, so such
    // batches can share it.
    GroupFor(groups, member, seen == pixels ? all : batch.clip).Add(member);
  }
  DrawList gathered;
  if (list.Background()) gathered.Clear(*list.Background());
  for (const Group& group : groups)
    for (const Member& member : group.members) gathered.Add(list, *member.batch, group.clip);
  return gathered;
}

}  // namespace engine
