/*
 * Offers more shots to a player who has run out. Init fills the whole popup from one Offer: the
 * price, the extra shots, the bottom row, what is left to do in the level and an optional hint.
 * The free and video buttons merely raise events, so paying and adding shots is left to the
 * listener, who reads Price and ExtraShots. The back button takes away the hint first and reaches
 * the base popup after that.
 */
#include "level/popups/VuvavedSecondChancePopup.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "content/constants/GameConstants.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/currency/WumpleInventory.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

using shooter::BaseGameInitializer;

ENGINE_COMPONENT(VuvavedSecondChancePopup);

void VuvavedSecondChancePopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_freebeeButton", m_freebeeButton);
  f("m_watchAdButton", m_watchAdButton);
  f("m_playerCoinText", m_playerCoinText);
  f("m_buySecondLifeCoinsText", m_buySecondLifeCoinsText);
  f("m_strikeOutCoinText", m_strikeOutCoinText);
  f("m_bubbleWC", m_bubbleWC);
  f("m_rescueWC", m_rescueWC);
  f("m_morvathWC", m_morvathWC);
  f("m_prowlixWC", m_prowlixWC);
  f("quibbWC", quibbWC);
  f("chestLeft", chestLeft_);
  f("zinnetLeft", zinnetLeft_);
  f("m_textWC", m_textWC);
  f("m_noQuestBlocks", m_noQuestBlocks);
  f("m_extraShotsText", m_extraShotsText);
  f("m_bottomTextObject", m_bottomTextObject);
  f("bottomRow", bottomRow_);
  f("m_zinnetImage", m_zinnetImage);
  f("m_kingQuilloImage", m_kingQuilloImage);
  f("m_wumpleberriesAdviceObject", m_wumpleberriesAdviceObject);
  f("FTUEParent", FTUEParent);
  f("FTUEText", FTUEText);
}

void VuvavedSecondChancePopup::Methods(engine::Methods& m) {
  ConfirmCancelPopup::Methods(m);
  // Registered by name, while OnBackButton calls the same method directly.
  m("OnFTUEClicked", &VuvavedSecondChancePopup::OnFTUEClicked);
}

void VuvavedSecondChancePopup::OnCreate() {
  ConfirmCancelPopup::OnCreate();
  m_freebeeButton->Clicked.Add(this, &VuvavedSecondChancePopup::HandleFreebeeClicked);
  m_watchAdButton->Clicked.Add(this, &VuvavedSecondChancePopup::HandleWatchAdClicked);
}

void VuvavedSecondChancePopup::Init(const Offer& offer) {
  SetShown(m_kingQuilloImage, offer.crownsAtStake > 0);
  SetShown(m_zinnetImage, offer.crownsAtStake == 0);
  // Later purchases stay at the last block: with three blocks, the fifth purchase (4 bought
  // before) gives min(4, 2) = 2. The size is cast before 1 is taken off, so an empty list gives -1
  // instead of a huge unsigned number, and the loop below does nothing.
  const int block = std::min(offer.secondChancesBought, static_cast<int>(m_noQuestBlocks.size()) - 1);
  for (int i = 0; const Art& art : m_noQuestBlocks) SetShown(art, i++ == block);
  // Kept in a member, so that ExtraShots() gives the very number the label promises.
  extraShots_ = GameConstants::GetInt(GameConstantsKeys::SecondChanceBubblesGiven);
  SetLabel(m_extraShotsText, "+" + std::to_string(extraShots_));
  SetShown(m_wumpleberriesAdviceObject, !BaseGameInitializer::isMinimapGame());
  ShowWaysToPay(offer);
  ShowBottomRow(offer);
  // Without a level, the art and words of the goal and the character stay as they were.
  if (offer.level) {
    ShowWhatIsLeft(*offer.level);
    ShowWhoPlays(*offer.level);
  }
  SetShown(FTUEParent, !offer.hint.empty());
  if (!offer.hint.empty()) SetLabel(FTUEText, Localization::GetText(offer.hint));
}

void VuvavedSecondChancePopup::ShowWaysToPay(const Offer& offer) {
  SetShown(m_freebeeButton, offer.isFree);
  // A sale price of 0 means no sale. With coinsCost 900 and saleCoinCost 600 the popup asks for
  // 600 and shows 900 struck out; with saleCoinCost 0 it asks for 900 and hides the struck-out
  // text.
  price_.Show(m_buySecondLifeCoinsText, offer.saleCoinCost ? offer.saleCoinCost : offer.coinsCost);
  SetShown(m_strikeOutCoinText, offer.saleCoinCost > 0);
  SetLabel(m_strikeOutCoinText, Localization::ConvertInt(offer.coinsCost));
}

void VuvavedSecondChancePopup::ShowBottomRow(const Offer& offer) {
  // Stays null when neither crowns nor a minimap are at stake. Crowns go before the minimap's
  // words.
  const char* id = nullptr;
  if (offer.crownsAtStake > 0)
    id = offer.crownsAtStake == 1 ? "StreakEvent_KeepCrown" : "StreakEvent_SecondChance";
  else if (BaseGameInitializer::isMinimapGame())
    id = VuvavedActualGame::IsRoguelikeEvent() ? "MiniMap_SecondChance" : "MiniMap_NoRogue_SecondChance";
  SetShown(m_watchAdButton, offer.hasVideo);
  // The video button takes the place of the text: with two crowns at stake and a video, the button
  // shows and "StreakEvent_SecondChance" stays hidden. The row itself goes when there is neither.
  SetShown(m_bottomTextObject, id && !offer.hasVideo);
  SetLabel(m_bottomTextObject, id ? Localization::GetText(id) : "");
  SetShown(bottomRow_, id || offer.hasVideo);
}

void VuvavedSecondChancePopup::ShowWhatIsLeft(const VuvavedBubbleShooter& level) {
  // All are switched off first, as the switch below turns on just what fits the mode and a former
  // level may have left another one on.
  for (const Art& art : {m_bubbleWC, m_rescueWC, m_morvathWC, m_prowlixWC, quibbWC, chestLeft_, zinnetLeft_})
    SetShown(art, false);
  GameMode mode{};
  // A mode that can't be read leaves all the art hidden and the text untouched, as does a mode
  // without a case below.
  if (!engine::ParseEnum(level.LevelData()->gameMode, mode)) return;

  // Texts without a number are formatted with 0 all the same.
  const auto show = [this](const Art& art, const char* textId, int left = 0) {
    SetShown(art, true);
    SetLabel(m_textWC, engine::Format(Localization::GetText(textId), left));
  };
  switch (mode) {
    case GameMode::PopBubbles:
      return show(m_bubbleWC, "wc_bubble_left", GameplayBubbleObjectiveHud::CountLeft(*level.Board));
    case GameMode::RescueWumple:
      // A rescue level with a rainbow chest is told as a mission, without a count. Otherwise the
      // number is the goal less what was collected: 6 wanted and 4 collected leave 2.
      if (level.hasRainbowChest()) return ShowMissionLeft();
      return show(m_rescueWC, "wc_rescue_left",
                  level.collectionGoalCount() - level.totalCollectionCollected());
    case GameMode::BossMorvath:
    case GameMode::BossWithNpc:
      return show(m_morvathWC, "wc_morvath_left");
    case GameMode::BossProwlix:
    case GameMode::BossOnly:
      return show(m_prowlixWC, "wc_prowlix_left");
    case GameMode::BossQuibb:
      return show(quibbWC, "wc_quibb_left");
  }
}

void VuvavedSecondChancePopup::ShowMissionLeft() {
  // The configured index -1 marks the first level. Without a configured index the fallback 0 leads
  // to the chest.
  const bool isFirstLevel =
      BaseGameInitializer::GetLevelConfiguration(BaseGameInitializer::levelIndexKey, 0) == -1;
  SetShown(chestLeft_, !isFirstLevel);
  SetShown(zinnetLeft_, isFirstLevel);
  SetLabel(m_textWC, Localization::GetText("wc_mission_left"));
}

void VuvavedSecondChancePopup::ShowWhoPlays(const VuvavedBubbleShooter& level) {
  // Another kind of board gives null here, and the image then keeps the look it has.
  const auto* board = dynamic_cast<const WumpleBoard*>(level.Board.Get());
  if (!m_zinnetImage || !board || !board->wumpleAnim) return;
  const auto* player = board->wumpleAnim->Object().GetInChildren<engine::SkeletonRenderer>();
  if (!player) return;
  // Data and skin come from the same renderer, so that the two fit together.
  m_zinnetImage->SetData(player->Data());
  m_zinnetImage->SetSkin(player->Skin());
}

void VuvavedSecondChancePopup::OnFTUEClicked() {
  SetShown(FTUEParent, false);
}

void VuvavedSecondChancePopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  // Read when the popup opens and not in Init, so coins won or spent in between are counted.
  SetLabel(m_playerCoinText, Localization::ConvertInt(WumpleInventory::CoinCount()));
}

// A thumb that still shoots would pay.
void VuvavedSecondChancePopup::OnIntroEnd() {
  ConfirmCancelPopup::OnIntroEnd();
  LetSettle();
}

// Who only goes on from the hint doesn't give up the level.
void VuvavedSecondChancePopup::OnBackButton() {
  // While the popup isn't ready, the press goes to the base class even with the hint showing.
  if (FTUEParent && FTUEParent->IsActiveSelf() && IsReady()) return OnFTUEClicked();
  ConfirmCancelPopup::OnBackButton();
}

}  // namespace game
