/*
 * Runs the village's row of tabs and the pane that slides in for them. A tap passes locks or a
 * level check and reaches SwitchOrOpenPane, which starts the slide if needed, hides the earlier
 * tab and shows the new one. What is open is held in isPaneOpen_ and m_lastOpenedTab; the two
 * differ while the pane slides out, because a routine hides the content only after the animation.
 * The panes answer through events connected in Subscribe, and leaving a tab recounts the badges.
 */
#include "village/hud/CollectionPanesController.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "account/backend/PfConstants.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "engine/graphs/StateGraph.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestManager.h"
#include "services/publisher/VEZManager.h"
#include "social/rankings/RankingPaneView.h"
#include "social/teampane/TeamPaneView.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "store/purchases/PurchaseService.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/OptionalParts.h"
#include "village/costumes/WardrobePaneView.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/UnlockByPlayerLevel.h"
#include "village/locations/LocationGoalHud.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/panes/LocationsPaneView.h"
#include "village/panes/VuvavedPaneView.h"
#include "village/panes/VuvavedPaneViewModel.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/quests/MissionPaneView.h"

namespace game {

ENGINE_COMPONENT(CollectionPanesController);

using shooter::InputLocker;

namespace {

constexpr const char* kSlideIn = "SlideIn";  // The animator's parameter, and one of its states.
// Only the number in the tooltip. Whether this tab is open depends on the shop lesson and not on a
// level.
constexpr int kDecorationsLevel = 2;

// The level that comes after the highest one beaten, counted from 1, while the record counts from
// 0: index 38 is level 39, so the result is 40.
int LevelNumber() {
  return VuvavedSaveService::Record()->highestLevelCompletedIndex + 2;
}

// Level 40 applies both when the resource is missing and when it lacks the attribute. The value is
// looked up on every call, so one that arrives later takes effect without a restart.
int WardrobeLevel() {
  constexpr const char* kName = "WARDROBE_UNLOCK_LEVEL";
  constexpr int kUsualLevel = 40;
  const auto resource = VEZManager::Instance().SDK.ResourceManager.FindResource(kName);
  return resource ? resource->GetAttribute<int>(kName, kUsualLevel) : kUsualLevel;
}

int SocialLevel() {
  return UnlockByPlayerLevel::RemoteLevel(PfConstants::SocialUnlockLevel);
}

int TeamsLevel() {
  return UnlockByPlayerLevel::RemoteLevel(PfConstants::TeamBattleUnlockLevel);
}

}  // namespace

// The strings are the keys by which the scene's data finds each member, so they have to stay the
// same when a member is renamed.
void CollectionPanesController::Tab::Fields(engine::Fields& f) {
  f("button", button);
  f("badge", badge);
  f("badgeValue", badgeValue);
  f("locked", locked);
  f("open", open);
}

void CollectionPanesController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_collectionHudManager", m_collectionHudManager);
  f("m_missionTab", m_missionTab);
  f("m_vuvavedTab", m_vuvavedTab);
  f("m_decorationsTab", m_decorationsTab);
  f("m_locationsTab", m_locationsTab);
  f("m_wardrobeTab", m_wardrobeTab);
  f("m_socialTab", m_socialTab);
  f("m_teamBattleTab", m_teamBattleTab);
  f("m_missionPaneView", m_missionPaneView);
  f("m_vuvavedPaneView", m_vuvavedPaneView);
  f("m_decorationsPaneView", m_decorationsPaneView);
  f("m_locationsPaneView", m_locationsPaneView);
  f("m_wardrobePaneView", m_wardrobePaneView);
  f("m_rankingPaneView", m_rankingPaneView);
  f("m_teamPaneView", m_teamPaneView);
  f("m_closeButton", m_closeButton);
  f("m_closeScrimButton", m_closeScrimButton);
  f("m_paneAnimator", m_paneAnimator);
  f("m_npcDropSFX", m_npcDropSFX);
  f("m_FTUEPurchase_DecorationObject", m_FTUEPurchase_DecorationObject);
  f("m_FTUEPurchase_DecorationButton", m_FTUEPurchase_DecorationButton);
  f("m_FTUEWumpleObject", m_FTUEWumpleObject);
  f("m_FTUEWumpleButton", m_FTUEWumpleButton);
  f("m_FTUEWardrobeObject", m_FTUEWardrobeObject);
  f("m_FTUEWardrobeButton", m_FTUEWardrobeButton);
  f("m_FTUEBarArrow", m_FTUEBarArrow);
}

// The same list connects with true and disconnects with false, so both always cover the same
// events.
void CollectionPanesController::Subscribe(bool on) {
  const auto click = [&](const engine::Ref<engine::Button>& button, void (Self::*handler)()) {
    // Buttons are optional parts of the scene, and a missing one is passed over.
    if (button) Listen(on, button->Clicked, this, handler);
  };
  click(m_missionTab.button, &Self::HandleMissionTabClick);
  click(m_vuvavedTab.button, &Self::HandleVuvavedTabClick);
  click(m_decorationsTab.button, &Self::OnDecorationsTabTapped);
  // The lesson's own button skips the input lock that an ordinary tap on the decorations tab must
  // pass, because the lesson keeps everything else locked.
  click(m_FTUEPurchase_DecorationButton, &Self::LeadToDecorations);
  click(m_locationsTab.button, &Self::HandleLocationsTabClick);
  click(m_wardrobeTab.button, &Self::HandleWardrobeTabClick);
  click(m_socialTab.button, &Self::HandleSocialTabClick);
  click(m_teamBattleTab.button, &Self::HandleTeamBattleTabClick);
  click(m_closeButton, &Self::HandleCloseButtonClick);
  click(m_closeScrimButton, &Self::HandleCloseButtonClick);
  Listen(on, QuestManager::RefreshEvent, this, &Self::RefreshMissionsBadge);
  Listen(on, SpecialSaleHomeButton::OnOpenCollectionSelected, this, &Self::HandleVuvavedTabClick);
  // Goes to the handler without the input lock check, unlike the tap on the tab itself.
  Listen(on, LocationGoalHud::OnNoCompletedGoalClicked, this, &Self::HandleDecorationsTabClick);
  Listen(on, PurchaseService::Instance().ProductFulfilled(), this, &Self::HandlePurchase);
  Listen(on, TeamPaneView::Wanted, this, &Self::ShowTeamsPane);
  Listen(on, RankingPaneView::Unreachable, this, &Self::ClosePane);
  SubscribeToPanes(on);
}

// Each pane may be missing, in which case its events are left out. Changing a tab inside the
// decorations or the wardrobe recounts the badges, since the player has then seen other goods.
void CollectionPanesController::SubscribeToPanes(bool on) {
  if (VuvavedPaneView* pane = m_vuvavedPaneView.Get()) {
    Listen(on, pane->NpcPlaceAction, this, &Self::OnNpcPlaceEvent);
    Listen(on, pane->NotEnoughWumpleberriesEvent, this, &Self::ShowNotEnoughBerries);
    Listen(on, pane->LocationClickedEvent, this, &Self::LocationsPaneViewModelOnLocationClickedEvent);
  }
  if (DecorationsPaneView* pane = m_decorationsPaneView.Get()) {
    Listen(on, pane->NpcPlaceAction, this, &Self::OnNpcPlaceEvent);
    Listen(on, pane->PaneLoadedEvent, this, &Self::HandlePaneLoaded);
    Listen(on, pane->TabClickedEvent, this, &Self::InitBadges);
    Listen(on, pane->NotEnoughWumpleberriesEvent, this, &Self::ShowNotEnoughBerries);
  }
  if (LocationsPaneView* pane = m_locationsPaneView.Get())
    Listen(on, pane->LocationClickedEvent, this, &Self::LocationsPaneViewModelOnLocationClickedEvent);
  if (WardrobePaneView* pane = m_wardrobePaneView.Get()) {
    Listen(on, pane->PaneLoadedEvent, this, &Self::HandlePaneLoaded);
    Listen(on, pane->TabClickedEvent, this, &Self::InitBadges);
    // The wardrobe also names the text it wants, coins or berries, so it is connected to the
    // handler that takes a key. The other panes only ever lack berries.
    Listen(on, pane->NotEnoughWumpleberriesEvent, this, &Self::WardrobePaneOpenCoinShopEvent);
  }
}

// Which product it was does not matter, since everything is counted again.
void CollectionPanesController::HandlePurchase(const online::Product&) {
  InitBadges();
}

void CollectionPanesController::OnStart() {
  InitBadges();
  if (m_teamPaneView) m_teamPaneView->InitializeContainerViews();
  if (m_rankingPaneView) m_rankingPaneView->InitializeContainerViews();
}

// Searched by name until it is found, then kept. SwitchOrOpenPane calls this before it shows a
// pane, because most panes are handed the graph.
void CollectionPanesController::RefreshFSM() {
  if (!m_collectionFsm) m_collectionFsm = engine::StateGraph::FindByName("FSM");
}

// --- the tabs ---

engine::Transform* CollectionPanesController::Tab::GetTransform() const {
  return button ? &button->GetTransform() : nullptr;
}

engine::Transform* CollectionPanesController::GetTransformOfDecorationsTab() const {
  return m_decorationsTab.GetTransform();
}
// Anything that is not a WUMPLE is stored under the decorations. The result is null when the tab
// has no button.
engine::GameObject* CollectionPanesController::StorageTab(NpcType type) const {
  const Tab& tab = type == NpcType::WUMPLE ? m_vuvavedTab : m_decorationsTab;
  return tab.button ? &tab.button->Object() : nullptr;
}

bool CollectionPanesController::IsDecorationTabUnlocked() const {
  // The override wins even during the shop lesson. Otherwise the lesson must be over and its popup
  // must have been shown once.
  return OverrideShopFtueBool || (!IsInShopFTUE && VuvavedSaveService::Record()->shopFTUEPopupShown);
}
bool CollectionPanesController::IsWardrobeTabUnlocked() const {
  return LevelNumber() >= WardrobeLevel();
}
bool CollectionPanesController::IsSocialTabUnlocked() {
  return LevelNumber() >= SocialLevel();
}
bool CollectionPanesController::IsTeamsTabUnlocked() const {
  return LevelNumber() >= TeamsLevel();
}

// During the shop lesson, while scrolling is off or while input is locked, a tap is dropped
// without any tooltip. The decorations tab has its own rules, since the lesson leads to it.
bool CollectionPanesController::TabsAnswer() const {
  return !IsInShopFTUE && m_collectionHudManager->IsScrollEnabled() &&
         !InputLocker::IsLocked(InputLocker::OTHER);
}

void CollectionPanesController::HandleMissionTabClick() {
  if (TabsAnswer()) SwitchOrOpenPane(Tabs::MISSION);
}
void CollectionPanesController::HandleVuvavedTabClick() {
  if (TabsAnswer()) SwitchOrOpenPane(Tabs::VUVAVED);
}
void CollectionPanesController::HandleLocationsTabClick() {
  if (TabsAnswer()) SwitchOrOpenPane(Tabs::LOCATION);
}
void CollectionPanesController::HandleWardrobeTabClick() {
  OpenFromLevel(Tabs::WARDROBE, m_wardrobeTab, WardrobeLevel());
}
void CollectionPanesController::HandleSocialTabClick() {
  OpenFromLevel(Tabs::SOCIAL, m_socialTab, SocialLevel());
}
void CollectionPanesController::HandleTeamBattleTabClick() {
  OpenFromLevel(Tabs::TEAMS, m_teamBattleTab, TeamsLevel());
}

// Does not ask for the input lock, so that a lesson can use it. A closed tab explains itself with
// a tooltip, except during the shop lesson, when it stays silent.
void CollectionPanesController::HandleDecorationsTabClick() {
  if (!m_collectionHudManager->IsScrollEnabled()) return;
  if (IsDecorationTabUnlocked()) return SwitchOrOpenPane(Tabs::DECORATION);
  if (!IsInShopFTUE) ShowLockedToolTip(m_decorationsTab, kDecorationsLevel);
}

// A lesson's hand leads there with all else locked.
void CollectionPanesController::OnDecorationsTabTapped() {
  if (!InputLocker::IsLocked(InputLocker::OTHER)) HandleDecorationsTabClick();
}

// The tooltip names the level to beat, which is one less than the level that unlocks: a tab for
// level 40 asks for level 39, since beating that one makes LevelNumber return 40.
void CollectionPanesController::OpenFromLevel(Tabs pane, const Tab& tab, int unlockLevel) {
  if (TabsAnswer())
    LevelNumber() >= unlockLevel ? SwitchOrOpenPane(pane) : ShowLockedToolTip(tab, unlockLevel - 1);
}

// --- tooltips ---

void CollectionPanesController::ShowToolTip(const std::string& key, const std::string& textId,
                                            engine::Vec2 position, std::vector<std::string> values) {
  ToolTipService* service = ToolTipService::Instance();
  ToolTipText* tip = service ? service->GetToolTip<ToolTipText>(key) : nullptr;
  if (!tip || !tip->toolTipText) return LogIt::Error(this, "null textTip or toolTipText");
  // The values go in before the id, so they are in place when the text is chosen.
  tip->toolTipText->fields = std::move(values);
  tip->toolTipText->SetId(textId);
  service->OpenAt(tip, position);
}

// The tip points at the middle of the button's upper edge: a face from -50 to 50 across and 0 to
// 80 up gives the local point (0, 80), which is then turned into world space. The tab must have a
// button.
void CollectionPanesController::ShowLockedToolTip(const Tab& tab, int levelToBeat) {
  const engine::Rect face = engine::RectTransform::Of(tab.button->Object()).LocalRect();
  ShowToolTip("DecorationTabLockedText", "DecorationSubTabLocked_Text",
              tab.GetTransform()->ToWorld({face.Center().x, face.Max().y}), {std::to_string(levelToBeat)});
}

void CollectionPanesController::ShowNotEnoughBerries(engine::Vec3 position) {
  WardrobePaneOpenCoinShopEvent(position, "NotEnoughWumpleberriesText");
}

void CollectionPanesController::WardrobePaneOpenCoinShopEvent(engine::Vec3 position, const std::string& key) {
  // The key picks the tooltip, and for coins it is also the id of the text. Every other key gets
  // the text about berries.
  ShowToolTip(key, key == "NotEnoughCoinsText" ? key : "ToolTip_Not_Enough_Wumpleberries", position);
}

// --- the panes ---

void CollectionPanesController::SetShopLesson(bool isOn) {
  IsInShopFTUE = OverrideShopFtueBool = isOn;
  if (m_closeButton) m_closeButton->Object().SetActive(!isOn);
}

bool CollectionPanesController::IsPaneTransitioning() const {
  return m_paneAnimator->IsInState(kSlideIn) || m_paneAnimator->IsInState("SlideOut");
}

// Opens, changes or closes, depending on what is open. With the locations open, a tap on the
// wardrobe hides the locations, recounts the badges and shows the wardrobe without a new slide; a
// second tap on the wardrobe closes the pane.
void CollectionPanesController::SwitchOrOpenPane(Tabs tab) {
  // A request during a slide or a placement is dropped and not queued, so the caller has to ask
  // again. AwaitRest is there to wait for the right moment.
  if (isPlacingDecoration || IsPaneTransitioning()) return;
  // With ForceLockCloseTab a closed pane stays closed, while an open one can still change its tab.
  if (ForceLockCloseTab && m_lastOpenedTab == Tabs::NONE) return;
  // While the decorations pane points at its buy button, the player can neither leave nor close it
  // by a tab.
  if (isPaneOpen_ && m_decorationsPaneView && m_decorationsPaneView->IsPointingAtBuy()) return;
  if (tab == m_lastOpenedTab) return ClosePane();
  if (!isPaneOpen_) OpenPane();
  HideLastOpenedTab();
  if (tab == Tabs::NONE) return;
  // Set before the pane is shown, because closing and hiding later go by this value.
  m_lastOpenedTab = tab;
  RefreshFSM();
  ShowPane(tab);
}

// A tab that is already shown is filled again, where a tap on it would close the pane.
void CollectionPanesController::ShowTab(Tabs tab) {
  IsShown(tab) ? ShowPane(tab) : SwitchOrOpenPane(tab);
}

// Like ShowTab, but a tab that is not shown goes through the checks of a click, so it may also end
// in a tooltip.
void CollectionPanesController::LeadToDecorations() {
  IsShown(Tabs::DECORATION) ? ShowPane(Tabs::DECORATION) : HandleDecorationsTabClick();
}

void CollectionPanesController::ListNewGoods() {
  // Showing these two again hands them their data anew, which brings in the new goods.
  if (IsShown(Tabs::VUVAVED) || IsShown(Tabs::DECORATION)) ShowPane(m_lastOpenedTab);
  // It stays with the character that the player looks at.
  if (IsShown(Tabs::WARDROBE)) m_wardrobePaneView->Init();
}

// The closing routine is asked for besides the animation, because it starts before the animator
// has left its old state and goes on until the tab is hidden.
engine::Routine CollectionPanesController::AwaitRest() {
  co_await engine::Until([this] {
    return !IsPaneTransitioning() && !closing_.IsRunning() && !m_isNpcBeingPlaced && !isPlacingDecoration;
  });
}

void CollectionPanesController::OpenPane() {
  // A closing routine that is still waiting would otherwise hide the tab about to be shown and
  // reset m_lastOpenedTab.
  closing_.Stop();
  m_paneAnimator->SetBool(kSlideIn, true);
  isPaneOpen_ = true;
}

void CollectionPanesController::ClosePane() {
  // The shop lesson needs the pane, so every request to close it is ignored until
  // SetShopLesson(false).
  if (IsInShopFTUE) return;
  m_paneAnimator->SetBool(kSlideIn, false);
  // This changes at once, but m_lastOpenedTab keeps its value until the pane has slid out, so that
  // the routine knows what to hide.
  isPaneOpen_ = false;
  // A second request during the slide must not start a second routine.
  if (!closing_.IsRunning()) closing_ = StartRoutine(WaitForPaneClose());
}

engine::Routine CollectionPanesController::WaitForPaneClose() {
  // The animator has not yet acted on the new parameter in this frame. Asked at once, it could
  // still report an old IdleOut, and the pane would vanish without sliding.
  co_await engine::EndOfFrame();
  co_await engine::Until([this] { return m_paneAnimator->IsInState("IdleOut"); });
  co_await engine::NextFrame();
  // Has to precede the reset, since it reads m_lastOpenedTab to find the pane.
  HideLastOpenedTab();
  m_lastOpenedTab = Tabs::NONE;
}

void CollectionPanesController::HideLastOpenedTab() {
  if (m_lastOpenedTab == Tabs::NONE) return;
  HidePane(m_lastOpenedTab);
  // Counted after the pane is hidden: what was seen in it is no longer new, and the missions badge
  // may show only when its pane is inactive.
  InitBadges();
}

engine::Ref<engine::GameObject> CollectionPanesController::MarkOf(Tabs tab) const {
  // Indexed by the value of the tab, so the order must match the enum and a new tab needs an entry
  // at its own place. The empty entry belongs to a value without a mark.
  const engine::Ref<engine::GameObject> inTheirOrder[] = {m_missionTab.open,     m_vuvavedTab.open,
                                                          m_decorationsTab.open, m_locationsTab.open,
                                                          m_wardrobeTab.open,    {},
                                                          m_socialTab.open,      m_teamBattleTab.open};
  return inTheirOrder[static_cast<int>(tab)];
}

// Also used to refill a tab that is already open, so the panes must bear being shown twice. The
// mark is set even if the pane itself is missing from the scene.
void CollectionPanesController::ShowPane(Tabs tab) {
  SetShown(MarkOf(tab), true);
  if (tab == Tabs::MISSION && m_missionPaneView) ShowMissionPane();
  if (tab == Tabs::VUVAVED && m_vuvavedPaneView) ShowVuvavedPane();
  if (tab == Tabs::DECORATION && m_decorationsPaneView) ShowDecorationsPane();
  if (tab == Tabs::LOCATION && m_locationsPaneView) ShowLocationsPane();
  if (tab == Tabs::WARDROBE && m_wardrobePaneView) ShowWardrobePane();
  if (tab == Tabs::SOCIAL && m_rankingPaneView) m_rankingPaneView->ShowPane();
  if (tab == Tabs::TEAMS && m_teamPaneView) m_teamPaneView->ShowPane();
}

void CollectionPanesController::HidePane(Tabs tab) {
  SetShown(MarkOf(tab), false);
  const auto hide = [](const auto& pane) {
    if (!pane) return;
    // The pane is told first and switched off afterwards, so it can still finish its work while
    // active.
    pane->HidePane();
    pane->Object().SetActive(false);
  };
  if (tab == Tabs::MISSION) hide(m_missionPaneView);
  if (tab == Tabs::VUVAVED) hide(m_vuvavedPaneView);
  if (tab == Tabs::DECORATION) hide(m_decorationsPaneView);
  if (tab == Tabs::LOCATION) hide(m_locationsPaneView);
  if (tab == Tabs::WARDROBE) hide(m_wardrobePaneView);
  if (tab == Tabs::SOCIAL) hide(m_rankingPaneView);
  if (tab == Tabs::TEAMS) hide(m_teamPaneView);
}

void CollectionPanesController::ShowMissionPane() {
  m_missionPaneView->ShowPane();
  // The pane is on screen now, which takes the badge off its tab.
  RefreshMissionsBadge();
}

void CollectionPanesController::ShowVuvavedPane() {
  const WumpleDatabase* database = m_collectionHudManager->m_wumpleDatabase.get();
  m_vuvavedPaneView->SetData(database, m_collectionHudManager->m_placematViewModel.Get());
  m_vuvavedPaneView->Object().SetActive(true);
  // Taken from the badge as it is drawn at this moment and handed to the view model, which keeps
  // that answer until the pane is shown again.
  const bool shouldBadge = m_vuvavedTab.badge && m_vuvavedTab.badge->IsActiveSelf();
  const auto place = [this](engine::Vec3 position, const std::string& npcId) {
    OnNpcPlaceEvent(position, npcId);
  };
  vuvavedViewModel_ =
      std::make_shared<VuvavedPaneViewModel>(database, shouldBadge, m_collectionFsm.Get(), place);
  // The view gets a bare pointer, so vuvavedViewModel_ has to keep the model alive for as long as
  // the view uses it.
  m_vuvavedPaneView->SetViewModel(vuvavedViewModel_.get());
}

void CollectionPanesController::ShowDecorationsPane() {
  m_decorationsPaneView->Object().SetActive(true);
  m_decorationsPaneView->SetData(m_collectionHudManager->m_wumpleDatabase.get(),
                                 m_collectionHudManager->m_placematViewModel.Get(), m_collectionFsm.Get());
}

void CollectionPanesController::ShowLocationsPane() {
  m_locationsPaneView->Object().SetActive(true);
  // The exchange clears the flag while passing it on, so the lesson is requested for one showing
  // and the next one gets false.
  m_locationsPaneView->SetData(m_collectionFsm.Get(), std::exchange(ShouldShowLocationFTUE, false));
}

void CollectionPanesController::ShowWardrobePane() {
  m_wardrobePaneView->Object().SetActive(true);
  m_wardrobePaneView->SetData(m_collectionFsm.Get());
  m_wardrobePaneView->Init();
  // A pane opened by its tab starts from the top. ListNewGoods calls only Init, so that new goods
  // do not move the player's view.
  m_wardrobePaneView->ResetVuvavedScroll();
}

// --- what the panes ask for ---

void CollectionPanesController::LocationsPaneViewModelOnLocationClickedEvent() {
  // The change of location is handled first, since ClosePane only begins the slide and does
  // nothing at all during the shop lesson.
  OnLocationChange();
  ClosePane();
}

}  // namespace game
