/*
 * Dresses the popup after a lost level: crown, character, hearts, words and one booster offer.
 * UpdateLevelInfoPopupData and SetEnding set different parts, so the popup needs both.
 */
#include "level/popups/VuvavedLosePopup.h"

#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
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
  // The counter reads its lives from the service given here, which the popup doesn't own.
  m_heartCounter->m_heartService = heartService;
  const auto offers = LevelOffers();
  // One offer at most is shown, the first; null stands for none.
  ShowOffer(offers.empty() ? nullptr : offers.front());
}

void VuvavedLosePopup::SetEnding(bool didQuit, bool hasCostLife) {
  words.Choose(didQuit);
  SetShown(brokenHeart, hasCostLife);
  SetShown(wholeHeart, !hasCostLife);
}

}  // namespace game
