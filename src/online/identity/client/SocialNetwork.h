#pragma once

#include <string>
#include <vector>

#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace online {

// Where players have their friends. Ours offers two make-believe accounts on a sheet.
class SocialNetwork : public Replaceable<SocialNetwork> {
 public:
  struct Answer {
    enum class Outcome { Success, Cancelled, Failed };

    Outcome outcome = Outcome::Failed;
    std::string userId;
    std::string accessToken;
    std::string error;
  };

  static std::unique_ptr<SocialNetwork> MakeOwn();

  // Asks the player. Always ends, and in a later frame.
  virtual engine::Task<Answer> Login(std::vector<std::string> permissions) = 0;
};

}  // namespace online
