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
enum class GameMode;

// After a won level: counts the berries up, and leads to the village or into the next level.
class MissionTallyPopup : public ClosePopup {
 public:
  struct Win {
    int levelNumber = 0;
    bool isOnMainMap = true;  // Else the number isn't told, and no next level follows.
    bool isMissionLevel = false;
    bool isHard = false;
    GameMode mode{};
    int streakLevel = 0;
    int berries = 0;
    int totalScore = 0;
    bool isHighScore = false;
  };

  engine::Event<> GoToCollectionEvent, PlayButtonClickedEvent, WatchAdClickedEvent;

  // Before it is opened.
  void Init(const Win& win);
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
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnUpdate() override;
  void OnCloseClicked() override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;

  bool LeadsToVillage(const Win& win) const;
  void ShowButtons(bool collectOnly, int streakLevel);
  void SkipIntro();
  engine::Routine PlayAfterWinLoop();
  void HandleCollectClicked();
  void HandlePlayClicked();
  void HandleWatchAdClicked();

  engine::Ref<engine::Button> m_collectButton, m_playButton, m_watchAdButton;
  engine::Ref<engine::GameObject> m_regularButtonsParent, m_collectButtonParent, m_hardElement;
  engine::Ref<engine::ImageView> m_playButtonStreakImage, m_collectButtonStreakImage;
  engine::Ref<engine::Text> m_subHeaderText, m_winConditionText, highScoreText;
  engine::Ref<CountUpText> m_totalBonusText;
  engine::Ref<WinLevelAreaChallengeController> m_winLevelAreaChallengeController;
  engine::Ref<engine::Animator> m_highScoreBannerAnimator;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  Clip openSFX, afterWinLoopSFX, postIntroSFX, continueButtonShowSFX, counterHighlightSFX, redbubblesSFX;
  // In the variant "B" these levels lead to the village.
  std::vector<int> levelsToGoMap;

  bool m_isHighScore = false;
};

}  // namespace game
