#pragma once

#include <memory>
#include <string>

#include "content/records/ChestType.h"
#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;
class Quest;
class RewardChestTooltipButton;
class UIImageFillMeter;

// The card of an active quest. Its bar runs from where the player saw it last, and when that has filled it
// the chest can be collected.
class ActiveQuestItem : public engine::Component {
 public:
  engine::Event<ActiveQuestItem&> ResetEvent;  // The player wants another quest.
  engine::Event<ActiveQuestItem&> CollectEvent;

  void Init(Quest& quest);
  // Null once it has been collected or swapped.
  Quest* GetQuest() const;
  void SetRewardIcon(ChestType chestType);
  void SetCanReset(bool canReset);
  void SetNewQuest(bool isNew);
  // Whether its chest is the one to collect first.
  void SetCalling(bool isCalling);

  void ResetAnimation();
  void Close();
  void Complete() { LetCollect("Complete"); }
  void InstantComplete() { LetCollect("InstantComplete"); }
  void OnResetClicked() { ResetEvent(*this); }
  void OnCollectClicked() { CollectEvent(*this); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  void ShowDescription();
  void LetCollect(const char* trigger);
  engine::Routine CompleteWhenFilled();

  engine::Ref<engine::Animator> m_animator;
  engine::Ref<engine::Text> m_titleText, m_descriptionText, m_progressText;
  engine::Ref<UIImageFillMeter> m_fillImage;
  engine::Ref<engine::ImageView> m_rewardImage, m_rewardImageOpen;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  engine::Ref<engine::Button> m_resetButton, m_collectButton;
  engine::Ref<RewardChestTooltipButton> m_toolTipButton;
  std::shared_ptr<engine::AudioClip> m_newQuestSfx;

  engine::Ref<Quest> quest_;
};

// The card that counts down to the next quest.
class CooldownQuestItem : public engine::Component {
 public:
  void Init(engine::DateTimeOffset nextQuestTime);
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  engine::Ref<engine::Text> m_cooldownText;
  engine::DateTimeOffset m_nextQuestTime;
};

// Stands in for a quest until their level has been completed.
class LockedQuestItem : public engine::Component {
 public:
  void OnClicked();
  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::Text> m_text;
};

// Puts the goal in place of the text's first number of two digits or more, which a blank may split.
std::string WithGoal(std::string description, const std::string& goal);

}  // namespace game
