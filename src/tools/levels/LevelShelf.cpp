/*
 * Keeps a folder of level files in step with a folder of level texts. ListLevelTexts turns the
 * path of a text into a ShelvedLevel and takes it only if the path built back from that is where
 * the text lies. MakeLevelFiles compares the stamps of those texts with the ledger of the last
 * build, converts what has changed, deletes files whose level is gone and writes the metadata. The
 * ledger also remembers which levels have a captive, so the metadata needs no second look at
 * unchanged texts.
 */
#include "tools/levels/LevelShelf.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "tools/levels/LevelText.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Files;
using engine::Json;
using enum InfinityLevelDifficulty;

constexpr int kLevelsInAFolder = 100;
// The story frees somebody after each of these, so they are missions whatever their boards hold.
constexpr int kStoryMissions[] = {1, 10, 20, 25};

// The levels must be sorted for the binary search. Just the number right before a level is looked
// for: with 1, 2 and 5 in a playlist, 4 is reported and 3 isn't.
void ReportGaps(const std::vector<ShelvedLevel>& levels, const std::string& texts,
                std::vector<std::string>& problems) {
  for (const ShelvedLevel& level : levels) {
    const ShelvedLevel before{level.isEvent, level.playlist, level.number - 1};
    if (!level.IsOfMap() && level.number > 1 && !std::ranges::binary_search(levels, before))
      problems.push_back(texts + "/" + before.TextPath() + ": is missing from its playlist");
  }
}

// Not by Files::Write, which waits for the disk: that would take longer than all else.
void WriteFile(const fs::path& path, engine::ByteView content) {
  fs::create_directories(path.parent_path());
  // The content goes to a file beside the target, which is then renamed over it, so a build that
  // breaks off halfway leaves the old file rather than a part of the new one.
  const fs::path part = path.string() + ".part";
  std::ofstream file(part, std::ios::binary);
  file.write(reinterpret_cast<const char*>(content.data()), static_cast<std::streamsize>(content.size()));
  // Closing flushes what is still buffered. Tested before that, the stream could hide a write that
  // fails at the end; a file that couldn't be opened is caught here too.
  file.close();
  if (!file) throw std::runtime_error(path.string() + " can't be written");
  fs::rename(part, path);
}

// A file that is missing or can't be read differs from any text, even an empty one, so it is
// written.
void WriteIfChanged(const std::string& path, const std::string& text) {
  if (Files::ReadText(path) != text) WriteFile(path, text);
}

// What is remembered of a level file from one build to the next.
struct Made {
  std::string stamp;  // Of its text and its maker.
  bool hasCaptive = false;
};
using Makings = std::map<std::string, Made>;  // By the file's path.

// Without a ledger the map is empty, and all levels are made anew. Reading ends at the first entry
// that doesn't fit. The fields are split at blanks, so neither a path nor the maker's version may
// hold one.
Makings ReadMakings(const std::string& path) {
  Makings ledger;
  std::ifstream lines(path);
  std::string file;
  for (Made made; lines >> file >> made.stamp >> made.hasCaptive;) ledger[file] = made;
  return ledger;
}

// The map is sorted by path, so the same makings give the same text, and WriteIfChanged can leave
// the ledger alone.
std::string TextOf(const Makings& ledger) {
  std::string text;
  for (const auto& [file, made] : ledger)
    text += file + " " + made.stamp + (made.hasCaptive ? " 1\n" : " 0\n");
  return text;
}

// Time of change, size and version, joined by commas. This spares reading the text: a changed text
// is noticed by its time or its size, and a new version makes all stamps differ.
std::string StampOf(const std::string& text, const std::string& makerVersion) {
  return std::to_string(fs::last_write_time(text).time_since_epoch().count()) + "," +
         std::to_string(fs::file_size(text)) + "," + makerVersion;
}

// The level, or null for a text with problems.
std::shared_ptr<FlatLevelData> MakeFile(const std::string& text, const std::string& file,
                                        std::vector<std::string>& problems) {
  // Kept apart from the problems of other texts, so that these alone decide whether the level
  // counts and get the path of this text in front.
  std::vector<std::string> own;
  auto level = ReadLevelText(Files::ReadText(text).value_or(""), own);
  try {
    // The reader accepts a text without a board or shots, but such a level can't be played, so it
    // gets no file.
    if (level && (level->bubbles.empty() || level->bubbleCount <= 0))
      throw std::runtime_error("has no bubbles or no shots");
    // Errors of the file system are runtime errors as well, so a folder that can't be made becomes
    // a problem of this level instead of ending the build.
    if (level) WriteFile(file, LevelFileOf(*level));
  } catch (const std::runtime_error& error) {
    own.push_back(error.what());
  }
  for (const std::string& problem : own) problems.push_back(text + ": " + problem);
  return own.empty() ? level : nullptr;
}

bool HasCaptive(const FlatLevelData& level) {
  return std::ranges::count(level.bubbles, shooter::BubbleType::NpcBubble,
                            &BubbleTypeBubbleDataPair::bubbleType) > 0;
}

// Only the missions, since the game reads this at every start.
std::string MetaDataOf(const Makings& ledger) {
  Json::Array missions;
  for (int number = 1; number <= MaxPlayableLevel::MaxLevelNumberIncludedWithClient; ++number) {
    // The ledger goes by file, so the number of the level is first turned into that of its file.
    // The index counts from 0: level 10 is written as 9. Story missions are listed even if the
    // ledger has no file for them.
    const auto made = ledger.find(ShelvedLevel{.number = MaxPlayableLevel::FileNumberOf(number)}.FilePath());
    if (std::ranges::count(kStoryMissions, number) > 0 || (made != ledger.end() && made->second.hasCaptive))
      missions.push_back(Json::MakeObject({{"levelIndex", number - 1}, {"isMissionLevel", true}}));
  }
  return Json::MakeArray(missions).Write();
}

std::string PlaylistInfoOf(const std::vector<ShelvedLevel>& levels) {
  const auto count = [&](InfinityLevelDifficulty playlist) {
    // Levels of the map have no playlist, so they match none of the three.
    return static_cast<int>(std::ranges::count(levels, std::optional(playlist), &ShelvedLevel::playlist));
  };
  return Json::MakeObject({{"easyLevelsCount", count(Easy)},
                           {"mediumLevelsCount", count(Medium)},
                           {"hardLevelsCount", count(Hard)}})
      .Write();
}

}  // namespace

// Only the last folder of the path is looked at. Text after the number is ignored here:
// "level_7_old.txt" is level 7, and ListLevelTexts then refuses it because its place differs from
// TextPath.
std::optional<ShelvedLevel> ShelvedLevel::At(const std::string& text) {
  const fs::path path = text;
  const std::string folder = path.parent_path().filename();
  ShelvedLevel level{.isEvent = folder == "Event"};
  // Nine digits at most, so the number fits into an int.
  if (std::sscanf(path.filename().c_str(), "level_%9d", &level.number) != 1) return std::nullopt;
  if (InfinityLevelDifficulty playlist; engine::ParseEnum(folder, playlist)) level.playlist = playlist;
  // Playlists and events count from 1. The map starts at 0 and must stay below the level where the
  // loop begins.
  const bool isPlayed = !level.IsOfMap()
                            ? level.number >= 1
                            : level.number >= 0 && level.number < MaxPlayableLevel::MaxLevelToStartLoop;
  return isPlayed ? std::optional(level) : std::nullopt;
}

// Levels of the map are spread over folders by hundreds: 7 is in "0", and 1234 / 100 puts 1234 in
// "12".
std::string ShelvedLevel::TextPath() const {
  if (isEvent) return "Event/level_" + std::to_string(number) + ".txt";
  const std::string folder =
      playlist ? "Endless/" + engine::EnumName(*playlist) : std::to_string(number / kLevelsInAFolder);
  return folder + "/level_" + std::to_string(number) + ".txt";
}

// Unlike the texts, files of the map aren't split into folders: 1234 is "level_1234.bytes", while
// the seventh of Medium is "EndlessPlaylist/MediumLevels/level_7.bytes" and the seventh event is
// "EventMap_7.bytes".
std::string ShelvedLevel::FilePath() const {
  if (isEvent) return "EventMap_" + std::to_string(number) + ".bytes";
  const std::string folder = playlist ? "EndlessPlaylist/" + engine::EnumName(*playlist) + "Levels/" : "";
  return folder + "level_" + std::to_string(number) + ".bytes";
}

std::vector<ShelvedLevel> ListLevelTexts(const std::string& texts, std::vector<std::string>& problems) {
  std::vector<ShelvedLevel> levels;
  for (const auto& entry : fs::recursive_directory_iterator(texts)) {
    const fs::path& text = entry.path();
    const std::string place = text.lexically_relative(texts).generic_string();
    if (text.extension() != ".txt" || !entry.is_regular_file() || place.starts_with("Gym/")) continue;
    if (const auto level = ShelvedLevel::At(text); !level) {
      problems.push_back(text.string() + ": is not named after a level that the game would load");
    } else if (place != level->TextPath()) {
      // A text in the wrong place is reported and left out, so no file is made of it:
      // "3/level_1234.txt" should be "12/level_1234.txt".
      problems.push_back(text.string() + ": should be " + level->TextPath());
    } else {
      levels.push_back(*level);
    }
  }
  // ReportGaps searches the list by halves and needs this order, which doesn't depend on how the
  // disk lists its files.
  std::ranges::sort(levels);
  ReportGaps(levels, texts, problems);
  return levels;
}

int MakeLevelFiles(const std::string& texts, const std::string& files, const std::string& makerVersion,
                   std::vector<std::string>& problems) {
  const std::vector<ShelvedLevel> levels = ListLevelTexts(texts, problems);
  const std::string ledgerFile = files + "/made.txt";
  Makings before = ReadMakings(ledgerFile);
  Makings ledger;
  int count = 0;
  for (const ShelvedLevel& shelved : levels) {
    const std::string text = texts + "/" + shelved.TextPath();
    const std::string file = files + "/" + shelved.FilePath();
    const std::string stamp = StampOf(text, makerVersion);
    // Looking a new level up adds it to the old ledger with an empty stamp, which equals no real
    // one, so it is made. A file that somebody deleted is made again too, though its stamp still
    // fits.
    if (const Made& made = before[shelved.FilePath()]; made.stamp == stamp && Files::Exists(file)) {
      ledger[shelved.FilePath()] = made;
    } else if (const auto level = MakeFile(text, file, problems)) {
      ledger[shelved.FilePath()] = {stamp, HasCaptive(*level)};
      ++count;
    }
  }
  // A text with problems isn't in the new ledger either, so its former file goes as well, and the
  // next build tries it again. Removing a file that doesn't exist does no harm.
  for (const auto& [file, made] : before)
    if (!ledger.contains(file)) fs::remove(files + "/" + file);
  WriteIfChanged(files + "/LevelMetaData.txt", MetaDataOf(ledger));
  WriteIfChanged(files + "/EndlessPlaylist/InfinityLevelsInfo.txt", PlaylistInfoOf(levels));
  // Written last: if something throws before, the old stamps remain, and the changed texts are
  // converted again next time.
  WriteIfChanged(ledgerFile, TextOf(ledger));
  return count;
}

}  // namespace game
