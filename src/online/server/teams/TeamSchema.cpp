/*
 * Lays out the SQL tables for teams, their members, roles, opportunities and life requests. The
 * player is the primary key of team_members and of life_requests, so a player has at most one team
 * and one open request. With foreign keys enforced, deleting a team also deletes its members, and
 * through them their requests and the gifts for those.
 */
#include "online/server/teams/Teams.h"

namespace online::teams {
namespace {

// Times are milliseconds since 1970; the game tells a request's expiry in ticks. What belongs to a team or a
// member goes with it.
constexpr char kTables[] = R"(
  CREATE TABLE teams (
    id TEXT PRIMARY KEY, name TEXT NOT NULL UNIQUE, written INTEGER NOT NULL DEFAULT 0,
    description TEXT NOT NULL DEFAULT '', is_open INTEGER NOT NULL DEFAULT 0, minimum_level INTEGER NOT NULL DEFAULT 0,
    level_score INTEGER NOT NULL DEFAULT 0,
    background INTEGER NOT NULL DEFAULT 0, frame INTEGER NOT NULL DEFAULT 0, icon INTEGER NOT NULL DEFAULT 0
  ) WITHOUT ROWID;
  CREATE INDEX teams_by_name ON teams (name COLLATE NOCASE);
  CREATE TABLE team_members (
    player TEXT PRIMARY KEY REFERENCES players, team TEXT NOT NULL REFERENCES teams ON DELETE CASCADE,
    role INTEGER NOT NULL DEFAULT 0, group_role TEXT NOT NULL DEFAULT '', name TEXT NOT NULL DEFAULT '',
    level INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 0,
    background INTEGER NOT NULL DEFAULT 0, frame INTEGER NOT NULL DEFAULT 0, picture INTEGER NOT NULL DEFAULT 0
  );
  CREATE INDEX team_members_by_team ON team_members (team);
  CREATE TABLE team_roles (
    team TEXT NOT NULL REFERENCES teams ON DELETE CASCADE, id TEXT NOT NULL, name TEXT NOT NULL,
    PRIMARY KEY (team, id)
  ) WITHOUT ROWID;
  CREATE TABLE team_opportunities (
    team TEXT NOT NULL REFERENCES teams ON DELETE CASCADE, kind INTEGER NOT NULL,
    player TEXT NOT NULL REFERENCES players, expires INTEGER NOT NULL, PRIMARY KEY (team, kind, player)
  );
  CREATE INDEX team_opportunities_by_player ON team_opportunities (player);
  CREATE TABLE life_requests (
    player TEXT PRIMARY KEY REFERENCES team_members ON DELETE CASCADE, written INTEGER NOT NULL,
    expiry_ticks INTEGER NOT NULL, record TEXT NOT NULL
  );
  CREATE TABLE life_gifts (
    asker TEXT NOT NULL REFERENCES life_requests ON DELETE CASCADE, giver TEXT NOT NULL, PRIMARY KEY (asker, giver)
  ) WITHOUT ROWID;
)";

}  // namespace

// Inserts elsewhere name just some columns of teams and team_members, so a new column there needs
// a default. The insert into team_roles goes by position, so a new column there means a change in
// Found as well.
Schema Tables() {
  return {"teams", {kTables}};
}

}  // namespace online::teams
