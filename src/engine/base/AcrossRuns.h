#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>

namespace engine {

// What a start reads from files that no run changes, and never changes itself. A player's process has one run
// and keeps nothing here. Tests have many, of which each would spend most of its time on reading the same
// again:
//
//   skeleton = AcrossRuns::Get<Skeleton>(file, [&] { return ReadSkeleton(file); });
//
// Main thread only.
class AcrossRuns {
 public:
  // From now on, or no longer. What was kept stays for the next time.
  static void Keep(bool isOn) { isOn_ = isOn; }

  // What was made for this key, which holds all that it depends on. Nothing is kept of a null or an
  // exception.
  template <class T>
  static std::shared_ptr<T> Get(const std::string& key, const std::function<std::shared_ptr<T>()>& make) {
    if (!isOn_) return make();
    if (auto kept = Find(typeid(T), key))
      return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(kept));
    std::shared_ptr<T> made = make();
    if (made) Add(typeid(T), key, made);
    return made;
  }

  // The same for what changes in use: each run gets a copy of its own.
  template <class T>
  static T Copy(const std::string& key, const std::function<T()>& make) {
    if (!isOn_) return make();
    return *Get<const T>(key, [&] { return std::make_shared<const T>(make()); });
  }

 private:
  static std::shared_ptr<const void> Find(std::type_index type, const std::string& key);
  static void Add(std::type_index type, const std::string& key, std::shared_ptr<const void> made);

  static inline bool isOn_ = false;
};

}  // namespace engine
