#pragma once

#include <mutex>
#include <string>
#include <string_view>

#include "online/backend/service/PlayerCall.h"

namespace online {

// From where the owner of each user name has signed in, so that a stranger's wrong guesses don't keep the
// owner out. Only of the latest few addresses is anything kept, and that is a hash. Its key is a file of its
// own: whoever gets hold of a copy of the database can't try all addresses there are. Without the file nobody
// is known any more, until they sign in again. On any thread.
class KnownHouseholds {
 public:
  explicit KnownHouseholds(std::string keyFile) : keyFile_(std::move(keyFile)) {}

  // What the caller's address is known by; empty when nobody has signed in from it under this name.
  std::string Find(PlayerCall& call, std::string_view userName);
  // After the password was right.
  void Remember(PlayerCall& call);

 private:
  std::string HashOf(const PlayerCall& call, std::string_view player);

  const std::string keyFile_;
  std::mutex lock_;
  std::string key_;
};

}  // namespace online
