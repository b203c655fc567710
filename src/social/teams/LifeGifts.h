#pragma once

#include <functional>
#include <string>

namespace engine {
class Fields;
}

namespace game {

struct RequestInfo;

struct CoinRange {
  int minWeeklyCoinsReward = 0;
  int maxWeeklyCoinsReward = 0;

  void Fields(engine::Fields& f);
};

// The lives that the player gives to team mates who ask for some. Each earns a few coins.
class LifeGifts {
 public:
  // Not needed is a life for whom others have sent all lives, too late one for who has left the team or asks
  // no more.
  enum class Outcome { Arrived, NotNeeded, TooLate, Unanswered };

  static void Send(const RequestInfo& request, std::function<void(Outcome)> done);

  // What a life may earn: nothing unless the remote configuration says.
  static CoinRange GetCoinRange();
  static int GetRandomCoinAmount();
};

}  // namespace game
