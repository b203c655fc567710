#pragma once

#include <string>

#include "progression/rewards/BaseRewardSequencePopup.h"

namespace engine {
class AnimationClip;
class AudioClip;
class ImageView;
class ParticleSystem;
class Text;
}  // namespace engine

namespace game {

// "WumpleInBubbleRewardSequencePopup": a tap bursts the bubble of a villager whom a mission has freed, or
// opens the chest in which some of them come.
class WumpleRewardSequencePopup : public BaseRewardSequencePopup {
 public:
  void ClearRewards() override;
  void SetNpcReward(const std::string& npcId) override { m_npcRewardId = npcId; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnTap() override;
  void OnIntroStart() override;

 private:
  void ShowCaptivity();
  void ShowGoods();
  engine::Routine Unlock();
  engine::GameObject& Captivity() const;

  engine::Ref<engine::ImageView> m_rewardIcon, m_boosterIcon, m_coinIcon;
  engine::Ref<engine::GameObject> m_boosterParent, m_coinParent, m_handParent, bubble, chest;
  engine::Ref<engine::Text> m_boosterAmountText, m_coinAmountText, m_npcNameText;
  engine::Ref<engine::ParticleSystem> m_burstEffect;
  engine::Ref<engine::Animator> m_rewardsAnimator, chestAnimator;
  std::shared_ptr<engine::AnimationClip> m_rewardsAnimationClip;
  std::shared_ptr<engine::AudioClip> m_sfxWumpleUnlock;

  std::string m_npcRewardId;
};

}  // namespace game
