#include "ui/widgets/CallToAction.h"

#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(CallToAction);

void CallToAction::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("plate", plate_);
  f("quietPlate", quietPlate_);
  f("outline", outline_);
  f("quietOutline", quietOutline_);
}

void CallToAction::SetCalling(bool isCalling) {
  Object().Get<engine::ImageView>()->SetSprite(isCalling ? plate_ : quietPlate_);
  auto* words = Object().GetInChildren<engine::Text>(engine::Inactive::Include);
  words->SetOutlineColor(isCalling ? outline_ : quietOutline_);
}

}  // namespace game
