#pragma once

#include "level/popups/BoosterChoicePopup.h"

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;
class RetryOfferBundle;

// Before a level: its number, its goal, who helps, and the boosters to take along. "LevelInfoPopup" and
// "HardLevelInfoPopup".
class WumpleLevelInfoPopup : public BoosterChoicePopup {
 public:
  // Set the level's index first.
  void UpdateLevelInfoPopupData(const ILevelData& lData, int streakLevel, bool isInfinityMode,
                                bool isMinimapLevel);
  // Takes away the hint that explains hard levels.
  void OnFTUEClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  bool AllowsVideo() const override;
  bool VideoGivesLockedBoosters() const override { return m_isMinimapLevel; }
  void OnCloseClicked() override;
  void OnBackButton() override;

 private:
  using Art = engine::Ref<engine::GameObject>;

  void ShowSuperCharacter(const ILevelData& lData);
  void ShowObjective(const ILevelData& lData, bool isMission);
  void ShowEventsWords();
  void ShowMissionReward();
  void OpenRewardToolTip();
  void ShowHintOnce();
  bool CheckRetryOffer();

  engine::Ref<engine::Text> m_gameModeTitleText, m_gameModeSubText;
  Art m_clearAllBubblesImage, m_pombleIconParent, m_prowlixImage, m_morvathImage, quibbImage;
  Art m_quilloImage, m_tumboImage, m_zinnetImage, m_brunkoImage;
  Art m_rainbowChestParent;
  engine::Ref<engine::ImageView> m_rainbowChestImage;
  engine::Ref<engine::Button> m_rewardTooltipButton;
  Art m_blueSwipePaintObject, m_minimapImage, eventPrize;
  Art m_ftuePopup;
  engine::Ref<RetryOfferBundle> m_retryOfferBundle;
  bool m_isMinimapLevel = false;
};

}  // namespace game
