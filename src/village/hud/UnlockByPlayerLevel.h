#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Selectable;
}

namespace game {

// Keeps a button locked until the player has reached a level that the remote configuration names.
class UnlockByPlayerLevel : public engine::Component {
 public:
  // The usual one where none is named.
  static int RemoteLevel(const std::string& remoteConfigKey);
  bool IsUnlocked() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  engine::Ref<engine::GameObject> lockObject;
  engine::Ref<engine::Selectable> button;
  std::string remoteConfigKey;
};

}  // namespace game
