#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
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
// the video; who attached it gives the reward.
class RewardedVideoAttachment : public engine::Component {
 public:
  // Also while it hangs in a popup that is switched off. Null in a scene without one.
  static RewardedVideoAttachment* Find();

  // Whether it was watched to its end.
  engine::Event<bool> onVideoFinished;

  void Attach(engine::GameObject& attachPoint, AdLocation placement, const std::string& rewardName,
              bool useBoosterArt);
  void Detach();
  bool IsAttachedTo(const engine::GameObject* attachPoint) const;
  void SetFreeBoosterArt();
  void SetFreeHeartArt();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void EndWithScene(const std::string& scene);
  void Watch();
  void HandleVideoFinished(bool completed);

  engine::Ref<engine::Button> btnWatch;
  engine::Ref<engine::GameObject> defaultParent;  // Where it was made, unless another is authored.
  engine::Ref<engine::Text> boosterText;
  engine::Ref<engine::ImageView> image;
  std::shared_ptr<engine::Sprite> freeBoosterSprite, freeHeartSprite;
  AdLocation placement_ = AdLocation::ANYREWARDED;
  std::string rewardForVideo_;
  engine::Ref<engine::GameObject> attachPoint_;
};

}  // namespace game
