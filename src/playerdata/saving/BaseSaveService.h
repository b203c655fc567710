#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/ILocalSaver.h"
#include "playerdata/saving/ISaveService.h"

namespace game {

// Reads the record of whoever played last when it begins, and writes it to the device at each save.
class BaseSaveService : public engine::Component, public ISaveService<VuvavedPlayerData> {
 public:
  static constexpr const char* currentUserIdKey = "currentUserId";
  static constexpr const char* anonymousUserId = "anonymousUser";

  // With the copy that goes to the disk. Who holds something of the player's puts it back there, since the
  // game may never be told that it ends.
  engine::Event<VuvavedPlayerData&> Writing;

  const std::string& UserId() const override { return userId_; }
  void SetUser(const std::string& newUserId) override;
  // The record in play takes the place of what that user has.
  void SaveAs(const std::string& newUserId);
  // The record in play is nowhere but there from now on.
  void MoveTo(const std::string& newUserId);
  void Save(bool shouldSync) override;
  // Saves the record as it is now without holding up a frame, however large it is. It gets to the disk some
  // frames later, unless another save overtakes it.
  engine::Routine SaveInBackground();

 protected:
  void OnCreate() override { Init(); }
  virtual void Init();
  // A new one, of the kind that the service shall use.
  virtual std::unique_ptr<ILocalSaver<VuvavedPlayerData>> GetLocalSaver() const;

 private:
  using LocalRecordSaver = ILocalSaver<VuvavedPlayerData>;

  void LoadRecord();
  LocalRecordSaver::Packing PackRecord();

  std::string userId_;
  std::unique_ptr<LocalRecordSaver> localSaver_;
  int saves_ = 0;  // Begun so far.
};

}  // namespace game
