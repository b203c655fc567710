/*
 * Shows or hides the button by the offerwall setting and the active scene, not by its item.
 * SetData, ValidateData and, a second after enabling, CheckAgain all ask IsOffersAvailable and set
 * the object active by the answer.
 */
#include "store/buttons/CoinStoreButtonMoreOffers.h"

#include "content/constants/GameConstants.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(CoinStoreButtonMoreOffers);

void CoinStoreButtonMoreOffers::Fields(engine::Fields& f) {
  CoinStoreButton::Fields(f);
  f("m_validSceneName", m_validSceneName);
}

void CoinStoreButtonMoreOffers::OnEnable() {
  CoinStoreButton::OnEnable();
  // Each enabling starts a new check, so a button that was hidden and is shown again looks once
  // more.
  check_ = StartRoutine(CheckAgain());
}

void CoinStoreButtonMoreOffers::OnDisable() {
  check_.Stop();
  CoinStoreButton::OnDisable();
}

void CoinStoreButtonMoreOffers::SetData(const Item& item) {
  CoinStoreButton::SetData(item);
  Object().SetActive(IsOffersAvailable());
}

void CoinStoreButtonMoreOffers::ValidateData(bool forceActive) {
  CoinStoreButton::ValidateData(forceActive);
  // Replaces what the base has just decided, so neither forceActive nor ownership counts in the
  // end.
  Object().SetActive(IsOffersAvailable());
}

bool CoinStoreButtonMoreOffers::IsOffersAvailable() const {
  // Any value but 1 counts as off.
  const bool isEnabled = GameConstants::TryGetInt(GameConstants::Keys::OfferwallEnabled) == 1;
  const bool isValidScene = engine::World::Instance().ActiveSceneName() == m_validSceneName;
  const auto text = [](bool is) { return std::string(is ? "True" : "False"); };
  LogIt::Log(this, "IsOffersAvailable isEnabled:" + text(isEnabled) + " isValidScene:" + text(isValidScene));
  return isEnabled && isValidScene;
}

// Once is enough: the button either stays, or is hidden and so stops looking.
engine::Routine CoinStoreButtonMoreOffers::CheckAgain() {
  co_await engine::Seconds(1);
  Object().SetActive(IsOffersAvailable());
}

}  // namespace game
