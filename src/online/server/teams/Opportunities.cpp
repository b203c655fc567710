/*
 * Applications and invitations share the table team_opportunities and are told apart by kind_.
 * Every read passes over rows that have expired, so nothing depends on their removal, which Open
 * does along the way. Rights are left to the callers.
 */
#include "online/server/teams/Opportunities.h"

#include "online/backend/service/Profiles.h"

namespace online::teams {
namespace {

// Relies on the order of columns in both queries below: team, player, entity id, expiry.
std::vector<Opportunity> OpportunitiesIn(const std::vector<Row>& rows) {
  std::vector<Opportunity> found;
  for (const Row& row : rows)
    found.push_back(
        {row.Text(0), row.Text(1), row.Text(2), engine::DateTime::FromUnixMilliseconds(row.Int(3))});
  return found;
}

}  // namespace

Opportunity Opportunities::Open(PlayerCall& call, const std::string& teamId,
                                const std::string& playerId) const {
  engine::DateTime expires = call.now + kLifetime;
  // Clears the team's expired rows of both kinds, not just this one.
  call.db.Run("DELETE FROM team_opportunities WHERE team = ? AND expires <= ?", teamId,
              call.now.UnixMilliseconds());
  // Renewing replaces the row, so one opened on day 1 and again on day 5 stands until day 12, and
  // moves to the end of the lists, which are sorted by rowid.
  call.db.Run("REPLACE INTO team_opportunities VALUES (?, ?, ?, ?)", teamId, kind_, playerId,
              expires.UnixMilliseconds());
  return {teamId, playerId, profiles::EntityIdOf(call, playerId), expires};
}

void Opportunities::Close(PlayerCall& call, std::string_view teamId, std::string_view playerId) const {
  call.db.Run("DELETE FROM team_opportunities WHERE team = ? AND kind = ? AND player = ?", teamId, kind_,
              playerId);
}

// At the very moment of expiry it no longer stands, which matches the deletion in Open.
bool Opportunities::Stands(PlayerCall& call, std::string_view teamId, std::string_view playerId) const {
  return call.db
      .One("SELECT 1 FROM team_opportunities WHERE team = ? AND kind = ? AND player = ? AND expires > ?",
           teamId, kind_, playerId, call.now.UnixMilliseconds())
      .has_value();
}

std::vector<Opportunity> Opportunities::OfTeam(PlayerCall& call, std::string_view teamId) const {
  return OpportunitiesIn(call.db.All(
      "SELECT team, player, entity_id, expires FROM team_opportunities o JOIN players ON id = player "
      "WHERE team = ? AND kind = ? AND expires > ? ORDER BY o.rowid",
      teamId, kind_, call.now.UnixMilliseconds()));
}

std::vector<Opportunity> Opportunities::OfPlayer(PlayerCall& call, std::string_view playerId) const {
  return OpportunitiesIn(call.db.All(
      "SELECT team, player, entity_id, expires FROM team_opportunities o JOIN players ON id = player "
      "WHERE player = ? AND kind = ? AND expires > ? ORDER BY o.rowid",
      playerId, kind_, call.now.UnixMilliseconds()));
}

}  // namespace online::teams
