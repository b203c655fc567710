#pragma once

#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "tools/editor/paint/BubblePaintable.h"

namespace engine {
class ImageView;
}

namespace shooter {
class SaveData;
}

namespace game {

// Paints bubbles of two colours. A click on its button first takes the left half from the tool of the left
// mouse button and the right half from that of the right one, where those are colour or random tools.
class DoubleColorPaintable : public BubblePaintable {
 public:
  void UpdateColors();
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { ShowColors(); }
  void OnLeftClick(const engine::PointerEvent& event) override;
  void OnRightClick(const engine::PointerEvent& event) override;

 private:
  struct Half {
    shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;
    shooter::RandomType randomType = shooter::RandomType::undefined;
    shooter::RandomComplementMethod complementMethod = shooter::RandomComplementMethod::undefined;

    void TakeFrom(const IPaintable* tool);
    // Under the bubble's keys for the side "Left" or "Right", which some of them spell in small letters.
    void AddTo(shooter::SaveData& saveData, const std::string& side, const std::string& smallSide) const;
  };

  void ShowColors();

  Half left_{shooter::BubbleColorMask::blue}, right_{shooter::BubbleColorMask::red};
  // The halves on its button.
  engine::Ref<engine::ImageView> m_leftArt, m_rightArt;
};

}  // namespace game
