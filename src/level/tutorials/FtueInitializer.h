#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

struct Ftue;
class UITextLocalizer;

// Puts a step's texts, pictures and pointers into the places of a popup that the step names, and takes them
// out again when the popup is switched off. So one template serves many steps.
class FtueInitializer : public engine::Component {
 public:
  struct FITextElement {
    std::string name;
    engine::Ref<UITextLocalizer> localizer;

    void Fields(engine::Fields& f);
  };
  struct FIPlacement {
    std::string name;
    engine::Ref<engine::GameObject> transform;

    void Fields(engine::Fields& f);
  };
  struct FIImage {
    std::string name;
    engine::Ref<engine::ImageView> image;
    std::shared_ptr<engine::Sprite> defaultImage;

    void Fields(engine::Fields& f);
  };

  // What is wrong with one entry is logged, and the others still apply.
  void Initialize(const Ftue* data);
  bool IsFilled() const { return isFilled_; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { Reset(); }
  void OnDisable() override { Reset(); }

 private:
  void Reset();

  std::vector<FITextElement> m_textList;
  std::vector<FIPlacement> m_placementList;
  std::vector<FIImage> m_imageList;
  engine::Ref<engine::ImageView> m_scrim;
  engine::Ref<engine::GameObject> m_panel;  // Left out by a step without words.
  bool isFilled_ = false;
};

}  // namespace game
