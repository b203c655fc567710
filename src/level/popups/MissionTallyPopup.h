#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class CountUpText;
class IconDatabase;
class WinLevelAreaChallengeController;

// After a won level: counts the berries up, and leads to the village or into the next level.
class MissionTallyPopup : public ClosePopup {
 public:
  engine::Event<> GoToCollectionEvent, PlayButtonClickedEvent, WatchAdClickedEvent;

  // Before it is opened.
  void Init(int levelNumber, bool isMissionLevel, int streakLevel, int levelBerryBonus,
            int shotsRemainingBerryBonus, int totalScore, bool isHighScore, bool isMinimapLevel,
            bool isBrunkoLevel, float targetWinRate, bool adActive, const std::string& gameMode);
  // At any time.
  void OfferVideo(bool isThereOne);

  // Called by its animation.
  void OnPostIntro();
  void OnContinueButtonShow();
  void OnCounterHighlight();
  void OnRedBubblesAppear();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnCloseClicked() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;

  void ShowGoal(bool isFirstWin, const std::string& gameMode);
  bool VariantOnlyCollects(int levelNumber) const;
  bool HasVillageNews(int levelNumber) const;
  void ShowButtons(bool collectOnly, int streakLevel);
  void SkipIntro();
  engine::Routine PlayAfterWinLoop();
  void HandleCollectClicked();
  void HandlePlayClicked();
  void HandleWatchAdClicked();
  void HandleRewardedAdFinished(bool didWatch);

  engine::Ref<engine::Button> m_collectButton, m_playButton, m_watchAdButton;
  engine::Ref<engine::GameObject> m_regularButtonsParent, m_collectButtonParent, m_hardElement;
  engine::Ref<engine::ImageView> m_playButtonStreakImage, m_collectButtonStreakImage;
  engine::Ref<engine::Text> m_subHeaderText, m_subHeaderHardText, m_winConditionText, highScoreText;
  engine::Ref<CountUpText> m_totalBonusText;
  float m_buttonScaleDefault = 0.9f;
  float m_buttonScaleNoAds = 1.2f;
  engine::Ref<WinLevelAreaChallengeController> m_winLevelAreaChallengeController;
  engine::Ref<engine::Animator> m_highScoreBannerAnimator;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  Clip openSFX, afterWinLoopSFX, postIntroSFX, continueButtonShowSFX, counterHighlightSFX, redbubblesSFX;
  // In the variant "B" these levels lead to the village, and so does any other while there is news.
  std::vector<int> levelsToGoMap;

  bool m_isHighScore = false;
  bool musicLoopEnable = false;
};

}  // namespace game
