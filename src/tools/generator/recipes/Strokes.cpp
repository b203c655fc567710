/*
 * Draws on a Sketch by turning shapes into single cell writes. Ring, Hexagon and DropLoose are
 * tests handed to Fill; Fill, Paint, Line and the stencils all end in Dot, which does the bounds
 * check for them. Mirror and Flip move whole cells without it. PatchAt and DropLoose share one
 * flood fill, Spread, and differ in their starting cells and in which neighbours may join.
 */
#include "tools/generator/recipes/Strokes.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/data/Random.h"

namespace game::generator {
namespace {

bool Holds(const std::vector<Place>& places, Place place) {
  return std::find(places.begin(), places.end(), place) != places.end();
}

// `reached` is both the result and the queue: cells added at the end are visited later by the same
// loop. The starting cells aren't tested, so callers pass filled ones.
std::vector<Place> Spread(const Sketch& sketch, std::vector<Place> reached,
                          const std::function<bool(Place)>& joins) {
  // Goes by index because push_back may move the elements. Holds keeps a cell from being added
  // twice, which is also what ends the loop.
  for (std::size_t i = 0; i < reached.size(); ++i)
    for (const Place next : reached[i].GetNeighbors())
      if (sketch.IsFilled(next) && joins(next) && !Holds(reached, next)) reached.push_back(next);
  return reached;
}

Role MarkedRole(char mark, Role unmarked) {
  if (mark == '*') return Role::heart;
  return mark == '|' ? Role::link : unmarked;
}

void StencilRow(Sketch& sketch, Place corner, int row, std::string_view text, int firstZone) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char sign = text[i];
    if (sign == ' ' || sign == '.') continue;
    const bool capital = sign >= 'A' && sign <= 'Z';
    // Each row is shifted by one character, and two characters make one cell: character 3 of row 1
    // gives 2 half steps, so column 1. Left of the corner the remainder can be -1, hence the test
    // against 0.
    const int halfSteps = static_cast<int>(i) - row;
    if (halfSteps % 2 != 0 || !(capital || (sign >= 'a' && sign <= 'z')))
      throw std::invalid_argument("A stencil can't have '" + std::string(1, sign) + "' at character " +
                                  std::to_string(i) + " of \"" + std::string(text) + "\"");
    const Role role =
        MarkedRole(i + 1 < text.size() ? text[i + 1] : ' ', capital ? Role::shell : Role::plain);
    // Skips the mark, which would otherwise be read as a sign of its own and throw.
    if (role == Role::heart || role == Role::link) ++i;
    Dot(sketch, corner + Place::FromAxialCoordinates(halfSteps / 2, row),
        {firstZone + sign - (capital ? 'A' : 'a'), role});
  }
}

}  // namespace

int Between(engine::Random& random, int least, int most) {
  return random.Int(least, most + 1);
}

bool Toss(engine::Random& random) {
  return random.Int(0, 2) == 1;
}

// Starts the cell afresh: its third member is reset too, so nothing of an earlier stroke stays.
void Dot(Sketch& sketch, Place place, Ink ink) {
  if (sketch.Has(place)) sketch[place] = {ink.role, ink.zone, {}};
}

void Paint(Sketch& sketch, const std::function<Ink(Place)>& inkAt) {
  for (const Place place : sketch.Places()) Dot(sketch, place, inkAt(place));
}

// `where` is asked between writes, so a test that reads the sketch sees cells this call has
// already changed.
void Fill(Sketch& sketch, Ink ink, const std::function<bool(Place)>& where) {
  for (const Place place : sketch.Places())
    if (where(place)) Dot(sketch, place, ink);
}

// A length of 1 returns `from`; a length of 0 draws nothing and returns the place one step before
// it.
Place Line(Sketch& sketch, Place from, Place step, int length, Ink ink) {
  for (int i = 0; i < length; ++i) Dot(sketch, from + i * step, ink);
  return from + (length - 1) * step;
}

void Ring(Sketch& sketch, Place centre, int radius, Ink ink) {
  Fill(sketch, ink, [=](Place place) { return place.Distance(centre) == radius; });
}

void Hexagon(Sketch& sketch, Place centre, int radius, Ink ink) {
  Fill(sketch, ink, [=](Place place) { return place.Distance(centre) <= radius; });
}

void Stencil(Sketch& sketch, Place corner, std::initializer_list<std::string_view> rows, int firstZone) {
  int row = 0;
  for (const std::string_view text : rows) StencilRow(sketch, corner, row++, text, firstZone);
}

Sketch Stencil(std::initializer_list<std::string_view> rows) {
  Sketch sketch(static_cast<int>(rows.size()));
  Stencil(sketch, Sketch::At(0, 0), rows);
  return sketch;
}

void Mirror(Sketch& sketch) {
  for (const Place place : sketch.Places())
    if (Sketch::X(place) < 0) sketch[Sketch::Mirrored(place)] = sketch[place];
}

void Flip(Sketch& sketch) {
  // Visits the left half only; going over both halves would swap each pair back.
  for (const Place place : sketch.Places())
    if (Sketch::X(place) < 0) std::swap(sketch[place], sketch[Sketch::Mirrored(place)]);
}

std::vector<Place> PatchAt(const Sketch& sketch, Place from) {
  if (!sketch.IsFilled(from)) return {};
  // Compares zones but not roles, so a shell and a heart of one zone belong to the same patch.
  return Spread(sketch, {from}, [&](Place place) { return sketch[place].zone == sketch[from].zone; });
}

void DropLoose(Sketch& sketch) {
  std::vector<Place> ceiling;
  for (int column = 0; column < Sketch::Columns(0); ++column)
    if (sketch.IsFilled(Sketch::At(column, 0))) ceiling.push_back(Sketch::At(column, 0));
  // Worked out in full before Fill erases anything. With an empty first row nothing is held and
  // the whole sketch is cleared.
  const std::vector<Place> held = Spread(sketch, std::move(ceiling), [](Place) { return true; });
  Fill(sketch, kEraser, [&](Place place) { return !Holds(held, place); });
}

}  // namespace game::generator
