#pragma once

#include <string>
#include <vector>

namespace game {

// What the game in play has asked this server for without an answer, by the receipts under which it asks
// again. They are in the record, so each stays until it is settled: after a kill, on the way over other
// servers, and when the game is joined with another that waits for something, too. Whoever adds or settles
// one saves the record, together with what came of it.
struct UnansweredCalls {
  const char* kind;

  void Add(const std::string& receipt) const;
  // False if the game in play isn't waiting for that: it was settled, or is another player's by now.
  bool Settle(const std::string& receipt) const;
  // The oldest first.
  std::vector<std::string> Receipts() const;
};

// Lives from team mates: "<lives>:<guid>".
inline constexpr UnansweredCalls kTakenLives{"takenLives"};
// A life for a team mate, by the request that it answers.
inline constexpr UnansweredCalls kSentLives{"sentLife"};

}  // namespace game
