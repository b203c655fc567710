#pragma once

#include <functional>
#include <memory>
#include <string>

#include "content/characters/ResourceRequests.h"
#include "foundation/services/Singleton.h"

namespace engine {
struct Sprite;
}

namespace game {

// Makes the still picture of a character (its portrait) or decoration (its thumbnail). The picture fills its
// parent's rectangle, keeps its ratio and is the caller's. A decoration whose bundle hasn't been downloaded
// comes without a sprite.
class CollectionNpcGraphicLoader : public engine::Component, public Singleton<CollectionNpcGraphicLoader> {
 public:
  using Callback = std::function<void(CollectNpcGraphicController*)>;

  static constexpr const char* NPC_UI_RESOURCE_PATH = "UI/Characters/";
  static constexpr const char* InClientDecorationBundleName = "local-decoration-thumbnails";
  static constexpr const char* CDNDecorationBundleName = "cdn-decoration-thumbnails";

  static void CreateInstance();

  // The call-back may be empty. It gets null for an unknown id, and isn't called once the parent is gone.
  static void GetGraphicInstance(const std::string& npcId, Callback loadedCallback,
                                 engine::GameObject* parent);
  static GraphicResourceRequest GetGraphicInstanceAsync(const std::string& npcId, engine::GameObject* parent);
  static std::shared_ptr<engine::Sprite> GetDecorationThumbnailSprite(const std::string& decorationId);
};

}  // namespace game
