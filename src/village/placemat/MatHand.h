#pragma once

#include <string>

#include "foundation/collections/int2.h"

namespace game {

class PlacematNpcViewModel;
class PlacematViewModel;

// The player's hand on the mat. While it holds something, everybody stands still; on vacant ground it can be
// dropped, and from anywhere else it goes back. What is put away flies into the storage, and until then the
// mat doesn't scroll.
class MatHand {
 public:
  using Item = PlacematNpcViewModel;

  explicit MatHand(PlacematViewModel& mat) : mat_(mat) {}

  bool IsEmpty() const;
  // An item has told that this property has changed.
  void React(Item& item, const std::string& property);
  // Unless something is still on its way into the storage.
  void LetScroll();

 private:
  // Where the item would land now.
  int2 TileBelow(const Item& item) const;
  bool Fits(const Item& item) const;
  void Drop(Item& item);
  void Store(const Item& item);

  PlacematViewModel& mat_;
};

}  // namespace game
