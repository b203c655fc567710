// The actions that close a live event: its last words, and its prize.

#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "online/GameServices.h"
#include "playerdata/record/ChallengeFields.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "social/challenges/ChallengeEndPopups.h"
#include "social/rankings/WeeklyPrize.h"
#include "story/actions/RewardAction.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionController.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudEvents.h"
#include "village/hud/parts/CollectionHudStreak.h"

namespace game {
namespace {

using engine::Routine;

// Pays an event map whose last level is won: a chest, and the event's costume, villager or decoration.
class PopMinimapRewardIfCompletedAction : public RewardAction {
  // Finishes at once where there is no manager or nothing to pay, so the graph can pass through
  // here on each visit.
  void Enter() override {
    MinimapEventManager* events = MinimapEventManager::Instance();
    if (!events || !events->ShouldRewardUserForTheCurrentEvent()) return Finish();
    const auto event = events->GetActiveOrUpcomingEvent();
    FinishAfter(Pay(events, events->GetNpcReward(*event)));
  }

  // Both parameters are taken by value: the routine goes on after Enter has returned, when a
  // reference to its temporaries would dangle.
  Routine Pay(engine::Ref<MinimapEventManager> events, std::string prize) {
    Analytics::Minimap_Event(MinimapEffector::REWARDED);
    RewardData reward =
        rewards().GetRewardForChestType(Record().highestLevelCompletedIndex, ChestType::Jeweled);
    // One string stands for all kinds of prize. A name with costume data is a costume, another
    // name goes in as an NPCUnlock, and an empty one leaves the chest as it was rolled.
    const bool isCostume = CostumesManager::GetCostumeData(prize) != nullptr;
    const bool isNpc = !prize.empty() && !isCostume;
    if (isCostume) reward.boosters.emplace_back(BoosterType::NpcCostume, prize);
    if (isNpc) reward.boosters.emplace_back(BoosterType::NPCUnlock, 1, prize);
    // The call-back pays and completes the event in one go. Were the two apart, a break between
    // them could leave a paid event due again. It may capture by reference, as this routine waits
    // for Give and so keeps its locals alive.
    co_await RewardSequencePopup::Give({RewardSequenceType::MINIMAP, ChestType::Jeweled, reward}, [&] {
      rewards().UpdateRewardDataInInventory(reward, RewardSequenceType::MINIMAP);
      if (isNpc) Settle(prize);
      events->CompleteCurrentEvent();
    });
    // Comes after the sequence, whose last model it takes over. A costume has no such flight.
    if (isNpc) co_await FlyToPlacemat(prize, RewardSequencePopup::LastModel());
    panesController().InitBadges();

    co_await ShowUntilClosed(popupService().GetPopup<ClosePopup>("VuvavedMinimapEventCompletedPopup"));
    hud().events->ShowWhatRuns();
  }
};
ENGINE_GRAPH_ACTION(PopMinimapRewardIfCompletedAction);

// Leaves the whole introduction to the streak part of the HUD, and finishes when that routine has
// ended.
class StreakEventActivationAction : public CollectionAction {
  void Enter() override { FinishAfter(hud().streak->Introduce()); }
};
ENGINE_GRAPH_ACTION(StreakEventActivationAction);

// Shows the player's final rank in a challenge that is over, and pays for it. Who isn't on the board gets
// nothing; when the board can't be asked, the prize stays due.
class ChallengeRewardAction : public RewardAction {
 protected:
  // What sets one sort of challenge apart from another. The subclasses fill it by position, so the
  // order of the members matters.
  struct Kind {
    const char* popupKey;
    const char* popupName;  // In the log.
    RewardSequenceType sequence;
    ChestType chest;
    // Only a reference, so what it names must outlive the action.
    const ChallengeFields& fields;
  };

  explicit ChallengeRewardAction(Kind kind) : kind_(kind) {}

  // Enter asks IsDue; Settle calls RollForRank once the popup has been closed with a rank, and
  // SetUpNextChallenge at its end, though not after a failed request.
  virtual bool IsDue() const = 0;
  virtual RewardData RollForRank() const = 0;
  virtual void SetUpNextChallenge() = 0;

 private:
  void Enter() override { IsDue() ? FinishAfter(Settle()) : Finish(); }

  Routine Settle() {
    auto* popup = popupService().GetPopup<BaseChallengeEndPopup>(kind_.popupKey);
    if (!popup) co_return LogIt::Error(this, std::string("Null ") + kind_.popupName + ". Cannot open.");

    std::optional<RankNotFound> missing;
    Latch closed(popup->CloseEvent);
    // Joins the two ways in which the popup can end, so that there is one event to wait for. Which
    // of them it was is read from missing and closed afterwards.
    engine::Event<> ended;
    popup->CloseEvent.Add(&closed, [&] { ended(); });
    popup->RankNotFoundEvent.Add(&closed, [&](RankNotFound why) {
      missing = why;
      ended();
    });
    // Comes after both handlers are added, so that an answer given during this call isn't lost.
    popup->InitPopup(online::GameServices::Instance().PlayerId());
    co_await ShowUntil(popup, ended, Opening::CloseOthers);

    // An empty optional is unequal to NoEntry, so a rank that was found doesn't end up here. The
    // flag is saved although nothing is paid; otherwise the same challenge would come up at the
    // next visit.
    if (missing == RankNotFound::NoEntry) {
      MarkAsCollected();
      saveService().Save(true);
    } else if (missing) {
      NetworkServiceErrorHandler::CallGenericNoInternetEvent();
      // Returns without marking or setting up the next challenge, since that could replace the one
      // still to be paid.
      co_return co_await engine::Until(ArePopupsAtRest);
    } else if (closed) {
      // Rolled once, before Give, so that the reward shown is the one that goes into the
      // inventory. If the popup went without either event, nothing is paid or marked.
      const RewardData reward = RollForRank();
      co_await RewardSequencePopup::Give({kind_.sequence, kind_.chest, reward}, [&] {
        rewards().UpdateRewardDataInInventory(reward, kind_.sequence);
        MarkAsCollected();
      });
    }
    SetUpNextChallenge();
  }

  // isCollected is a pointer to a member of the record, so this one line sets the flag of
  // whichever challenge kind_ names.
  void MarkAsCollected() const { Record().*kind_.fields.isCollected = true; }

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
    // Without the challenge's data the rank can't be turned into a prize, so the chest's default
    // reward stands in.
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
                               RewardSequenceType::BRUNKOSCHALLENGE, ChestType::Jeweled, kBrunkosChallenge}) {
  }

 private:
  bool IsDue() const override { return ChallengeManager::ShouldRewardPlayerIfChallengeComplete(); }
  RewardData RollForRank() const override {
    return rewards().GetRewardBasedOnRankForBrunkosChallenge(*ActiveChallengeData::playerRank);
  }
  void SetUpNextChallenge() override { collectionController().InitializeChallengesMode(); }
};
ENGINE_GRAPH_ACTION(RewardPlayerIfChallengeCompleteAction);

// Pays the prize for a final rank in the weekly ranking. It asks only when the social tab is
// unlocked and the device is online; otherwise the graph goes on at once.
class PayWeeklyPrizeAction : public CollectionAction {
  void Enter() override {
    const bool canAsk = panesController().IsSocialTabUnlocked() && engine::Device::Instance().isOnline();
    canAsk ? FinishAfter(Pay()) : Finish();
  }
  Routine Pay() {
    const engine::Task<> answer = Ask();  // Which goes on when this visit has stopped waiting.
    const double latest = engine::Time::Now() + 2;
    // Holds up the graph for two seconds at most: begun at 10, it goes on by about 12, answer or
    // not.
    co_await engine::Until([&] { return answer.IsDone() || engine::Time::Now() >= latest; });
    // Read from unpaid and not from the task, as the rank may come from an earlier visit's
    // question. Emptying it before the payment keeps a later visit from paying the same rank
    // again.
    const std::optional<WeeklyPrize::FinalRank> won = std::exchange(*unpaid, {});
    if (!won) co_return;
    co_await engine::Until([this] { return IsPlayerFree(); });
    co_await WeeklyPrize::Pay(*won);
  }
  // Static, so it touches nothing of the action and can go on after Pay has ended. While a rank is
  // still unpaid it asks for no other, which would overwrite it.
  static engine::Task<> Ask() {
    if (!*unpaid) *unpaid = co_await WeeklyPrize::FindFinalRank();
  }
  // An answer that comes too late for one visit is there at the next.
  static inline engine::PerRun<std::optional<WeeklyPrize::FinalRank>> unpaid;
};
ENGINE_GRAPH_ACTION(PayWeeklyPrizeAction);

}  // namespace
}  // namespace game
