#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/logging/LogIt.h"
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
  // Built by Init, in the order of the items. They point into Items: who adds or removes one calls Init
  // again.
  engine::OrderedMap<std::string, T*> ItemsDictionary;
  std::map<int, T*> ItemsIndexDictionary;

  void Fields(engine::Fields& f) override { f("Items", Items); }

  // False, and an error in the log, where two items have one name; the name then finds the first.
  virtual bool Init() {
    ItemsDictionary = {};
    ItemsIndexDictionary.clear();
    indexed_ = Extent();
    bool isSound = true;
    for (int index = 0; T & item : Items) {
      ItemsIndexDictionary[index++] = &item;
      if (!ItemsDictionary.Has(item.dataName)) {
        ItemsDictionary[item.dataName] = &item;
        continue;
      }
      LogIt::Error(this, "Two items are named \"" + item.dataName + "\"");
      isSound = false;
    }
    return isSound;
  }

  // Null for a name, or a position, that no item has.
  T* LoadItemById(const std::string& id) {
    EnsureInit();
    T** item = ItemsDictionary.Find(id);
    return item ? *item : nullptr;
  }
  T* LoadItemByIndex(int index) {
    EnsureInit();
    auto item = ItemsIndexDictionary.find(index);
    return item == ItemsIndexDictionary.end() ? nullptr : item->second;
  }

  // The items with their labels, for a tool's drop-down.
  std::vector<std::pair<std::string, T*>> GetEnumerable() {
    std::vector<std::pair<std::string, T*>> choices;
    for (T& item : Items) choices.emplace_back(item.dataName, &item);
    return choices;
  }

 private:
  std::pair<const T*, std::size_t> Extent() const { return {Items.data(), Items.size()}; }
  void EnsureInit() {
    if (indexed_ != Extent()) Init();
  }

  std::pair<const T*, std::size_t> indexed_;
};

}  // namespace game
