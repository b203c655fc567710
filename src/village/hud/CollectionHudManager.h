#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "content/gate/EssentialCDNFilesPopupFlowController.h"
#include "content/records/BoosterType.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "services/identity/social/FacebookLoginFlowController.h"

namespace engine {
class Button;
class Canvas;
class ScrollView;
class Template;
class Text;
}  // namespace engine

namespace shooter {
struct LevelStart;
}

namespace game {

class AreaChallengeModeHUD;
class ChallengeModeHUD;
class CoinCountHud;
class CoinFloatHud;
class CollectionPanesController;
class CollectionShopButton;
class ConfirmPopup;
class EventWallButton;
class HeartCounter;
class HeartService;
class IconDatabase;
class Inbox;
class IPopup;
class LocationGoalHud;
class LowItemPurchaseFlow;
class MailItem;
class MissionCompleteHud;
class MissionGoalHud;
class PlaceNpcToPlacematSequence;
class PlacematViewModel;
class PlayButtonHud;
class SeasonalEventHUD;
class SettingsMenu;
class StreakEventHUD;
class StreakEventPopupViewModel;
class TeamBattleModeHUD;
class VEZSaleButton;
class VuvavedMinimapEventHUD;
class VuvavedSettingsPopup;
class WumpleDatabase;
struct LeaderboardUserInfoData;
struct VEZCampaignData;

// The counters and buttons around the village, and the popups behind them. It opens nothing by itself: what
// happens on arrival is the business of the scene's state graph. Each topic has a source file of its own.
class CollectionHudManager : public engine::Component, public Singleton<CollectionHudManager> {
 public:
  // --- the road into a level ---

  void HandlePlayButtonClick() { HandleGameplayRequested(true); }
  virtual void HandleGameplayRequested() { HandleGameplayRequested(false); }
  void HandleGameplayRequested(bool checkAreaChallenges);
  virtual void HandleBrunkosChallengeGameplayRequested();
  void OpenFTUEPlayButtonPopup();
  void ShowPlayMissionButton();
  void ShowAllLevelsCompletedButton();
  void DisableMissionsPlayButton();
  // From the moment that nothing keeps the next level from loading.
  bool IsGameLaunching() const { return m_isGameLaunching; }

  // --- input ---

  // While the village can't be scrolled, Play and the tabs don't answer either.
  bool IsScrollEnabled() const;
  void ModifyScrollInput(bool isEnabled);
  bool IsInteractable() const { return m_isInteractable; }
  void SetInteractable(bool isInteractable);
  void OnBackButton();

  // --- counters and goals ---

  void PlayCoinCollectAnim();
  void HandleBerryUpdate(int delta, int total, bool showFloaters, engine::Vec3 worldPosition);
  // Without running to the number, for berries that are only held back until they fly in.
  void ShowBerriesAtOnce();
  void UpdateMissionGoalHud();
  void OnMissionGoalHudClicked();
  // The call-back answers a tap on it, in place of any earlier one.
  void ShowMissionCompleteHud(std::function<void()> callback);
  void HideMissionCompleteHud();
  void InitLocationGoalHud();

  // --- lives ---

  void OpenNoHeartsPopup();
  void OnHeartCounterPlusClicked();
  void OpenBuyHeartRefillPopup();
  void OpenUnlimitedHeartsEventPopup();
  void OpenSendLivesPopup();
  int GetCurrentHearts() const;
  void AddHeart(int count);
  void RemoveHeart(int count);

  // --- store and offers ---

  void HandleCoinShopRequested();
  void OpenShop();
  virtual void OpenNormalShopPopup();
  virtual void OpenCoinWumpleberryConversionPopup();
  // False when the store can't open: without a connection, or without products.
  virtual bool DeeplinkCoinShop();
  virtual void OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost);
  // The first only shows; the second also gives.
  virtual void OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded);
  virtual void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  virtual void OpenPurchaseFailedPopup();
  // Makes the buttons of the player's current offers, in place of those that are there.
  void InitializeSpecialSalesButton();
  void ClearOfferButtons();
  void CreateOfferButton(std::shared_ptr<VEZCampaignData> campaign);
  void CreateOfferLayoutAndOpen(std::shared_ptr<VEZCampaignData> campaign);

  // --- events ---

  void HandleAllLevelsCompletedButtonPressed();
  void OpenEventsCalendar();
  void CheckDailyGift();
  void OpenDailyGiftPopUp();
  void CheckChooseOneEvent();
  void OpenChooseOneRulePopUp();
  void OpenChooseOneEventPopUp();
  void OnStreakEventHudClicked();
  void OpenStreakEventPopup(bool isFirstTime);
  void OpenStreakEventEndedPopup();

  // --- friends and settings ---

  // One for the whole run.
  static Inbox& SharedInbox();
  void InitializeInbox();
  void UpdateMailboxBadge();
  virtual void OpenMailboxPopup();
  virtual void HandleLeaderboardButtonClicked() {}
  void OpenLeaderboardPopup();
  void OpenLeaderboardUserInfoPopup(LeaderboardUserInfoData card);
  void HandleLoginSuccess();
  void OpenAboutPopup();
  virtual void OpenSettingsPopup();
  VuvavedSettingsPopup* GetSettingsPopup() const;
  // The profile editor, as the last step of the settings tutorial.
  void OpenSocialPopup();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // --- the parts of the scene; any may be absent ---

  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<PlaceNpcToPlacematSequence> m_placeNpcToPlacematSequence;
  engine::Ref<CollectionPanesController> m_panesController;
  engine::Ref<HeartService> m_heartService;
  engine::Ref<PlayButtonHud> m_playButtonHud;
  engine::Ref<CoinCountHud> m_coinCountHud, m_berryCountHud;
  engine::Ref<MissionGoalHud> m_missionGoalHud;
  engine::Ref<MissionCompleteHud> m_missionCompleteHud;
  engine::Ref<LocationGoalHud> m_locationGoalHud;
  engine::Ref<SeasonalEventHUD> m_seasonalEventHud;
  engine::Ref<ChallengeModeHUD> m_challengeModeHud;
  engine::Ref<AreaChallengeModeHUD> m_areaChallengeModeHud;
  engine::Ref<TeamBattleModeHUD> m_TeamBattleModeHUD;
  engine::Ref<VuvavedMinimapEventHUD> m_minimapHud;
  engine::Ref<StreakEventHUD> m_streakEventHud;
  engine::Ref<EventWallButton> m_eventWallButton;
  // For the settings tutorial, both off until it switches them on: what dims the screen, and a copy of the
  // settings button above that.
  engine::Ref<engine::GameObject> ftueSettingsScrim, settingsButtonFTUE;
  std::vector<engine::Ref<VEZSaleButton>> currentOfferButtons;

 protected:
  void OnCreate() override;
  void OnEnable() override { Subscribe(true); }
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  using Self = CollectionHudManager;

  void Subscribe(bool on);
  engine::Routine ProcessBackButton();
  void HandleCoinUpdate(int delta, int total, bool showFloaters, engine::Vec3 worldPosition);
  void ShowBalance(CoinCountHud* counter, CoinFloatHud* floater, int delta, int total, bool showFloaters,
                   engine::Vec3 worldPosition);
  void RewardedAdFreeCoinsOnRewardedVideoFinished() { ModifyScrollInput(true); }
  void OnMissionCompleteHudClicked();
  // A Show function opens its popup and listens to it, or stops listening and closes it.
  void ShowMissionGoalPopup(bool on);
  void CloseMissionGoalPopup() { ShowMissionGoalPopup(false); }
  void OnMissionGoalPopupConfirmClicked();

  void InitPlayButton();
  void ShowPlayButton(bool hasLevelsLeft);
  void ForgetPlayTutorial();
  void OpenComingSoonPopup();
  bool CheckHearts();
  void TryPlayLevel(const shooter::LevelStart& start);
  void PlayLevel(const shooter::LevelStart& start);

  void ShowNoHeartsPopup(bool on);
  void OfferFreeHeart(bool on);
  void HandleRewardedVideoWatched(bool didCompleteVideo);
  void HandleNoHeartsConfirmHeartSale();
  void HandleNoHeartsCancelEvent();
  void ShowBuyHeartRefillPopup(bool on);
  void CloseBuyHeartRefillPopup() { ShowBuyHeartRefillPopup(false); }
  void AttemptBuyHearts();
  void HandleHeartRefillSendClicked();

  void HandleCoinConversionShop();
  void OnOpenShopClicked() { DeeplinkCoinShop(); }
  void OnBerriesFxEnd();
  engine::Routine OpenShopAfterHarvest();
  LowItemPurchaseFlow& PurchaseFlow();

  void OnMinimapClicked();
  void OnAreaChallengeClicked();
  void OnTeamBattleClicked();
  void HandleOpenBrunkoChallenge();
  void HandleOpenUrl(const std::string& url);
  void PlayButtonClickAction();
  void CloseStreakEventEndedPopup();

  void ConnectFromActivePopup();
  void OnConnectFinished(const FacebookLoginFlowController& flow);
  void ShowMailboxPopup(bool on);
  void CloseMailboxPopup();
  void OnMailboxPopupSendLivesClicked();
  void OnMailboxItemAcceptClicked(MailItem& item);
  void OnLifeClaimed(MailItem& item, bool isGranted);
  void AddLifeFrom(const MailItem& item);
  void ShowLeaderboardPopup(bool on);
  void CloseLeaderboardPopup() { ShowLeaderboardPopup(false); }
  void HandleOpenLeaderBoardInfoPopupEvent(LeaderboardUserInfoData card);
  void ShowLeaderboardUserInfoPopup(bool on);
  void OnLeaderboardUserInfoClosed();
  void HandleOpenFriendsCollectionScreen(LeaderboardUserInfoData card);

  engine::Ref<CoinFloatHud> m_coinFloat, m_berryFloat;
  engine::Ref<engine::GameObject> m_floaterParent;  // At the origin of the world.
  engine::Ref<HeartCounter> m_heartCounter;
  engine::Ref<engine::Button> m_allLevelsCompletedButton;
  engine::Ref<engine::GameObject> m_mailboxBadgeObject;
  engine::Ref<engine::Text> m_mailboxBadgeText;
  engine::Ref<engine::GameObject> m_buttonFizzoEvent, m_buttonDailyGift;
  engine::Ref<engine::ScrollView> m_placematScrollView;
  engine::Ref<CollectionShopButton> m_shopButton;
  std::shared_ptr<engine::Template> m_specialSaleButton, m_offerButton;
  engine::Ref<engine::GameObject> m_buttonsParent;
  engine::Ref<engine::Canvas> m_graphicRaycaster;
  engine::Ref<SettingsMenu> m_settingsMenu;
  std::string collectionFriendsSceneName = "CollectionFriend";

  bool m_isInteractable = true;
  bool m_isGameLaunching = false;
  bool wasOfferedFreeHeart = false;
  engine::RoutineHandle backKey_;
  std::function<void()> onMissionComplete_;
  engine::Ref<ConfirmPopup> m_ftuePlayPopup;
  EssentialCDNFilesPopupFlowController gate_;
  FacebookLoginFlowController m_facebookLoginFlowController;
  engine::Ref<IPopup> connectingPopup_;
  std::shared_ptr<LowItemPurchaseFlow> purchaseFlow_;
  std::shared_ptr<StreakEventPopupViewModel> streakViewModel_;
};

}  // namespace game
