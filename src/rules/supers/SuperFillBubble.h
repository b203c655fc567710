#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace game {

// Sits over a coloured bubble and pops with it. Then it fills the super meter, or drains it.
class SuperFillBubble : public shooter::RidingBubble, public shooter::IHandleTurnStart {
 public:
  static constexpr int DEFAULT_FILL_AMOUNT = 2;
  static constexpr const char* saveDataFillAmountKey = "fillAmount";
  static constexpr int SuperFillLayer = 1;

  // Never 0, and negative for one that drains the meter.
  int FillAmount() const { return m_FillAmount; }
  void SetFillAmount(int fillAmount);

  int Layer() const override { return SuperFillLayer; }
  // That of the bubble beneath, or the last that it had.
  shooter::BubbleColorMask GetBubbleColorMask() const override;
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  Prefab PopEffectPrefab() const override;
  void SetArt(const Prefab& artPrefab, engine::GameObject* placement) override;

  void SetAffectedBubble(IBubble* bubble) override;
  void OnTurnStart() override;

  void Load(const shooter::SaveData& saveData) override;
  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void UpdateArt();
  void UpdateArtColor();
  void OnAffectedBubblePopped(IBubble*) override {
    if (popsWithBubble_) Pop();
  }

  int m_FillAmount = DEFAULT_FILL_AMOUNT;
  Prefab m_ArtPrefabPositive, m_ArtPrefabNegative;
  Prefab m_PopEffectPositive, m_PopEffectNegative, m_PopEffectDropped;

  int authoredFillAmount_ = DEFAULT_FILL_AMOUNT;
  shooter::BubbleColorMask m_SavedColorMask = shooter::BubbleColorMask::colorless;
  bool popsWithBubble_ = false;
};

}  // namespace game
