#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/views/BaseView.h"
#include "village/panes/CardGrid.h"
#include "village/panes/VuvavedPaneViewModel.h"

namespace engine {
class Button;
class CanvasGroup;
class ImageView;
class RectTransform;
class Template;
class Text;
}  // namespace engine

namespace game {

class CollectionSpecialSale;
class IconDatabase;
class PlacematViewModel;
struct WumpleCollectionMissionData;
class WumpleDetailView;

// Those for sale first, then those with a request, those who are here, those owned; else by name.
struct VuvavedSorter {
  std::vector<std::string> requestingWumple;
  std::vector<std::string> vuvavedInActualLocation;

  bool operator()(const VuvavedItemData& x, const VuvavedItemData& y) const;
};

// The pane of the characters, with the bar that counts them toward the next chest. It is shown by SetData,
// activating it and giving it a view-model.
class VuvavedPaneView : public BaseView<IVuvavedPaneViewModel> {
 public:
  // The player wants to see a character where it stands.
  engine::Event<> LocationClickedEvent;
  // A character was bought, on the card at that place.
  engine::Event<engine::Vec3, const std::string&> NpcPlaceAction;
  engine::Event<engine::Vec3> NotEnoughWumpleberriesEvent;

  void SetData(const WumpleDatabase* wumpleDb, PlacematViewModel* placematViewModel);
  void HidePane();

  // Opens the detail view.
  void BuyButton(NpcItemView& card, const VuvavedItemData& itemData);
  // Once it is paid for.
  void BuyWumple(const VuvavedItemData& itemData, engine::Vec3 position);
  void ShowNotEnoughCurrency(engine::Vec3 position) { NotEnoughWumpleberriesEvent(position); }
  void CollectWumpleMissionReward();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void RefreshView() override;
  void RefreshProperty(const std::string&) override { RefreshView(); }
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  // The player has got something, maybe by the offer of that id.
  void ListAnew(const std::string& offerId = {});
  void SetupLayout();
  void UpdateItems(engine::Vec2 = {});
  NpcItemView& MakeCard(int index);
  void DropAllCards();
  engine::Routine CenterRecentlyUnlocked();

  void OnInfoClicked();
  void OnPlaceClicked(engine::Vec3 position, const std::string& npcId);
  void OnChangeLocation(const std::string& locationId);
  void BuyFromDetailView(const VuvavedItemData& itemData, NpcItemView& card);
  void CancelFromDetailView();

  void InitializeMissionBar();

  engine::Ref<engine::CanvasGroup> m_actualVuvavedPaneCG;
  engine::Ref<engine::ScrollView> scrollRect;
  engine::Ref<engine::Button> m_infoButton;
  std::shared_ptr<engine::Template> m_npcItemView;
  engine::Ref<CollectionSpecialSale> m_collectionSaleItem;
  engine::Ref<engine::RectTransform> m_body;  // All of the pane below the sale.
  engine::Ref<WumpleDetailView> m_wumpleDetailView;
  engine::Ref<engine::Text> m_missionText;
  engine::Ref<engine::ImageView> m_fillImage;
  engine::Ref<engine::GameObject> m_completedMissionButton;
  engine::Ref<engine::GameObject> m_missionIconElement;
  engine::Ref<engine::GameObject> m_missionBarElement;
  engine::Ref<engine::GameObject> m_missionBarContent;
  std::vector<engine::Ref<engine::ImageView>> m_chestImages;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  CardGrid grid_;

  engine::Ref<PlacematViewModel> m_placematViewModel;
  const WumpleDatabase* m_wumpleDb = nullptr;
  std::vector<VuvavedItemData> m_vuvavedItemData;  // Sorted.
  CardPool m_objectPool;
  int m_recentlyUnlockIndex = -1;
  const WumpleCollectionMissionData* currentMissionData = nullptr;
  bool isMissionReached_ = false;
};

}  // namespace game
