#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/physics/Physics.h"

namespace engine {

class Painter;
class Renderer;

// All renderers that are switched on, in the order in which they are drawn.
class RenderQueue {
 public:
  static RenderQueue& Instance();

  void Add(Renderer& renderer);
  void Remove(Renderer& renderer);
  // The map leads from the world to pixels. What lies outside of the present clip is passed over.
  void Draw(Painter& painter, const Affine& view, LayerMask layers);

 private:
  struct Entry {
    Renderer* renderer;
    std::int64_t rank = 0;  // Sorting layer and order in one.
    float z = 0;
    int sceneOrder = 0;
    std::uint32_t number;  // For several on one object.
    bool isOnCanvas = false;

    bool operator<(const Entry& other) const;
  };

  void Sort();

  std::vector<Entry> entries_;
  std::uint64_t structures_ = 0;
  std::uint32_t lastNumber_ = 0;
};

}  // namespace engine
