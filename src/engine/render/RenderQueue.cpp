/*
 * Keeps the registered renderers in drawing order and draws those that a view's layers include and
 * the clip lets through. Each Draw sorts first, refreshing rank and depth from the renderers.
 * Scene order and canvas membership need walks through the objects, so they are renewed only when
 * the count of structures differs from the one remembered.
 */
#include "engine/render/RenderQueue.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Painter.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

bool StandsOnCanvas(const GameObject& object) {
  for (const GameObject* above = &object; above; above = above->Parent())
    for (const Component* component : above->Components())
      if (*component->Type().type == typeid(Canvas)) return true;
  return false;
}

}  // namespace

RenderQueue& RenderQueue::Instance() {
  static RenderQueue queue;
  return queue;
}

void RenderQueue::Add(Renderer& renderer) {
  entries_.push_back({&renderer, 0, 0, 0, ++lastNumber_});
  // Makes the next Sort fill in the new entry's scene order and canvas flag.
  structures_ = 0;
}

// Entries hold plain pointers, so a renderer must be removed before it is destroyed.
void RenderQueue::Remove(Renderer& renderer) {
  std::erase_if(entries_, [&](const Entry& entry) { return entry.renderer == &renderer; });
}

bool RenderQueue::Entry::operator<(const Entry& other) const {
  if (rank != other.rank) return rank < other.rank;
  if (z != other.z) return z > other.z;
  if (sceneOrder != other.sceneOrder) return sceneOrder < other.sceneOrder;
  // Settles all ties, as the sort isn't stable and equal entries could flicker.
  return number < other.number;
}

// From one frame to the next little changes, so that mostly nothing needs sorting.
void RenderQueue::Sort() {
  bool isRestructured = structures_ != GameObject::Structures();
  structures_ = GameObject::Structures();
  for (Entry& entry : entries_) {
    const Renderer& renderer = *entry.renderer;
    // The layer outweighs any order: layer 1 with order -5 gives 4294967291, still above layer 0
    // with order 100.
    entry.rank = std::int64_t{renderer.sortingLayer_.Index()} << 32;
    entry.rank += renderer.sortingOrder_;
    entry.z = renderer.GetTransform().Position().z;
    if (!isRestructured) continue;
    entry.sceneOrder = renderer.Object().SceneOrder();
    entry.isOnCanvas = StandsOnCanvas(renderer.Object());
  }
  if (!std::ranges::is_sorted(entries_, std::less<>())) std::ranges::sort(entries_, std::less<>());
}

void RenderQueue::Draw(Painter& painter, const Affine& view, LayerMask layers) {
  Sort();
  for (const Entry& entry : entries_) {
    Renderer& renderer = *entry.renderer;
    if (entry.isOnCanvas || !(layers >> renderer.Object().Layer() & 1)) continue;
    Affine map = view * renderer.GetTransform().World();
    if (painter.IsInClip(map.Around(renderer.Bounds()))) renderer.Draw({painter, map});
  }
}

}  // namespace engine
