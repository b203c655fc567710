#pragma once

#include <map>
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

// One of the pictures to choose from.
class PictureButton : public engine::Component {
 public:
  int index = 0;
  engine::Event<int> OnSelected;

  void SetSelected(bool isSelected);

  void Fields(engine::Fields& f) override;

 protected:
  void Fill(std::shared_ptr<engine::Sprite> sprite, int pictureIndex, bool isSelected);

  engine::Ref<engine::ImageView> image;

 private:
  void OnClicked() { OnSelected(index); }

  engine::Ref<engine::Button> button;
  engine::Ref<engine::GameObject> checker;
};

// A part of a team's logo.
class CreateProfileButton : public PictureButton {
 public:
  // Without a colour the image keeps its own.
  void Initialize(std::shared_ptr<engine::Sprite> sprite, int pictureIndex, bool isSelected,
                  engine::Color color = {0, 0, 0, 0});
};

// A part of a player's picture. Its two markers stand in for the layers that the part lacks.
class PlayerSlotProfileButton : public PictureButton {
 public:
  void Initialize(std::shared_ptr<engine::Sprite> sprite, int pictureIndex, bool isSelected,
                  bool showNoBorder, bool showNoCharacter);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::GameObject> noBorder, noCharacter;
};

// The buttons of one layer of a picture, of which one is marked.
class PictureButtonGroup {
 public:
  void Add(PictureButton& button);
  void Select(int index);
  int Selected() const { return selected_; }
  // The selected one; where that has no button, the first.
  int Marked() const;

 private:
  std::map<int, engine::Ref<PictureButton>> buttons_;
  int selected_ = 0;
};

}  // namespace game
