#pragma once

namespace game::generator {

class Sketch;

// Where popping a single group would clear much more than itself, gives the group's outer half a colour of
// its own. So it takes two shots, or a super.
void SplitKeystones(Sketch& sketch, int colorCount);

}  // namespace game::generator
