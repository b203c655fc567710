#pragma once

#include "engine/objects/Component.h"

namespace engine {
class ScrollView;
}

namespace game {

// For a picture that hangs from the foot of a list beside it: as large as the rows leave room for, and gone where that is
// little, so that no scraps of it show between them.
class RoomBelowRows : public engine::Component {
 protected:
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::ScrollView> list_;
};

}  // namespace game
