#pragma once

#include <string>

namespace game {

// A team's record.
struct ClanData {
  std::string clanId;
};

}  // namespace game
