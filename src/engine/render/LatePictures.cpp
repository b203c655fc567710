#include "engine/render/LatePictures.h"

#include "engine/objects/Time.h"
#include "engine/render/Painter.h"

namespace engine {

Routine WaitForLatePictures() {
  constexpr double kMostSeconds = 3;
  const double end = Time::Real() + kMostSeconds;
  const auto isWhole = [] {
    Painter* painter = Painter::Latest();
    if (painter) painter->HurryLatePictures();
    return !painter || !painter->HasLeftOut();
  };
  // What a scene makes at its start is drawn in its second frame.
  for (int i = 0; i < 2; ++i) co_await NextFrame();
  while (!isWhole() && Time::Real() < end) co_await NextFrame();
}

}  // namespace engine
