#pragma once

#include <functional>
#include <memory>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/OrderedMap.h"
#include "ui/popups/AnimatorPopup.h"

namespace game {

class CollectNpcAnimController;
class IconDatabase;
struct BasePlaceableData;
struct RewardData;

// What the popups that present a reward have in common. They grant nothing, and don't close themselves.
class BaseRewardSequencePopup : public AnimatorPopup {
 public:
  // All has been shown.
  engine::Event<> DoneEvent;

  // The popup is used again and again: clear it first.
  virtual void ClearRewards();
  // In place of an earlier amount of that kind. Less than one is not shown.
  void SetBoosterReward(BoosterType boosterType, int quantity);
  virtual void SetNpcReward(const std::string& npcId) = 0;
  virtual void SetNpcCostumeReward(const std::string& /*costumeId*/) {}
  // Adds all that the reward holds.
  void SetRewards(const RewardData& reward);

  // Has the popup filled as soon as nobody else uses it, opens it over all others, and closes it when all has
  // been shown. Also ends when somebody else closes the popup.
  engine::Routine Present(std::function<void()> fill);

  // The model of the character that was shown last, for the caller to take over: it stays here
  // until then, or until the popup is cleared. May be null.
  CollectNpcAnimController* npcAnimationController() const;

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnTap() = 0;
  // Runs until it ends, or the popup goes: one that was covered begins anew when it is back.
  void Play(engine::Routine sequence) { sequence_ = StartRoutine(std::move(sequence)); }
  void Finish();
  // Leaves no model where the art can't be had.
  engine::Routine LoadModel(BasePlaceableData placeable);
  void DropModel();

  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnOutroStart() override;

  engine::Ref<engine::Button> m_openChestButton;
  engine::Ref<engine::GameObject> m_npcAttachPoint;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  engine::OrderedMap<BoosterType, int> m_rewardTable;

 private:
  engine::Ref<CollectNpcAnimController> model_;
  engine::RoutineHandle sequence_;
  bool hasFinished_ = false;
};

}  // namespace game
