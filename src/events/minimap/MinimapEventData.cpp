/*
 * Reads event maps and the rewards of their levels. A list of checkpoints is cut at "+", and each
 * piece goes through CreateFromString(). Start and end dates stay as text until they are first
 * asked for, and ToString() asks for them too.
 */
#include "events/minimap/MinimapEventData.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

using engine::DateTime;
using Checkpoint = MinimapRewardCheckpointData;

// With their blanks, and the empty ones too: what a piece means goes by its place.
std::vector<std::string_view> Pieces(std::string_view text, char separator) {
  // "a,,b" gives "a", "" and "b", and an empty text gives one empty piece, so the result is never
  // empty. The pieces are views, and the text must outlive them.
  std::vector<std::string_view> pieces;
  for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    pieces.push_back(text.substr(0, end));
  pieces.push_back(text);
  return pieces;
}

}  // namespace

std::optional<Checkpoint> Checkpoint::CreateFromString(std::string_view text) {
  if (text.empty()) return std::nullopt;
  // Needs a name of its own, since the parts are views into it until the reward id is copied out.
  const std::string bare = Without(Without(std::string(text), "{"), "}");
  const std::vector<std::string_view> parts = Pieces(bare, ',');
  // Parts after the fourth are ignored.
  if (parts.size() < 4) {
    engine::Log::Error("Invalid number of parameters for reward check point -> " + bare);
    return std::nullopt;
  }
  const std::optional<int> level = engine::ParseInt(parts[0]);
  if (!level) {
    engine::Log::Error("Unable to parse levelIndex for reward checkpoint. Returning null. -> " + bare);
    return std::nullopt;
  }
  // Only the level is required. An amount that can't be parsed becomes 0, so "{5,x,?,9}" pays
  // between 0 and 9, and the id is taken with its blanks.
  return Checkpoint{*level, std::string(parts[1]), engine::ParseInt(parts[2]).value_or(0),
                    engine::ParseInt(parts[3]).value_or(0)};
}

std::optional<std::vector<Checkpoint>> Checkpoint::CreateListFromString(std::string_view text) {
  if (text.empty()) return std::nullopt;
  std::vector<Checkpoint> list;
  // Empty pieces drop out without a line in the log. A text with no readable piece gives an empty
  // list, not nullopt.
  for (std::string_view piece : Pieces(text, '+'))
    if (auto checkpoint = CreateFromString(piece)) list.push_back(std::move(*checkpoint));
  return list;
}

std::string Checkpoint::ToString() const {
  // The outer braces are added apart from the pattern, where braces mark the places.
  // CreateFromString() can read the result back as long as the id holds no comma or brace.
  return "{" + engine::Format("{0},{1},{2},{3}", levelIndex, rewardId, minAmount, maxAmount) + "}";
}

void Checkpoint::Fields(engine::Fields& f) {
  f("levelIndex", levelIndex);
  f("rewardId", rewardId);
  f("minAmount", minAmount);
  f("maxAmount", maxAmount);
}

std::optional<DateTime> MinimapEventData::DateCache::Of(const std::string& text) const {
  // A failed read isn't kept and is tried again at the next call. Once a date is held, editing the
  // text in place no longer changes it.
  if (!date) date = ParseEventDate(text);
  return date;
}

std::optional<DateTime> MinimapEventData::parsedStartTime() const {
  return m_parsedStartTime.Of(startDateTime);
}

std::optional<DateTime> MinimapEventData::parsedEndTime() const {
  return m_parsedEndTime.Of(endDateTime);
}

std::string MinimapEventData::ToString() const {
  const auto line = [](const char* label, std::string_view value) {
    return engine::Format("{0}: {1}\n", label, value);
  };
  const auto date = [](std::optional<DateTime> time) {
    return time ? time->Format("MM/dd/yyyy HH:mm:ss") : "";
  };
  return line("Minimap Event ID:", ID) + line("parsedStartTime:", date(parsedStartTime())) +
         line("parsedEndTime:", date(parsedEndTime())) +
         line("requiredLevel:", std::to_string(requiredLevel)) + line("Event type:", engine::EnumName(type)) +
         line("Is Roguelike:", isRoguelike ? "True" : "False") +
         line("Show Reward:", showReward ? "True" : "False") + line("Playable Wumple Id:", playableWumpleId);
}

// The date caches aren't among the fields, because they follow from the two texts.
void MinimapEventData::Fields(engine::Fields& f) {
  f("ID", ID);
  f("minVersion", minVersion);
  f("requiredLevel", requiredLevel);
  f("maxLevel", maxLevel);
  f("header_id", header_id);
  f("eventFtueBlurb_id", eventFtueBlurb_id);
  f("eventPreLevelBlurb_id", eventPreLevelBlurb_id);
  f("eventTimeRunningOutBlurb_id", eventTimeRunningOutBlurb_id);
  f("facebookWinShare_id", facebookWinShare_id);
  f("facebookWinImage_id", facebookWinImage_id);
  f("startDateTime", startDateTime);
  f("endDateTime", endDateTime);
  f("rewardPool", rewardPool);
  f("levelsFileList", levelsFileList);
  f("hoursBeforeComingSoon", hoursBeforeComingSoon);
  f("filesToDownload", filesToDownload);
  f("type", type);
  f("isRoguelike", isRoguelike);
  f("playableWumpleId", playableWumpleId);
  f("rewardCheckpoints", rewardCheckpoints);
  f("showReward", showReward);
  f("loadFilesBeforeSceneLoad", loadFilesBeforeSceneLoad);
}

}  // namespace game
