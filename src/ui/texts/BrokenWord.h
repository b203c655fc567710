#pragma once

#include <cstddef>

namespace engine {
class Text;
}

namespace game {

// Where a word that is too long for its line goes on in the next, without a hyphen: the first such byte, or
// npos.
std::size_t FindBrokenWord(engine::Text& text);

}  // namespace game
