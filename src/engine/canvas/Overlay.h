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
  // Once it has all its content: moves it as far as it takes to see the whole of it.
  void KeepInView();

  Ref<GameObject> part;

 private:
  Vec2 moved_;
};

}  // namespace engine
