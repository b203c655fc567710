#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/Json.h"
#include "level/play/Game.h"
#include "level/play/LevelReward.h"
#include "rules/boosters/BoosterHelper.h"

namespace engine {
class AudioClip;
}

namespace game {

class BoosterDatabase;
class ClosePopup;
class ConfirmCancelPopup;
class FacebookLoginFlowController;
class HeartService;
class StreakEventPopupViewModel;
class VuvavedBubbleShooter;
class WumpleDatabase;
class WumpleLevelInfoPopup;
enum class LevelOutcome;
enum class LifeEffector;
struct VuvavedPlayerData;

// Leads the player through one attempt at a level, from the popup before it to the one after it. Every way
// out loads a scene. Winning, losing, and pauses and detours have a file each.
class VuvavedActualGame : public Game {
 public:
  static constexpr const char* kVillageScene = "Collection";
  static constexpr const char* kMinimapScene = "VuvavedMiniMap";

  engine::Event<WumpleLevelInfoPopup&> LevelInfoPopupOpened, LevelInfoPopupClosed;

  // Set before Init. A level that is neither belongs to the main map.
  bool isInfinityLevel = false;
  bool isMinimapLevel = false;

  void Init(int index, const Level& levelData, HeartService* hearts, IPopupService* popups,
            VuvavedGameplayHud* gameplayHud);
  void Init(const Level& levelData) override;
  // -1 for a new player's first level.
  int LevelIndex() const { return levelIndex; }
  // What the analytics are told as play begins.
  engine::Json::Object StartRecord() const;

  void GoToWorldMap() override;
  void Replay() override;
  // From the video before a level.
  void HandleRandomBoosterAwarded(BoosterType booster) {
    m_boosterHelper.HandleRandomBoosterAwarded(booster);
  }
  // From the popup after an event's lost level.
  void PopUpRetryClicked() { OnMinimapLosePopupReplayClicked(); }

  // --- for the links of messages ---

  virtual void OpenCoinStoreFromDeeplink() { OpenCoinStorePopup(); }
  // Also adds boosters to the inventory, or to the running level.
  virtual void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  // One booster for a video. Clears Deeplinks::deeplinkPopupOpen when that is over, or can't be offered.
  virtual void OpenAdBoosterReward(BoosterType rewardType);
  void AdBoosterRewardFinished(bool isViewed);
  virtual void OpenPurchaseFailedPopup();

  void Fields(engine::Fields& f) override;

 protected:
  shooter::BubbleShooter* InitializeBubbleShooter(const Level& levelData) override;
  void Bind() override;
  void Unbind() override;
  void Win() override;
  void Lose() override;
  void Pause() override;

  void OnUpdate() override;
  void OnPause(bool isPaused) override { ApplicationPause(isPaused); }
  void OnFocus(bool hasFocus) override { ApplicationPause(!hasFocus); }
  void OnQuit() override { ApplicationPause(true); }

 private:
  // What the player loses by never coming back, held so that it can be given back.
  struct Absence {
    bool tookLife = false;
    bool tookExtraLife = false;
    int streak = 0;
    std::map<BoosterType, int> refunded;
  };

  // Each popup has one list of handlers, for opening and for closing.
  template <class... Args, class Handler>
  void Listen(bool on, engine::Event<Args...>& event, Handler handler) {
    event.Remove(this, handler);
    if (on) event.Add(this, handler);
  }
  void Show(bool on, IPopup* popup);
  void ShowInFront(bool on, IPopup* popup);

  static VuvavedPlayerData& Record();
  static void Save(bool shouldSync);
  static bool IsStreakRunning();
  static int StreakLevel();
  static bool IsRoguelikeEvent();
  bool IsBossLevel() const;
  bool HasShot() const;

  // --- the way in and the ways out ---

  void BeginStatistics();
  void ShowLevelInfoPopup(bool on);
  void HandleLevelInfoCancelEvent();
  void HandleLevelInfoPlayEvent(int);
  void StartPlay();
  void CountPrelevelBooster(BoosterType booster);
  void BeginLeaving(bool isReplay);
  void GoToCollectionScene();
  void GoToVuvavedMiniMapScene();
  void GoToNextLevel();
  void StopLoopingSFX();

  // --- winning (VuvavedActualGameWin.cpp) ---

  LevelReward ComputeReward() const;
  void HandleEndLevelTracking(LevelOutcome outcome, bool retried);
  void HandleWinEventStart();
  void BookProgress();
  engine::Routine DelayGameEndVictoryPopupRoutine(float delay);
  void OpenNextVictoryPopup();
  void OpenInVictoryChain(ClosePopup* popup, bool inFront = false);
  void CloseVictoryPopup();
  void OpenStreakEventPopup();
  void ShowMissionTally(bool on);
  void OnMissionTallyCloseClicked();
  void OnMissionTallyNextClicked();
  void OnWatchAdClicked();
  void OnWatchAdFinished(bool isSuccess);
  void ShowBrunkosLeaderboard(bool on);
  void HandlePlayButtonClickBrunkosLeaderboard();
  void HandleHomeButtonClickBrunkosLeaderboard();

  // --- losing (VuvavedActualGameLose.cpp) ---

  void RequestLossMessage(const std::string& trigger, std::function<void(bool)> onDismissed = {}) const;
  int SecondChanceCost(const std::string& keyPrefix) const;
  void ShowSecondChancePopup(bool on);
  void OnSecondChancePopupBuyClicked();
  void OnSecondChancePopupWatchAdClicked();
  void OnSecondChancePopupFreebeeClicked();
  void OnSecondChancePopupCloseClicked();
  void GrantSecondChanceBoosters();
  void StartSecondChance();
  // Takes the life and the streak, and opens the lose popup of the level's kind.
  void GiveUp(LifeEffector reason);
  void FinishLostAttempt(bool retried);
  void ShowLosePopup(bool on);
  void OnLosePopupReplayClicked(int);
  void OnLosePopupQuitClicked();
  void OnLosePopupHeartCounterClicked();
  void OpenMinimapLosePopup();
  void ShowMinimapLosePopup(bool on);
  void OnMinimapLosePopupReplayClicked();
  void OnMinimapLosePopupQuitClicked();
  void LeaveLostLevel();
  void ReplayLostLevel();
  void OpenQuitConfirmationPopup();
  void ShowQuitConfirmationPopup(bool on);
  void OnQuitConfirmationConfirmClicked();
  void OnQuitConfirmationCancelClicked();
  std::map<BoosterType, int> RefundBoosters();

  // --- pauses and detours (VuvavedActualGamePause.cpp) ---

  void ShowPausePopup(bool on);
  void ClosePausePopup() { ShowPausePopup(false); }
  void OnPausePopupSfxToggled(bool isOn);
  void OnPausePopupBgmToggled(bool isOn);
  void OnPausePopupQuitClicked();
  void ShowNoHeartsPopup(bool on);
  void OfferVideoForLife(bool on);
  void HandleNoHeartsPopupConfirmEvent();
  void HandleNoHeartsPopupCancelEvent();
  void HandleRewardedVideoWatchedForHearts(bool didCompleteVideo);
  void StartFacebookLogin();
  void OnFacebookLoginFinished(const FacebookLoginFlowController& flow);
  void OpenCoinStorePopup();
  void Grant(BoosterType rewardType, int amount);
  void CloseBoosterGrantedPopup();
  void ClosePurchaseFailedPopup();
  void ApplicationPause(bool paused);
  void BeginAbsence();
  void EndAbsence();

  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  std::shared_ptr<engine::AudioClip> m_sfxCelebration;
  float winTransitionFade = 1;
  float m_winPopupDelayWithoutDecorationUnlock = 0.5f;
  float m_winPopupDelayWithDecorationUnlock = 1;

  int levelIndex = 0;
  Level m_levelData;
  engine::Ref<HeartService> heartService;
  engine::Ref<VuvavedBubbleShooter> vuvavedShooter;
  BoosterHelper m_boosterHelper;
  bool isLeaving_ = false;

  std::optional<LevelReward> reward_;  // Once the win is booked.
  bool m_gotHighScore = false;
  bool didTriggerEndGamePopup = false;
  bool m_hasShownBossBeatenPopup = false;
  bool m_hasShownLevelsChallengeVictoryPopup = false;
  bool m_hasShownStreakEventPopup = false;
  bool m_hasShownTallyPopup = false;
  bool isDoublingBerries_ = false;
  bool m_didStartGameWithSeasonalQuestCompleted = false;
  int m_pSeasonalEventProgressBeforeLevel = 0;
  engine::Ref<ClosePopup> victoryPopup_;
  std::shared_ptr<StreakEventPopupViewModel> streakViewModel_;

  int secondChancesBought = 0;  // With coins.
  bool didTriggerGameLossPopup = false;
  bool didJustQuit = false;
  engine::Ref<ConfirmCancelPopup> m_quitConfirmationPopup;

  std::optional<Absence> absence_;
  BoosterType m_adRewardBoosterType = BoosterType::None;
  std::shared_ptr<FacebookLoginFlowController> m_facebookLoginFlowController;
  std::shared_ptr<CoinStoreFlowController> m_coinStoreFlowController;
};

}  // namespace game
