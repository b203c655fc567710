#pragma once

#include "engine/routines/Routine.h"

namespace game {

// To free a large record takes a good part of a frame. Started with it, this leaves that to the next one.
template <class Large>
engine::Routine ForgetLater([[maybe_unused]] Large large) {
  co_await engine::NextFrame();
}

}  // namespace game
