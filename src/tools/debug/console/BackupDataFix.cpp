/*
 * Repairs players one at a time: each record is loaded from the cloud, rebuilt and saved under the
 * id that it was loaded by. The routine sends a request and then waits for readyForNextPlayer,
 * while the callbacks for loading and saving carry the player on. A finished save or a call of
 * Fail sets that flag. Each way through the callbacks must end in one of the two, or the routine
 * waits on that player for good.
 */
#include "tools/debug/console/BackupDataFix.h"

#include <algorithm>
#include <sstream>
#include <unordered_set>

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/objects/Methods.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Strings.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/repair/VillageSnapshot.h"

namespace game {

using engine::Files;
using engine::Log;

ENGINE_COMPONENT(BackupDataFix);

void BackupDataFix::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("inputFile", inputFile);
}

void BackupDataFix::Methods(engine::Methods& m) {
  m("FixPlayersData", &BackupDataFix::FixPlayersData);
}

void BackupDataFix::FixPlayersData() {
  // A call during a run is ignored: there is one flag for all, and two runs would end each other's
  // waits.
  if (!IsFixing()) fixing_ = StartRoutine(fixPlayersDataCoroutine());
}

void BackupDataFix::loadPlayerIds() {
  const std::string path = inputFile.empty() ? Files::PathOf(Files::Folder::Data, "export.csv") : inputFile;
  std::optional<std::string> text = Files::ReadText(path);
  if (!text) return Log::Error("[BackupDataFix] " + path + " can't be read.");

  std::erase(*text, '"');
  std::istringstream lines(*text);
  for (std::string line; std::getline(lines, line);) {
    if (Trim(line).empty()) continue;
    std::istringstream columns{std::string(Trim(line))};
    std::string key, id;
    std::getline(columns, key, ',');
    std::getline(columns, id, ',');
    // The line "A,B" maps A to B, and "A" alone maps it to itself. A second column replaces what
    // was there, but a lone id is entered only if it is new, so "A" after "A,B" leaves B.
    if (!id.empty() || !playerIdDict.Find(key)) playerIdDict[key] = id.empty() ? key : id;
  }

  // Ids that are in the list already count as known, so loading again doubles none, and two keys
  // with the same target give one entry.
  std::unordered_set<std::string> known(playerIds.begin(), playerIds.end());
  for (const auto& [key, id] : playerIdDict)
    if (known.insert(id).second) playerIds.push_back(id);
}

engine::Routine BackupDataFix::fixPlayersDataCoroutine() {
  loadPlayerIds();
  if (playerIds.empty()) co_return Log::Warning("[BackupDataFix] No playerIds to fix. Aborting.");

  Log::Info("[BackupDataFix] Fix players data process started.");
  // Goes over a copy, because the list is public and could change during the waits, which would
  // invalidate the loop's iterators.
  for (const std::string& id : std::vector(playerIds)) {
    if (id.empty()) continue;
    VuvavedDynamoDB* cloud = VuvavedDynamoDB::Instance();
    // Without a client no other player could be loaded either, so this ends the whole run.
    if (!cloud) co_return Fail(id, "there is no client of the cloud");
    // Cleared before the request: if the answer came during the call, clearing it afterwards would
    // wipe out the signal.
    readyForNextPlayer = false;
    // The callback holds a reference that it can test, since the component may be gone when the
    // answer comes.
    cloud->LoadPlayerById(
        [self = engine::Ref(this), id](const LoadFromAzureResult& result) {
          if (self) self->loadPlayerCallback(id, result);
        },
        id);
    while (!readyForNextPlayer) {
      Log::Info("[BackupDataFix] Waiting for player fix: " + id);
      co_await engine::RealSeconds(1);
    }
  }
  Log::Info("[BackupDataFix] Fix players data process finished.");
}

void BackupDataFix::loadPlayerCallback(const std::string& id, const LoadFromAzureResult& result) {
  if (!result.isSuccessful || !result.playerData) return Fail(id, "no record was loaded");
  // The client would answer that all is well, and write nothing.
  if (!RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableSavePlayerDataToAzure))
    return Fail(id, "the remote configuration forbids writing");
  try {
    applyBackupData(*result.playerData, true);
  } catch (const std::exception& error) {
    // A backup that can't be applied costs only this player; the routine goes on with the next.
    return Fail(id, Describe(error));
  }
  Log::Info("New Player Data: " + engine::ToJson(*result.playerData).Write());
  // Into the row that it came from: without a key it would replace the operator's own record.
  VuvavedDynamoDB::Instance()->SavePlayer(
      [self = engine::Ref(this), id](bool success) {
        if (self) self->savePlayerCallback(id, success);
      },
      result.playerData.get(), id, result.revision);
}

void BackupDataFix::savePlayerCallback(const std::string& id, bool success) {
  if (!success) return Fail(id, "the record was not saved");
  Log::Info("[BackupDataFix] Player fixed");
  readyForNextPlayer = true;
}

void BackupDataFix::Fail(const std::string& id, const std::string& reason) {
  Log::Error("[BackupDataFix] Player " + id + " is not fixed: " + reason);
  readyForNextPlayer = true;
}

}  // namespace game
