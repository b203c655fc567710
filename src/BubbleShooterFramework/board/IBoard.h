#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/base/Math.h"

namespace engine {
class GameObject;
class Template;
}  // namespace engine

namespace shooter {

struct BoardMemento;

// Finds the template that makes a kind of bubble; null for a kind without one.
class IBubbleDatabase {
 public:
  virtual ~IBubbleDatabase() = default;
  virtual std::shared_ptr<engine::Template> GetBubblePrefab(BubbleType bubbleType) const = 0;
};

// The hex board as the level model, the launcher and the bubbles use it: the grid, where its cells lie in the
// world, and what is on it. Points are in world units; rows go down from the ceiling.
class IBoard : public BaseGrid<IBubble> {
 public:
  engine::Event<IBubble*> BubbleAddedEvent;
  engine::Event<IBubble*> BubbleRemovedEvent;
  // With the new counts of columns and rows.
  engine::Event<int, int> BoardSizeChanged;

  // The level's colours, which the queue deals from when the board has none left.
  BubbleColorMask levelBubbleColors = BubbleColorMask::colorless;

  // The turn doesn't end while there is a key in the first, and nothing falls while there is one in the
  // second. Bubbles add theirs by a TurnLock.
  std::set<std::string> TurnLocks, FallLocks;

  virtual void Init() = 0;
  virtual void Finish() = 0;
  virtual void ClearAndDestroyBubbles() = 0;

  virtual engine::GameObject& GetGameObject() const = 0;
  virtual engine::GameObject& BubbleContainer() const = 0;
  virtual engine::GameObject* Ceiling() const = 0;
  // Where the particles of a pop or fall go; null where they stay.
  virtual engine::GameObject* MeterFilledBy(const IBubble&) const { return nullptr; }

  virtual float CellRadius() const = 0;
  virtual float VerticalDistanceBetweenBubbles() const = 0;
  virtual float MaxY() const = 0;
  virtual float MinY() const = 0;

  virtual bool IsValidGridPosition(VectorHex position) const = 0;
  virtual engine::Vec2 GetLocalPosition(VectorHex position) const = 0;
  virtual engine::Vec2 GetWorldPosition(VectorHex position) const = 0;
  virtual VectorHex GetIndexFromWorldPoint(engine::Vec2 worldPosition) const = 0;
  // The cell under the point, or the nearest free one beside it. False without a free one; the cell is then
  // the one under the point.
  virtual bool GetNearestAvailableIndexFromWorldPoint(engine::Vec2 worldPosition, VectorHex& cell) const = 0;
  virtual void RepositionBubbles() = 0;

  virtual BubbleColorMask GetBubbleColorsOnBoard(bool useDragonfly) const = 0;
  virtual int GetHighestDestroyedBubbleRow() const = 0;
  // How far up the bubble container has to move to show the level's lower rows.
  virtual float GetScrollAmount(int maxRowsOnScreen, bool useLastOccupiedRow) const = 0;

  virtual BoardMemento CreateMemento() const = 0;
  virtual void LoadMemento(const BoardMemento& memento, const IBubbleDatabase& bubbleDatabase) = 0;

  virtual void SpawnRowNumbers() = 0;
  virtual void ClearRowNumbers() = 0;
};

}  // namespace shooter
