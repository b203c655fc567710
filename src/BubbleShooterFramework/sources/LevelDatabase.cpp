/*
 * Finds the data of a level, first among the downloads for the player's group and the game's
 * version, then among the built-in resources. Initialize has to run first: it stores the download
 * manager and the version suffix that the file names need. The level found last is kept, so asking
 * for it again loads nothing.
 */
#include "BubbleShooterFramework/sources/LevelDatabase.h"

#include <regex>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "content/constants/GameConstants.h"
#include "engine/base/PerRun.h"
#include "engine/device/Version.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/CurrentBundleVersion.h"

namespace game {
namespace {

struct State {
  engine::Ref<DownloadManager> downloadManager;
  std::string versionSuffix;  // "_3.10"; empty while the version isn't known.
  int lastLevelNumberLoaded = 0;
  LevelDatabase::Level lastLevelLoaded;
};
engine::PerRun<State> state;

void TryDownloadFromCDN() {
  DownloadManager* downloads = state->downloadManager.Get();
  // Called at start-up and again from the events, this returns until both the manifest and the
  // constants are ready. Whichever comes last thus starts the downloads.
  if (!downloads || !downloads->isInitialized() || !GameConstants::ConstantsLoaded()) return;
  // Only test groups, which have one letter, get levels of their own.
  const std::regex pattern("^(level_)([0-9])*[A-Z]" + state->versionSuffix + "(.bytes)$");
  // With the suffix "_3.10" the name "level_12A_3.10.bytes" matches, while "level_12_3.10.bytes"
  // lacks the group's letter and is passed by.
  for (const auto& [name, entry] : downloads->GetManifest())
    if (std::regex_match(name, pattern) && !downloads->IsDownloadedAndUpToDate(name))
      downloads->Download(name, DownloadPriority::High);
}

LevelDatabase::Level TryGetForGroup(int levelNumber) {
  if (state->versionSuffix.empty()) return nullptr;
  // Without loaded constants or a named group the letter is simply left out of the file name.
  const std::string group =
      GameConstants::ConstantsLoaded()
          ? GameConstants::TryGetString(GameConstantsKeys::LevelStructureGroup).value_or("")
          : "";
  return LevelLoader::Instance().TryLoadFromDownloadManager("level_" + std::to_string(levelNumber) + group +
                                                            state->versionSuffix + ".bytes");
}

}  // namespace

void LevelDatabase::Initialize(DownloadManager& downloadManager) {
  state->downloadManager = &downloadManager;
  const std::string text = CurrentBundleVersion::Version();
  const std::optional<engine::Version> version = engine::Version::Parse(text);
  // Without a version the suffix stays empty and no event is subscribed to, so the levels come
  // from the built-in resources.
  if (!version) return LogIt::Error("LevelDatabase", "Can't parse client version: " + text);
  state->versionSuffix = "_" + std::to_string(version->first) + "." + std::to_string(version->second);

  // Each event is subscribed to just when its part is still awaited; the direct call below covers
  // the case where both are already there.
  if (!downloadManager.isInitialized()) downloadManager.InitializedEvent.Add([] { TryDownloadFromCDN(); });
  if (!GameConstants::ConstantsLoaded())
    GameConstants::ConstantsLoadedEvent.Add([] { TryDownloadFromCDN(); });
  TryDownloadFromCDN();
}

LevelDatabase::Level LevelDatabase::GetLevelData(int levelNumber) {
  // The number alone decides, so a copy downloaded in the meantime is not picked up until another
  // level has been loaded in between.
  if (state->lastLevelLoaded && levelNumber == state->lastLevelNumberLoaded) return state->lastLevelLoaded;
  Level level = TryGetForGroup(levelNumber);
  if (!level) level = TryGetFromResources(levelNumber);
  // A failed lookup leaves the remembered level as it was.
  if (!level) return nullptr;
  state->lastLevelNumberLoaded = levelNumber;
  return state->lastLevelLoaded = level;
}

LevelDatabase::Level LevelDatabase::TryGetFromResources(int levelNumber) {
  return LevelLoader::Instance().TryLoadFromResources("level_" + std::to_string(levelNumber));
}

}  // namespace game
