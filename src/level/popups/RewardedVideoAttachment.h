#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/Component.h"
#include "services/ads/AdLocation.h"

namespace engine {
class Button;
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

// The one watch-video button of a scene ("Gameplay/RewardedVideoAttachment"), which popups borrow. It plays
// the video, and is only seen while there is one; who attached it gives the reward.
class RewardedVideoAttachment : public engine::Component {
 public:
  // Also while it hangs in a popup that is switched off. Null in a scene without one.
  static RewardedVideoAttachment* Find();

  // Hears whether it was watched to its end, once for each video. By then the popup may have closed, and even
  // the scene may be gone.
  using OnVideoFinished = std::function<void(bool completed)>;

  void Attach(engine::GameObject& attachPoint, AdLocation placement, const std::string& rewardName,
              bool useBoosterArt, OnVideoFinished onVideoFinished);
  void Detach();
  bool IsAttachedTo(const engine::GameObject* attachPoint) const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void EndWithScene(const std::string& scene);
  void Watch();
  engine::Routine FollowAvailability();

  engine::Ref<engine::Button> btnWatch;
  engine::Ref<engine::GameObject> defaultParent;  // Where it was made.
  engine::Ref<engine::Text> boosterText;
  engine::Ref<engine::ImageView> image;
  std::shared_ptr<engine::Sprite> freeBoosterSprite, freeHeartSprite;
  AdLocation placement_ = AdLocation::ANYREWARDED;
  std::string rewardForVideo_;
  OnVideoFinished onVideoFinished_;
  engine::Ref<engine::GameObject> attachPoint_;
  engine::RoutineHandle following_;
};

}  // namespace game
