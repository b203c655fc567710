#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "foundation/services/Singleton.h"
#include "playerdata/saving/BaseSaveService.h"

namespace game {

class VuvavedDynamoDB;

// Owns the player's record. Whoever changes `playerData` calls Save; the service itself saves when the app is
// paused or ends, and brings the record and its cloud copy together on request.
class VuvavedSaveService : public BaseSaveService, public Singleton<VuvavedSaveService> {
 public:
  using SyncCallback = std::function<void(bool success, const std::string& message)>;

  // Set by every sync that succeeds; who waits for the next one clears it.
  static inline engine::PerRun<bool> cloudSyncSuccessful;

  static void CreateInstance();
  // The record in play; null while there is no service.
  static VuvavedPlayerData* Record() { return Instance() ? &Instance()->playerData : nullptr; }
  // What a new player starts with; GetNewSave gives it this device's notes.
  static VuvavedPlayerData NewSave();
  static const std::string& GetHashedDeviceId();

  // What comes too late for a sync that runs is sent by another after it. One that fails, or has no network,
  // is made up for.
  void Save(bool shouldSync) override;
  VuvavedPlayerData GetNewSave() const override;
  // In memory; the device follows with the next save.
  void ClearLocalPlayerData() { playerData = GetNewSave(); }
  void SetAppleUserId(const std::string& appleId);
  void SetFacebookUser(const std::string& facebookId);

  // Answers false at once while another sync runs; if that is for the user before, one for this user follows.
  // Saves on the device before it sends, not what it gets.
  void SyncPlayerData(SyncCallback callback = {});
  // What a sync has brought is there when the village opens next: nothing changes under the player's hand. In
  // the title it is there at once, and so is another game, with which the village opens anew.
  void Receive(std::shared_ptr<const VuvavedPlayerData> synced);
  // Null while there is none.
  VuvavedDynamoDB* Dynamo();
  // For the developers' tools.
  void DeletePlayerDataFromServer(const std::string& playerId, std::function<void(bool)> callback);
  void DeletePlayerDataFromAzure(const std::string& playerId, std::function<void(bool)> callback);

  // Small files in the cache folder, which the device may clear at any time. False where writing failed.
  template <class T>
  bool SaveToCache(const std::string& fileName, const T& data, bool compress) {
    return WriteCache(fileName, engine::ToJson(data), compress);
  }
  // Nothing without the file; a new T for one that can't be read.
  template <class T>
  std::optional<T> LoadFromCache(const std::string& fileName) {
    const std::optional<engine::Json> stored = ReadCache(fileName);
    return stored ? std::optional<T>(engine::FromJson<T>(*stored)) : std::nullopt;
  }

  // Whether the record has met its player's in the cloud during this run. Before that other devices may be
  // further, or it may be a game that only stands in for the player's.
  bool HasMetCloud() const { return !metPlayerId.empty() && metPlayerId == playerData.playerId; }

  bool isSyncingPlayerData = false;
  bool isSyncDue = false;   // Something was saved for the cloud that no sync has taken along yet.
  std::string syncedUser;   // Whose game the sync that runs, or the last one, is for.
  std::string metPlayerId;  // Whose record the last sync has brought up to date.
  std::string playFabId;    // The key of the player's row in the cloud.
  std::string vezId;        // The player's id at the game services.

 protected:
  void Init() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { Save(false); }

 private:
  engine::Routine PrepareScene(std::string sceneName);
  void TakeUpReceived();
  bool MaySync();
  engine::Routine Sync(SyncCallback callback);
  engine::Routine SyncAgain(std::string user, double pause);
  static bool WriteCache(const std::string& fileName, const engine::Json& data, bool compress);
  static std::optional<engine::Json> ReadCache(const std::string& fileName);

  std::shared_ptr<const VuvavedPlayerData> received_;
  std::string receiver_;   // The record that it is for, by its DeviceNotes.
  bool isInPlay_ = false;  // The title is over.
  engine::RoutineHandle syncAgain_;
};

}  // namespace game
