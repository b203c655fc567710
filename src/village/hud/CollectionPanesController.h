#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "foundation/collections/int2.h"
#include "foundation/services/Singleton.h"

namespace engine {
class Animator;
class AudioClip;
class Button;
class StateGraph;
class Text;
}  // namespace engine

namespace online {
struct Product;
}

namespace game {

class CollectionHudManager;
class CollectNpcAnimController;
class DecorationsPaneView;
class IPlacematModel;
class LocationsPaneView;
class MissionPaneView;
class RankingPaneView;
class TeamPaneView;
class VuvavedPaneView;
class VuvavedPaneViewModel;
class WardrobePaneView;
enum class NpcType;
struct BasePlaceableData;
struct NpcPlacematData;

// The tabs along the bottom of the village, their badges, and the panes that they open. What the player picks
// in a pane flies from here onto the placemat.
class CollectionPanesController : public engine::Component, public Singleton<CollectionPanesController> {
 public:
  enum class Tabs { MISSION, VUVAVED, DECORATION, LOCATION, WARDROBE, NONE, SOCIAL, TEAMS };

  // The player has picked another location.
  static inline engine::Event<> OnLocationChange;
  // A flight has ended: the item's id, and false.
  static inline engine::Event<const std::string&, bool> OnDecorationBuild;
  // The decorations or the wardrobe have their cards.
  engine::Event<> DecorationsPaneLoadedEvent;

  // --- for the tutorials ---

  bool IsInShopFTUE = false;            // Only the decorations tab answers, and no pane closes.
  bool OverrideShopFtueBool = false;    // Unlocks the decorations tab.
  bool ForceLockCloseTab = false;       // No tab opens a pane while none is open.
  bool ShouldShowLocationFTUE = false;  // For the next opening of the locations.
  // Both of the first two, and no button in sight that wouldn't close the pane.
  void SetShopLesson(bool isOn);

  // --- tabs and panes ---

  void HandleMissionTabClick();
  void HandleVuvavedTabClick();
  void HandleDecorationsTabClick();
  void OnDecorationsTabTapped();
  void HandleLocationsTabClick();
  void HandleWardrobeTabClick();
  void HandleSocialTabClick();
  void HandleTeamBattleTabClick();
  void HandleCloseButtonClick() { ClosePane(); }
  // The tab that is open already closes.
  void SwitchOrOpenPane(Tabs tab);
  // For what leads the player to a pane: in place of the one that is open, and if it is open itself, built
  // anew. It never closes it, as a tab does.
  void ShowTab(Tabs tab);
  void ShowTeamsPane() { ShowTab(Tabs::TEAMS); }
  void LeadToDecorations();
  // The player has got something for the village above the pane that is open.
  void ListNewGoods();
  // Until no pane slides and nothing flies to the mat, which keep a pane from opening.
  engine::Routine AwaitRest();
  void OpenPane();
  void ClosePane();
  void HideLastOpenedTab();
  void RefreshFSM();

  bool IsPaneOpen() const { return isPaneOpen_; }
  bool IsPaneTransitioning() const;
  // It stays the same until its pane has slid away.
  Tabs LastOpenedTab() const { return m_lastOpenedTab; }
  bool IsDecorationTabUnlocked() const;
  bool IsWardrobeTabUnlocked() const;
  static bool IsSocialTabUnlocked();
  bool IsTeamsTabUnlocked() const;

  void LocationsPaneViewModelOnLocationClickedEvent();

  // Where what is stored or won flies to. Null where the scene has no such tab.
  engine::Transform* GetTransformOfDecorationsTab() const;
  // The tab that lists the stored items of that kind.
  engine::GameObject* StorageTab(NpcType type) const;

  // --- badges ---

  // Counts anew what each tab has to show, and unlocks the decorations that have come on sale.
  void InitBadges();
  // These show one badge without counting.
  void RefreshVuvavedBadge();
  void RefreshDecorationsBadge();
  void RefreshLocationsBadge();
  void RefreshMissionsBadge();
  void RefreshWardrobeBadge();
  void RefreshSocialBadge();
  void RefreshTeamBattleBadge();

  int VuvavedBadgeCount = 0, DecorationsBadgeCount = 0, LocationsBadgeCount = 0;
  int WardrobeBadgeCount = 0, RankingBadgeCount = 0, TeamBadgeCount = 0;

  // --- placing ---

  // A bought decoration is on its way into the village, or about to count for the place: panes and location
  // stay.
  bool isPlacingDecoration = false;

  // Closes the pane and lets the item fly to a free tile; where there is none, says so at `position`.
  void OnNpcPlaceEvent(engine::Vec3 position, const std::string& npcId);
  void PlaceNpc(const std::string& npcId, int2 tilePosition);
  // The flight, one at a time. It loads the model where it is given none.
  engine::Routine TweenAnimToPlacemat(std::string npcId, const BasePlaceableData* npcData, int2 tilePosition,
                                      engine::Ref<CollectNpcAnimController> wumpleAnim, float totalTime);
  bool IsNpcBeingPlaced() const { return m_isNpcBeingPlaced; }
  void DisplayNoSpace(engine::Vec2 position);
  // Pays a decoration's bonus for being placed.
  void RefundCoin(const std::string& npcId, engine::Vec3 worldPosition);

  void Fields(engine::Fields& f) override;

  // --- the parts of the scene; any may be absent ---

  engine::Ref<CollectionHudManager> m_collectionHudManager;
  engine::Ref<DecorationsPaneView> m_decorationsPaneView;
  engine::Ref<LocationsPaneView> m_locationsPaneView;
  // Off until a tutorial switches them on: each dims the screen but for a copy of one tab, which is the
  // button.
  engine::Ref<engine::GameObject> m_FTUEPurchase_DecorationObject, m_FTUEWumpleObject, m_FTUEWardrobeObject;
  engine::Ref<engine::Button> m_FTUEPurchase_DecorationButton, m_FTUEWumpleButton, m_FTUEWardrobeButton;
  // Points down at the tabs.
  engine::Ref<engine::GameObject> m_FTUEBarArrow;

 protected:
  void OnCreate() override { SetInstance(this); }
  void OnEnable() override { Subscribe(true); }
  void OnStart() override;
  void OnDisable() override { Subscribe(false); }

 private:
  using Self = CollectionPanesController;
  class Flight;
  // The parts of one tab.
  struct Tab {
    engine::Ref<engine::Button> button;
    engine::Ref<engine::GameObject> badge;
    engine::Ref<engine::Text> badgeValue;
    engine::Ref<engine::GameObject> locked;
    engine::Ref<engine::GameObject> open;  // Marks it while its pane is shown.

    engine::Transform* GetTransform() const;
    void ShowBadge(int count) const;
    void Fields(engine::Fields& f);
  };

  void Subscribe(bool on);
  void SubscribeToPanes(bool on);
  bool TabsAnswer() const;
  void OpenFromLevel(Tabs pane, const Tab& tab, int unlockLevel);
  void ShowLockedToolTip(const Tab& tab, int levelToBeat);
  void ShowToolTip(const std::string& key, const std::string& textId, engine::Vec2 position,
                   std::vector<std::string> values = {});
  void ShowNotEnoughBerries(engine::Vec3 position);
  void WardrobePaneOpenCoinShopEvent(engine::Vec3 position, const std::string& key);
  void HandlePaneLoaded() { DecorationsPaneLoadedEvent(); }
  engine::Routine WaitForPaneClose();
  void HandlePurchase(const online::Product&);

  bool IsShown(Tabs tab) const { return isPaneOpen_ && m_lastOpenedTab == tab; }
  engine::Ref<engine::GameObject> MarkOf(Tabs tab) const;
  void ShowPane(Tabs tab);
  void HidePane(Tabs tab);
  void ShowMissionPane();
  void ShowVuvavedPane();
  void ShowDecorationsPane();
  void ShowLocationsPane();
  void ShowWardrobePane();

  engine::Vec3 ScreenCentre() const;
  engine::Routine Fly(engine::Ref<CollectNpcAnimController> art, engine::Vec2 target, float totalTime);
  void Land(const std::string& npcId, int2 tilePosition, CollectNpcAnimController& art);
  void BuildDecoration(NpcPlacematData& placement, engine::Vec3 worldPosition);
  void GiveUpPlacing();

  Tab m_missionTab, m_vuvavedTab, m_decorationsTab, m_locationsTab, m_wardrobeTab, m_socialTab,
      m_teamBattleTab;
  engine::Ref<MissionPaneView> m_missionPaneView;
  engine::Ref<VuvavedPaneView> m_vuvavedPaneView;
  engine::Ref<WardrobePaneView> m_wardrobePaneView;
  engine::Ref<RankingPaneView> m_rankingPaneView;
  engine::Ref<TeamPaneView> m_teamPaneView;
  engine::Ref<engine::Button> m_closeButton, m_closeScrimButton;
  engine::Ref<engine::Animator> m_paneAnimator;
  std::shared_ptr<engine::AudioClip> m_npcDropSFX;

  engine::Ref<engine::StateGraph> m_collectionFsm;
  std::shared_ptr<VuvavedPaneViewModel> vuvavedViewModel_;
  engine::RoutineHandle closing_;
  Tabs m_lastOpenedTab = Tabs::NONE;
  bool isPaneOpen_ = false;
  bool m_isNpcBeingPlaced = false;
};

}  // namespace game
