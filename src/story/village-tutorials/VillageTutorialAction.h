#pragma once

#include <string>

#include "story/actions/CollectionAction.h"
#include "story/cinematics/Dialogue.h"
#include "village/hud/CollectionPanesController.h"

namespace engine {
class Button;
}

namespace game {

class Latch;

// A state of the village's graph that teaches something once. It finishes at once unless it is due, and else
// when its routine has run to the end.
class VillageTutorialAction : public CollectionAction {
 public:
  void Enter() final;

 protected:
  // The graph's variable: true until a tutorial has begun in this visit.
  static constexpr const char* kNoFtue = "NoFTUE";

  virtual bool IsDue() = 0;
  virtual engine::Routine Teach() = 0;

  static int LevelsWon();
  static bool IsMarked(const std::string& mark);
  // In memory: the record's next save keeps it.
  static void Mark(const std::string& mark);
  static void SaveLocally();
  void ClearNoFtue();
  void PlayNextLevel();
  static int RemoteLevel(const std::string& resource, const std::string& attribute, int otherwise);

  engine::Routine Say(Dialogue dialogue);
  // Shows the highlight until its button is tapped, and the hub's buttons with it.
  static engine::Routine AwaitTap(engine::Ref<engine::GameObject> highlight,
                                  engine::Ref<engine::Button> button);
  // Opens a pane, whatever the player has opened or closed meanwhile.
  engine::Routine LeadTo(CollectionPanesController::Tabs tab);
  // Another tab may have taken its place.
  bool IsShopOpen() const;
  // Until the shop has its cards, or it is plain that it never will.
  engine::Routine AwaitShop(const Latch& loaded);
};

}  // namespace game
