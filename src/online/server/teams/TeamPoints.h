#pragma once

#include <string>
#include <string_view>

#include "online/server/teams/Teams.h"

// The points of the team battle: the statistic "MemberGroupScore" of the team, which its owner's repeats.
// Every member has a share in them, which grows no faster than anybody can play, and leaves with the member.
// So no share can spoil the others.
namespace online::teams::points {

// What the member's game says was won. More than one can win in that time isn't counted.
void Add(PlayerCall& call, const Member& member, int count);
// After a change of the members or the owner.
void Update(PlayerCall& call, std::string_view teamId);
// Gives back the own points to somebody who was the owner.
void ShowShare(PlayerCall& call, std::string_view playerId);

}  // namespace online::teams::points
