#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {

class GameObject;

// A part of a widget that opens above all else, such as a list or a menu. It is switched off in its template.
class Overlay {
 public:
  bool IsOpen() const;
  void Open();
  void Close();
  // Moves it as far as it takes to see the whole of it, once it has its content.
  void KeepInView();

  Ref<GameObject> part;

 private:
  Vec2 moved_;
};

}  // namespace engine
