/*
 * Holds the cards of the quest pane and what has to last between calls: whether they are built,
 * and whether a swap is running. ShowPane and HidePane open and close it, RefreshContent rebuilds
 * the cards, and the rest answers events and taps.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Template;
}

namespace game {

class ActiveQuestItem;
class CooldownQuestItem;
class Quest;
struct RewardData;

// The pane of the elder's quests ("Village/Panes/Missions"), where they are collected and swapped.
class MissionPaneView : public engine::Component {
 public:
  void ShowPane();
  void HidePane();
  void RefreshContent();

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void LoadContent();
  void DestroyContent();
  void AddCard(Quest& quest);
  void ShowWhatComes();
  void OnNewQuest();
  void OnProgress(const Quest& quest, int oldProgress, int newProgress);

  void OnQuestCollectRequested(ActiveQuestItem& card);
  void Collect(Quest& quest, const RewardData& reward);
  void OnQuestResetRequested(ActiveQuestItem& card);
  engine::Routine Swap(engine::Ref<ActiveQuestItem> card);
  bool IsBusy() const;

  std::shared_ptr<engine::Template> m_activeQuestItemPrefab, m_cooldownQuestItemPrefab,
      m_lockedQuestItemPrefab;
  engine::Ref<engine::GameObject> m_attachPoint;
  engine::Ref<engine::GameObject> m_noQuestObject;

  std::vector<engine::Ref<ActiveQuestItem>> m_activeQuestItems;
  // Null while no further quest is coming.
  engine::Ref<CooldownQuestItem> m_cooldownQuestItem;
  // Asked by IsBusy, which holds back both swapping and collecting.
  engine::RoutineHandle swap_;
  // True from LoadContent to DestroyContent. OnStart and Collect go by it.
  bool isLoaded_ = false;
};

}  // namespace game
