#pragma once

#include "engine/base/Math.h"

namespace engine {
class Fields;
class Text;
}  // namespace engine

namespace game {

// The two looks of a countdown: the usual one, and that of the last hours. They stand among the fields of the
// component that has the text.
class CountdownColors {
 public:
  void Fields(engine::Fields& f);
  void Paint(engine::Text& text, bool isAlert) const;

 private:
  struct Look {
    engine::Color top, bottom, outline;
  };
  Look usual_, alert_;
};

}  // namespace game
