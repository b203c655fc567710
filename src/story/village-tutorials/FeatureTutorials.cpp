// One for each thing that the village offers besides decorating.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "engine/canvas/Button.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "progression/quests/QuestManager.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/settings/VuvavedSettingsPopup.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "ui/popups/ConfirmPopup.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CoinShopFtueManager.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudFriends.h"
#include "village/hud/parts/CollectionHudPlay.h"

namespace game {
namespace {

using engine::Ref;
using engine::Routine;
using engine::Until;
using shooter::InputLocker;

// Shows the coin shop from six won levels on. The due check is more than a question: whenever the
// lesson isn't due, it tells the shop's own manager to finish, so calling it has an effect.
class CoinShopFTUEAction : public VillageTutorialAction {
  bool IsDue() override {
    const bool isUnlocked = LevelsWon() >= 6;
    if (isUnlocked && !Record().coinShopFTUEPopupShown) return true;
    // The argument tells two cases apart. With 5 levels won it is false, as the lesson is still to
    // come; with 6 or more it is true, as the record says that it has been shown.
    coinShopFtueManager().FinishFTUE(isUnlocked);
    return false;
  }

  Routine Teach() override {
    ClearNoFtue();
    coinShopFtueManager().StartFTUE();
    // The manager runs the steps itself. This routine only watches its flag, and then holds the
    // graph for another second and a half.
    co_await Until([this] { return coinShopFtueManager().flowComplete; });
    co_await engine::Seconds(1.5);
  }
};
ENGINE_GRAPH_ACTION(CoinShopFTUEAction);

class TuvosQuestFTUEAction : public VillageTutorialAction {
  bool IsDue() override { return QuestManager::IsUnlocked() && !QuestManager::HasSeenFtue(); }

  Routine Teach() override {
    // The popup is optional: without it the lesson goes straight to the mission tab.
    if (auto* popup = popupService().GetPopup<ConfirmPopup>("QuestFtuePopup"))
      co_await ShowUntil(popup, popup->ConfirmEvent);
    co_await LeadTo(CollectionPanesController::Tabs::MISSION);
    co_await Say({.id = "TuvosQuestDialog",
                  .popupKey = Dialogue::kBottomPopup,
                  .opening = Dialogue::Opening::InFront});
    // Comes after the dialogue, so a lesson broken off earlier leaves the quest unseen and can be
    // due again. The local save follows at once.
    QuestManager::SetFtueAsSeen();
    SaveLocally();
  }
};
ENGINE_GRAPH_ACTION(TuvosQuestFTUEAction);

// Coins for a video; only in a visit that has had no other tutorial. The button keeps the mark.
class RewardedAdsFTUEAction : public VillageTutorialAction {
  bool IsDue() override {
    // The variable has to exist and be true. A graph that lacks it gives null, which counts as a
    // visit that isn't quiet.
    const engine::Json* isQuietVisit = Graph().Variable(kNoFtue);
    // The cheap checks stand first, so the ad placement is asked only when everything else holds.
    return !Record().rewardedAdsFTUEShown && LevelsWon() >= 26 && isQuietVisit && isQuietVisit->AsBool() &&
           Advertising::IsPlacementReady(AdLocation::COLLECTIONCOINS);
  }

  Routine Teach() override {
    co_await Say({.id = "RewardedAdsFTUE_Dialog"});
    // Made before the overlay is shown, so that a video which finishes before the wait below
    // begins is still noticed.
    const Latch finished(RewardedAdFreeCoins::RewardedVideoFinished);
    // If the overlay can't be shown, the lesson ends here, since there would be nothing to wait
    // for.
    if (!rewardedAdFreeCoins().ShowAdFTUE()) co_return;
    // The overlay also goes, untapped, with a video that is withdrawn.
    co_await Until(
        [&] { return finished || (!Record().rewardedAdsFTUEShown && !rewardedAdFreeCoins().IsFtueShown()); });
  }
};
ENGINE_GRAPH_ACTION(RewardedAdsFTUEAction);

class WardrobeUnlockFtueAction : public VillageTutorialAction {
  static constexpr const char* FTUE_ID = "warFTUE";

  // The mark is looked up first, so the panes are no longer asked once the lesson is over.
  bool IsDue() override { return !IsMarked(FTUE_ID) && panesController().IsWardrobeTabUnlocked(); }

  Routine Teach() override {
    co_await Say({.id = "WardrobeFTUE_Dialog"});
    // The second dialogue belongs to the open wardrobe, so the tap and the change of tab both have
    // to come before it.
    co_await AwaitTap(panesController().m_FTUEWardrobeObject, panesController().m_FTUEWardrobeButton);
    co_await LeadTo(CollectionPanesController::Tabs::WARDROBE);
    co_await Say({.id = "WardrobeFTUE2_Dialog", .popupKey = Dialogue::kBottomPopup});
    // Marked only after the last dialogue. Leaving halfway through means that the whole lesson is
    // given again.
    Mark(FTUE_ID);
    InputLocker::Reset();
  }
};
ENGINE_GRAPH_ACTION(WardrobeUnlockFtueAction);

// Leads through the settings to the player's profile.
class CheckIfSocialFTUEIsShown : public VillageTutorialAction {
  static constexpr const char* SOCIAL_FTUE = "SOCIAL_CONFIGURE_FTUE";

  bool IsDue() override {
    // The comparison is strict and counts the level to be played next. If the remote level is 3,
    // two wins give 3 > 3 and the lesson waits; three wins give 4 > 3 and it is due.
    return !IsMarked(SOCIAL_FTUE) && LevelsWon() + 1 > RemoteLevel(SOCIAL_FTUE, "SOCIAL_FTUE", 3);
  }

  Routine Teach() override {
    // The button's own binding opens the settings.
    co_await AwaitTap(hud().ftueSettingsScrim, hud().settingsButtonFTUE->Get<engine::Button>());
    // Fetched only after the tap, because it is that tap which opens the settings.
    const Ref<VuvavedSettingsPopup> settings = hud().GetSettingsPopup();
    // The latch is there before the scrim invites the tap, and it keeps the tap even if the popup
    // closes in the same moment.
    const Latch tapped(settings->editProfileButtonFTUE->Clicked);
    settings->editProfileScrim->SetActive(true);
    // Popups at rest without a tap mean that the player has closed the settings instead. Without
    // that second condition the routine would wait for ever.
    co_await Until([&] { return tapped || ArePopupsAtRest(); });
    settings->editProfileScrim->SetActive(false);
    // Nothing is marked on this way out, so the lesson stays due.
    if (!tapped) co_return;

    settings->DispatchCloseEvent();
    hud().friends->OpenSocialPopup();
    co_await Say({.id = "SocialFTUE_Dialog",
                  .popupKey = Dialogue::kBottomPopup,
                  .opening = Dialogue::Opening::Beside});
    Mark(SOCIAL_FTUE);
    InputLocker::Reset();
  }
};
ENGINE_GRAPH_ACTION(CheckIfSocialFTUEIsShown);

// Leaves nothing but Play to press, and so ends with the scene.
class PlayButtonFTUEAction : public VillageTutorialAction {
 public:
  void Fields(engine::Fields& f) override {
    f("downArrow", downArrow);
    f("localPositionForArrow", localPositionForArrow);
  }

 private:
  static constexpr const char* WUMPLE_INITIAL_FTUE_PLAY_BUTTON = "vuvaved_initial_ftue_play_button";

  // The popups' canvas and the input locker both outlive the village.
  struct Hint {
    Ref<engine::GameObject> arrow;
    // Being a local of the routine, the hint is cleaned up on a normal end as well as when the
    // routine is destroyed while it waits.
    ~Hint() {
      engine::Destroy(arrow.Get());
      InputLocker::Reset();
    }
  };

  bool IsDue() override { return !IsMarked(WUMPLE_INITIAL_FTUE_PLAY_BUTTON); }

  Routine Teach() override {
    // Marked and saved before anything is shown, unlike the other lessons: pressing Play takes the
    // scene away, and no line after the wait can be relied on to run.
    Mark(WUMPLE_INITIAL_FTUE_PLAY_BUTTON);
    SaveLocally();
    // Built before the inputs are narrowed, so that its destructor is already in charge of
    // widening them again. Without a template the lesson runs with no arrow.
    const Hint hint{downArrow ? &engine::Instantiate(downArrow, &popupService().AttachPoint()) : nullptr};
    if (hint.arrow) {
      // Relative to the popups' attach point, which is the arrow's parent, and not to the Play
      // button.
      hint.arrow->transform.SetLocalPosition(localPositionForArrow);
      hint.arrow->transform.SetLocalScale(1);
    }
    hud().play->OpenFTUEPlayButtonPopup();
    InputLocker::SetAllowedInputs(InputLocker::PLAY_LEVEL);
    Analytics::Tutorial_Event("playButtonFTUE");
    // Unless no level begins after all, for want of a life.
    co_await Until([this] { return ArePopupsAtRest() && !hud().play->IsGameLaunching(); });
  }

  std::shared_ptr<engine::Template> downArrow;
  engine::Vec3 localPositionForArrow;
};
ENGINE_GRAPH_ACTION(PlayButtonFTUEAction);

}  // namespace
}  // namespace game
