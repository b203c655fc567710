/*
 * Fills the buttons of a picture picker and keeps track of the chosen one. Both kinds of
 * Initialize go through Fill, which sets the picture, its number and the click handler; a click
 * merely reports the number through OnSelected. The mark moves when the listener hands that number
 * to PictureButtonGroup::Select. A button must be filled before it is added, since the group files
 * it under its index.
 */
#include "social/profile/PictureButtons.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(PictureButton);
ENGINE_COMPONENT(CreateProfileButton);
ENGINE_COMPONENT(PlayerSlotProfileButton);

void PictureButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("button", button);
  f("image", image);
  f("checker", checker);
}

void PictureButton::Fill(std::shared_ptr<engine::Sprite> sprite, int pictureIndex, bool isSelected) {
  image->SetSprite(std::move(sprite));
  index = pictureIndex;
  SetSelected(isSelected);
  // A button may be filled again; without the clearing, one click would then report its number
  // several times.
  button->Clicked.Clear();
  button->Clicked.Add(this, &PictureButton::OnClicked);
}

void PictureButton::SetSelected(bool isSelected) {
  SetShown(checker, isSelected);
}

void CreateProfileButton::Initialize(std::shared_ptr<engine::Sprite> sprite, int pictureIndex,
                                     bool isSelected, engine::Color color) {
  Fill(std::move(sprite), pictureIndex, isSelected);
  if (color != engine::Color{0, 0, 0, 0}) image->SetColor(color);
}

void PlayerSlotProfileButton::Fields(engine::Fields& f) {
  PictureButton::Fields(f);
  f("noBorder", noBorder);
  f("noCharacter", noCharacter);
}

void PlayerSlotProfileButton::Initialize(std::shared_ptr<engine::Sprite> sprite, int pictureIndex,
                                         bool isSelected, bool showNoBorder, bool showNoCharacter) {
  Fill(std::move(sprite), pictureIndex, isSelected);
  SetShown(noBorder, showNoBorder);
  SetShown(noCharacter, showNoCharacter);
}

void PictureButtonGroup::Add(PictureButton& button) {
  buttons_[button.index] = &button;
}

void PictureButtonGroup::Select(int index) {
  // Kept even if no button has this number: with buttons 0 to 5, Select(9) marks button 0 while
  // Selected still answers 9. So a picture that isn't on offer doesn't turn into another one by
  // being shown.
  selected_ = index;
  const int marked = Marked();
  for (const auto& [at, button] : buttons_)
    if (button) button->SetSelected(at == marked);
}

int PictureButtonGroup::Marked() const {
  return buttons_.empty() || buttons_.contains(selected_) ? selected_ : buttons_.begin()->first;
}

}  // namespace game
