// The actions that close a live event: its last words, and its prize.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/minimap/VuvavedMinimapEventHUD.h"
#include "events/streak/StreakEventHUD.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/logging/LogIt.h"
#include "online/GameServices.h"
#include "playerdata/cloud/OutdatedVillage.h"
#include "playerdata/record/ChallengeFields.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "social/challenges/ChallengeEndPopups.h"
#include "story/actions/RewardAction.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionController.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudEvents.h"

namespace game {
namespace {

using engine::Routine;

// Pays an event map whose last level is won: a chest, and the event's costume, villager or decoration.
class PopMinimapRewardIfCompletedAction : public RewardAction {
  void Enter() override {
    MinimapEventManager* events = MinimapEventManager::Instance();
    if (!events || !events->ShouldRewardUserForTheCurrentEvent()) return Finish();
    const auto event = events->GetActiveOrUpcomingEvent();
    FinishAfter(Pay(events, events->GetNpcReward(*event)));
  }

  Routine Pay(engine::Ref<MinimapEventManager> events, std::string prize) {
    Analytics::Minimap_Event(MinimapEffector::REWARDED);
    RewardData reward =
        rewards().GetRewardForChestType(Record().highestLevelCompletedIndex, ChestType::Jeweled);
    const bool isCostume = CostumesManager::GetCostumeData(prize) != nullptr;
    const bool isNpc = !prize.empty() && !isCostume;
    if (isCostume) reward.boosters.emplace_back(BoosterType::NpcCostume, prize);

    co_await RewardSequencePopup::ShowReward(
        {RewardSequenceType::MINIMAP, ChestType::Jeweled, reward, {isNpc ? prize : ""}});
    if (isNpc) reward.boosters.emplace_back(BoosterType::NPCUnlock, 0, prize);
    const std::function<void()> grant = [events, reward] {
      rewards().UpdateRewardDataInInventory(reward, RewardSequenceType::MINIMAP);
      events->CompleteCurrentEvent();
      VuvavedSaveService::Instance()->Save(true);
    };
    if (isNpc)
      co_await FlyToPlacemat(prize, RewardSequencePopup::LastModel(), grant);
    else
      grant();
    panesController().InitBadges();

    co_await ShowUntilClosed(popupService().GetPopup<ClosePopup>("VuvavedMinimapEventCompletedPopup"));
    if (hud().m_minimapHud) hud().m_minimapHud->HideHUD();
  }
};
ENGINE_GRAPH_ACTION(PopMinimapRewardIfCompletedAction);

// Tells of the end of the streak event that the player knows, and of one that is new.
class StreakEventActivationAction : public CollectionAction {
  void Enter() override { FinishAfter(Tell()); }
  void Exit() override {
    const auto event = StreakEventsManager::GetActiveEvent();
    const CollectionHudManager* hub = m_fsmReferences ? m_fsmReferences->m_hud.Get() : nullptr;
    if (event && hub && hub->m_streakEventHud) hub->m_streakEventHud->Init(*event);
  }

  static bool HasTimeLeft(const StreakEventData& event) { return event.TimeRemaining() > engine::TimeSpan(); }

  Routine Tell() {
    auto event = StreakEventsManager::GetActiveEvent();
    if (event && event->m_id == Record().currentStreakEventId) {
      if (HasTimeLeft(*event)) co_return;
      Analytics::Streak_Event(StreakEffector::ENDED, event->m_id, event->BoostersInOrder(), 0);
      StreakEventsManager::CompleteCurrentEvent();
      co_await ShowUntilClosed(popupService().GetPopup<ClosePopup>("StreakEventEndedPopup"));
      event = StreakEventsManager::GetActiveEvent();
    }
    if (event && HasTimeLeft(*event)) co_await Announce(*event);
  }

  Routine Announce(StreakEventData event) {
    Record().currentStreakEventId = event.m_id;
    saveService().Save(false);
    Analytics::Streak_Event(StreakEffector::STARTED, event.m_id, event.BoostersInOrder(), 0);
    const engine::Ref popup = popupService().GetPopup<StreakEventPopupView>("StreakEventPopup");
    if (!popup) co_return;
    auto wantsToPlay = std::make_shared<bool>(false);
    viewModel_.emplace(true, true, References()._mIconDatabase, [popup, wantsToPlay] {
      *wantsToPlay = true;
      popup->DispatchCloseEvent();
    });
    popup->SetViewModel(&*viewModel_);
    co_await ShowUntilClosed(popup.Get());
    if (!*wantsToPlay) co_return;
    shooter::InputLocker::Reset();
    hud().HandleGameplayRequested();
  }

  std::optional<StreakEventPopupViewModel> viewModel_;
};
ENGINE_GRAPH_ACTION(StreakEventActivationAction);

// Shows the player's final rank in a challenge that is over, and pays for it. Who isn't on the board gets
// nothing; when the board can't be asked, the prize stays due.
class ChallengeRewardAction : public RewardAction {
 protected:
  struct Kind {
    const char* popupKey;
    const char* popupName;  // In the log.
    RewardSequenceType sequence;
    ChestType chest;
    const ChallengeFields& fields;
  };

  explicit ChallengeRewardAction(Kind kind) : kind_(kind) {}

  virtual bool IsDue() const = 0;
  virtual RewardData RollForRank() const = 0;
  virtual void SetUpNextChallenge() = 0;

 private:
  void Enter() override {
    if (!IsDue()) return Finish();
    FinishAfter(Tell());
  }

  Routine Tell() {
    co_await Settle(Record().*kind_.fields.id);
    // What the network has kept from being told comes once it is back.
    hud().events->StartRoutine(ShowLateEvents());
  }

  Routine Settle(std::string id) {
    if (!NewPopupService::Instance() || !VuvavedSaveService::Record())
      co_return LogIt::Error(this, "Null popupService or playerData.");
    auto* popup = popupService().GetPopup<BaseChallengeEndPopup>(kind_.popupKey);
    if (!popup) co_return LogIt::Error(this, std::string("Null ") + kind_.popupName + ". Cannot open.");

    std::optional<RankNotFound> missing;
    Latch closed(popup->CloseEvent);
    engine::Event<> ended;
    popup->CloseEvent.Add(&closed, [&] { ended(); });
    popup->RankNotFoundEvent.Add(&closed, [&](RankNotFound why) {
      missing = why;
      ended();
    });
    popup->InitPopup(online::GameServices::Instance().PlayerId());
    co_await ShowUntil(popup, ended, Opening::CloseOthers);

    if (missing == RankNotFound::NoEntry) {
      GoOnAfter(id);
    } else if (missing) {
      NetworkServiceErrorHandler::CallGenericNoInternetEvent();
      co_await engine::Until(ArePopupsAtRest);
    } else if (closed) {
      co_await Pay(id);
    }
  }

  Routine Pay(std::string id) {
    const RewardData reward = RollForRank();
    co_await RewardSequencePopup::ShowReward({kind_.sequence, kind_.chest, reward});
    rewards().UpdateRewardDataInInventory(reward, kind_.sequence);
    GoOnAfter(id);
  }

  void GoOnAfter(const std::string& id) {
    if (Record().*kind_.fields.id == id) Record().*kind_.fields.isCollected = true;
    saveService().Save(true);
    SetUpNextChallenge();
  }

  Kind kind_;
};

class RewardPlayerIfAreaChallengeCompleteAction : public ChallengeRewardAction {
 public:
  RewardPlayerIfAreaChallengeCompleteAction()
      : ChallengeRewardAction({"AreaChallengeEndPopup", "m_AreaChallengeEndPopup",
                               RewardSequenceType::AREACHALLENGE, ChestType::AreaChallenge, kAreaChallenge}) {
  }

 private:
  bool IsDue() const override { return AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete(); }
  RewardData RollForRank() const override {
    const auto& challenge = *ActiveAreaChallengeData::challengeData;
    if (!challenge) return RewardSystemService::GetDefaultRewardForChestType(ChestType::AreaChallenge);
    return rewards().GetRewardBasedOnRankForAreaChallenge(*challenge, *ActiveAreaChallengeData::playerRank);
  }
  void SetUpNextChallenge() override { collectionController().InitializeAreaChallengesMode(); }
};
ENGINE_GRAPH_ACTION(RewardPlayerIfAreaChallengeCompleteAction);

class RewardPlayerIfChallengeCompleteAction : public ChallengeRewardAction {
 public:
  RewardPlayerIfChallengeCompleteAction()
      : ChallengeRewardAction({"ChallengeEndPopup", "m_challengeEndPopup",
                               RewardSequenceType::BRUNKOSCHALLENGE, ChestType::Jeweled, kWeeklyChallenge}) {}

 private:
  bool IsDue() const override { return ChallengeManager::ShouldRewardPlayerIfChallengeComplete(); }
  RewardData RollForRank() const override {
    return rewards().GetRewardBasedOnRankForBrunkosChallenge(*ActiveChallengeData::playerRank);
  }
  void SetUpNextChallenge() override { collectionController().InitializeChallengesMode(); }
};
ENGINE_GRAPH_ACTION(RewardPlayerIfChallengeCompleteAction);

}  // namespace
}  // namespace game
