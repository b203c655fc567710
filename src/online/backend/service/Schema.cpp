/*
 * Holds the SQL script that creates the back-end's tables. The table players is the root:
 * credentials, passwords, sessions, user_data and currencies refer to it, while player_events and
 * table_rows have no such reference. Sessions and events have integer keys that SQLite hands out
 * in rising order, and the code that trims these tables takes a higher id for a newer row. The
 * script also fills password_salt with one random value, so each new database gets its own.
 */
#include "online/backend/service/Schema.h"

namespace online {
namespace {

// Times are milliseconds since 1970.
constexpr char kTables[] = R"(
  CREATE TABLE players (
    id TEXT PRIMARY KEY, entity_id TEXT NOT NULL UNIQUE, created INTEGER NOT NULL, last_login INTEGER NOT NULL,
    display_name TEXT NOT NULL DEFAULT '', avatar_url TEXT NOT NULL DEFAULT ''
  ) WITHOUT ROWID;
  CREATE TABLE credentials (
    kind INTEGER NOT NULL, subject TEXT NOT NULL, player TEXT NOT NULL REFERENCES players,
    PRIMARY KEY (kind, subject)
  ) WITHOUT ROWID;
  CREATE INDEX credentials_by_player ON credentials (player);
  CREATE TABLE passwords (
    user_name TEXT PRIMARY KEY COLLATE NOCASE, hash TEXT NOT NULL, player TEXT NOT NULL UNIQUE REFERENCES players
  ) WITHOUT ROWID;
  CREATE TABLE password_salt (salt TEXT PRIMARY KEY);
  INSERT INTO password_salt VALUES (hex(randomblob(16)));
  CREATE TABLE sessions (
    id INTEGER PRIMARY KEY, ticket_hash TEXT NOT NULL UNIQUE, player TEXT NOT NULL REFERENCES players,
    expires INTEGER NOT NULL
  );
  CREATE INDEX sessions_by_player ON sessions (player);

  CREATE TABLE user_data (
    player TEXT NOT NULL REFERENCES players, key TEXT NOT NULL, value TEXT NOT NULL, is_public INTEGER NOT NULL,
    PRIMARY KEY (player, key)
  );
  CREATE TABLE currencies (
    player TEXT NOT NULL REFERENCES players, code TEXT NOT NULL, balance INTEGER NOT NULL,
    PRIMARY KEY (player, code)
  ) WITHOUT ROWID;

  CREATE TABLE title_data (key TEXT PRIMARY KEY, value TEXT NOT NULL);
  CREATE TABLE player_events (
    id INTEGER PRIMARY KEY, player TEXT NOT NULL, name TEXT NOT NULL, body TEXT NOT NULL, time INTEGER NOT NULL
  );
  CREATE TABLE table_rows (
    table_id TEXT NOT NULL, partition_key TEXT NOT NULL, row_key TEXT NOT NULL, written INTEGER NOT NULL,
    raw_data TEXT NOT NULL, PRIMARY KEY (table_id, partition_key, row_key)
  );
)";

}  // namespace

// The list has one script. Its statements have no IF NOT EXISTS, so it can run only once on a
// database: a second run fails at the first CREATE TABLE.
Schema BackendSchema() {
  return {"backend", {kTables}};
}

}  // namespace online
