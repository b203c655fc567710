#include "online/backend/service/Profiles.h"

namespace online::profiles {

using enum BackendErrorCode;

namespace {

constexpr std::size_t kMostStatistics = 200;

bool IsTheServersToWrite(std::string_view statistic) {
  return statistic == "IsOnGroup" || statistic == "ClanRole";
}

std::vector<std::string> TagsOf(PlayerCall& call, std::string_view playerId) {
  std::vector<std::string> tags;
  for (const Row& row : call.db.All("SELECT tag FROM player_tags WHERE player = ? ORDER BY tag", playerId))
    tags.push_back(row.Text(0));
  return tags;
}

}  // namespace

AccountInfo GetAccountInfo(PlayerCall& call, const AccountInfoRequest& request) {
  AccountInfo info{.playerId = Named(call, request.playerId)};
  Row row = call.db
                .One(
                    "SELECT display_name, created, ifnull(user_name, '') FROM players LEFT JOIN passwords ON "
                    "player = id "
                    "WHERE id = ?",
                    info.playerId)
                .value();
  info.displayName = row.Text(0);
  info.created = engine::DateTime::FromUnixMilliseconds(row.Int(1));
  if (info.playerId == call.playerId) info.userName = row.Text(2);
  return info;
}

PlayerProfile GetProfile(PlayerCall& call, const ProfileRequest& request) {
  PlayerProfile profile{.playerId = Named(call, request.playerId)};
  Row row =
      call.db.One("SELECT display_name, avatar_url FROM players WHERE id = ?", profile.playerId).value();
  if (request.view.displayName) profile.displayName = row.Text(0);
  if (request.view.avatarUrl) profile.avatarUrl = row.Text(1);
  if (request.view.tags) profile.tags = TagsOf(call, profile.playerId);
  if (request.view.statistics) profile.statistics = StatisticsOf(call, profile.playerId);
  return profile;
}

DisplayName UpdateDisplayName(PlayerCall& call, const DisplayName& request) {
  RequireText("A name", request.displayName, 3, 25, NameRefused);
  Require(request.displayName.find_first_not_of(' ') != std::string::npos, NameRefused,
          "A name cannot be blank");
  call.db.Run("UPDATE players SET display_name = ? WHERE id = ?", request.displayName, call.playerId);
  return request;
}

Nothing UpdateAvatarUrl(PlayerCall&, const AvatarUrl& request) {
  RequireText("The avatar URL", request.avatarUrl, 0);
  return {};
}

Nothing UpdateStatistics(PlayerCall& call, const StatisticList& request) {
  RequireSize("The number of statistics", request.statistics.size(), kMostStatistics);
  for (const Statistic& statistic : request.statistics) {
    RequireText("A statistic's name", statistic.name);
    if (!IsTheServersToWrite(statistic.name))
      SetStatistic(call, call.playerId, statistic.name, statistic.value);
  }
  RequireSize("The number of statistics", StatisticsOf(call, call.playerId).size(), kMostStatistics);
  return {};
}

StatisticList GetStatistics(PlayerCall& call, const KeyList& request) {
  StatisticList list{StatisticsOf(call, call.playerId)};
  std::erase_if(list.statistics,
                [&](const Statistic& statistic) { return !Selects(request.keys, statistic.name); });
  return list;
}

bool Exists(PlayerCall& call, std::string_view playerId) {
  return call.db.One("SELECT 1 FROM players WHERE id = ?", playerId).has_value();
}

std::string EntityIdOf(PlayerCall& call, std::string_view playerId) {
  std::optional<Row> row = call.db.One("SELECT entity_id FROM players WHERE id = ?", playerId);
  Require(row.has_value(), NoSuchAccount, "There is no such player");
  return row->Text(0);
}

std::string PlayerOfEntity(PlayerCall& call, std::string_view entityId) {
  std::optional<Row> row = call.db.One("SELECT id FROM players WHERE entity_id = ?", entityId);
  Require(row.has_value(), NoSuchAccount, "There is no such player");
  return row->Text(0);
}

std::string Named(PlayerCall& call, const std::string& playerId) {
  if (playerId.empty()) return call.playerId;
  Require(Exists(call, playerId), NoSuchAccount, "There is no such player");
  return playerId;
}

std::vector<Statistic> StatisticsOf(PlayerCall& call, std::string_view playerId) {
  std::vector<Statistic> statistics;

  for (const Row& row : call.db.All(
           "SELECT name, value, max(version) FROM statistics WHERE player = ? GROUP BY name ORDER BY name",
           playerId))
    statistics.push_back({row.Text(0), static_cast<int>(row.Int(1)), static_cast<int>(row.Int(2))});
  return statistics;
}

void SetStatistic(PlayerCall& call, std::string_view playerId, std::string_view name, int value) {
  // The same value again keeps the time at which it was reached.
  call.db.Run(
      "INSERT INTO statistics VALUES (?, ?, 1, ?, ?) "
      "ON CONFLICT DO UPDATE SET value = excluded.value, reached = excluded.reached WHERE value != "
      "excluded.value",
      playerId, name, value, call.now.UnixMilliseconds());
}

void SetAvatarUrl(PlayerCall& call, std::string_view playerId, std::string_view avatarUrl) {
  call.db.Run("UPDATE players SET avatar_url = ? WHERE id = ?", avatarUrl, playerId);
}

}  // namespace online::profiles
