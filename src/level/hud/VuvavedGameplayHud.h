#pragma once

#include <memory>

#include "BubbleShooterFramework/loading/BaseGameplayHUD.h"
#include "content/records/BoosterType.h"

namespace engine {
class Animator;
class AudioClip;
class ParticleSystem;
class Template;
}  // namespace engine

namespace shooter {
class IBubble;
}

namespace game {

class BoosterDatabase;
class BossHud;
class BuyBoosterPopup;
class CoinStoreFlowController;
class GameplayBubbleObjectiveHud;
class GameplayItemObjectiveHud;
class IconDatabase;
class InGameBoosterHud;
class MoreBubblesInGameBoosterButton;
class RewardedVideoAttachment;
class SuperMeterHud;
class VuvavedBubbleShooter;

// The HUD of the game's levels: which one this is, what is left to do, a pause, and the boosters and the
// super to use or to buy. Nothing on it reacts while a turn runs its course.
class VuvavedGameplayHud : public shooter::BaseGameplayHUD {
 public:
  void Init(shooter::BubbleShooter* bubbleShooter) override;
  // With the level.
  void Begin();
  void Finish();

  SuperMeterHud* SuperMeter() const { return m_superMeter.Get(); }
  InGameBoosterHud* BoosterHud() const { return m_inGameBoosterHud.Get(); }
  BossHud* GetBossHud() const { return m_bossHud.Get(); }
  GameplayItemObjectiveHud* itemObjectiveHud() const { return m_itemObjectiveHud.Get(); }
  GameplayBubbleObjectiveHud* bubbleObjectiveHud() const { return m_bubbleObjectiveHud.Get(); }
  // The scene's watch-video button.
  RewardedVideoAttachment* rewardedVideoAttachment() const;

  void Fields(engine::Fields& f) override;

 protected:
  void Setup() override;
  void Bind() override;
  void UnBind() override;
  void OnLateUpdate() override;

 private:
  template <class Visit>
  void ForEachSource(Visit visit);
  void SetUpSuperMeter();
  void OnBubbleAdded(shooter::IBubble* bubble);
  void OnBubbleRemoved(shooter::IBubble*);
  void OnBubbleThrown(shooter::IBubble*);
  void OnShotKept();
  void OnItemCollected();
  void OnWinStart();
  void ShowMoreBubbleInGameBooster();

  // --- the super ---
  void HandleSuperButtonClicked();
  void OnSuperValueUpdated(float value);
  void OnIncreasedSuperFill();
  void SetSuperParticles(bool isActive);

  // --- boosters (VuvavedGameplayHudBoosters.cpp) ---
  void HandleRainbowBubbleRequested() { HandleBoosterButtonClicked(BoosterType::RainbowBubble); }
  void HandleVerticalZapRequested() { HandleBoosterButtonClicked(BoosterType::VerticalZap); }
  void HandleHorizontalZapRequested() { HandleBoosterButtonClicked(BoosterType::HorizontalZap); }
  void HandleColorClearRequested() { HandleBoosterButtonClicked(BoosterType::ColorClear); }
  void HandleBoosterButtonClicked(BoosterType booster);
  void HandleMoreBubblesClicked();
  void ActivateBooster(BoosterType booster);
  void DeactivateBooster(BoosterType booster);
  void DeactivateActiveBoosterIfAny();
  void PlayActivationEffect();
  // It can't be taken back.
  bool HasToShootActiveBubble() const;
  bool HoldsStreakBooster() const;
  static void ShowUseActiveBoosterToolTip(engine::Vec2 where);

  // --- buying (VuvavedGameplayHudBoosters.cpp) ---
  void OpenBoosterStorePopup(BoosterType booster);
  void CloseBoosterStorePopup();
  // Whether a tap on its button leads to one. The word on the button and the popup both ask here.
  bool OffersVideo(BoosterType booster) const;
  void HandleConfirmBuyBooster();
  void Deliver(BoosterType booster, int price, int extraShots);
  void OnAddBubbleDone();
  engine::Routine ShowAward(BoosterType booster);

  engine::Ref<SuperMeterHud> m_superMeter;
  engine::Ref<InGameBoosterHud> m_inGameBoosterHud;
  engine::Ref<MoreBubblesInGameBoosterButton> m_moreBubblesInGameButton;
  engine::Ref<BossHud> m_bossHud;
  engine::Ref<GameplayItemObjectiveHud> m_itemObjectiveHud;
  engine::Ref<GameplayBubbleObjectiveHud> m_bubbleObjectiveHud;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<engine::AudioClip> m_superActivatedSFX, m_superChargingSFX;
  engine::Ref<engine::GameObject> m_pauseButtonBgObject;
  std::shared_ptr<engine::Template> m_activateBoosterEffectPrefab;
  engine::Ref<engine::Animator> m_superParticleAnimator;
  engine::Ref<engine::GameObject> levelTitle;

  engine::Ref<VuvavedBubbleShooter> shooter_;
  engine::Ref<engine::ParticleSystem> m_activateBoosterEffectInstance;
  std::shared_ptr<CoinStoreFlowController> m_coinStoreFlowController;
  engine::Ref<BuyBoosterPopup> m_currentBuyBoosterPopup;
  BoosterType m_boosterForSale = BoosterType::None;
};

}  // namespace game
