/*
 * Finds two parts of a popup by their paths and gives each the id with its own ending, so a popup
 * passed here must have both, with a UITextLocalizer on each.
 */
#include "store/popups/PopupWords.h"

#include "engine/objects/GameObject.h"
#include "ui/popups/IPopup.h"
#include "ui/texts/UITextLocalizer.h"

namespace game {

void SetWords(const IPopup& popup, const std::string& id) {
  for (auto [part, ending] : {std::pair{"Frame/Ribbon/Title", "_Title"}, {"Frame/Body/Words", "_Text"}})
    popup.GetGameObject().Find(part)->Get<UITextLocalizer>()->SetId(id + ending);
}

}  // namespace game
