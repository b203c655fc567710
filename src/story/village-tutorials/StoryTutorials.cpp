// The rescues of the first friends, and the first meeting with Morvath.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using engine::Routine;
using engine::Seconds;
using shooter::InputLocker;

// After the first level. Zinnet takes the player on to the second.
class RescueZinnetFtueAction : public VillageTutorialAction {
  static constexpr const char* zinnetFTUE = "zinnetFTUE";

  bool IsDue() override { return LevelsWon() == 1 && !IsMarked(zinnetFTUE); }

  Routine Teach() override {
    std::optional<AllInputLocked> lock(std::in_place);
    co_await Seconds(1);
    co_await Say({.id = "RescueZinnetFTUEDialog", .popupKey = Dialogue::kBottomPopup});
    co_await Seconds(0.25);
    co_await Say({.id = "RescueZinnetFTUEDialog2", .popupKey = Dialogue::kForcePlayPopup});
    Mark(zinnetFTUE);
    lock.reset();
    co_await Seconds(1.5);
    PlayNextLevel();
  }
};
ENGINE_GRAPH_ACTION(RescueZinnetFtueAction);

// Brunko, Quillo and Tumbo say thanks. It leaves the input locked, for the graph to release.
class RescueBrunkoFtueAction : public VillageTutorialAction {
  struct Rescue {
    int level;
    const char* mark;
    const char* dialogueId;
  };
  static constexpr Rescue kRescues[] = {{10, "brunFTUE", "RescueBrunkoFTUE_Dialog"},
                                        {20, "quilFTUE", "RescueQuilloFTUE_Dialog"},
                                        {25, "tumbFTUE", "RescueTumboFTUE_Dialog"}};

  static const Rescue* Untold() {
    for (const Rescue& rescue : kRescues)
      if (rescue.level == LevelsWon() && !IsMarked(rescue.mark)) return &rescue;
    return nullptr;
  }

  bool IsDue() override { return Untold(); }

  Routine Teach() override {
    const Rescue rescue = *Untold();
    InputLocker::SetAllowedInputs(InputLocker::NONE);
    co_await Seconds(2);
    co_await Say({.id = rescue.dialogueId});
    Mark(rescue.mark);
    co_await Seconds(1.2);
  }
};
ENGINE_GRAPH_ACTION(RescueBrunkoFtueAction);

// Before the first level in which somebody is to be freed. Who taps Play below its last words is taken there;
// others stay in the village.
class RescueLevelFtueAction : public VillageTutorialAction {
  static constexpr const char* FTUE_ID = "rLFTUE";

  bool IsDue() override { return LevelsWon() == 4 && !IsMarked(FTUE_ID); }

  Routine Teach() override {
    co_await Say({.id = "RescueLevelFTUE_Dialog"});
    bool isPlayTapped = false;
    const auto onPlay = [&] { isPlayTapped = true; };
    co_await Say({.id = "RescueLevelFTUE_Dialog_2", .popupKey = Dialogue::kForcePlayPopup, .onPlay = onPlay});
    InputLocker::Reset();
    co_await Seconds(0.75);
    Mark(FTUE_ID);
    if (isPlayTapped) PlayNextLevel();
  }
};
ENGINE_GRAPH_ACTION(RescueLevelFtueAction);

// Before Morvath's level. The graph moves on while the dialogue is read.
class MorvathLevelFtueAction : public VillageTutorialAction {
  static constexpr const char* FTUE_ID = "lMFTUE";

  bool IsDue() override { return LevelsWon() == 9 && !IsMarked(FTUE_ID); }

  // What comes next in the graph must find the dialogue open.
  Routine Teach() override {
    StartRoutine(Announce());
    co_return;
  }
  Routine Announce() {
    co_await Say({.id = "MorvathLevelFTUE_Dialog"});
    InputLocker::Reset();
    Mark(FTUE_ID);
  }
};
ENGINE_GRAPH_ACTION(MorvathLevelFtueAction);

// After it: leads to the characters' tab.
class DefeatMorvathFtueAction : public VillageTutorialAction {
  static constexpr const char* FTUE_ID = "dMFTUE";

  bool IsDue() override { return LevelsWon() == 10 && !IsMarked(FTUE_ID); }

  Routine Teach() override {
    const AllInputLocked lock;
    co_await Seconds(0.1);
    co_await Say({.id = "DefeatMorvelFTUE_Dialog"});
    co_await AwaitTap(panesController().m_FTUEWumpleObject, panesController().m_FTUEWumpleButton);
    co_await LeadTo(CollectionPanesController::Tabs::VUVAVED);
    co_await Say({.id = "WumpleBarFTUE_Dialog", .popupKey = Dialogue::kWumpleBarPopup});
    Mark(FTUE_ID);
  }
};
ENGINE_GRAPH_ACTION(DefeatMorvathFtueAction);

}  // namespace
}  // namespace game
