#pragma once

#include "events/seasonal/SeasonalEventPopups.h"

namespace engine {
class AnimationClip;
class AudioClip;
class SimpleAnimation;
}  // namespace engine

namespace game {

// After a win: counts up how far the level has brought the player, and asks to be closed by itself.
class SeasonalEventVictoryFlowPopup : public SeasonalGoalPopup {
 public:
  void PopulateData(const ActiveSeasonalEvent& currentSeasonalEvent, int questProgressBeforeLevel,
                    bool seasonalQuestAlreadyCompleted);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;

 private:
  engine::Routine CountAndClose();

  engine::Ref<engine::SimpleAnimation> m_rewardIconAnimation;
  std::shared_ptr<engine::AnimationClip> m_rewardIconIdleAnimationClip, m_rewardIconReachedAnimationClip;
  std::shared_ptr<engine::AudioClip> m_meterFillingSFX;

  ActiveSeasonalEvent m_currentSeasonalEvent;
  int m_qProgressBeforeLevel = 0;
  bool m_questAlreadyCompleted = false;
  engine::RoutineHandle count_;
};

}  // namespace game
