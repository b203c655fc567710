#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/Random.h"
#include "foundation/collections/IsMissing.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Draws one of its options, each as likely as its weight. Weights are never negative.
template <class T>
class Raffle {
 public:
  void SetWeight(const T& option, int weight) {
    if (IsMissing(option)) return LogIt::Error(this, "SetWeight received a null winnable");
    m_weights[option] = weight;
  }
  void ClearAllWeights() { m_weights.clear(); }
  const engine::OrderedMap<T, int>& GetWeights() const { return m_weights; }

  // An empty value, and an error in the log, when nothing has a weight. The options stay as they are.
  T PickWinner() { return PickWinner(m_ticketPicker); }
  T PickWinner(engine::Random& ticketPicker) {
    int total = 0;
    for (const auto& [option, weight] : m_weights) total += weight;
    int ticket = ticketPicker.Int(0, total);
    for (const auto& [option, weight] : m_weights) {
      if (ticket < weight) return option;
      ticket -= weight;
    }
    LogIt::Error(this, "No winner found");
    return T();
  }

 private:
  engine::OrderedMap<T, int> m_weights;
  engine::Random m_ticketPicker;
};

}  // namespace game
