#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"

namespace engine {
class Random;
}

namespace game::generator {

// What a cell is to the level, which tells where special bubbles matter.
enum class Role {
  empty,
  plain,
  link,   // Much hangs on it: a chain, a stem, the end of a bridge.
  shell,  // It stands between the player and something else: a wall, a lid, a rind.
  heart,  // What the player works towards: a core, a pocket, the end of a pendant.
};

struct Cell {
  Role role = Role::empty;
  // Cells of one zone get one colour, and zones that touch get different ones.
  int zone = 0;
  // Once dressed: what stands here, in the words of a level's text; "%" is the zone's colour ("% +
  // FogBubble").
  std::string bubbles;
};

// A board, or a part of one, before it has colours. Even rows have eleven cells, odd rows ten.
class Sketch {
 public:
  using Place = shooter::VectorHex;

  explicit Sketch(int rows) : cells_(static_cast<std::size_t>(rows * Columns(0))) {}

  static constexpr int Columns(int row) { return 11 - (row & 1); }
  static constexpr Place At(int column, int row) { return Place::FromColumnRowCoordinates(column, row); }
  static constexpr Place Mirrored(Place p) { return At(Columns(p.Row()) - 1 - p.Col(), p.Row()); }
  // In bubbles from the board's middle: -5 to 5.
  static constexpr float X(Place p) { return static_cast<float>(2 * p.Col() + (p.Row() & 1) - 10) / 2; }

  int Rows() const { return static_cast<int>(cells_.size()) / Columns(0); }
  bool Has(Place p) const {
    return p.Row() >= 0 && p.Row() < Rows() && p.Col() >= 0 && p.Col() < Columns(p.Row());
  }
  bool IsFilled(Place p) const { return Has(p) && (*this)[p].role != Role::empty; }
  Cell& operator[](Place p) { return cells_[IndexOf(p)]; }
  const Cell& operator[](Place p) const { return cells_[IndexOf(p)]; }

  // From the top left, row by row.
  std::vector<Place> Places() const {
    std::vector<Place> places;
    for (int row = 0; row < Rows(); ++row)
      for (int column = 0; column < Columns(row); ++column) places.push_back(At(column, row));
    return places;
  }

 private:
  static std::size_t IndexOf(Place p) { return static_cast<std::size_t>(p.Row() * Columns(0) + p.Col()); }

  std::vector<Cell> cells_;
};

// Draws one panel of 6 to 14 rows, an even number, differently for each draw of chance. All of it hangs on
// its first row, and its last row isn't empty, so that panels can hang one below the other.
struct Recipe {
  std::string_view name;
  Sketch (*draw)(engine::Random&);
};

std::span<const Recipe> ShapeRecipes();
std::span<const Recipe> StructureRecipes();

}  // namespace game::generator
