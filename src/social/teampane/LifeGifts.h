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
  // The server takes none for who needs no more, or has left.
  static void Send(const RequestInfo& request, std::function<void(bool isAnswered)> done);

  // What a life may earn: nothing unless the remote configuration says.
  static CoinRange GetCoinRange();
  static int GetRandomCoinAmount();
};

}  // namespace game
