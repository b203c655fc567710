#pragma once

#include <stop_token>

namespace game {

// Holds the source of a token for waits that can be cancelled. It cancels nothing itself.
class CancellationTokenHelper {
 public:
  // After Dispose, one that can never be cancelled.
  std::stop_token CancellationToken() const { return m_CancellationTokenSource.get_token(); }
  void Dispose() { m_CancellationTokenSource = std::stop_source(std::nostopstate); }

 private:
  std::stop_source m_CancellationTokenSource;
};

}  // namespace game
