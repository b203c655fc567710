#pragma once

#include <memory>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/Json.h"
#include "level/play/Game.h"
#include "level/popups/BoosterHelper.h"
#include "ui/popups/AnsweredPopup.h"

namespace engine {
class AudioClip;
}

namespace game {

class BoosterDatabase;
class CoinStoreFlowController;
class HeartService;
class VuvavedBubbleShooter;
class WumpleDatabase;
class WumpleLevelInfoPopup;
enum class LevelOutcome;
struct LevelReward;

// Leads the player through one attempt at a level, from the popup before it to the scene that is loaded after
// it. What happens in between is up to the LevelParts on the same object, which ask this for the attempt's
// state.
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

  // --- the attempt ---

  // -1 for a new player's first level.
  int LevelIndex() const { return levelIndex; }
  const Level& LevelData() const { return m_levelData; }
  bool IsBossLevel() const;
  // The event's map is over, and this level leads no further. The last one still wins the prize.
  bool HasMapEnded() const;
  // None before the player has chosen to play.
  VuvavedBubbleShooter* Shooter() const { return vuvavedShooter.Get(); }
  HeartService& Hearts() const { return *heartService; }
  IPopupService& Popups() const { return *popupService; }
  BoosterHelper& Boosters() { return m_boosterHelper; }
  bool HasShot() const;
  bool IsLeaving() const { return isLeaving_; }
  // 0 without a streak event.
  static int StreakLevel();
  // What a loss takes of the winning streak: none on an event's map, nor where a super or a booster is
  // taught.
  int CrownsAtStake() const;
  static bool IsRoguelikeEvent();
  // As it stands.
  LevelReward ComputeReward() const;
  // What the analytics are told as play begins, and at the end.
  engine::Json::Object StartRecord() const;
  void HandleEndLevelTracking(LevelOutcome outcome, bool retried);
  // A booster from before the level.
  void CountPrelevelBooster(BoosterType booster);

  // --- the ways out ---

  void GoToWorldMap() override;
  void GoToCollectionScene();
  void GoToNextLevel();
  void Replay() override;
  // Loads the same level, with the popup before it.
  void StartAnew();

  // --- for others ---

  // From the video before a level.
  void HandleRandomBoosterAwarded(BoosterType booster) {
    m_boosterHelper.HandleRandomBoosterAwarded(booster);
  }
  void OpenCoinStorePopup();
  // For the links of messages; LevelGifts has what they do.
  virtual void OpenCoinStoreFromDeeplink() { OpenCoinStorePopup(); }
  virtual void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  virtual void OpenAdBoosterReward(BoosterType rewardType);
  virtual void OpenPurchaseFailedPopup();

  void Fields(engine::Fields& f) override;

  // --- authored ---

  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  std::shared_ptr<engine::AudioClip> m_sfxCelebration;
  float winTransitionFade = 1;
  float m_winPopupDelayWithoutDecorationUnlock = 0.5f;
  float m_winPopupDelayWithDecorationUnlock = 1;

 protected:
  shooter::BubbleShooter* InitializeBubbleShooter(const Level& levelData) override;
  void Bind() override;
  void Unbind() override;
  void Win() override;
  void Lose() override;
  void Pause() override;

  void OnUpdate() override;

 private:
  void BeginStatistics();
  void OpenLevelInfoPopup();
  void CloseLevelInfoPopup();
  void HandleLevelInfoCancelEvent();
  void HandleLevelInfoPlayEvent(int);
  void StartPlay();
  void HandleWinEventStart();
  void BeginLeaving(bool isReplay);
  void GoToVuvavedMiniMapScene();

  int levelIndex = 0;
  Level m_levelData;
  engine::Ref<HeartService> heartService;
  engine::Ref<VuvavedBubbleShooter> vuvavedShooter;
  BoosterHelper m_boosterHelper;
  AnsweredPopup infoPopup_;
  std::shared_ptr<CoinStoreFlowController> m_coinStoreFlowController;
  bool isLeaving_ = false;
};

}  // namespace game
