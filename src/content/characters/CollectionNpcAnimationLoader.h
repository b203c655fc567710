#pragma once

#include <functional>
#include <memory>
#include <string>

#include "content/characters/ResourceRequests.h"
#include "content/placeables/PlaceableData.h"
#include "engine/objects/Component.h"

namespace game {

// Builds the moving art of a character or decoration: a skeleton, or a template from a bundle. What it makes
// is the caller's. Null is the answer to every failure, and for a decoration whose bundle hasn't been
// downloaded. The art is in units of the mat: at a scale of kCanvasScale on a canvas it has the size that it
// has there.
class CollectionNpcAnimationLoader {
 public:
  using Callback = std::function<void(CollectNpcAnimController*)>;

  static constexpr const char* WumpleTexturesBundleName = "wumple-textures";
  static constexpr const char* LocalDecorationsPrefabsBundleName = "local-collection-object-prefab-models";
  static constexpr const char* CDNDecorationsPrefabsBundleName = "cdn-collection-object-prefab-models";
  static constexpr float kCanvasScale = 20;

  // Loads run as routines of that component, and end with them without an answer. They outlive the loader.
  explicit CollectionNpcAnimationLoader(engine::Component* parentCoroutineRunner);

  // A failure may be answered inside the call.
  void GetAnimInstance(const std::string& npcId, const ModelData& modelData, Callback loadedCallback,
                       engine::GameObject* parent = nullptr) const;
  // CollectNpcAnimController* art = co_await loader.GetAnimInstanceAsync(id, data.modelData);
  AnimationResourceRequest GetAnimInstanceAsync(const std::string& npcId, const ModelData& modelData,
                                                engine::GameObject* parent = nullptr) const;

 private:
  static engine::Routine LoadInstantiatedNpcAnim(std::string npcId, ModelData modelData,
                                                 Callback loadedCallback,
                                                 engine::Ref<engine::GameObject> parent);

  engine::Ref<engine::Component> coroutineRunner_;
};

}  // namespace game
