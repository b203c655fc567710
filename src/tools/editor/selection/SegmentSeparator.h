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

// Draws a line across the editor's board every few rows, where the segments of a boss level meet.
class SegmentSeparator : public engine::Component {
 public:
  // Set before Init.
  engine::Ref<shooter::IBoard> board;

  void Init();

  bool IsVisible() const { return m_isVisible; }
  void SetIsVisible(bool isVisible);
  // In rows.
  int SegmentSize() const { return m_segmentSize; }
  void SetSegmentSize(int size);

  void Redraw();
  void Clear();

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  engine::Routine DisplayRoutine();
  void HandleBoardSizeChanged(int, int) { Redraw(); }
  void PlaceLineBelow(int row);

  std::shared_ptr<engine::Template> m_linePrefab;
  int m_segmentSize = 10;

  std::vector<engine::Ref<engine::GameObject>> m_Instances;
  bool m_isVisible = false;
  std::pair<int, int> drawnRows_{-1, -1};  // The first and last occupied one.
};

}  // namespace game
