#pragma once

#include <memory>
#include <string>
#include <vector>

#include "village/placemat/BasePlacematGrid.h"
#include "village/placemat/MatGround.h"
#include "village/placemat/MatHand.h"
#include "village/placemat/MatWindow.h"
#include "village/placemat/PlacematModel.h"
#include "village/placemat/PlacematNpcViewModel.h"

namespace engine {
class AudioClip;
class ScrollView;
}  // namespace engine

namespace game {

class PlacematAiManager;

// Announces "Model", "LocationId" and, in every frame, "NpcViewModels".
class IPlacematViewModel : public virtual IViewModel {
 public:
  virtual IPlacematModel* Model() const = 0;
  virtual void SetModel(std::shared_ptr<IPlacematModel> model) = 0;
  // In the order in which they came. Walk a copy where items may come or go meanwhile.
  virtual const std::vector<PlacematNpcViewModel*>& NpcViewModels() const = 0;
  virtual std::string LocationId() const = 0;
  virtual void SetLocationId(const std::string& locationId) = 0;
  virtual int2 GridSize() const = 0;
};

// Who and what stands in the shown location of a village: an item, that is a view-model, for each placement.
// Nothing shows until it has a model, and it saves nothing. How the villagers live is told by
// PlacematAiManager, where there is room by MatGround, what the player does with an item by MatHand, and what
// is seen of it all by MatWindow.
class PlacematViewModel : public BasePlacematGrid, public IPlacematViewModel {
 public:
  static constexpr int kMaxItems = 60;  // In one location.

  // The player has put something away.
  static inline engine::Event<> StoredEvent;

  PlacematViewModel();
  ~PlacematViewModel() override;

  IPlacematModel* Model() const override { return model_.get(); }
  void SetModel(std::shared_ptr<IPlacematModel> model) override;
  const std::vector<PlacematNpcViewModel*>& NpcViewModels() const override { return inOrder_; }
  std::string LocationId() const override;
  void SetLocationId(const std::string& locationId) override;
  int2 GridSize() const override { return BasePlacematGrid::GridSize(); }

  const MatGround& Ground() const { return ground_; }
  const MatWindow& Window() const { return window_; }
  engine::ScrollView* ScrollRect() const;

  // --- items ---

  // For a placement of this location that is in the model already. It gets the nearest vacant tile, a
  // decoration also one where villagers are, or goes to the storage when there is no room. The art, if any,
  // is that which has just flown in; it is taken over in every case.
  void CreateNpc(std::string uniqueNpcId, CollectNpcAnimController* art, bool isNewElement);
  void AddMissingNpcViewModels();
  void DestroyNpcMvvm(const std::string& uniqueNpcId);
  PlacematNpcViewModel* GetUniqueNpc(const std::string& uniqueNpcId) const;
  // The latest of that type.
  PlacematNpcViewModel* GetNpcOfType(const std::string& typeId) const;

  // --- placements ---

  // Those of all locations and of the storage; none without a model.
  const std::vector<NpcPlacematData>& Placements() const;
  int GetNpcsCountOnGrid() const;
  // Wherever it is, it goes to that tile, or into the storage.
  void SetNpcLocationInData(const std::string& uniqueNpcId, const std::string& location, int2 tilePosition);

  void Fields(engine::Fields& f) override;

  std::shared_ptr<engine::AudioClip> m_npcDroppedSfx;

 protected:
  void OnUpdate() override;

 private:
  using Item = PlacematNpcViewModel;

  void Repopulate();
  void RemoveUnneededNpcViewModels();
  // Or the placement goes to the storage.
  bool FindRoom(NpcPlacematData& placement) const;
  Item& AddItem(const NpcPlacematData& placement, CollectNpcAnimController* art);

  engine::Ref<engine::ScrollView> m_scrollRect;

  std::shared_ptr<IPlacematModel> model_;
  std::vector<Item*> inOrder_;
  // An item may be dropped from within its own announcement, so it lives until the next frame.
  std::vector<std::unique_ptr<Item>> items_;
  MatGround ground_{*this};
  MatWindow window_{*this};
  MatHand hand_{*this};
  std::unique_ptr<PlacematAiManager> villagers_;
};

}  // namespace game
