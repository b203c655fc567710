/*
 * Hands out rows and takes them back, and creates one only when none is free. GetEntry moves a row
 * to the used list, and ReturnEntry switches it off and moves it back. As both lists are static,
 * DisableAllEntries and ClearPool reach the rows of every pool of the same class.
 */
#pragma once

#include <vector>

#include "engine/base/PerRun.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace game {

// Rows that are used again. All pools of one class of row share theirs.
template <class T>
class PoolHelper {
 public:
  // The prefab and the parent count only for a new row; a reused one stays under the parent it
  // has.
  T& GetEntry(const engine::Template& prefab, engine::GameObject& parent) {
    std::erase(*availableEntries, nullptr);  // They have gone with their scene.
    if (availableEntries->empty())
      return *usedEntries->emplace_back(engine::Instantiate(prefab, &parent).template Get<T>());
    T& entry = *usedEntries->emplace_back(availableEntries->front());
    availableEntries->erase(availableEntries->begin());
    entry.Object().SetActive(true);
    return entry;
  }

  void ReturnEntry(T& entry) {
    entry.Object().SetActive(false);
    // Only a row that was in use becomes free, so returning one twice doesn't list it twice.
    if (std::erase(*usedEntries, &entry)) availableEntries->emplace_back(&entry);
  }

  void DisableAllEntries() {
    // Walks over a copy, because ReturnEntry erases from the list itself.
    for (const auto& entry : std::vector(*usedEntries))
      if (entry) ReturnEntry(*entry);
    usedEntries->clear();
  }

  void ClearPool() {
    for (Entries* entries : {&*usedEntries, &*availableEntries})
      for (const auto& entry : std::exchange(*entries, {}))
        if (entry) engine::Destroy(&entry->Object());
  }

 private:
  using Entries = std::vector<engine::Ref<T>>;

  static inline engine::PerRun<Entries> availableEntries, usedEntries;
};

}  // namespace game
