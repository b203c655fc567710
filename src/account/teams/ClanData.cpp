/*
 * Builds the member count's text, sets a team's logo and names the fields of its record.
 */
#include "account/teams/ClanData.h"

#include "engine/base/Fields.h"

namespace game {

std::string ClanData::MemberCountText() const {
  // The count isn't clamped to the limit; a new record starts at 1 and gives "1/20".
  return std::to_string(clanMemberCount) + "/" + std::to_string(kMostMembers);
}

void ClanData::SetGroupLogo(int selectedBackgroundIndex, int selectedFrameIndex, int selectedProfileIndex) {
  // Changes this record only and checks no range: (3, 1, 5) sets background 3, frame 1 and icon 5.
  clanBackground = selectedBackgroundIndex;
  clanFrame = selectedFrameIndex;
  clanIcon = selectedProfileIndex;
}

void ClanData::Fields(engine::Fields& f) {
  f("clanId", clanId);
  f("ownerId", ownerId);
  f("clanName", clanName);
  f("clanDescription", clanDescription);
  f("isOpen", isOpen);
  f("clanLevel", clanLevel);
  f("playerMinimumLevel", playerMinimumLevel);
  f("clanScore", clanScore);
  f("clanLevelScore", clanLevelScore);
  f("clanMemberCount", clanMemberCount);
  f("clanBackground", clanBackground);
  f("clanFrame", clanFrame);
  f("clanIcon", clanIcon);
}

}  // namespace game
