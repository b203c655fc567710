#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "tools/generator/Sketch.h"

// What recipes draw with. Later strokes cover earlier ones, and what falls outside the sketch is left out.
namespace game::generator {

using Place = Sketch::Place;

// What a stroke leaves in a cell.
struct Ink {
  int zone = 0;
  Role role = Role::plain;
};
inline constexpr Ink kEraser{0, Role::empty};

// Both ends can come up.
int Between(engine::Random& random, int least, int most);
bool Toss(engine::Random& random);

void Dot(Sketch& sketch, Place place, Ink ink);
// Asks for the ink of every cell.
void Paint(Sketch& sketch, const std::function<Ink(Place)>& inkAt);
void Fill(Sketch& sketch, Ink ink, const std::function<bool(Place)>& where);
// Returns the last cell of the line; `step` is one of VectorHex's six directions.
Place Line(Sketch& sketch, Place from, Place step, int length, Ink ink);
void Ring(Sketch& sketch, Place centre, int radius, Ink ink);
// Radius 1 has seven cells.
void Hexagon(Sketch& sketch, Place centre, int radius, Ink ink);

// Draws a picture written like a level's board, with the odd rows indented; its first character lies on
// `corner`.
// "." leaves a cell as it is, "a" to "z" are the zones from `firstZone` on. A capital is the same zone as a
// shell; "*" after a letter makes it a heart and "|" a link:
//   " A A",
//   "A b*A",
//   " A c|"
// Throws std::invalid_argument for any other character, and for a cell that stands between two places.
void Stencil(Sketch& sketch, Place corner, std::initializer_list<std::string_view> rows, int firstZone = 0);
Sketch Stencil(std::initializer_list<std::string_view> rows);

// Copies the left half onto the right one.
void Mirror(Sketch& sketch);
// Swaps left and right.
void Flip(Sketch& sketch);

// The filled cells that are joined to `from` through cells of its zone: what one shot pops.
std::vector<Place> PatchAt(const Sketch& sketch, Place from);
// Erases what doesn't hang on the first row.
void DropLoose(Sketch& sketch);

}  // namespace game::generator
