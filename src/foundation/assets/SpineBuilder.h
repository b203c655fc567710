#pragma once

#include <memory>
#include <string_view>
#include <vector>

namespace engine {
class GameObject;
class SkeletonData;
class Texture;
}  // namespace engine

namespace game {

// Makes an animated figure while the game runs, from an atlas's description, a skeleton's text and the
// atlas's pages in their order. Each answers null, with an error in the log, where these have a fault.
struct SpineBuilder {
  using Textures = std::vector<std::shared_ptr<engine::Texture>>;

  // A new object with a SkeletonRenderer and an Animator to drive it.
  static engine::GameObject* CreateInstance(std::string_view atlasText, std::string_view skeletonData,
                                            const Textures& textures);
  // Its two halves, for many figures of one kind.
  static std::shared_ptr<engine::SkeletonData> CreateSkeletonData(std::string_view atlasText,
                                                                  std::string_view skeletonData,
                                                                  const Textures& textures);
  static engine::GameObject* CreateInstance(std::shared_ptr<engine::SkeletonData> data);
};

}  // namespace game
