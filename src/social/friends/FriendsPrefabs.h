#pragma once

#include <memory>

#include "engine/resources/Template.h"
#include "foundation/services/QzScriptableObject.h"

namespace game {

// The templates of a friend's row, of a request's row and of a question about either.
class FriendsPrefabs : public QzScriptableObject {
 public:
  std::shared_ptr<engine::Template> FriendUI, RequestedFriendUI, DialogUI;

  void Fields(engine::Fields& f) override;
};

}  // namespace game
