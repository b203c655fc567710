#pragma once

#include <functional>
#include <memory>

#include "content/records/BoosterType.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace engine {
class Canvas;
class ScrollView;
}  // namespace engine

namespace game {

class AreaChallengeModeHUD;
class ChallengeModeHUD;
class CollectionHudCounters;
class CollectionHudEvents;
class CollectionHudFriends;
class CollectionHudGoals;
class CollectionHudLives;
class CollectionHudMailbox;
class CollectionHudPlay;
class CollectionHudStore;
class CollectionHudStreak;
class CollectionPanesController;
class EventWallButton;
class HeartService;
class IconDatabase;
class PlaceNpcToPlacematSequence;
class PlacematViewModel;
class PlayButtonHud;
class SeasonalEventHUD;
class SettingsMenu;
class StreakEventHUD;
class TeamBattleModeHUD;
class VuvavedMinimapEventHUD;
class VuvavedSettingsPopup;
class WumpleDatabase;

// The hub of the village's screen. Each concern is a component beside it; here is what they share, whether
// input gets through, and what messages and links may ask for. It opens nothing by itself: what happens on
// arrival is the business of the scene's state graph.
class CollectionHudManager : public engine::Component, public Singleton<CollectionHudManager> {
 public:
  // --- input ---

  // While the village can't be scrolled, Play and the tabs don't answer either.
  bool IsScrollEnabled() const;
  void ModifyScrollInput(bool isEnabled);
  // Not while the village has something to say first, or something flies to its place or into storage.
  bool CanPlay() const;
  bool IsInteractable() const { return m_isInteractable; }
  void SetInteractable(bool isInteractable);
  void OnBackButton();
  // Nothing is open, here or above the whole game, plays, is being placed or celebrated.
  bool IsPlayerFree() const;

  // --- for messages and links; each is told at the part that does it ---

  virtual void HandleGameplayRequested();
  virtual void HandleBrunkosChallengeGameplayRequested();
  virtual void OpenNormalShopPopup();
  virtual void OpenCoinWumpleberryConversionPopup();
  virtual bool DeeplinkCoinShop();
  virtual void OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost);
  virtual void OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded);
  virtual void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  virtual void OpenPurchaseFailedPopup();
  virtual void OpenMailboxPopup();
  virtual void HandleLeaderboardButtonClicked() {}
  virtual void OpenSettingsPopup();

  void OpenAboutPopup();
  VuvavedSettingsPopup* GetSettingsPopup() const;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // --- its parts, on the same object ---

  engine::Ref<CollectionHudPlay> play;
  engine::Ref<CollectionHudCounters> counters;
  engine::Ref<CollectionHudGoals> goals;
  engine::Ref<CollectionHudLives> lives;
  engine::Ref<CollectionHudStore> store;
  engine::Ref<CollectionHudEvents> events;
  engine::Ref<CollectionHudStreak> streak;
  engine::Ref<CollectionHudMailbox> mailbox;
  engine::Ref<CollectionHudFriends> friends;

  // --- what they share of the scene; any may be absent ---

  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<PlaceNpcToPlacematSequence> m_placeNpcToPlacematSequence;
  engine::Ref<CollectionPanesController> m_panesController;
  engine::Ref<HeartService> m_heartService;
  engine::Ref<PlayButtonHud> m_playButtonHud;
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

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  engine::Routine ProcessBackButton();
  // Closes the foremost thing that is open. None when that is the village itself.
  std::function<void()> FindWayBack() const;
  void RewardedAdFreeCoinsOnRewardedVideoFinished() { ModifyScrollInput(true); }

  engine::Ref<engine::ScrollView> m_placematScrollView;
  engine::Ref<engine::Canvas> m_graphicRaycaster;
  engine::Ref<SettingsMenu> m_settingsMenu;
  bool m_isInteractable = true;
  engine::RoutineHandle backKey_;
};

}  // namespace game
