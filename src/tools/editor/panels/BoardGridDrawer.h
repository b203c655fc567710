#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Template;
}
namespace shooter {
class IBoard;
}

namespace game {

// Marks every cell of the editor's board, and scrolls with the bubbles.
class BoardGridDrawer : public engine::Component {
 public:
  // Needs the board.
  void Init();
  bool IsVisible() const { return m_isVisible; }
  void SetIsVisible(bool visible);
  void Redraw();
  void Clear();

  void Fields(engine::Fields& f) override;

  engine::Ref<shooter::IBoard> board;

 protected:
  void OnLateUpdate() override { FollowBubbles(); }

 private:
  using Row = std::vector<engine::Ref<engine::GameObject>>;

  void AddRow();
  void RemoveLastRow();
  void FollowBubbles();

  std::shared_ptr<engine::Template> circle1Prefab;  // For even rows.
  std::shared_ptr<engine::Template> circle2Prefab;
  std::vector<Row> circles;
  int drawnColumns_ = 0;
  bool m_isVisible = false;
};

}  // namespace game
