#pragma once

#include "BubbleShooterFramework/board/IBoard.h"
#include "tools/editor/paint/BubblePaintable.h"

namespace engine {
struct Sprite;
}

namespace game {

// Paints a kind of bubble that needs no more than that.
class PlainPaintable : public BubblePaintable {
 public:
  void Show(shooter::BubbleType type, const engine::Sprite& picture);
  std::string IconKey() const override { return picture_; }

 private:
  std::string picture_;
};

// Adds a tool for each kind of bubble that has a picture, but no tool of its own.
class PlainTools : public engine::Component {
 public:
  void Fill(const shooter::IBubbleDatabase& bubbles);
  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<engine::Template> tool;
};

}  // namespace game
