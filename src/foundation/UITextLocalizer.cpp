#include "engine/canvas/Text.h"
#include "foundation/BaseLocalizer.h"
#include "foundation/Localization.h"

namespace game {

// Gives the text on its object the words of an id.
class UITextLocalizer : public BaseLocalizer {
 public:
  void RefreshText() override {
    if (auto* text = Object().Get<engine::Text>()) text->SetText(Localization::GetText(Id()));
  }
};
ENGINE_COMPONENT(UITextLocalizer);

}  // namespace game
