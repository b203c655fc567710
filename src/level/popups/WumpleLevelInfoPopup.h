#pragma once

#include <optional>

#include "level/popups/BoosterChoicePopup.h"
#include "rules/bosses/Boss.h"

namespace game {

struct FlatLevelData;
using ILevelData = FlatLevelData;
enum class GameMode;
class RetryOfferBundle;

// Before a level: its number, its goal, who helps, and the boosters to take along. "LevelInfoPopup" and
// "HardLevelInfoPopup".
class WumpleLevelInfoPopup : public BoosterChoicePopup {
 public:
  // Set the level's index first.
  void UpdateLevelInfoPopupData(const ILevelData& lData, int streakLevel, bool isInfinityMode,
                                bool isMinimapLevel, float targetWinRate);
  // The hint that explains hard levels.
  void ShowFTUE();
  void OnFTUEClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  bool AllowsVideo() const override;
  bool VideoGivesLockedBoosters() const override { return m_isMinimapLevel; }
  void OnIntroStart() override;
  void OnOutroEnd() override;
  void OnCloseClicked() override;
  void OnBackButton() override;

 private:
  using Art = engine::Ref<engine::GameObject>;

  void ShowSuperCharacter(const ILevelData& lData);
  void ShowObjective(GameMode mode);
  void ShowEventHeader();
  void ShowCharacterArt();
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
  std::optional<Boss> boss_;
  bool m_isPombleLevel = false;
  bool m_isMissionLevel = false;
};

}  // namespace game
