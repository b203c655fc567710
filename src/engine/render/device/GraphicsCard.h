#pragma once

namespace engine {

// Whether a window may be drawn by something else than the processor. Asks the system alone: OpenGL itself
// takes 60 MB to be loaded, only to tell that there is no card.
bool HasGraphicsCard();

// Who names a renderer for SDL gets it, whatever draws.
bool IsRendererNamed();

}  // namespace engine
