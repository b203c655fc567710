#pragma once

#include <string>

#include "progression/actions/CollectionAction.h"
#include "progression/cinematics/Dialogue.h"

namespace engine {
class Button;
class Signal;
}  // namespace engine

namespace game {

// A state of the village's graph that teaches something once. It finishes at once unless it is due, and else
// when its routine has run to the end.
class VillageTutorialAction : public CollectionAction {
 public:
  void Enter() override;

 protected:
  virtual bool IsDue() = 0;
  virtual engine::Routine Teach() = 0;

  static int LevelsWon();
  static bool IsMarked(const std::string& mark);
  // In memory: the record's next save keeps it.
  static void Mark(const std::string& mark);
  static void SaveLocally();
  static void LockInput();
  static void ForceHud(bool forced);
  // Tells the graph that this visit has had its tutorial.
  void ClearNoFtue();
  static void PlayNextLevel();
  static int RemoteLevel(const std::string& resource, const std::string& attribute, int otherwise);

  engine::Routine Say(Dialogue dialogue);
  // Leaves the HUD in view, for what comes next.
  engine::Routine SayAndShowHud(Dialogue dialogue);
  // Shows the highlight until its button is tapped.
  static engine::Routine AwaitTap(engine::Ref<engine::GameObject> highlight,
                                  engine::Ref<engine::Button> button);
  // Until the pane that was asked for has its cards, or it is plain that it never will.
  static engine::Routine AwaitPane(const engine::Signal& loaded);
};

}  // namespace game
