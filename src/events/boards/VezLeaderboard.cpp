/*
 * Reads and writes challenge scores through the game services' boards and turns their entries into
 * the game's leaderboard rows. A score goes out with the player's metadata dictionary, and
 * GetScores decodes that metadata again through FullRow, while the other reads build PlainRow rows
 * that leave it alone. RaiseScore sends its request without waiting a frame; the other requests
 * wait one first. Failures differ by call: GetScores enters the player with a zero score and tries
 * once more, the range and version reads log and answer nothing, and GetPlayerScore logs and
 * throws on.
 */
#include "events/boards/VezLeaderboard.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "foundation/logging/LogIt.h"
#include "online/GameServices.h"
#include "online/scores/ScoreBoards.h"

namespace game {
namespace {

using engine::Json;
using engine::NextFrame;
using engine::Task;
using online::GameServicesError;
using online::ScoreEntry;

constexpr char kAroundFailed[] = "Error getting VEZ leaderboard around player: ";
constexpr char kVersionFailed[] = "Error getting VEZ leaderboard version: ";

online::ScoreBoards& Boards() {
  return online::GameServices::Instance().Boards();
}

Json Metadata() {
  Json metadata = Json::MakeObject();
  for (const auto& [key, value] : PfUserDataClass::GetPlayerMetadataDictionary()) metadata.Set(key, value);
  return metadata;
}

// Not a coroutine itself, so Metadata() is gathered when Submit is called and not when the
// returned task gets its turn.
Task<> Submit(std::string leaderboard, double score) {
  return Boards().AddPlayerScore(std::move(leaderboard), score, Metadata());
}

// 0 for a key that isn't there; nothing for what is no number.
std::optional<int> IndexIn(const Json& metadata, const char* key) {
  const Json* value = metadata.Find(key);
  if (!value) return 0;
  // A number may stand as text or as a JSON number; both end up as the same text, so "7" and 7
  // each give 7.
  const std::string text = value->IsText() ? value->AsText() : value->Write();
  int index = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), index);
  // from_chars stops at the first character that doesn't fit, so reaching the end has to be
  // checked too: "12" gives 12, while "12x", "1.5", an empty text and a number too large for an
  // int give nothing.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return index;
}

// All or nothing: broken JSON or one index that is no number discards the whole metadata, the good
// indices included. An index that is merely absent passes as 0.
std::optional<MetadataResult> Decode(const std::string& text) {
  if (text.empty()) return std::nullopt;
  try {
    const Json metadata = Json::Parse(text);
    const std::optional<int> background = IndexIn(metadata, PfConstants::PlayerBaseShield);
    const std::optional<int> frame = IndexIn(metadata, PfConstants::PlayerFrameShield);
    const std::optional<int> avatar = IndexIn(metadata, PfConstants::PlayerBaseAvatar);
    if (!background || !frame || !avatar) return std::nullopt;
    return MetadataResult{*background, *frame, *avatar, metadata["PlayerId"].AsText()};
  } catch (const engine::JsonError&) {
    return std::nullopt;
  }
}

// The score is clamped while it is still a double, because casting one that is out of int's range
// is undefined: 3e9 becomes 2147483647. Ranks come in counted from 0 and leave counted from 1, so
// the entry with rank 0 shows as 1.
PlayerLeaderboardEntry PlainRow(const ScoreEntry& entry) {
  using Limits = std::numeric_limits<int>;
  return {.playerID = entry.playerId,
          .playerName = entry.playerName,
          .score = static_cast<int>(std::clamp<double>(entry.score, Limits::min(), Limits::max())),
          .rank = entry.rank + 1};
}

PlayerLeaderboardEntry FullRow(const ScoreEntry& entry) {
  using User = PfUserDataClass;
  PlayerLeaderboardEntry row = PlainRow(entry);
  // Has to be settled before CheckMetadata, as the callback reads it, and from the entry's id,
  // since the callback overwrites row.playerID with the one in the metadata.
  row.isPlayer = entry.playerId == online::GameServices::Instance().PlayerId();
  // Capturing the local row by reference holds only because CheckMetadata runs the callback before
  // it returns.
  VezLeaderboard::CheckMetadata(entry, [&row](const MetadataResult& metadata) {
    row.playerID = metadata.playerId;
    // The player may have chosen another portrait since the last score.
    row.backgroundIndex =
        row.isPlayer ? User::GetStatistic(PfConstants::PlayerBaseShield) : metadata.backgroundIndex;
    row.frameIndex = row.isPlayer ? User::GetStatistic(PfConstants::PlayerFrameShield) : metadata.frameIndex;
    row.avatarIndex = row.isPlayer ? User::GetStatistic(PfConstants::PlayerBaseAvatar) : metadata.avatarIndex;
  });
  // Asked after the callback, so that the friend lists are searched for the id from the metadata.
  // The service's own id is used only where the metadata names none.
  row.isFromFriendView = User::IsAcceptedFriend(row.playerID) || User::IsRequestedFriend(row.playerID) ||
                         User::IsNoTagFriend(row.playerID);
  return row;
}

using RowMaker = PlayerLeaderboardEntry (*)(const ScoreEntry&);

std::vector<PlayerLeaderboardEntry> RowsOf(const std::vector<ScoreEntry>& entries, RowMaker make) {
  std::vector<PlayerLeaderboardEntry> rows;
  for (const ScoreEntry& entry : entries) rows.push_back(make(entry));
  return rows;
}

PlayerLeaderboardScoresPage PageOf(const online::ScorePage& page, RowMaker make) {
  return {page.offset, page.limit, page.total, RowsOf(page.entries, make)};
}

// Shared by the two version queries below. A GameServicesError is logged and becomes nothing, so
// they need no handling of their own; other exceptions pass through.
Task<std::optional<online::ScoreVersion>> ReadLiveVersion(std::string leaderboard) {
  co_await NextFrame();
  try {
    co_return co_await Boards().GetLiveVersion(leaderboard);
  } catch (const GameServicesError& error) {
    LogIt::Log(std::string(kVersionFailed) + error.what());
    co_return std::nullopt;
  }
}

}  // namespace

void VezLeaderboard::CheckMetadata(const ScoreEntry& entry,
                                   const std::function<void(const MetadataResult&)>& callback) {
  // Calling an empty std::function would throw.
  if (!callback) return;
  // Unreadable metadata becomes a default result: all three indices are 0, and the next line fills
  // in the entry's id, so the callback still runs.
  MetadataResult result = Decode(entry.metadata).value_or(MetadataResult());
  if (result.playerId.empty()) result.playerId = entry.playerId;
  callback(result);
}

Task<PlayerLeaderboardScoresPage> VezLeaderboard::GetScores(std::string leaderboard, int offset, int limit) {
  co_await NextFrame();
  try {
    co_return PageOf(co_await Boards().GetScores(leaderboard, offset, limit, true), FullRow);
  } catch (const GameServicesError&) {
    // A service may refuse to show a board to a player who is not on it.
  }
  // Reached only after a GameServicesError, since success has returned above. The retry stands
  // outside the handler because C++ forbids co_await inside a catch block. It happens once: if the
  // submission or the second read fails, the caller gets the exception.
  co_await Submit(leaderboard, 0);
  co_return PageOf(co_await Boards().GetScores(leaderboard, offset, limit, true), FullRow);
}

Task<> VezLeaderboard::AddScore(std::string leaderboard, std::int64_t score) {
  co_await NextFrame();
  // A double holds whole numbers exactly only up to 2^53; larger scores are rounded here.
  co_await Submit(leaderboard, static_cast<double>(score));
}

// At once: in the next frame another player may be signed in.
Task<int> VezLeaderboard::RaiseScore(std::string leaderboard, std::string versionId, int total) {
  co_await Boards().RaisePlayerScore(leaderboard, versionId, total, Metadata());
  // A fixed 0 that says only that the request went through; it is not the new total.
  co_return 0;
}

Task<PlayerLeaderboardScoresPage> VezLeaderboard::GetPaginatedScores(std::string leaderboard, int offset,
                                                                     int limit) {
  co_await NextFrame();
  co_return PageOf(co_await Boards().GetScores(leaderboard, offset, limit, false), PlainRow);
}

Task<std::optional<PlayerLeaderboardScores>> VezLeaderboard::GetLeaderboardAroundPlayer(
    std::string leaderboard, int rangeLimit) {
  co_await NextFrame();
  try {
    // An empty list means that the board had no entries to give, while nothing means that the
    // request failed.
    co_return PlayerLeaderboardScores{
        .entries = RowsOf(co_await Boards().GetPlayerRange(leaderboard, rangeLimit), PlainRow)};
  } catch (const GameServicesError& error) {
    LogIt::Log(std::string(kAroundFailed) + error.what());
    co_return std::nullopt;
  }
}

Task<std::optional<PlayerLeaderboardEntry>> VezLeaderboard::GetPlayerScore(std::string leaderboard,
                                                                           std::string versionId) {
  co_await NextFrame();
  try {
    // Nothing here means that the board has no entry for the player. A failure is thrown on below,
    // so the caller can tell the two apart.
    const std::optional<ScoreEntry> entry = co_await Boards().GetPlayerScore(leaderboard, versionId);
    co_return entry ? std::optional(PlainRow(*entry)) : std::nullopt;
  } catch (const GameServicesError& error) {
    LogIt::Log(std::string(kAroundFailed) + error.what());
    throw;
  }
}

Task<std::optional<std::string>> VezLeaderboard::GetLastLeaderboardVersion(std::string leaderboard) {
  const std::optional<online::ScoreVersion> live = co_await ReadLiveVersion(leaderboard);
  co_return live ? std::optional(live->versionId) : std::nullopt;
}

Task<engine::DateTime> VezLeaderboard::GetNextLeaderboardReset(std::string leaderboard) {
  const std::optional<online::ScoreVersion> live = co_await ReadLiveVersion(leaderboard);
  // Without a live version the answer is a default DateTime, which callers have to recognise, as
  // the return type has no room for "unknown".
  co_return live ? live->nextReset : engine::DateTime();
}

}  // namespace game
