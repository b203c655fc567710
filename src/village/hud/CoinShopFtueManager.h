#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class RectTransform;
class Template;
}  // namespace engine

namespace game {

class CoinCountHud;
class CollectionPanesController;
class IconDatabase;

// Shows the way to the coin store, once: a popup, an arrow at the coins, and the store itself. Its object is
// off unless it runs.
class CoinShopFtueManager : public engine::Component {
 public:
  bool flowComplete = false;
  bool isNewPlayer = false;

  void StartFTUE();
  // `shown` goes into the record; the caller saves.
  void FinishFTUE(bool shown);

  void Fields(engine::Fields& f) override;

 protected:
  void OnDisable() override;

 private:
  engine::Routine GoToStep1();
  void GoToStep2();
  void HandleCoinShopRequested() { StartRoutine(VisitStore()); }
  // Until the player is back in the village, whatever has led out of the store.
  engine::Routine VisitStore();

  engine::Ref<engine::GameObject> m_stepTwoRoot;
  engine::Ref<engine::RectTransform> m_arrow;
  engine::Ref<engine::GameObject> m_coinCountParent;
  std::shared_ptr<engine::Template> m_coinCountPrefab;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  engine::Ref<CollectionPanesController> m_collectionsPanesController;

  engine::Ref<CoinCountHud> m_coinCountHud;
};

}  // namespace game
