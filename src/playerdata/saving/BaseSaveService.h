#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "playerdata/saving/LocalSaver.h"

namespace game {

// Holds the record of the device's current user.
template <class T>
class ISaveService {
 public:
  virtual const std::string& UserId() const = 0;
  // `shouldSync` where the change must reach the cloud copy too.
  virtual void Save(bool shouldSync) = 0;
  // Changes to that user's record. For a user who has none here, the progress so far becomes theirs.
  virtual void SetUser(const std::string& newUserId) = 0;
  virtual T GetNewSave() const = 0;

  // One object for the whole run. A sync or a change of user assigns to it: keep nothing that points into its
  // lists.
  T playerData;

 protected:
  ~ISaveService() = default;
};

// Reads the record of whoever played last when it begins, and writes it to the device at each save.
class BaseSaveService : public engine::Component, public ISaveService<VuvavedPlayerData> {
 public:
  static constexpr const char* currentUserIdKey = "currentUserId";
  static constexpr const char* anonymousUserId = "anonymousUser";

  // Set once the player's data has been deleted. Nothing is saved any more until the next start.
  static inline engine::PerRun<bool> isStopped;

  // With the copy that goes to the disk. Who holds something of the player's, as a level does with boosters
  // that are still unused, puts it back there, since the game may never be told that it ends.
  engine::Event<VuvavedPlayerData&> Writing;

  const std::string& UserId() const override { return userId_; }
  void SetUser(const std::string& newUserId) override;
  // The record in play goes to that user, in the place of what they have, and leaves the one before.
  void MoveTo(const std::string& newUserId);
  void Save(bool shouldSync) override;

 protected:
  void OnCreate() override { Init(); }
  virtual void Init();
  // A new one, of the kind that the service shall use.
  virtual std::unique_ptr<ILocalSaver<VuvavedPlayerData>> GetLocalSaver() const;

 private:
  void LoadRecord();

  std::string userId_;
  std::unique_ptr<ILocalSaver<VuvavedPlayerData>> localSaver_;
};

}  // namespace game
