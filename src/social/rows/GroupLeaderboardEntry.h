#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

// A team on its way through a team challenge. Its template is "Social/GroupEntryPrefab".
class GroupLeaderboardEntry : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

  engine::Ref<engine::Text> groupName, position;
  engine::Ref<engine::ImageView> avatar;
  std::vector<engine::Ref<engine::GameObject>> levelIndex;
};

}  // namespace game
