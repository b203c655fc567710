#pragma once

#include <condition_variable>
#include <cstdint>
#include <list>
#include <mutex>
#include <unordered_map>

#include "engine/machine/DateTime.h"

namespace online {

class Server;

// Lets a few do slow work at a time, while others wait on their threads. First comes whose address has asked
// the least of late, and of too many who wait the last is refused: so whoever asks without end, from however
// many addresses, keeps back nobody who asks now and then. Nor do those who wait hold up the server's end.
class FairQueue {
 public:
  FairQueue(const Server& server, std::size_t mostAtOnce, std::size_t mostWaiting)
      : server_(server), mostAtOnce_(mostAtOnce), mostWaiting_(mostWaiting) {}

  // Around the work.
  class Turn {
   public:
    // Waits for it, or throws a Refusal; once the server ends, a ServiceError.
    Turn(FairQueue& queue, std::uint64_t source);
    ~Turn();
    Turn(const Turn&) = delete;

   private:
    FairQueue& queue_;
  };

 private:
  struct Place {
    int askedBefore = 0;
    enum { Waits, HasTurn, IsRefused } state = Waits;
  };

  // All with the lock.
  int CountAsked(std::uint64_t source);
  void Insert(Place& place);
  void CallNext();
  void EndTurn();

  const Server& server_;
  const std::size_t mostAtOnce_, mostWaiting_;
  std::mutex lock_;
  std::condition_variable changed_;
  std::size_t working_ = 0;
  std::list<Place*> waiting_;
  // By household, and since when.
  std::unordered_map<std::uint64_t, int> asked_;
  engine::DateTime since_;
};

}  // namespace online
