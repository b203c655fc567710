/*
 * Shows the locations in pages, one theme to a page and one card to a location. SetData keeps the
 * graph and the tutorial flag, and RefreshView turns the scroll to the current location's theme.
 * Cards are built only in ScrollPageChange, which the scroll's OnPageScrollChanged calls and which
 * first removes those of the page before. A tap on a card comes back through its
 * LocationClickedEvent and is passed on as the pane's own.
 */
#include "village/panes/LocationsPaneView.h"

#include <algorithm>

#include "engine/graphs/StateGraph.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "ui/widgets/PageButtonHorizontalScrollCarousel.h"
#include "village/panes/LocationItemView.h"

namespace game {

ENGINE_COMPONENT(LocationsPaneView);

namespace {
constexpr const char* kTutorialLocation = "gymLocation";
}

void LocationsPaneView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_actualLocationsPaneCanvasGroup", m_actualLocationsPaneCanvasGroup);
  f("m_LocationItemViewPrefab", m_LocationItemViewPrefab);
  f("m_listItemParent", m_listItemParent);
  f("m_badgeObject", m_badgeObject);
  f("m_ftueScreenLocation", m_ftueScreenLocation);
  f("m_ftueButton", m_ftueButton);
  f("m_themeScroll", m_themeScroll);
  f("m_themeTitle", m_themeTitle);
  f("m_themeIds", m_themeIds);
  f("m_ftueCarouselOverlay", m_ftueCarouselOverlay);
  f("m_ftueCarouselButton", m_ftueCarouselButton);
  f("m_ftueCarouselController", m_ftueCarouselController);
}

void LocationsPaneView::OnCreate() {
  m_themeScroll->OnPageScrollChanged.Add(this, &LocationsPaneView::ScrollPageChange);
  if (m_ftueButton) m_ftueButton->Clicked.Add(this, &LocationsPaneView::FtueButtonClicked);
  // The carousel's tutorial needs both parts, so with one missing neither is hooked. Hooks that
  // don't depend on them belong above this return.
  if (!m_ftueCarouselController || !m_ftueCarouselButton) return;
  m_ftueCarouselButton->Clicked.Add(m_ftueCarouselController.Get(),
                                    &PageButtonHorizontalScrollCarousel::FTUE_ForceNextPage);
  m_ftueCarouselController->CarouselFTUEEnded.Add(this, &LocationsPaneView::EndCarouselFTUE);
}

void LocationsPaneView::OnStart() {
  // An empty theme id means that no page has been shown yet, so the pane turns itself off. If a
  // page came before OnStart, it stays on.
  if (m_currentThemeId.empty()) Object().SetActive(false);
}

std::string LocationsPaneView::GetCurrentLocationTheme() {
  return CollectionLocationDatabase::Instance().GetThemeByLocationId(
      VuvavedSaveService::Record()->CurrentCollectionLocationId);
}

void LocationsPaneView::SetData(engine::StateGraph* collectionFsm, bool shouldShowFtueLocation) {
  m_collectionFSM = collectionFsm;
  m_shouldShowFTUELocation = shouldShowFtueLocation;
  RefreshView();
}

void LocationsPaneView::RefreshView() {
  m_actualLocationsPaneCanvasGroup->SetAlpha(1);
  const auto theme = std::ranges::find(m_themeIds, GetCurrentLocationTheme());
  // SetPage counts from 1, ScrollPageChange from 0: a theme at index 2 is page 3. A theme that
  // isn't in m_themeIds gives page 1.
  m_themeScroll->SetPage(theme == m_themeIds.end() ? 1 : static_cast<int>(theme - m_themeIds.begin()) + 1,
                         true);
}

void LocationsPaneView::HidePane() {
  // The object itself stays active; RefreshView sets the alpha back to 1.
  m_actualLocationsPaneCanvasGroup->SetAlpha(0);
  RemoveCards();
  EndCarouselFTUE();
}

void LocationsPaneView::ScrollPageChange(int pageIndex) {
  // With three themes only 0 to 2 pass; another index leaves the theme and its cards as they are.
  if (pageIndex < 0 || pageIndex >= std::ssize(m_themeIds)) return;
  m_currentThemeId = m_themeIds[pageIndex];
  // Happens before the theme is looked up, so a theme unknown to the database leaves a page
  // without cards.
  RemoveCards();
  const auto theme = CollectionLocationDatabase::Instance().GetThemeData(m_currentThemeId);
  if (!theme) return;
  SetLabel(m_themeTitle, Localization::GetText(theme->NameLocalizationId));
  CreateLocationViews();
}

void LocationsPaneView::CreateLocationViews() {
  auto locations = CollectionLocationDatabase::Instance().GetLocationsDataInTheme(m_currentThemeId);
  // Being stable, the sort keeps the database's order among locations that need the same level.
  std::ranges::stable_sort(locations, {}, &CollectionLocationData::RequiredLevelNumber);
  bool hasNew = false;
  for (const CollectionLocationData& location : locations) {
    // A new id gets a null entry here, which the branch below fills. A card already there is
    // reused, so its event isn't hooked twice.
    engine::Ref<LocationItemView>& card = m_locationItemViews[location.Id];
    if (!card) {
      card = engine::Instantiate(m_LocationItemViewPrefab, m_listItemParent.Get()).Get<LocationItemView>();
      card->Object().SetName(location.Id);
      card->LocationClickedEvent.Add(this, [this](const std::string&) { HandleLocationClicked(); });
    }
    card->SetData(location, m_collectionFSM.Get(), false);
    hasNew |= card->IsNew();
  }
  // Tells of new locations in the theme on show, not in the others.
  SetShown(m_badgeObject, hasNew);
  SetShown(m_ftueScreenLocation, m_shouldShowFTUELocation && m_locationItemViews.contains(kTutorialLocation));
}

void LocationsPaneView::RemoveCards() {
  // The map is emptied before the cards go, so that it no longer offers a card about to be
  // destroyed.
  for (const auto& [id, card] : std::exchange(m_locationItemViews, {})) {
    if (!card) continue;
    card->Object().SetActive(false);  // Leaves the grid at once.
    engine::Destroy(&card->Object());
  }
  SetShown(m_ftueScreenLocation, false);
}

void LocationsPaneView::FtueButtonClicked() {
  const auto card = m_locationItemViews.find(kTutorialLocation);
  // GoToLocation makes its own checks, so a locked card or a tap too soon after the last does
  // nothing here either.
  if (card != m_locationItemViews.end() && card->second) card->second->GoToLocation();
}

void LocationsPaneView::StartCarouselFTUE() {
  SetShown(m_ftueCarouselOverlay, true);
}

void LocationsPaneView::EndCarouselFTUE() {
  SetShown(m_ftueCarouselOverlay, false);
}

}  // namespace game
