#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Holds the record of the device's current user, and keeps it on the device.
class BaseSaveService : public engine::Component {
 public:
  static constexpr const char* currentUserIdKey = "currentUserId";
  static constexpr const char* anonymousUserId = "anonymousUser";

  const std::string& UserId() const { return userId_; }
  // Changes to that user's record. For a user who has none here, the progress so far becomes theirs.
  void SetUser(const std::string& newUserId);
  // `shouldSync` where the change must reach the cloud copy too.
  virtual void Save(bool shouldSync);
  virtual VuvavedPlayerData GetNewSave() const = 0;

  // One object for the whole run. A sync or a change of user assigns to it: keep nothing that points into its
  // lists.
  VuvavedPlayerData playerData;

 protected:
  void OnCreate() override { Init(); }
  virtual void Init();

 private:
  void LoadRecord();

  std::string userId_;
};

}  // namespace game
