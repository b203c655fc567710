#pragma once

#include <string>

namespace engine {
class Fields;
}

namespace game {

// A team's record.
struct ClanData {
  static constexpr int kMostMembers = 20;

  std::string clanId;
  std::string ownerId;
  std::string clanName;
  std::string clanDescription;
  // A player joins an open team at once, and applies to a closed one.
  bool isOpen = false;
  int clanLevel = 1;
  int playerMinimumLevel = 1;
  int clanScore = 0;
  // The total of the members' levels.
  int clanLevelScore = 0;
  int clanMemberCount = 1;
  // The three pictures of the logo.
  int clanBackground = 0;
  int clanFrame = 0;
  int clanIcon = 0;

  // "7/20"
  std::string MemberCountText() const;
  void SetGroupLogo(int selectedBackgroundIndex, int selectedFrameIndex, int selectedProfileIndex);

  void Fields(engine::Fields& f);
  bool operator==(const ClanData&) const = default;
};

}  // namespace game
