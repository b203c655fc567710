#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "events/minimap/IMinimapModel.h"
#include "events/minimap/MinimapEventData.h"
#include "story/mapscreen/IMinimapViewModel.h"
#include "ui/texts/CountdownColors.h"
#include "ui/views/MonoViewModel.h"

namespace engine {
class AudioClip;
class Text;
}  // namespace engine

namespace game {

class CheckpointPrize;
class HeartService;
class MinimapPrefab;
class MinimapView;

struct MinimapTypePrefab {
  MinimapEventType type = MinimapEventType::None;
  // A path: a template would bring the scenery of every look into memory.
  std::string prefab;

  void Fields(engine::Fields& f);
};

// Runs the scene of the event map: shows how the last level ended, pays its checkpoint, sends the player into
// the next one, and leads back to the village when the event is won or over. The prize is paid there.
class MinimapViewModel : public MonoViewModel, public IMinimapViewModel {
 public:
  // Not while the last outcome is shown; the level's own button doesn't wait for that.
  void HandlePlayButtonClicked() override;
  void GoToVillage() override;
  void OpenLevel(int levelNumber);

  bool IsUserAllowedToPlayLevel(int levelToAttempt) const { return levelToAttempt == LevelsWon() + 1; }
  bool IsCompletedLevel(int levelToAttempt) const { return levelToAttempt <= LevelsWon(); }
  IMinimapHudView* HudView() const { return m_hudView.Get(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  int LevelsWon() const { return Model ? Model->LevelNumberCompleted() : 0; }
  bool IsFinished() const { return LevelsWon() >= m_currentEvent->numberOfLevels(); }

  void ShowLayout();
  engine::Routine RunScene();
  engine::Routine TriggerAvatarAnimations();
  std::optional<CheckpointPrize> SettleOutcome(const std::string& outcome);
  engine::Routine Celebrate();
  engine::Routine CountDown();
  void ShowTimeLeft(engine::TimeSpan left);
  engine::Routine EndEvent();
  engine::Routine LeaveOnceLoaded();
  void ExplainLevel(int levelNumber, const std::string& textId) const;

  engine::Ref<MinimapView> m_view;
  engine::Ref<IMinimapHudView> m_hudView;
  engine::Ref<HeartService> m_heartService;
  engine::Ref<engine::GameObject> m_mapParent;
  engine::Ref<engine::Text> m_titleText, m_eventTimerText;
  CountdownColors timerColors_;
  float m_prizePopupDelay = 1.5f;
  std::vector<MinimapTypePrefab> minimapPrefabs;
  std::string defaultEventPrefab;
  std::shared_ptr<engine::AudioClip> m_defaultMusic;  // Until the map's own has been downloaded.

  std::shared_ptr<IMinimapModel> Model;
  std::shared_ptr<const MinimapEventData> m_currentEvent;
  engine::Ref<MinimapPrefab> selectedEvent;
  bool m_buttonAnimationsDone = false;
  bool m_eventEnded = false;
  // The next scene is loading: a popup that opened now would stand over it.
  bool isLeaving_ = false;
};

}  // namespace game
