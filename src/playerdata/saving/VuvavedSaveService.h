#pragma once

#include <functional>
#include <string>

#include "engine/base/PerRun.h"
#include "foundation/services/CacheFiles.h"
#include "foundation/services/Singleton.h"
#include "playerdata/saving/BaseSaveService.h"

namespace game {

// Owns the player's record. Whoever changes `playerData` calls Save; the service itself saves when the app is
// paused or ends. RecordSync brings the record and its copy in the cloud together.
class VuvavedSaveService : public BaseSaveService, public CacheFiles, public Singleton<VuvavedSaveService> {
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

  // `shouldSync` where the change must reach the cloud copy too, now or as soon as that can be reached.
  void Save(bool shouldSync);
  VuvavedPlayerData GetNewSave() const override;
  // In memory; the device follows with the next save.
  void ClearLocalPlayerData() { playerData = GetNewSave(); }
  void SetAppleUserId(const std::string& appleId);
  void SetFacebookUser(const std::string& facebookId);

  // RecordSync hears it. Saves on the device before it sends, not what it gets.
  void SyncPlayerData(SyncCallback callback = {}) { SyncAsked(std::move(callback)); }
  engine::Event<SyncCallback> SyncAsked;

  bool isSyncingPlayerData = false;
  std::string playFabId;  // The key of the player's row in the cloud.
  std::string vezId;      // The player's id at the game services.

 protected:
  void Init() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { Save(false); }
};

}  // namespace game
