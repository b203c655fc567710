#pragma once

#include <ranges>
#include <sstream>
#include <unordered_map>
#include <utility>

#include "engine/base/OrderedMap.h"
#include "foundation/collections/IsMissing.h"
#include "foundation/logging/LogIt.h"

namespace game {

// A map with two directions, in which every key and every value stands once. Refuses, with a line in the log,
// what would break that. Walked in the order of adding.
template <class K, class V>
class OneToOneDictionary {
 public:
  bool TryAddKeyValue(const K& keyToAdd, const V& valueToAdd) {
    if (IsMissing(keyToAdd) || IsMissing(valueToAdd)) return Refuse("Cannot add a null key or a null value.");
    if (ContainsKey(keyToAdd) || ContainsValue(valueToAdd)) {
      LogIt::Warn(this, "key or value already exists. Cannot add to OneToOneDictionary.");
      return false;
    }
    m_keyLookupDictionary[keyToAdd] = valueToAdd;
    m_valueLookupDictionary.emplace(valueToAdd, keyToAdd);
    return true;
  }

  bool TryAddKeyValuePair(const std::pair<K, V>& pair) { return TryAddKeyValue(pair.first, pair.second); }

  bool TryGetValue(const K& key, V& value) const {
    const V* found = m_keyLookupDictionary.Find(key);
    if (found) value = *found;
    return found != nullptr;
  }
  bool TryGetKey(const V& value, K& key) const {
    auto found = m_valueLookupDictionary.find(value);
    if (found != m_valueLookupDictionary.end()) key = found->second;
    return found != m_valueLookupDictionary.end();
  }
  bool ContainsKey(const K& keyToCheck) const { return m_keyLookupDictionary.Has(keyToCheck); }
  bool ContainsValue(const V& valueToCheck) const { return m_valueLookupDictionary.contains(valueToCheck); }

  bool TryRemoveKey(const K& keyToRemove) {
    if (IsMissing(keyToRemove)) return Refuse("Cannot remove a null keyToRemove");
    V value;
    if (!TryGetValue(keyToRemove, value)) return Refuse("Could not find keyToRemove " + Text(keyToRemove));
    return Remove(keyToRemove, value);
  }
  bool TryRemoveValue(const V& valueToRemove) {
    if (IsMissing(valueToRemove)) return Refuse("Cannot remove a null valueToRemove");
    K key;
    if (!TryGetKey(valueToRemove, key)) return Refuse("Could not find valueToRemove " + Text(valueToRemove));
    return Remove(key, valueToRemove);
  }
  void Clear() {
    m_keyLookupDictionary.clear();
    m_valueLookupDictionary.clear();
  }

  // Views that follow later changes, but are not to be walked while the dictionary changes.
  auto Keys() const { return std::views::keys(m_keyLookupDictionary); }
  auto Values() const { return std::views::values(m_keyLookupDictionary); }
  int Count() const { return static_cast<int>(m_keyLookupDictionary.size()); }

 private:
  template <class T>
  static std::string Text(const T& value) {
    std::ostringstream text;
    text << value;
    return text.str();
  }
  bool Refuse(const std::string& why) const {
    LogIt::Error(this, why);
    return false;
  }
  // By value: the arguments may stand in the dictionary itself.
  bool Remove(K key, V value) {
    m_keyLookupDictionary.Erase(key);
    m_valueLookupDictionary.erase(value);
    return true;
  }

  engine::OrderedMap<K, V> m_keyLookupDictionary;
  std::unordered_map<V, K> m_valueLookupDictionary;
};

}  // namespace game
