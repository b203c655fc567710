#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "rules/boosters/BoosterType.h"
#include "store/popups/CoinStorePopupV2.h"

namespace engine {
class Button;
class ScrollView;
class Template;
}  // namespace engine

namespace game {

class AreaChallengeModeHUD;
class ChallengeModeHUD;
class CoinCountHud;
class CollectionPanesController;
class IconDatabase;
class LocationGoalHud;
class MissionCompleteHud;
class MissionGoalHud;
class PlaceNpcToPlacematSequence;
class PlacematViewModel;
class PlayButtonHud;
class SeasonalEventHUD;
class StreakEventHUD;
class TeamBattleModeHUD;
class VEZSaleButton;
class VuvavedMinimapEventHUD;
class VuvavedSettingsPopup;
class WumpleDatabase;
struct VEZCampaignData;

// The counters and buttons around the village, and the popups behind them. It opens nothing by itself: what
// happens on arrival is the business of the scene's state graph.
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
  void UpdateMissionGoalHud();
  void OnMissionGoalHudClicked();
  // The call-back answers a tap on it, in place of any earlier one.
  void ShowMissionCompleteHud(std::function<void()> callback);
  void HideMissionCompleteHud();
  void InitLocationGoalHud();

  // --- lives ---

  void OpenNoHeartsPopup();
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
  void InitializeSpecialSalesButton();
  void ClearOfferButtons();
  void CreateOfferButton(std::shared_ptr<VEZCampaignData> campaign);
  void CreateOfferLayoutAndOpen(std::shared_ptr<VEZCampaignData> campaign);

  // --- events ---

  void HandleAllLevelsCompletedButtonPressed();
  void CheckDailyGift();
  void OpenStreakEventPopup(bool isFirstTime);
  void OpenStreakEventEndedPopup();

  // --- friends and settings ---

  virtual void HandleLeaderboardButtonClicked() {}
  virtual void OpenMailboxPopup();
  virtual void OpenSettingsPopup();
  VuvavedSettingsPopup* GetSettingsPopup() const;
  // The profile editor, as the last step of the settings tutorial.
  void OpenSocialPopup();

  // --- the parts of the scene; any may be absent ---

  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<PlaceNpcToPlacematSequence> m_placeNpcToPlacematSequence;
  engine::Ref<CollectionPanesController> m_panesController;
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
  // For the settings tutorial, both off until it switches them on: what dims the screen, and a copy of the
  // settings button above that.
  engine::Ref<engine::GameObject> ftueSettingsScrim, settingsButtonFTUE;
  std::vector<engine::Ref<VEZSaleButton>> currentOfferButtons;

 private:
  bool m_isInteractable = true;
  bool m_isGameLaunching = false;
};

}  // namespace game
