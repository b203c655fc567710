#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "foundation/services/QzScriptableObject.h"

namespace game {

// What every entry of a list asset has. An entry's own Fields calls this one first.
struct BaseData {
  std::string id;
  std::string dataName;

  void Fields(engine::Fields& f) {
    f("id", id);
    f("dataName", dataName);
  }
};

// A data asset that is a list of records, found by name or by position.
template <class T>
class QzScriptableList : public QzScriptableObject {
 public:
  std::vector<T> Items;

  void Fields(engine::Fields& f) override { f("Items", Items); }

  // Null for a name, or a position, that no item has.
  T* LoadItemById(const std::string& id) {
    auto item = std::ranges::find(Items, id, &T::dataName);
    return item == Items.end() ? nullptr : &*item;
  }
  T* LoadItemByIndex(int index) {
    return index >= 0 && index < static_cast<int>(Items.size()) ? &Items[index] : nullptr;
  }
};

}  // namespace game
