/*
 * Gives the debug console its options: emptying the cache folder, wiping the player's data here
 * and in the cloud, and winning the level. Each is handed over as a question with a function
 * behind it. The wipe stops saving before it deletes, then starts the cloud calls and goes on
 * without waiting for them, so their failures turn up later in the log. The win is a routine that
 * the level carries until the popups are at rest.
 */
#include "tools/debug/console/DebugConsoleOptions.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "account/backend/PfProfile.h"
#include "account/cloud/PlayerDeletion.h"
#include "account/players/PfUserDataClass.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "online/backend/BackendCalls.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "tools/debug/console/DebugConsole.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using engine::Files;

// The text is the subject of the sentence, as in "The statistics could not be deleted".
void ReportFailure(const std::string& what) {
  LogIt::Error("DebugConsoleOptions", what + " could not be deleted");
}

// One after the other, since each also leaves the player's team.
void DeleteCloudRows(std::vector<std::string> rowKeys) {
  if (rowKeys.empty()) return;
  // Works from the back, so of a player id and an account id the second goes first. The erase
  // takes out every equal key: if both are "7", one call is made.
  const std::string rowKey = rowKeys.back();
  std::erase(rowKeys, rowKey);
  // An empty key names no row and is passed over.
  if (rowKey.empty()) return DeleteCloudRows(std::move(rowKeys));
  DeletePlayerDataFromAzure(rowKey, [rowKey, rowKeys](bool isDeleted) {
    if (!isDeleted) ReportFailure("The cloud copy " + rowKey);
    // A failure doesn't stop the rest. The callback has its own copy of the list, since this call
    // may have returned by then.
    DeleteCloudRows(rowKeys);
  });
}

void DeleteFromCloud(const VuvavedSaveService& service) {
  // A record that was never synced here doesn't know the key of its row, which the next start would bring
  // back.
  if (service.playFabId.empty()) ReportFailure("Nobody is signed in, so the cloud copy");
  DeleteCloudRows({service.playerData.playerId, service.playFabId});
}

// Under a popup it would be won while the player can still quit it. The one before a level opens before there
// is a game.
engine::Routine WinOnceNothingLiesOver() {
  // Lives in the routine's frame, so the lambda can fill it from one check to the next.
  engine::Ref<shooter::BubbleShooter> shooter;
  co_await engine::Until([&shooter] {
    shooter = ArePopupsAtRest() ? engine::FindFirst<shooter::BubbleShooter>() : nullptr;
    return bool(shooter);
  });
  shooter->isWinCheatActivated = true;
}

void ResetStatistics() {
  online::StatisticList zeros;
  for (const auto& [name, statistic] : *PfUserDataClass::Statistics) zeros.statistics.push_back({name, 0});
  // The avatar is cleared in the success callback, so it stays when the statistics fail.
  online::Backend::Instance().Call(
      online::calls::kUpdateStatistics, zeros,
      [](const auto&) { online::Backend::Instance().Call(online::calls::kUpdateAvatarUrl, {""}); },
      [](const auto&) { ReportFailure("The statistics"); },
      PfModule::Get<PfProfile>().authenticationContext());
}

}  // namespace

void DebugConsoleOptions::RegisterWith(DebugConsole& console) {
  console.AddOption({"Delete local data (cache only)",
                     "Delete the files in the cache folder? The progress stays.", DeleteLocalPlayerData});
  console.AddOption({"Delete local and remote data",
                     "Delete all progress of this player, here and in the cloud? Nothing is saved until the "
                     "game is started again.",
                     DeleteLocalAndRemotePlayerData});
  console.AddOption({"Win this level", "Win the level that is being played?", WinLevel});
}

void DebugConsoleOptions::DeleteLocalPlayerData() {
  DeleteAllFilesInCacheDirectoryInternal();
}

void DebugConsoleOptions::DeleteLocalAndRemotePlayerData() {
  *BaseSaveService::isStopped = true;
  // Saving has to be stopped before this, or a later save could write the record back.
  engine::Preferences::DeleteAll();
  if (!engine::Preferences::Save()) ReportFailure("The record on this device");
  // The row keys come from the record in memory, which outlasts the stored one.
  if (VuvavedSaveService* service = VuvavedSaveService::Instance()) DeleteFromCloud(*service);
  ResetStatistics();
  DeleteAllFilesInCacheDirectoryInternal();
}

void DebugConsoleOptions::WinLevel() {
  auto* level = engine::FindFirst<shooter::BaseGameInitializer>();
  if (!level) return LogIt::Warn("There is no level to win");
  if (auto* console = DebugConsole::Instance()) console->Close();
  level->StartRoutine(WinOnceNothingLiesOver());
}

void DebugConsoleOptions::DeleteAllFilesInCacheDirectoryInternal() {
  const std::string folder = Files::PathOf(Files::Folder::Cache);
  if (!Files::Exists(folder))
    return engine::Log::Error("DeleteAllFilesInCacheDirectory: Directory does not exist: " + folder);
  // The names are listed once, before the first file goes.
  for (const std::string& name : Files::List(folder))
    Files::Delete(Files::PathOf(Files::Folder::Cache, name));
}

}  // namespace game
