#pragma once

#include <array>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Text;
}  // namespace engine

namespace game {

class ChooseOneEventController;

// The steps of a run, for its three panels of buttons: for play, after a bomb, and for stopping. One of them
// is shown at a time.
class ChooseOneEventButtonsController : public engine::Component {
 public:
  void In();
  void Idle();
  void Retry() { Idle(); }
  void NextStep(bool wenlaRoll) { ShowPlay(!wenlaRoll); }
  void SelectBox(bool bomb);
  // In a moment, if this bomb can be undone by one.
  void OfferVideo();
  // The panel for stopping, and back from it.
  void Claim();
  void Continue(bool afterBomb);
  void Exit();
  // Between two boxes, once something is won.
  bool IsStopOffered() const { return claimButton && claimButton->IsActive(); }

  void Fields(engine::Fields& f) override;

 private:
  void ShowOnly(const engine::Ref<engine::GameObject>& panel);
  void ShowPlay(bool canClaim);
  engine::Routine EnableVideoCoroutine(bool enable);

  engine::Ref<engine::GameObject> giveUpButtonContent, panelButtonContent, claimButton;
  engine::Ref<engine::GameObject> continueButtonContent, watchVideoButton, spriteCoin, spriteBerry;
  engine::Ref<engine::Text> continueButtonPrice, claimingText;
  std::array<engine::Ref<engine::Text>, 4> bombTexts;
  engine::Ref<engine::Animator> animator;
  engine::Ref<ChooseOneEventController> eventController;
  engine::RoutineHandle video_;
};

}  // namespace game
