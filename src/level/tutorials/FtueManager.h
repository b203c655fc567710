#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "level/tutorials/Ftue.h"

namespace shooter {
class BubbleQueue;
class IBubble;
}  // namespace shooter

namespace game {

struct FlatLevelData;
class AnimatorPopup;
class IPopup;
class VuvavedActualGame;
class VuvavedBubbleShooter;
class WumpleLevelInfoPopup;

// Leads players through what they meet in a level for the first time: picks the level's steps from
// "FtueData", opens each when its moment comes, and books them when the level is won. A level that runs
// without the game's services has no manager, and the static functions then answer "no tutorial".
class FtueManager : public engine::Component, public Singleton<FtueManager> {
 public:
  static constexpr const char* CINEMATIC_START_EVENT_ID = "cinematic_Start";
  static constexpr const char* CINEMATIC_FINISH_EVENT_ID = "cinematic_Finish";
  static constexpr const char* CINEMATIC_SKIP_EVENT_ID = "cinematic_Skip";
  static constexpr const char* CINEMATIC_STEP_EVENT_ID = "cinematic_Step";
  static constexpr const char* CINEMATIC_ID_PARAM = "cinematicId";
  static constexpr const char* CINEMATIC_STEP_PARAM = "step";
  static constexpr const char* FTUE_START_EVENT_ID = "ftue_Start";
  static constexpr const char* FTUE_CLOSE_EVENT_ID = "ftue_Close";
  static constexpr const char* FTUE_NAME_PARAM = "ftueName";
  static constexpr const char* FTUE_DATA_FILE = "FtueData";
  static constexpr double TIMEOUT_DURATION = 5;

  static void CreateInstance();

  // --- what every tutorial tells the analytics ---

  // The options are keys and values by turns.
  static void TrackFTUEEvent(const std::string& eventName, const std::vector<std::string>& options);
  static void TrackStart(const std::string& cinematicId);
  static void TrackStep(const std::string& cinematicId, int step);
  static void TrackFinish(const std::string& cinematicId);

  // --- as a level is put together ---

  static void SetLevelData(const FlatLevelData* levelData);
  static void SetActualGame(VuvavedActualGame* game);
  static void SetBubbleShooter(VuvavedBubbleShooter* shooter);

  // --- what the level asks ---

  // Whether any step names this level, done or not.
  static bool IsCurrentLevelFtue();
  static bool IsFtueShown();
  // One is about to open over the popup before the level.
  static bool IsStartAwaited();
  static bool IsSuperBuyFTUE();
  // A step has handed out that booster to shoot, or any.
  static bool isRainbowBoosterFtue() { return HandedOut(BoosterType::RainbowBubble); }
  static bool isHorizontalZapBoosterFtue() { return HandedOut(BoosterType::HorizontalZap); }
  static bool isVerticalZapBoosterFtue() { return HandedOut(BoosterType::VerticalZap); }
  static bool isColorClearBoosterFtue() { return HandedOut(BoosterType::ColorClear); }
  static bool isBoosterFtue();
  static bool hasShotBooster();

  // Null while none is on screen.
  const Ftue* ShownStep() const { return m_curShownFtue; }
  const std::vector<Ftue>& Steps() const { return m_ftues; }
  // In place of those of "FtueData", between two levels. A text that can't be read leaves none.
  void LoadSteps(const std::string& json);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  using Close = Ftue::CloseCondition;

  static bool HandedOut(BoosterType booster);

  // What belongs to one attempt at a level. The steps are those of m_ftues.
  struct Level {
    int number = 0;
    bool canShowFtues = false;
    std::vector<Ftue*> steps;  // That are due, but for those of obstacles.
    std::vector<Ftue*> obstaclesFtues;
    std::vector<const Ftue*> completedFtues;  // They wait for the win.
    bool hasBlockedSuper = false;
    std::vector<BoosterType> boostersToShoot;
    bool hasShotBooster = false;

    // The first that opens at such a moment, if there is one.
    Ftue* Find(Ftue::OpenCondition condition, const std::optional<std::string>& param = {}) const;
    // For what opens only once.
    Ftue* Take(Ftue::OpenCondition condition);
  };

  void ReadCohort();
  void BeginLevel(const FlatLevelData* levelData);
  void LoadStep(Ftue& step);
  bool IsDue(const Ftue& step) const;
  static bool GetComplete(const Ftue& step);
  static void SetComplete(const Ftue& step);
  void GrantBoosters(const Ftue& step);
  void AddBoosterMethod(const std::string& boosterType, int amount);

  // --- what opens and closes steps (FtueManagerTriggers.cpp) ---

  template <class... Args>
  void Listen(bool on, engine::Event<Args...>& event, void (FtueManager::*handler)(Args...)) {
    on ? event.AddIfNew(this, handler) : event.Remove(this, handler);
  }
  void ListenToGame(bool on);
  void ListenToLevelInfoPopup(bool on);
  void ListenToShooter(bool on);
  void OnSceneUnloaded(const std::string& scene);
  void LeaveLevel();

  void OnLevelInfoPopupOpened(WumpleLevelInfoPopup& popup);
  void OnLevelInfoPopupClosed(WumpleLevelInfoPopup&);
  void OnBoosterToggled(BoosterType booster);
  void OnQueueSet(shooter::BubbleQueue* queue);
  void OnFirstAction() { CloseEvent(Close::FIRST_ACTION); }
  void OnAction() { CloseEvent(Close::ACTION); }
  void OnTurnStart();
  void OnTurnEnd();
  void CheckRows();
  void OnSuperFilled();
  void OnSuperActivated();
  void OnBossLifeChanged(float);
  engine::Routine ShowFreezeLater();
  void ShowFreeze();
  void OnWinStart();
  void OnGameOver(bool win);
  void CompleteClosedSteps();
  void OnBubbleThrown(shooter::IBubble* bubble);
  void OnBubbleCountChanged(int count, bool hasBeenLow);

  // --- the step on screen (FtueManagerDisplay.cpp) ---

  bool MayShowSteps() const;
  void ShowFtue(Ftue* step);
  void CountShowing(Ftue& step);
  bool IsScreenFreeFor(const Ftue& step) const;
  engine::Routine OpenWaitingSteps();
  bool CanBeFollowed(const Ftue& step) const;
  void Open(Ftue& step);
  void FillPopup(IPopup&);
  void BringBackPopup();
  void KeepStartInFront(IPopup&);
  engine::Routine TimeOut();
  // Whether that closed a step.
  bool CloseEvent(Close condition);
  void CloseCurrent();
  void DropSteps();
  void SetSuperBlocked(bool blocked);

  std::vector<Ftue> m_ftues;
  std::string currentCohort = "CONTROL";
  Level level_;

  engine::Ref<VuvavedActualGame> m_vuvavedActualGame;
  engine::Ref<VuvavedBubbleShooter> m_bubbleShooter;
  engine::Ref<WumpleLevelInfoPopup> m_levelInfoPopup;

  std::deque<Ftue*> waiting_;  // Their moment has come, but the screen isn't free.
  engine::RoutineHandle opening_;
  Ftue* m_curShownFtue = nullptr;
  engine::Ref<AnimatorPopup> m_curShownPopup;
  engine::RoutineHandle runningTimeoutRoutine;
  bool wasDown = false;
};

}  // namespace game
