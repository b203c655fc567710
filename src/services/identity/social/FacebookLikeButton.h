#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

class FacebookLikePopup;

// Gives berries, once, to an adult with a social account who agrees to look at the game's page there. It
// shows itself only to those.
class FacebookLikeButton : public engine::Component {
 public:
  void OnFBLikeButtonClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void Setup();
  void OnFacebookLikeConfirmed();
  void ClosePopup();
  engine::Routine GivePrize();

  engine::Ref<engine::Text> m_fbLikeButtonText;
  engine::Ref<FacebookLikePopup> m_fbLikePopup;
  engine::RoutineHandle _givingPrize;
};

}  // namespace game
