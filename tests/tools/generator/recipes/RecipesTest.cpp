/*
 * Draws panels with the recipes for shapes and structures and checks that they are sound and
 * depend on the seed alone. FaultOf puts the first fault of a panel into words, and Drawn turns a
 * sketch into text, which serves both to compare two sketches and to show a bad one. The other
 * tests give hand-drawn stencils to the patch evening and to the stencil reader itself.
 */
#include <gtest/gtest.h>

#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/data/Random.h"
#include "tools/generator/recipes/Patches.h"
#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

// In the signs of a stencil, a line for each row.
std::string Drawn(const Sketch& sketch) {
  std::string text;
  for (const Place place : sketch.Places()) {
    // Row 0 begins with a line break, too, so that a panel in a message starts on a line of its
    // own.
    if (place.Col() == 0) text += place.Row() % 2 == 0 ? "\n" : "\n ";
    const Cell& cell = sketch[place];
    const char first = cell.role == Role::shell ? 'A' : 'a';
    text += cell.role == Role::empty ? '.' : static_cast<char>(first + cell.zone % 26);
    text += cell.role == Role::heart ? '*' : cell.role == Role::link ? '|' : ' ';
  }
  return text;
}

// Empty for a sound panel.
std::string FaultOf(const Sketch& panel) {
  if (panel.Rows() < 6 || panel.Rows() > 14 || panel.Rows() % 2 != 0) return "wrong number of rows";
  Sketch held = panel;
  DropLoose(held);
  bool reachesLastRow = false;
  for (const Place place : panel.Places()) {
    if (!panel.IsFilled(place)) continue;
    // DropLoose worked on the copy, so a cell filled here but gone there was loose.
    if (!held.IsFilled(place)) return "loose cells";
    reachesLastRow |= place.Row() == panel.Rows() - 1;
  }
  return reachesLastRow ? "" : "an empty last row";
}

TEST(Recipes, AllDrawSoundPanelsThatVaryWithTheSeedAlone) {
  std::set<std::string_view> names;
  for (const auto recipes : {ShapeRecipes(), StructureRecipes()})
    for (const Recipe& recipe : recipes) {
      SCOPED_TRACE(recipe.name);
      EXPECT_TRUE(names.insert(recipe.name).second);
      std::set<std::string> panels;
      for (std::uint64_t seed = 0; seed < 40; ++seed) {
        engine::Random random(seed);
        const Sketch panel = recipe.draw(random);
        EXPECT_EQ(FaultOf(panel), "") << "seed " << seed << Drawn(panel);
        panels.insert(Drawn(panel));
      }
      // The 40 seeds may repeat a panel, but must give at least 8 different ones.
      EXPECT_GE(panels.size(), 8u);
      engine::Random first(1), again(1);
      EXPECT_EQ(Drawn(recipe.draw(first)), Drawn(recipe.draw(again)));
    }
  EXPECT_GE(names.size(), 40u);
}

// The patch of 21 a is split between a and d, the single b join the d next to them, and the two
// pairs in the last row touch nothing filled, so they go.
TEST(Recipes, EvenPatchesHalveTheLargeJoinCrumbsAndDropTheLoose) {
  // clang-format off
  const Sketch drawing = Stencil({"a a a a a a a a a a a",
                                  " a a a a a a a a a a",
                                  "b . . . . c*. . . . b",
                                  " . . d d . . d d . ."});
  const Sketch even =    Stencil({"a a a a a a a a a a a",
                                  " d d d d d d d d d d",
                                  "d . . . . c*. . . . d",
                                  " . . . . . . . . . ."});
  // clang-format on
  EXPECT_EQ(Drawn(WithEvenPatches(drawing)), Drawn(even));
}

TEST(Recipes, AStencilRefusesUnknownSignsAndCellsBetweenPlaces) {
  EXPECT_THROW(Stencil({"a ?"}), std::invalid_argument);
  // Row 1 has to start with a blank; here its cells would lie between two places.
  EXPECT_THROW(Stencil({"a a", "a a"}), std::invalid_argument);
}

}  // namespace
}  // namespace game::generator
