#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ScrollView;
}

namespace game {

// For a picture that stands at the foot of the lists beside it: as large as the rows leave room for, and gone
// where that is little, so that no scraps of it show between them.
class RoomBelowRows : public engine::Component {
 protected:
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  std::vector<engine::Ref<engine::ScrollView>> lists_;
};

}  // namespace game
