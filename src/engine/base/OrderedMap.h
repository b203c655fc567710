/*
 * Keeps entries in a vector, in order of arrival, and a hash table from each key to its index
 * there. Adding and erasing must change both together. A walk hands out the entries themselves, so
 * their values may be changed but their keys must not, or the table no longer matches.
 */
#pragma once

#include <algorithm>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// A map that is walked in the order in which its keys were first added, as tables and saved records need it.
template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<K, V>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) {
    // For a key given twice, the first sets the place and the last the value.
    for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
  }

  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() {
    entries_.clear();
    places_.clear();
  }

  // The pointer holds only until a key is added or erased, since the vector may then move its
  // entries.
  V* Find(const K& key) {
    auto place = places_.find(key);
    return place == places_.end() ? nullptr : &entries_[place->second].second;
  }
  const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const K& key) const { return places_.contains(key); }

  // Adds an empty value for a new key.
  V& operator[](const K& key) {
    auto [place, added] = places_.try_emplace(key, entries_.size());
    if (added) entries_.emplace_back(key, V{});
    return entries_[place->second].second;
  }
  bool Erase(const K& key) {
    auto place = places_.find(key);
    if (place == places_.end()) return false;
    std::size_t at = place->second;
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(at));
    places_.erase(place);
    // Entries behind the gap have moved up by one: after erasing index 1 of 3, index 2 becomes 1.
    // This walks all keys, so erasing takes time in proportion to the size.
    for (auto& [other, index] : places_)
      if (index > at) --index;
    return true;
  }

  // Order counts: the same pairs added in another order are unequal.
  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries_ == b.entries_; }

 private:
  std::vector<Entry> entries_;
  std::unordered_map<K, std::size_t> places_;
};

}  // namespace engine
