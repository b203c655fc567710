#pragma once

#include <memory>
#include <string>

#include "engine/canvas/ImageView.h"

namespace game {

// A friend's picture comes late, with the id of whom it shows. False if it isn't one for this place.
inline bool ShowFriendPicture(const engine::Ref<engine::ImageView>& view, const std::string& shownId,
                              const std::string& pictureId, std::shared_ptr<engine::Texture> picture) {
  if (!view || !picture || pictureId.empty() || pictureId != shownId) return false;
  view->SetOverrideSprite(engine::Sprite::Of(std::move(picture)));
  return true;
}

}  // namespace game
