/*
 * Leads the player through the coin store in steps, each reported to FtueManager. StartFTUE
 * records the tour and turns the object on; step 1 waits for a popup to close, step 2 sets up a
 * coin counter with an arrow, and a click on its shop button starts VisitStore. All ways end in
 * FinishFTUE, which turns the object off, and OnDisable then clears the counter away.
 */
#include "village/hud/CoinShopFtueManager.h"

#include "content/tables/IconDatabase.h"
#include "engine/canvas/RectTransform.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/meters/CoinCountHud.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

ENGINE_COMPONENT(CoinShopFtueManager);

namespace {

using Self = CoinShopFtueManager;

constexpr const char* kCinematicId = "CoinShop_FTUE";

}  // namespace

void CoinShopFtueManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_stepTwoRoot", m_stepTwoRoot);
  f("m_arrow", m_arrow);
  f("m_coinCountParent", m_coinCountParent);
  f("m_coinCountPrefab", m_coinCountPrefab);
  f("m_iconDatabase", m_iconDatabase);
  f("m_collectionsPanesController", m_collectionsPanesController);
}

void CoinShopFtueManager::StartFTUE() {
  // Recorded and saved before anything is shown, so a tour that is broken off isn't taken for one
  // that never began.
  VuvavedSaveService::Record()->coinShopFTUEPopupShown = true;
  VuvavedSaveService::Instance()->Save(false);
  FtueManager::TrackStart(kCinematicId);
  // The object comes on before its own routine is started on it.
  Object().SetActive(true);
  StartRoutine(GoToStep1());
}

engine::Routine CoinShopFtueManager::GoToStep1() {
  FtueManager::TrackStep(kCinematicId, 1);
  SetShown(m_stepTwoRoot, false);
  co_await ShowUntilClosed(GetPopup<ClosePopup>("FtueCoinShopPopup"));
  GoToStep2();
}

void CoinShopFtueManager::GoToStep2() {
  FtueManager::TrackStep(kCinematicId, 2);
  // The counter is the only way on to the store, so without it the tour ends here and still counts
  // as shown.
  if (!m_coinCountPrefab || !m_coinCountParent) {
    LogIt::Warn(this, "m_coinCountPrefab and m_coinCountParent cannot be null!");
    return FinishFTUE(true);
  }
  SetShown(m_stepTwoRoot, true);
  engine::GameObject& counter = engine::Instantiate(m_coinCountPrefab, m_coinCountParent.Get());
  m_coinCountHud = counter.Get<CoinCountHud>();
  m_coinCountHud->Init(WumpleInventory::CoinCount());
  m_coinCountHud->ShopButtonClickAction.Add(this, &Self::HandleCoinShopRequested);
  if (!m_arrow) return;
  engine::RectTransform& rect = engine::RectTransform::Of(counter);
  m_arrow->Object().SetParent(&counter, false);
  // The arrow hangs on the counter and stands left of its anchor by 0.7 of its width: at x 0 and
  // width 200 that is -140.
  m_arrow->SetAnchoredPosition({rect.AnchoredPosition().x - 0.7f * rect.Width(), 0});
}

engine::Routine CoinShopFtueManager::VisitStore() {
  FtueManager::TrackStep(kCinematicId, 3);
  SetShown(m_stepTwoRoot, false);
  // The routine holds the visit until the wait below is over.
  const auto visit = std::make_shared<CoinStoreFlowController>(m_collectionsPanesController.Get());
  // The latches are set up before StartFlow, so an end that comes during the start is noticed too.
  const Latch finished(visit->FinishEvent), failed(visit->FailEvent);
  visit->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::Normal, {});
  // The third condition covers a way out that raises neither event. Only a finished visit counts
  // as step 4, but the tour is over in each case.
  co_await engine::Until([&] { return finished || failed || ArePopupsAtRest(); });
  if (finished) FtueManager::TrackStep(kCinematicId, 4);
  FinishFTUE(true);
}

// Changes the record in memory only. Turning the object off comes last, since OnDisable follows
// from it.
void CoinShopFtueManager::FinishFTUE(bool shown) {
  FtueManager::TrackFinish(kCinematicId);
  flowComplete = true;
  VuvavedSaveService::Record()->coinShopFTUEPopupShown = shown;
  Object().SetActive(false);
}

void CoinShopFtueManager::OnDisable() {
  // There is no counter if the tour ended before step 2 had made one.
  if (m_coinCountHud) engine::Destroy(&m_coinCountHud->Object());
}

}  // namespace game
