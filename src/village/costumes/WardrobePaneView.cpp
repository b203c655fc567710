#include "village/costumes/WardrobePaneView.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/graphs/StateGraph.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/CostumesManager.h"
#include "store/offers/CollectionSpecialSale.h"
#include "ui/widgets/OptionalParts.h"
#include "ui/widgets/PageButtonHorizontalScroll.h"
#include "village/costumes/WardrobeCostumeController.h"
#include "village/costumes/WardrobePreviewController.h"
#include "village/panes/PaneSale.h"

namespace game {

ENGINE_COMPONENT(WardrobePaneView);

namespace {

// Those owned, then the others as they are unlocked.
std::vector<std::string> ListedCostumes(const std::string& npcId) {
  std::vector<std::string> ids = CostumesManager::GetNpcOwnedCostumesData(npcId);
  std::vector<CostumeData> rows = CostumesManager::GetNpcCostumesData(npcId);
  std::ranges::stable_sort(rows, {}, &CostumeData::unlockLevel);
  for (const CostumeData& row : rows)
    if (row.isEnable && !CostumesManager::IsCostumeOwned(row.id)) ids.push_back(row.id);
  return ids;
}

}  // namespace

void WardrobePaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_wardrobePaneCG", m_wardrobePaneCG);
  f("m_scrollParent", m_scrollParent);
  f("scrollRect", scrollRect);
  f("m_previewController", m_previewController);
  f("m_costumeElement", m_costumeElement);
  f("m_vuvavedScroll", m_vuvavedScroll);
  f("m_wumpleTitle", m_wumpleTitle);
  f("m_wumpleIds", m_wumpleIds);
  f("m_collectionSaleItem", m_collectionSaleItem);
  f("m_body", m_body);
}

void WardrobePaneView::OnStart() {
  if (!_selectedWumple.empty()) return;
  Object().SetActive(false);
  m_vuvavedScroll->SetEnabled(true);
  ResetVuvavedScroll();
}

void WardrobePaneView::OnEnable() {
  WardrobeCostumeController::OnCostumeClicked.Add(this, &WardrobePaneView::OnCostumeClicked);
  WardrobePreviewController::OnSelectCostume.Add(this, &WardrobePaneView::Rebuild);
  WardrobePreviewController::OnBuyNotEnought.Add(this, &WardrobePaneView::OnBuyNotEnought);
  CollectionSpecialSale::DoneEvent.Add(this, &WardrobePaneView::Rebuild);
  m_vuvavedScroll->OnPageScrollChanged.Add(this, &WardrobePaneView::OnPageChanged);
}

void WardrobePaneView::OnDisable() {
  WardrobeCostumeController::OnCostumeClicked.Remove(this, &WardrobePaneView::OnCostumeClicked);
  WardrobePreviewController::OnSelectCostume.Remove(this, &WardrobePaneView::Rebuild);
  WardrobePreviewController::OnBuyNotEnought.Remove(this, &WardrobePaneView::OnBuyNotEnought);
  CollectionSpecialSale::DoneEvent.Remove(this, &WardrobePaneView::Rebuild);
  if (m_vuvavedScroll) m_vuvavedScroll->OnPageScrollChanged.Remove(this, &WardrobePaneView::OnPageChanged);
}

void WardrobePaneView::SetData(engine::StateGraph* collectionFsm) {
  m_collectionFsm = collectionFsm;
  _selectedWumple = DEFAULTWUMPLE;
}

void WardrobePaneView::Init() {
  m_previewController->SetData(_selectedWumple);
  m_previewController->Init();
  m_wardrobePaneCG->SetAlpha(1);
  if (const WumpleData* character = WumpleDatabase::Instance()->TryGetWumpleData(_selectedWumple))
    SetLabel(m_wumpleTitle, Localization::GetText(character->nameLocalizationId));
  InstantiateAllCostumes();
  ShowPaneSale(m_collectionSaleItem.Get(), &SpecialSaleData::isWumpleCollectionPlacement, *m_body);
}

void WardrobePaneView::ResetVuvavedScroll() {
  m_vuvavedScroll->SetPage(1, true);
}

void WardrobePaneView::HidePane() {
  DestroyElements();
  m_wardrobePaneCG->SetAlpha(0);
}

void WardrobePaneView::ChangeWumplePane(const std::string& newWumple) {
  _selectedWumple = newWumple;
  Init();
  scrollRect->SetScrolled({});
}

void WardrobePaneView::InstantiateAllCostumes() {
  DestroyElements();
  for (const std::string& costumeId : ListedCostumes(_selectedWumple)) {
    engine::GameObject& element = engine::Instantiate(m_costumeElement, m_scrollParent.Get());
    element.SetName(costumeId);
    auto* controller = element.Get<WardrobeCostumeController>();
    controller->SetData(costumeId);
    controller->Init();
    _costumesElementList.emplace_back(&element);
  }
}

void WardrobePaneView::DestroyElements() {
  for (const auto& element : std::exchange(_costumesElementList, {})) {
    SetShown(element, false);  // Leaves the layout at once.
    engine::Destroy(element.Get());
  }
}

void WardrobePaneView::OnCostumeClicked(const std::string& costumeId) {
  m_previewController->SetElement(costumeId);
}

void WardrobePaneView::OnBuyNotEnought(engine::Vec3 position, const std::string& key) {
  NotEnoughWumpleberriesEvent(position, key);
}

void WardrobePaneView::OnPageChanged(int index) {
  if (index >= 0 && index < std::ssize(m_wumpleIds)) ChangeWumplePane(m_wumpleIds[index]);
}

}  // namespace game
