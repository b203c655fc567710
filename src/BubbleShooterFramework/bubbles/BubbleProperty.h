#pragma once

#include <string_view>

#include "BubbleShooterFramework/loading/SaveData.h"

namespace shooter {

// What a kind of bubble keeps in levels and board snapshots. It tells that in one list, which reads and
// writes:
//
//   void CloudBubble::KeyAndPropertyNameMapping(BubbleProperties& p) {
//     BaseBubble::KeyAndPropertyNameMapping(p);
//     p("height", height_);
//     p("rain", *this, &CloudBubble::Rain, &CloudBubble::SetRain);
//   }
struct BubbleProperties {
  // One of the two.
  SaveData* written = nullptr;
  const SaveData* read = nullptr;

  template <class T>
  void operator()(std::string_view key, T& field) {
    if (written) return written->Add(key, field);
    if (const SaveValue* value = read->Find(key)) field = value->As<T>();
  }
  template <class Kind, class Getter, class T, class Setter>
  void operator()(std::string_view key, Kind& bubble, T (Getter::*get)() const, void (Setter::*set)(T)) {
    if (written) return written->Add(key, (bubble.*get)());
    if (const SaveValue* value = read->Find(key)) (bubble.*set)(value->As<T>());
  }
};

}  // namespace shooter
