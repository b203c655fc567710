#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace game {

// Sets groups of goods in a row, the closer the more goods they hold, and is as wide as they are.
class CoinStoreBundleLayout : public engine::Component {
 public:
  void ResizeRect();
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override { ResizeRect(); }

 private:
  float Spacing() const;

  float m_minSpacing = 0;
  float m_maxSpacing = 0;
  engine::Vec2 m_childPivot{0, 1};
};

// Two rows of boosters, of which an empty one is hidden.
class CoinStoreBoosterPanel : public engine::Component {
 public:
  void Refresh();
  void Fields(engine::Fields& f) override;

 private:
  using Row = std::vector<engine::Ref<engine::GameObject>>;

  static void Evaluate(engine::GameObject& root, const Row& row);

  engine::Ref<engine::GameObject> m_rootTop, m_rootBottom;
  Row m_rowTop, m_rowBottom;
};

}  // namespace game
