#include "level/popups/VuvavedLosePopup.h"

#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "store/offers/SpecialSaleLevelInfo.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(VuvavedLosePopup);

void VuvavedLosePopup::Fields(engine::Fields& f) {
  BoosterChoicePopup::Fields(f);
  f("m_morvathImage", m_morvathImage);
  f("m_kingQuilloImage", m_kingQuilloImage);
  f("brokenHeart", brokenHeart);
  f("wholeHeart", wholeHeart);
  f("words", words);
  f("m_heartCounter", m_heartCounter);
}

void VuvavedLosePopup::UpdateLevelInfoPopupData(int streakLevel, bool isStreakEventActive,
                                                HeartService* heartService) {
  ShowCrown(streakLevel);
  SetShown(m_morvathImage, !isStreakEventActive);
  SetShown(m_kingQuilloImage, isStreakEventActive);
  m_heartCounter->m_heartService = heartService;
  SetShown(m_heartCounter, true);
  const auto offers = LevelOffers();
  ShowOffer(offers.empty() ? nullptr : offers.front());
}

void VuvavedLosePopup::SetEnding(bool didQuit, bool hasCostLife) {
  words.Choose(didQuit);
  SetShown(brokenHeart, hasCostLife);
  SetShown(wholeHeart, !hasCostLife);
}

void VuvavedLosePopup::OnEnable() {
  BoosterChoicePopup::OnEnable();
  if (m_heartCounter) m_heartCounter->PlusClickEvent.Add(this, &VuvavedLosePopup::HandleHeartCounterClicked);
}

void VuvavedLosePopup::OnDisable() {
  if (m_heartCounter)
    m_heartCounter->PlusClickEvent.Remove(this, &VuvavedLosePopup::HandleHeartCounterClicked);
  BoosterChoicePopup::OnDisable();
}

void VuvavedLosePopup::OnIntroStart() {
  // It may be coming back from under another popup.
  SetShown(m_heartCounter, true);
  BoosterChoicePopup::OnIntroStart();
}

void VuvavedLosePopup::OnOutroEnd() {
  SetShown(m_heartCounter, false);
  BoosterChoicePopup::OnOutroEnd();
}

void VuvavedLosePopup::OnCloseClicked() {
  if (m_specialSaleInfo) m_specialSaleInfo->CleanContent();
  BoosterChoicePopup::OnCloseClicked();
}

}  // namespace game
