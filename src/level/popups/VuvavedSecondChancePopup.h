#pragma once

#include "playerdata/currency/PriceTag.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class Text;
}

namespace game {

class BoosterDatabase;
class VuvavedBubbleShooter;

// Out of shots: ConfirmEvent buys more, CancelEvent gives up. "SecondChancePopup".
class VuvavedSecondChancePopup : public ConfirmCancelPopup {
 public:
  static constexpr const char* Minimap_SecondChance_Loc_Key = "MiniMap_SecondChance";
  static constexpr const char* Minimap_NoRogue_SecondChance_Loc_Key = "MiniMap_NoRogue_SecondChance";
  static constexpr const char* StreakEvent_SecondChance_Loc_Key = "StreakEvent_SecondChance";
  static constexpr const char* WatchAds_SecondChance_Loc_Key = "Watch_SecondChance";

  engine::Event<> FreebeeEvent, WatchAdEvent;

  // The sale's cost is 0 without a sale.
  void Init(int tempCoinsCost, int tempSaleCoinCost, int tempSecondChancesbought,
            const BoosterDatabase& boosterDatabase, int levelIndex, bool isAdsActive,
            VuvavedBubbleShooter* bubbleShooter);
  const PriceTag& Price() const { return price_; }
  int ExtraShots() const { return extraShots_; }
  // The free button takes the place of the one that buys.
  void ShowFreebee();
  void HideFreebee();
  void ShowWatchAd();
  void HideWatchAd();
  void OnFTUEClicked();

  // A hint, which the opener fills and switches on.
  engine::Ref<engine::GameObject> FTUEParent;
  engine::Ref<engine::Text> FTUEText, FTUEName;
  int coinsCost = 0;
  int secondChancesBought = 0;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnBackButton() override;

 private:
  using Art = engine::Ref<engine::GameObject>;

  void ShowBlock();
  void ShowBottomText(bool isAdsActive, bool isStreak, bool isMinimapLevel);
  void ShowWhatIsLeft(VuvavedBubbleShooter* bubbleShooter);
  void ShowMissionLeft();
  void HandleFreebeeClicked() { FreebeeEvent(); }
  void HandleWatchAdClicked() { WatchAdEvent(); }

  engine::Ref<engine::Button> m_freebeeButton, m_watchAdButton;
  engine::Ref<engine::Text> m_playerCoinText, m_buySecondLifeCoinsText, m_strikeOutCoinText;
  Art m_bubbleWC, m_rescueWC, m_morvathWC, m_prowlixWC, quibbWC;
  Art chestLeft_, zinnetLeft_;  // What a mission's flower holds; in the first level Zinnet herself.
  engine::Ref<engine::Text> m_textWC;
  Art m_noQuestParent;
  std::vector<Art> m_noQuestBlocks;  // What the first, second... purchase gives.
  engine::Ref<engine::Text> m_extraShotsText, m_bottomTextObject;
  Art m_zinnetImage, m_kingQuilloImage, tuvoImage_, m_wumpleberriesAdviceObject;
  Art bottomRow_;  // Of the video button and the bottom text; it takes no room without either.
  bool hasBottomText_ = false;
  PriceTag price_;
  int extraShots_ = 0;
};

}  // namespace game
