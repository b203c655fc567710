#pragma once

#include "playerdata/currency/PriceTag.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class SkeletonRenderer;
class Text;
}  // namespace engine

namespace game {

class VuvavedBubbleShooter;

// Out of shots: ConfirmEvent buys more, CancelEvent gives up. "SecondChancePopup".
class VuvavedSecondChancePopup : public ConfirmCancelPopup {
 public:
  struct Offer {
    const VuvavedBubbleShooter* level = nullptr;  // Of which it tells what is left.
    int coinsCost = 0, saleCoinCost = 0;          // The latter is 0 without a sale.
    int secondChancesBought = 0;
    bool isFree = false;
    bool hasVideo = false;
    int crownsAtStake = 0;  // Of the winning streak.
    std::string hint;       // Said over the popup; the id of a text.
  };

  engine::Event<> FreebeeEvent, WatchAdEvent;

  void Init(const Offer& offer);
  const PriceTag& Price() const { return price_; }
  int ExtraShots() const { return extraShots_; }
  // Takes away the hint.
  void OnFTUEClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnBackButton() override;

 private:
  using Art = engine::Ref<engine::GameObject>;

  void ShowWaysToPay(const Offer& offer);
  void ShowBottomRow(const Offer& offer);
  void ShowWhatIsLeft(const VuvavedBubbleShooter& level);
  void ShowMissionLeft();
  void ShowWhoPlays(const VuvavedBubbleShooter& level);
  void HandleFreebeeClicked() { FreebeeEvent(); }
  void HandleWatchAdClicked() { WatchAdEvent(); }

  engine::Ref<engine::Button> m_freebeeButton, m_watchAdButton;
  engine::Ref<engine::Text> m_playerCoinText, m_buySecondLifeCoinsText, m_strikeOutCoinText;
  Art m_bubbleWC, m_rescueWC, m_morvathWC, m_prowlixWC, quibbWC;
  Art chestLeft_, zinnetLeft_;  // What a mission's flower holds; in the first level Zinnet herself.
  engine::Ref<engine::Text> m_textWC;
  std::vector<Art> m_noQuestBlocks;  // What the first, second... purchase gives.
  engine::Ref<engine::Text> m_extraShotsText, m_bottomTextObject;
  engine::Ref<engine::SkeletonRenderer> m_zinnetImage;  // Who stands at the sling.
  Art m_kingQuilloImage, m_wumpleberriesAdviceObject;
  Art bottomRow_;  // Of the video button and the bottom text; it takes no room without either.
  Art FTUEParent;
  engine::Ref<engine::Text> FTUEText;
  PriceTag price_;
  int extraShots_ = 0;
};

}  // namespace game
