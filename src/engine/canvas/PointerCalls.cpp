#include "engine/canvas/PointerCalls.h"

namespace engine {

ENGINE_COMPONENT(PointerCalls);

void PointerCalls::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("down", down_);
  f("up", up_);
  f("beginDrag", beginDrag_);
  f("endDrag", endDrag_);
}

}  // namespace engine
