#include "level/popups/VuvavedSecondChancePopup.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/texts/Localization.h"
#include "level/hud/GameplayBubbleObjectiveHud.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/currency/WumpleInventory.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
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
  f("m_noQuestParent", m_noQuestParent);
  f("m_noQuestBlocks", m_noQuestBlocks);
  f("m_extraShotsText", m_extraShotsText);
  f("m_bottomTextObject", m_bottomTextObject);
  f("bottomRow", bottomRow_);
  f("m_zinnetImage", m_zinnetImage);
  f("m_kingQuilloImage", m_kingQuilloImage);
  f("tuvoImage", tuvoImage_);
  f("m_wumpleberriesAdviceObject", m_wumpleberriesAdviceObject);
  f("FTUEParent", FTUEParent);
  f("FTUEText", FTUEText);
  f("FTUEName", FTUEName);
}

void VuvavedSecondChancePopup::Methods(engine::Methods& m) {
  ConfirmCancelPopup::Methods(m);
  m("OnFTUEClicked", &VuvavedSecondChancePopup::OnFTUEClicked);
}

void VuvavedSecondChancePopup::Init(int tempCoinsCost, int tempSaleCoinCost, int tempSecondChancesbought,
                                    const BoosterDatabase& boosterDatabase, int levelIndex, bool isAdsActive,
                                    VuvavedBubbleShooter* bubbleShooter) {
  coinsCost = tempCoinsCost;
  secondChancesBought = tempSecondChancesbought;
  const bool isStreak = VuvavedActualGame::IsStreakAtStake(boosterDatabase, levelIndex);
  const bool isMinimapLevel =
      BaseGameInitializer::GetLevelConfiguration(BaseGameInitializer::isMiniMapLevel, false);

  SetShown(m_kingQuilloImage, isStreak);
  SetShown(m_zinnetImage, !isStreak);
  ShowBlock();
  price_.Show(m_buySecondLifeCoinsText, tempSaleCoinCost ? tempSaleCoinCost : coinsCost);
  SetShown(m_strikeOutCoinText, tempSaleCoinCost > 0);
  SetLabel(m_strikeOutCoinText, Localization::ConvertInt(coinsCost));
  ShowBottomText(isAdsActive, isStreak, isMinimapLevel);
  SetShown(m_wumpleberriesAdviceObject, !isMinimapLevel);
  ShowWhatIsLeft(bubbleShooter);
}

void VuvavedSecondChancePopup::ShowBlock() {
  const int blocks = static_cast<int>(m_noQuestBlocks.size());
  secondChancesBought = std::min(secondChancesBought, blocks - 1);
  SetShown(m_noQuestParent, true);
  for (int i = 0; const Art& block : m_noQuestBlocks) SetShown(block, i++ == secondChancesBought);
  extraShots_ = GameConstants::GetInt(GameConstantsKeys::SecondChanceBubblesGiven);
  SetLabel(m_extraShotsText, "+" + std::to_string(extraShots_));
}

void VuvavedSecondChancePopup::ShowBottomText(bool isAdsActive, bool isStreak, bool isMinimapLevel) {
  const char* id = nullptr;
  if (isAdsActive) {
    id = WatchAds_SecondChance_Loc_Key;
  } else if (isStreak) {
    id = StreakEvent_SecondChance_Loc_Key;
  } else if (isMinimapLevel) {
    MinimapEventManager* events = MinimapEventManager::Instance();
    id = events && events->IsActiveEventRoguelike() ? Minimap_SecondChance_Loc_Key
                                                    : Minimap_NoRogue_SecondChance_Loc_Key;
  }
  // Emptied too, or HideWatchAd would bring back the words of an earlier level.
  SetLabel(m_bottomTextObject, id ? Localization::GetText(id) : "");
  SetShown(m_bottomTextObject, id != nullptr);
  hasBottomText_ = id != nullptr;
  SetShown(bottomRow_, hasBottomText_);
}

void VuvavedSecondChancePopup::ShowWhatIsLeft(VuvavedBubbleShooter* bubbleShooter) {
  for (const Art& art :
       {m_bubbleWC, m_rescueWC, m_morvathWC, m_prowlixWC, quibbWC, chestLeft_, zinnetLeft_, tuvoImage_})
    SetShown(art, false);
  GameMode mode{};
  if (!bubbleShooter || !bubbleShooter->LevelData()) return;
  if (!engine::ParseEnum(bubbleShooter->LevelData()->gameMode, mode)) return;

  const auto show = [this](const Art& art, const char* textId, int left = 0) {
    SetShown(art, true);
    SetLabel(m_textWC, engine::Format(Localization::GetText(textId), left));
  };
  switch (mode) {
    case GameMode::PopBubbles:
      return show(m_bubbleWC, "wc_bubble_left", GameplayBubbleObjectiveHud::CountLeft(*bubbleShooter->Board));
    case GameMode::RescueWumple:
      if (bubbleShooter->hasRainbowChest()) return ShowMissionLeft();
      return show(m_rescueWC, "wc_rescue_left",
                  bubbleShooter->collectionGoalCount() - bubbleShooter->totalCollectionCollected());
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
  const bool isFirstLevel =
      BaseGameInitializer::GetLevelConfiguration(BaseGameInitializer::levelIndexKey, 0) == -1;
  SetShown(chestLeft_, !isFirstLevel);
  SetShown(zinnetLeft_, isFirstLevel);
  SetLabel(m_textWC, Localization::GetText("wc_mission_left"));
  if (!isFirstLevel) return;
  SetShown(m_zinnetImage, false);
  SetShown(tuvoImage_, true);
}

void VuvavedSecondChancePopup::ShowFreebee() {
  SetShown(m_freebeeButton, true);
  HideConfirmButton();
}

void VuvavedSecondChancePopup::HideFreebee() {
  SetShown(m_freebeeButton, false);
  ShowConfimButton();
}

void VuvavedSecondChancePopup::ShowWatchAd() {
  SetShown(m_watchAdButton, true);
  SetShown(m_bottomTextObject, false);
  SetShown(bottomRow_, true);
}

void VuvavedSecondChancePopup::HideWatchAd() {
  SetShown(m_watchAdButton, false);
  SetShown(m_bottomTextObject, true);
  SetShown(bottomRow_, hasBottomText_);
}

void VuvavedSecondChancePopup::OnFTUEClicked() {
  SetShown(FTUEParent, false);
}

void VuvavedSecondChancePopup::OnEnable() {
  ConfirmCancelPopup::OnEnable();
  if (m_freebeeButton) m_freebeeButton->Clicked.Add(this, &VuvavedSecondChancePopup::HandleFreebeeClicked);
  if (m_watchAdButton) m_watchAdButton->Clicked.Add(this, &VuvavedSecondChancePopup::HandleWatchAdClicked);
}

void VuvavedSecondChancePopup::OnDisable() {
  if (m_freebeeButton) m_freebeeButton->Clicked.Remove(this, &VuvavedSecondChancePopup::HandleFreebeeClicked);
  if (m_watchAdButton) m_watchAdButton->Clicked.Remove(this, &VuvavedSecondChancePopup::HandleWatchAdClicked);
  ConfirmCancelPopup::OnDisable();
}

void VuvavedSecondChancePopup::OnIntroStart() {
  ConfirmCancelPopup::OnIntroStart();
  SetLabel(m_playerCoinText, Localization::ConvertInt(WumpleInventory::CoinCount()));
}

// Who only goes on from the hint doesn't give up the level.
void VuvavedSecondChancePopup::OnBackButton() {
  if (FTUEParent && FTUEParent->IsActiveSelf() && IsReady()) return OnFTUEClicked();
  ConfirmCancelPopup::OnBackButton();
}

}  // namespace game
