#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Holds the record of the device's current user: reads that of whoever played last when it begins, and writes
// it to the device at each save.
class BaseSaveService : public engine::Component {
 public:
  static constexpr const char* currentUserIdKey = "currentUserId";
  static constexpr const char* anonymousUserId = "anonymousUser";

  // Set once the player's data has been deleted. Nothing is saved any more until the next start.
  static inline engine::PerRun<bool> isStopped;

  // One object for the whole run. A sync or a change of user assigns to it: keep nothing that points into its
  // lists.
  VuvavedPlayerData playerData;

  // Lets others add to the copy that goes to the disk, and not to the record in play: a level puts boosters
  // back that it holds and hasn't used, since the game may never be told that it ends. If that copy is
  // loaded, its next save books them.
  engine::Event<VuvavedPlayerData&> Writing;

  const std::string& UserId() const { return userId_; }
  // Changes to that user's record. For a user who has none here, the progress so far becomes theirs.
  void SetUser(const std::string& newUserId);
  // The record in play goes to that user, in the place of what they have, and leaves the one before.
  void MoveTo(const std::string& newUserId);
  virtual VuvavedPlayerData GetNewSave() const = 0;

 protected:
  void OnCreate() override { Init(); }
  virtual void Init();
  void SaveOnDevice();

 private:
  void LoadRecord();

  std::string userId_;
};

}  // namespace game
