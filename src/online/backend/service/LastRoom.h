#pragma once

#include <mutex>
#include <string>
#include <unordered_map>

#include "online/backend/service/PlayerCall.h"

namespace online {

// While little of the disk is free, players go on saving, but no crowd of accounts may grow into what is
// left.
class LastRoom {
 public:
  // For the work of one player, within its transaction. Throws when the player, or all at the same address,
  // would have grown by too much since little was free.
  void Work(PlayerCall& call, const std::function<void()>& work);
  // Whenever enough is free.
  void Forget();

 private:
  std::mutex lock_;
  // In pages of the database.
  std::unordered_map<std::string, std::int64_t> ofPlayers_;
  std::unordered_map<std::uint64_t, std::int64_t> ofHouseholds_;
};

}  // namespace online
