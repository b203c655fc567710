#pragma once

#include <memory>

#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

class RewardChestTooltipButton;
class UITextLocalizer;

// Tells which level the next mission is, and shows its reward.
class MissionGoalPopup : public ConfirmCancelPopup {
 public:
  void SetGoalLevel(int levelNumber) { m_goalLevel = levelNumber; }
  void SetRewardIcon(std::shared_ptr<engine::Sprite> icon);
  // For a reward that is a chest.
  void SetRewardToolTipEnabled(bool enabled);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<UITextLocalizer> m_missionTextLocalizer;
  engine::Ref<engine::ImageView> m_rewardIcon;
  engine::Ref<RewardChestTooltipButton> m_toolTipButton;
  int m_goalLevel = 0;
};

// Invites the player to play a mission.
class MissionPopup : public ClosePopup {
 public:
  engine::Event<> PlayEvent;

  void RequestPlayEvent() { PlayEvent(); }
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::Button> m_playButton;
};

}  // namespace game
