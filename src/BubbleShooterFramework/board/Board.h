#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "engine/objects/Component.h"

namespace shooter {

// The hex board of a level. Its bubbles hang from a container, which scrolls.
class Board : public engine::Component, public IBoard {
 public:
  // Set to 0 in the preferences, it hides the row numbers of the level editor.
  static constexpr const char* ShowRowNumberKey = "EditorShowRowNumber";

  // Of the snapshot that was restored last.
  ColorRandomizers currentColorRandomizers;

  void Init() override;
  void Finish() override { ForgetCells(); }
  void ClearAndDestroyBubbles() override;

  engine::GameObject& GetGameObject() const override { return Object(); }
  engine::GameObject& BubbleContainer() const override;
  engine::GameObject* Ceiling() const override { return m_ceiling.Get(); }

  using BaseGrid::RemoveCell;
  using BaseGrid::SetCell;
  void SetCell(int col, int row, IBubble* bubble, int layer) override;
  void RemoveCell(int col, int row, int layer) override;
  void Resize(int newColCount, int newRowCount) override;
  void RepositionBubbles() override;

  float CellRadius() const override { return m_cellRadius; }
  float VerticalDistanceBetweenBubbles() const override;
  float MaxY() const override;
  float MinY() const override { return MaxY() - VerticalDistanceBetweenBubbles() * maxRowsOnScreen; }

  bool IsValidGridPosition(VectorHex position) const override;
  engine::Vec2 GetLocalPosition(VectorHex position) const override;
  engine::Vec2 GetWorldPosition(VectorHex position) const override;
  VectorHex GetIndexFromWorldPoint(engine::Vec2 worldPosition) const override;
  bool GetNearestAvailableIndexFromWorldPoint(engine::Vec2 worldPosition, VectorHex& cell) const override;

  BubbleColorMask GetBubbleColorsOnBoard(bool useDragonfly) const override;
  // Every look that the counted bubbles have among them, in order of appearance.
  std::vector<BubbleColorMask> GetBubbleColorsOnBoardAsArray(bool useDragonfly) const;
  int GetHighestDestroyedBubbleRow() const override { return highestDestroyedBubbleRow_; }
  float GetScrollAmount(int maxRowsOnScreen, bool useLastOccupiedRow) const override;

  BoardMemento CreateMemento() const override;
  void LoadMemento(const BoardMemento& memento, const IBubbleDatabase& bubbleDatabase) override;

  std::shared_ptr<engine::Template> m_rowMarkerPrefab;  // Without one there are no row numbers.
  void SpawnRowNumbers() override;
  void ClearRowNumbers() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;
  // The nearest free cell, where neighbours with a bubble of these types are free too. Without a list any
  // neighbour will do.
  bool FindNearestCell(engine::Vec2 worldPosition, std::optional<std::span<const BubbleType>> ignoredTypes,
                       VectorHex& cell) const;

  float topOfScreenOffset = -1.2f;

 private:
  VectorHex GetIndexFromLocalPoint(engine::Vec2 point) const;
  engine::Vec2 ContainerPosition() const;
  // Hangs a bubble into its place.
  void Place(IBubble& bubble) const;
  template <class Visit>
  void ForEachCountedBubble(bool useDragonfly, Visit visit) const;

  float m_cellRadius = 0.5f;
  engine::Ref<engine::GameObject> m_bubbleContainer;
  engine::Ref<engine::GameObject> m_ceiling;
  int maxRowsOnScreen = 10;

  engine::Vec2 screenCorner_;  // Of the last screen, and MaxY there.
  float maxY_ = 0;
  int highestDestroyedBubbleRow_ = 100000;
  std::vector<engine::Ref<engine::GameObject>> spawnedRowMarkers_;
};

}  // namespace shooter
