#pragma once

#include <optional>

#include "engine/data/DateTime.h"
#include "village/events/BoardButton.h"

namespace engine {
class StateGraph;
class Text;
}  // namespace engine

namespace game {

class CollectionHudManager;
class RankedChallenge;
class TimedBoardPopup;

// The button of a challenge. It counts down, pulses while the challenge runs, and leads to its board or, once
// that is due, to its prize.
class ChallengeButton : public BoardButton {
 public:
  // Shows the button as soon as the challenge's end is known, which may be never.
  void InitHUD();
  // Now, if it runs: in the village's first frame, so that it pushes no other button aside later.
  void ShowIfRunning();

  void Fields(engine::Fields& f) override;

 protected:
  struct Kind {
    const RankedChallenge& challenge;
    const char* messageTrigger;
    const char* rewardEvent;  // Of the village's graph.
  };

  explicit ChallengeButton(Kind kind) : kind_(kind) {}

  virtual void CacheState() = 0;
  virtual bool HasState() const = 0;
  virtual void StartLevel() = 0;
  // All words on it: the language may have changed.
  virtual void ShowTexts() { ShowTimeLeft(); }
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

  // What each tap begins with. True when it has led to the prize, and no board is to open.
  bool LeadsToPrize(Callback closeCallbackAction);
  void OpenBoard(TimedBoardPopup& popup);
  void CloseBoard();
  void PlayFromBoard();
  void CollectFromBoard();

  engine::Ref<CollectionHudManager> m_collectionHud;

 private:
  engine::Routine ShowOnceKnown();
  void ShowTimeLeft();
  void Bind(bool on);

  const Kind kind_;
  engine::Ref<engine::Text> m_challengeTimer;
  engine::Ref<engine::StateGraph> m_collectionFSM;
  engine::Ref<engine::GameObject> m_pulseBrunkoIcon;
  engine::Ref<TimedBoardPopup> board_;
  bool isWaiting_ = false;
  std::optional<engine::TimeSpan> shownTime_;
};

}  // namespace game
