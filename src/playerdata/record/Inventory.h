#pragma once

#include <algorithm>
#include <climits>
#include <functional>

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

namespace game {

// How many things of each kind the player holds.
template <class T>
class Inventory {
 public:
  Inventory() = default;
  // The call-back belongs to the inventory in play: a copy has none, and it stays when other counts are put
  // in.
  Inventory(const Inventory& other) : items(other.items) {}
  Inventory& operator=(const Inventory& other) {
    items = other.items;
    return *this;
  }

  void Add(T itemType, int quantity) {
    Change(itemType, quantity);
    Tell();
  }
  void Remove(T itemType, int quantity) {
    if (!items.Has(itemType)) return;
    if (Change(itemType, -static_cast<long long>(quantity)) < 1) items.Erase(itemType);
    Tell();
  }
  // These two don't call back.
  void RemoveAll(T itemType) { items.Erase(itemType); }
  void Clear() { items.clear(); }

  int GetQuantity(T itemType) const {
    const int* count = items.Find(itemType);
    return count ? *count : 0;
  }

  void Fields(engine::Fields& f) { f("items", items); }

  engine::OrderedMap<T, int> items;
  // Of whichever screen set it last. It outlives the screen: let it hold a Ref.
  std::function<void()> onInventoryUpdated;

 private:
  int Change(T itemType, long long by) {
    int& count = items[itemType];
    return count = static_cast<int>(std::clamp<long long>(count + by, INT_MIN, INT_MAX));
  }
  void Tell() const {
    // A copy, for it may put another in its place.
    if (auto callBack = onInventoryUpdated) callBack();
  }
};

}  // namespace game
