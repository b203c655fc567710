#include "online/backend/service/Newcomers.h"

#include <algorithm>

#include "online/identity/IdentityStore.h"
#include "online/identity/Secrets.h"
#include "online/server/teams/Teams.h"

namespace online::newcomers {
namespace {

// The last index is of those whose last sign-in was within 20 hours of the first.
constexpr char kIndexes[] = R"(
  CREATE INDEX friends_by_other ON friends (other);
  CREATE INDEX blocks_by_other ON blocks (other);
  CREATE INDEX friend_lives_by_sender ON friend_lives (sender);
  CREATE INDEX table_rows_by_key ON table_rows (row_key);
  CREATE INDEX newcomers ON players (last_login) WHERE last_login < created + 72000000;
)";

// In steps of ten minutes, by how long they have played. The last column spares a look at each player.
constexpr char kByTimePlayed[] = R"(
  DROP INDEX newcomers;
  CREATE INDEX newcomers ON players ((last_login - created) / 600000, last_login, created)
    WHERE last_login < created + 72000000;
)";

constexpr char kByArrival[] = R"(
  CREATE INDEX newcomers_by_arrival ON players (created, last_login) WHERE last_login < created + 72000000;
)";

// The triggers count the newcomers of each address. Of players from before, none is known.
constexpr char kByAddress[] = R"(
  ALTER TABLE players ADD COLUMN address INTEGER;
  CREATE INDEX newcomers_by_address ON players (address, (last_login - created) / 600000, last_login)
    WHERE address IS NOT NULL AND last_login < created + 72000000;
  CREATE TABLE crowds (address INTEGER PRIMARY KEY, size INTEGER NOT NULL);
  CREATE INDEX crowds_by_size ON crowds (size);
  CREATE TRIGGER newcomer_came AFTER INSERT ON players
    WHEN new.address IS NOT NULL AND new.last_login < new.created + 72000000 BEGIN
    INSERT INTO crowds VALUES (new.address, 1) ON CONFLICT DO UPDATE SET size = size + 1;
  END;
  CREATE TRIGGER newcomer_came_back AFTER UPDATE OF last_login ON players
    WHEN old.address IS NOT NULL AND old.last_login < old.created + 72000000
      AND new.last_login >= new.created + 72000000 BEGIN
    UPDATE crowds SET size = size - 1 WHERE address = old.address;
  END;
  CREATE TRIGGER newcomer_left AFTER DELETE ON players
    WHEN old.address IS NOT NULL AND old.last_login < old.created + 72000000 BEGIN
    UPDATE crowds SET size = size - 1 WHERE address = old.address;
  END;
  CREATE TRIGGER crowd_ended AFTER UPDATE OF size ON crowds WHEN new.size = 0 BEGIN
    DELETE FROM crowds WHERE address = new.address;
  END;
)";

constexpr int kAtOnce = 20;
// So many at one address are no crowd.
constexpr int kUnderOneRoof = 100;
// So many who came first, and as many of the others, who have played the longest, stay whatever happens:
// friends who have played once are no crowd, and whoever makes one comes after them.
constexpr int kKept = 500;
// Whoever has signed in or saved within this time may still be playing.
constexpr engine::TimeSpan kPlaying{engine::TimeSpan::kHour};
constexpr engine::TimeSpan kBetweenNotes{10 * engine::TimeSpan::kMinute};
// A megabyte, which is the largest save.
constexpr int kFreePages = 256;

constexpr Sql kAllOfAPlayer[] = {
    "DELETE FROM table_rows WHERE row_key IN "
    "(SELECT ?1 UNION SELECT subject FROM credentials WHERE player = ?1 AND kind = 0)",
    "DELETE FROM identity_tokens WHERE issuer = 0 AND subject IN "
    "(SELECT subject FROM credentials WHERE player = ?1 AND kind = 0)",
    "DELETE FROM identity_users WHERE id IN (SELECT subject FROM credentials WHERE player = ?1 AND kind = 0)",
    "DELETE FROM credentials WHERE player = ?1",
    "DELETE FROM passwords WHERE player = ?1",
    "DELETE FROM sessions WHERE player = ?1",
    "DELETE FROM player_tags WHERE player = ?1",
    "DELETE FROM user_data WHERE player = ?1",
    "DELETE FROM currencies WHERE player = ?1",
    "DELETE FROM inventory WHERE player = ?1",
    "DELETE FROM receipts WHERE player = ?1",
    "DELETE FROM scores WHERE holder = ?1",
    "DELETE FROM friends WHERE player = ?1 OR other = ?1",
    "DELETE FROM blocks WHERE player = ?1 OR other = ?1",
    "DELETE FROM friend_lives WHERE player = ?1 OR sender = ?1",
    "DELETE FROM team_opportunities WHERE player = ?1",
    "DELETE FROM players WHERE id = ?1",
};

bool HasRoom(Transaction& db) {
  return db.One("PRAGMA freelist_count")->Int(0) >= kFreePages;
}

// Of the largest crowd, even if they are playing: it would keep everybody else out by never resting.
std::vector<std::string> WhoAreTooMany(Transaction& db) {
  std::vector<std::string> players;
  const auto crowd = db.One("SELECT address, size FROM crowds ORDER BY size DESC LIMIT 1");
  // While nobody else would have to go, it may be a school on its first day.
  const auto beyondAllKept =
      db.One("SELECT 1 FROM players WHERE last_login < created + 72000000 ORDER BY created LIMIT 1 OFFSET ?",
             2 * kKept);
  const int most = beyondAllKept ? kUnderOneRoof : kKept;
  if (!crowd || crowd->Int(1) <= most) return players;
  for (const Row& player :
       db.All("SELECT id FROM players WHERE address = ? AND last_login < created + 72000000 "
              "ORDER BY (last_login - created) / 600000, last_login LIMIT ?",
              crowd->Int(0), std::min<std::int64_t>(crowd->Int(1) - most, kAtOnce)))
    players.push_back(player.Text(0));
  return players;
}

// Those who have played the shortest, and of them the oldest first.
std::vector<std::string> WhoMakeWay(Transaction& db, std::int64_t before) {
  std::vector<std::string> players;
  const auto lastOfTheFirst = db.One(
      "SELECT created FROM players WHERE last_login < created + 72000000 ORDER BY created LIMIT 1 OFFSET ?",
      kKept - 1);
  if (!lastOfTheFirst) return players;
  const auto kept = db.One(
      "SELECT (last_login - created) / 600000, last_login FROM players WHERE last_login < created + 72000000 "
      "AND +created > ? ORDER BY (last_login - created) / 600000 DESC, last_login DESC LIMIT 1 OFFSET ?",
      lastOfTheFirst->Int(0), kKept);
  if (!kept) return players;
  for (std::int64_t played = 0; played <= kept->Int(0) && players.size() < kAtOnce; ++played)
    for (const Row& player :
         db.All("SELECT id FROM players WHERE last_login < created + 72000000 "
                "AND (last_login - created) / 600000 = ? AND last_login < ? AND +created > ? "
                "ORDER BY last_login LIMIT ?",
                played, played < kept->Int(0) ? before : std::min(before, kept->Int(1)),
                lastOfTheFirst->Int(0), kAtOnce))
      players.push_back(player.Text(0));
  return players;
}

}  // namespace

Schema Tables() {
  return {"newcomers", {kIndexes, kByTimePlayed, kByArrival, kByAddress}};
}

std::optional<std::int64_t> AddressOf(const PlayerCall& call) {
  // The game's own server, or one behind a proxy.
  const bool isThisMachine = call.source >> 24 == 127;
  if (call.source == 0 || isThisMachine) return std::nullopt;
  static const std::string key = NewSecret();
  return std::stoll(HashOfSecret(key + std::to_string(call.source)).substr(0, 15), nullptr, 16);
}

void NoteSave(PlayerCall& call) {
  call.db.Run("UPDATE players SET last_login = ? WHERE id = ? AND last_login < ?",
              call.now.UnixMilliseconds(), call.playerId, (call.now - kBetweenNotes).UnixMilliseconds());
}

bool MakeRoom(Transaction& db, engine::DateTime now) {
  if (HasRoom(db)) return true;
  const engine::DateTime before = now - kPlaying;
  IdentityStore(db, now).ForgetWhoNeverPlayed(before, kAtOnce);
  PlayerCall call{db, now};
  std::vector<std::string> players = WhoAreTooMany(db);
  if (players.empty()) players = WhoMakeWay(db, before.UnixMilliseconds());
  for (const std::string& player : players) {
    teams::Depart(call, player);
    for (const Sql& part : kAllOfAPlayer) db.Run(part, player);
    if (HasRoom(db)) return true;
  }
  return false;
}

}  // namespace online::newcomers
