#include "village/costumes/WardrobePaneView.h"

#include <algorithm>

#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/graphs/StateGraph.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/levels/CostumeNews.h"
#include "store/offers/CollectionSpecialSale.h"
#include "ui/widgets/OptionalParts.h"
#include "ui/widgets/PageButtonHorizontalScroll.h"
#include "village/costumes/WardrobeCostumeController.h"
#include "village/costumes/WardrobePreviewController.h"
#include "village/panes/DecorationCatalogue.h"
#include "village/panes/PaneSale.h"

namespace game {

ENGINE_COMPONENT(WardrobePaneView);

namespace {

bool IsFarOff(const CostumeData& costume) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && record->highestLevelCompletedIndex + 2 + kLevelsInSight < costume.unlockLevel;
}

// Those owned, then the others as they are unlocked.
std::vector<std::string> ListedCostumes(const std::string& npcId) {
  std::vector<std::string> ids = CostumesManager::GetNpcOwnedCostumesData(npcId);
  std::vector<CostumeData> rows = CostumesManager::GetNpcCostumesData(npcId);
  std::ranges::stable_sort(rows, {}, &CostumeData::unlockLevel);
  for (const CostumeData& row : rows)
    if (row.isEnable && !IsFarOff(row) && !CostumesManager::IsCostumeOwned(row.id)) ids.push_back(row.id);
  return ids;
}

int FirstToShow(const std::vector<std::string>& listed, const std::vector<std::string>& news) {
  auto first = std::ranges::find_if(listed, [&](const std::string& id) { return Contains(news, id); });
  if (first == listed.end())
    first = std::ranges::find_if(listed, [](const std::string& id) {
      return !CostumesManager::IsCostumeOwned(id) && !CostumesManager::IsCostumeLocked(id);
    });
  return first == listed.end() ? 0 : static_cast<int>(first - listed.begin());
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
  const auto hasNew = [](const std::string& id) { return !GetNewCostumes(id).empty(); };
  const auto first = std::ranges::find_if(m_wumpleIds, hasNew);
  if (first != m_wumpleIds.end()) _selectedWumple = *first;
  if (_selectedWumple.empty()) _selectedWumple = DEFAULTWUMPLE;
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
  const auto chosen = std::ranges::find(m_wumpleIds, _selectedWumple);
  m_vuvavedScroll->SetPage(
      chosen == m_wumpleIds.end() ? 1 : static_cast<int>(chosen - m_wumpleIds.begin()) + 1, true);
}

void WardrobePaneView::HidePane() {
  DestroyElements();
  m_wardrobePaneCG->SetAlpha(0);
}

void WardrobePaneView::ChangeWumplePane(const std::string& newWumple) {
  _selectedWumple = newWumple;
  Init();
  ShowWhatCanBeBought();
}

void WardrobePaneView::InstantiateAllCostumes() {
  DestroyElements();
  const std::vector<std::string> ids = ListedCostumes(_selectedWumple),
                                 news = GetNewCostumes(_selectedWumple);
  calling_ = FirstToShow(ids, news);
  for (const std::string& costumeId : ids) {
    engine::GameObject& element = engine::Instantiate(m_costumeElement, m_scrollParent.Get());
    element.SetName(costumeId);
    auto* controller = element.Get<WardrobeCostumeController>();
    controller->SetData(costumeId, Contains(news, costumeId));
    controller->Init();
    _costumesElementList.emplace_back(&element);
  }
  if (news.empty()) return;
  MarkCostumesSeen(news);
  TabClickedEvent();
}

void WardrobePaneView::ShowWhatCanBeBought() {
  if (_costumesElementList.empty()) return;
  engine::Canvas::UpdateLayouts();
  engine::RectTransform& card = engine::RectTransform::Of(*_costumesElementList[calling_]);
  const float top = -card.AnchoredPosition().y - card.Height() / 2, foot = top + card.Height();
  const bool isInSight = foot <= scrollRect->Viewport().Height();
  scrollRect->SetScrolled({0, isInSight ? 0 : std::min(top, scrollRect->Range().y)});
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
  if (index < 0 || index >= std::ssize(m_wumpleIds)) return;
  // Opening the pane has listed its first page.
  if (m_wumpleIds[index] == _selectedWumple && !_costumesElementList.empty()) return ShowWhatCanBeBought();
  ChangeWumplePane(m_wumpleIds[index]);
}

}  // namespace game
