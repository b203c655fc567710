#pragma once

#include <functional>

#include "engine/graphs/GraphAction.h"
#include "story/actions/CollectionFsmReferences.h"

namespace game {

class IPopupService;
class VuvavedSaveService;
struct VuvavedPlayerData;

// A step of the graph that runs the village between two levels (Graphs/FSM). It ends by finishing or by
// sending one of its events, never by both. One that waits is written as a routine:
//
//   void Enter() override { FinishAfter(Greet()); }
//   engine::Routine Greet() { co_await ShowUntilClosed(popupService().GetPopup<ClosePopup>("Hello")); }
class CollectionAction : public engine::GraphAction, public engine::Trackable {
 public:
  // An override calls its base first.
  void OnCreate() override;

  // Unless it is preset, that of the graph's object.
  engine::Ref<CollectionFsmReferences> m_fsmReferences;

 protected:
  // All of these throw where the thing is missing, which is logged and ends the action. For what may be
  // missing, ask References().
  CollectionFsmReferences& References() const { return *m_fsmReferences; }
  static VuvavedSaveService& saveService();
  static VuvavedPlayerData& Record();
  static IPopupService& popupService();
  CollectionHudManager& hud() const { return *References().m_hud; }
  CinematicDatabase& cinematicDatabase() const;
  WumpleDatabase& wumpleDatabase() const;
  CollectionController& collectionController() const { return *References().m_collectionController; }
  HeartService& heartService() const { return *References().m_heartService; }
  BoosterDatabase& boosterDatabase() const;
  IconDatabase& iconDatabase() const;
  CollectionViewModel& collectionViewModel() const { return *References().m_collectionViewModel; }
  CollectionPanesController& panesController() const { return *References().m_collectionPanesController; }
  PlacematViewModel& placematViewModel() const { return *References().m_placematGrid; }
  RewardedAdFreeCoins& rewardedAdFreeCoins() const { return *References().m_rewardAdFreeCoinButtonObject; }
  CoinShopFtueManager& coinShopFtueManager() const { return *References().m_coinShopFtueManager; }

  // Nothing is open or under way that has the player's attention.
  bool IsPlayerFree() const;

  // Finishes when the flow has ended, also by an error. A flow outlasts its state, so that it closes what it
  // has opened; entered again meanwhile, the action waits for that flow and starts no second one.
  void FinishAfter(engine::Routine flow);
  // A call-back that finishes the action, and is harmless once the village is gone.
  std::function<void()> Finisher();

 private:
  engine::Routine RunAndFinish(engine::Routine flow);

  bool isInFlow_ = false;
};

// Does one thing, and has finished.
class CollectionStep : public CollectionAction {
 public:
  void Enter() final {
    Do();
    Finish();
  }

 protected:
  virtual void Do() {}
};

// Opens a popup whose call-back or event finishes it. Closed by somebody else, the popup tells nobody; so the
// action also finishes when none is left.
class ShowPopupAction : public CollectionAction {
  void Update() final;
};

// Answers a question with one of two events.
class CollectionDecision : public CollectionAction {
 public:
  // A question that fails is answered with no: its state may have no other way out.
  void Enter() final;
  // An override calls its base first.
  void Fields(engine::Fields& f) override;

  std::string yesEvent;
  std::string noEvent;

 protected:
  virtual bool Holds() = 0;
};

}  // namespace game
