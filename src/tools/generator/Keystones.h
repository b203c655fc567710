#pragma once

namespace game::generator {

class Sketch;

// Where a single shot would clear much, gives half of its group a colour of its own, and so on:
// what holds much ends as single bubbles, which take two balls, but one super.
void SplitKeystones(Sketch& sketch, int colorCount);

}  // namespace game::generator
