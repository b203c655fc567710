#pragma once

#include <string>

namespace engine {
class Fields;
}

namespace game {

// Admins and the owner are a team's officers.
enum class ClanRole { Member = 0, Admin = 1, Owner = 2 };

// The statistic "ClanRole" of a player without a team.
inline constexpr int kNoClanRole = -1;

namespace ClanRoleUtils {
// Throws std::invalid_argument for a number that is no role.
std::string ToLocalizedString(ClanRole role);
}  // namespace ClanRoleUtils

// One row of a team's member list.
struct ClanMember {
  std::string playerId;
  std::string entityID;
  std::string displayName;
  // A ClanRole.
  int playerRole = 0;
  int playerLevel = 0;
  int playerRank = 0;
  int playerScore = 0;
  // The three pictures of the avatar.
  int backgroundIndex = 0;
  int frameIndex = 0;
  int profileIndex = 0;

  ClanRole Role() const { return static_cast<ClanRole>(playerRole); }

  void Fields(engine::Fields& f);
  bool operator==(const ClanMember&) const = default;
};

}  // namespace game
