#pragma once

#include <memory>

#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

struct VEZCampaignData;

// A campaign's button in the village, "Village/Sales/CampaignButton". It ends the offer when its time is up.
class VEZSaleButton : public engine::Component {
 public:
  void Init(std::shared_ptr<VEZCampaignData> campaign);
  void OnClick();

  void Fields(engine::Fields& f) override;

  std::shared_ptr<VEZCampaignData> campaignData;

 protected:
  void OnUpdate() override;

 private:
  engine::TimeSpan TimeLeft() const;

  engine::Ref<engine::Text> timer, name;
  engine::Ref<engine::ImageView> img;
};

}  // namespace game
