#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "village/panes/CardGrid.h"
#include "village/panes/DecorationCatalogue.h"
#include "village/panes/HelpPopups.h"

namespace engine {
class AudioClip;
class Button;
class CanvasGroup;
class StateGraph;
class Template;
class Text;
}  // namespace engine

namespace game {

class DecorationCard;
class DecorationDetailView;
class DecorationItemsLocationGroupView;
class PageButtonHorizontalScroll;
class PlacematViewModel;

// The shop of decorations: a page for each theme, on it a header and grids of cards for each location. It is
// shown by activating it and SetData.
class DecorationsPaneView : public engine::Component {
 public:
  // A copy in storage is to be placed, from its card at that place.
  engine::Event<engine::Vec3, const std::string&> NpcPlaceAction;
  engine::Event<engine::Vec3> NotEnoughWumpleberriesEvent;
  // The decorations of a page count as seen now.
  engine::Event<> TabClickedEvent;
  // A page is built, and scrolled to where it is to be.
  engine::Event<> PaneLoadedEvent;

  void SetData(const WumpleDatabase* wumpleDb, PlacematViewModel* placematViewModel,
               engine::StateGraph* collectionFsm);
  void RefreshView();
  void HidePane();
  // A purchase leaves it off, for the pane closes when the copy is placed. Call it when that fails.
  void EnableThemePager();
  DecorationCatalogue& Catalogue() { return catalogue_; }

  // When the pane is next built it opens this decoration's detail view or, for a tutorial, waits for
  // SetupPurchaseFTUE1.
  void ForceItemPurchase(const std::string& decorationId, bool isFtue);
  void ClearForcedItemPurchase() { ForceItemPurchase({}, false); }
  // Once the pane is loaded: leads to the card, and calls back when its buy button is tapped.
  // False when the page has no such card.
  bool SetupPurchaseFTUE1(std::function<void()> callback);
  // Leads to the detail view's buy button, and calls back just before the purchase.
  void SetupPurchaseFTUE2(std::function<void()> callback);
  // From then on, until it is bought or cleared.
  bool IsPointingAtBuy() const { return bool(m_fakePurchaseButtonEvent); }
  void ClearPurchaseFTUE1();
  // Ends it without a purchase.
  void ClearPurchaseFTUE2();
  void FakePurchaseButtonPressed();

  // For the groups. A card comes with its buttons leading here.
  DecorationCard& GetOrInstantiateItemView(engine::GameObject& parent);
  void PoolItemView(NpcItemView& card);
  void BuyButton(NpcItemView& card, const DecorationItemData& row);
  void PlaceDecoration(engine::Vec3 position, const std::string& decorationId);
  // Of what villagers wish for on this page, the first that the player can pay, or else the first. May be
  // empty.
  const std::string& FirstWish() const { return firstWish_; }

  static std::string GetCurrentLocation();
  static std::string GetCurrentLocationTheme();
  void ActiveScrollView();
  void DeactivateScrollView();
  void PaneLoaded() { PaneLoadedEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  using Group = DecorationItemsLocationGroupView;

  engine::Routine SetDisplayRoutine();
  // That of the focus, or else of the place where the player is.
  std::string ThemeToOpen() const;
  void ScrollPageChange(int pageIndex);
  void MarkThemeSeen();
  engine::Routine CreateDecorationViews();
  void AddLocation(const std::string& locationId);
  void AddHeader(const std::shared_ptr<engine::Template>& header, const std::string& locationId);
  void AddGroup(const std::string& locationId, bool mandatory);
  void Stack(engine::GameObject& part);
  void RemoveAllItemLocationGroups();
  void ChooseFirstWish();
  Group* FirstGroup(const std::function<bool(const Group&)>& matches) const;

  float PositionOf(const engine::Rect& cell) const;
  void JumpTo(const engine::Rect& cell);
  void OpenFocusDecoration(const Group& group);
  void CreateTutorialCard(Group& group);
  engine::Routine DelaySetupPurchaseFtue1();

  void InfoButtonClicked() { help_.Open(); }
  void BuyFromDetailView(const DecorationItemData& row, NpcItemView& card);
  void BuyDecoration(std::string decorationId, engine::Vec3 position);
  void AddNpcToModel(const std::string& decorationId);
  DecorationCard& NewCard(engine::GameObject& parent);
  void CancelFromDetailView();
  void ShowNotEnoughCurrency(engine::Vec3 position) { NotEnoughWumpleberriesEvent(position); }

  engine::Ref<engine::CanvasGroup> m_decorationsPaneCG;
  engine::Ref<engine::GameObject> m_scrollParent;
  engine::Ref<engine::ScrollView> scrollRect;
  engine::Ref<engine::Button> m_infoButton;
  std::vector<std::string> m_themeIds;  // One for each page.
  engine::Ref<DecorationDetailView> m_decorationDetailView;
  std::shared_ptr<engine::Template> m_npcItemView;
  std::shared_ptr<engine::Template> m_decorationItemsLocationGroupView;
  std::shared_ptr<engine::Template> m_decorationHeader;
  std::shared_ptr<engine::Template> m_decorationExtraHeader;
  engine::Ref<engine::GameObject> m_fakePinkHouseParent;  // Holds the tutorial's card, over the scrim.
  engine::Ref<engine::GameObject> m_fakePinkHousePurchaseParent;  // Holds its buy button.
  engine::Ref<engine::Button> m_fakePurchaseButtonParent;
  std::shared_ptr<engine::AudioClip> m_purchaseSFX;
  engine::Ref<engine::GameObject> m_ftueScrimObject;
  engine::Ref<PageButtonHorizontalScroll> m_themeScroll;
  engine::Ref<engine::Text> m_themeTitle;
  engine::Ref<engine::GameObject> m_objectPoolParent;

  DecorationCatalogue catalogue_;
  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<engine::StateGraph> m_collectionFsm;
  bool hasData_ = false;
  std::string m_currentTabLocationTheme;
  std::vector<engine::Ref<Group>> m_decorationItemsLocationGroups;
  std::vector<engine::Ref<engine::GameObject>> m_headersElements;
  float pageHeight_ = 0;
  std::string firstWish_;
  int berries_ = 0;  // When it was chosen.
  CardPool m_objectPool;
  PaneHelp help_;

  std::string m_focusDecoration;
  bool m_isFtue = false;
  engine::Ref<DecorationCard> m_fakeItemViewFtue;
  engine::Ref<Group> m_itemLocationGroupView;
  std::function<void()> m_fakePurchaseButtonEvent;
};

}  // namespace game
