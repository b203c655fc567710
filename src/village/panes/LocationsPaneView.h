#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class CanvasGroup;
class StateGraph;
class Template;
class Text;
}  // namespace engine

namespace game {

struct CollectionLocationData;
class LocationItemView;
class PageButtonHorizontalScroll;
class PageButtonHorizontalScrollCarousel;

// The pane in which the player goes to another location: a page for each theme, a card for each location. It
// is shown by activating it and SetData.
class LocationsPaneView : public engine::Component {
 public:
  // A card's location has become the current one.
  engine::Event<> LocationClickedEvent;

  void SetData(engine::StateGraph* collectionFsm, bool shouldShowFtueLocation);
  void RefreshView();
  void HidePane();

  // Lets the player do nothing but turn the page, which ends it.
  void StartCarouselFTUE();
  void EndCarouselFTUE();
  // Goes to the first location that a player unlocks.
  void FtueButtonClicked();
  void HandleLocationClicked() { LocationClickedEvent(); }

  static std::string GetCurrentLocationTheme();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void ScrollPageChange(int pageIndex);
  void CreateLocationViews();
  void RemoveCards();

  engine::Ref<engine::CanvasGroup> m_actualLocationsPaneCanvasGroup;
  std::shared_ptr<engine::Template> m_LocationItemViewPrefab;
  engine::Ref<engine::GameObject> m_listItemParent;
  engine::Ref<engine::GameObject> m_badgeObject;
  engine::Ref<engine::GameObject> m_ftueScreenLocation;
  engine::Ref<engine::Button> m_ftueButton;
  engine::Ref<PageButtonHorizontalScroll> m_themeScroll;
  engine::Ref<engine::Text> m_themeTitle;
  std::vector<std::string> m_themeIds;  // One for each page.
  engine::Ref<engine::GameObject> m_ftueCarouselOverlay;
  engine::Ref<engine::Button> m_ftueCarouselButton;
  engine::Ref<PageButtonHorizontalScrollCarousel> m_ftueCarouselController;

  std::map<std::string, engine::Ref<LocationItemView>> m_locationItemViews;
  engine::Ref<engine::StateGraph> m_collectionFSM;
  bool m_shouldShowFTUELocation = false;
  std::string m_currentThemeId;
};

}  // namespace game
