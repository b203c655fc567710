#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/collections/OneToOneDictionary.h"
#include "playerdata/record/RecordEntries.h"
#include "village/placemat/BasePlacematGrid.h"
#include "village/placemat/IPlacematNpcViewModel.h"
#include "village/placemat/PlacematModel.h"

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
  virtual const std::vector<IPlacematNpcViewModel*>& NpcViewModels() const = 0;
  virtual std::string LocationId() const = 0;
  virtual void SetLocationId(const std::string& locationId) = 0;
  virtual int2 GridSize() const = 0;
};

// What stands in the shown location of a village: one view-model for each placement. It lets the villagers
// live, and decides where what the player holds may land. Nothing shows until it has a model, and it saves
// nothing.
class PlacematViewModel : public BasePlacematGrid, public IPlacematViewModel {
 public:
  static constexpr int kMaxItems = 60;  // In one location.

  // The player has put something away.
  static inline engine::Event<> StoredEvent;

  PlacematViewModel();
  ~PlacematViewModel() override;

  IPlacematModel* Model() const override { return model_.get(); }
  void SetModel(std::shared_ptr<IPlacematModel> model) override;
  const std::vector<IPlacematNpcViewModel*>& NpcViewModels() const override { return inOrder_; }
  std::string LocationId() const override;
  void SetLocationId(const std::string& locationId) override;
  int2 GridSize() const override { return BasePlacematGrid::GridSize(); }

  // --- items ---

  // For a placement that is in the model already. It gets the nearest vacant tile, or goes to the storage
  // when there is no room. The art, if any, is that which has just flown in; it is taken over in every case.
  void CreateNpc(NpcPlacematData npcPlacematData, CollectNpcAnimController* npcAnimController,
                 bool isNewElement);
  void AddMissingNpcViewModels();
  void RemoveUnneededNpcViewModels();
  void DestroyNpcMvvm(std::string npcUniqueId);
  IPlacematNpcViewModel* GetUniqueNpc(const std::string& uniqueNpcId) const;
  // The latest of that type.
  IPlacematNpcViewModel* GetNpcOfType(const std::string& typeId) const;

  // --- placements ---

  void SetNpcLocationInData(std::string uniqueNpcId, const std::string& location, int2 tilePosition);
  static void SetTilePositionInModel(IPlacematModel& model, const std::string& uniqueNpcId,
                                     int2 tilePosition);
  static int2 GetTilePositionFromModel(const IPlacematModel& model, const std::string& uniqueNpcId);
  void SetNpcIsRefunded(const std::string& uniqueNpcId, bool isRefunded);
  std::optional<NpcPlacematData> GetPlacematData(const std::string& uniqueNpcId) const;
  // These two only make the view refresh.
  void RefreshAllNpcPositions();
  void SetNpcPosition(const std::string& uniqueNpcId, const std::string& location, int2 tilePosition);
  int GetNpcsCountOnGrid() const;
  int GetVuvavedCountOnGrid() const;

  // --- tiles ---

  bool IsVacant(int2 tilePosition, int2 tileSize, const std::string& uniqueNpcIdToIgnore = {}) const;
  // For an item of that size that arrives in the location.
  std::optional<int2> FindVacantTile(int2 nearTile, int2 tileSize,
                                     const std::string& uniqueNpcIdToIgnore = {});
  // For what flies in: that tile or, where it is taken or there is none, open ground near the middle of the
  // screen. None in a location that is full. Only who can walk on may land on a path.
  std::optional<int2> FindLandingTile(int2 tileSize, int2 nearTile = int2::zero, bool canWalk = false);
  // Fills visibleTiles with those around the middle of the screen where somebody of that size can stay.
  void EvaluateVisibleTiles(int2 npcSize);
  // Wherever on the mat, as last evaluated: on nobody's ground, and not right behind a house.
  bool CanStayAt(int2 tile) const;
  int2 GetCenterTile() const { return GridSize() / 2; }
  // Gives each placement of a record from before the tiles a free one.
  void UpdatePlayerDataToTileSpacesIfNeeded(VuvavedPlayerData* playerData);

  std::vector<int2> visibleTiles;

  // --- villagers; one who isn't here is left alone ---

  void SetNpcRequestDecorationId(const std::string& uniqueNpcId, const std::string& decorNpcId);
  void SetNpcRequestFulfilled(const std::string& uniqueNpcId);
  void SetNpcClearRequest(const std::string& uniqueNpcId);
  void SetNpcCoinGiving(const std::string& uniqueNpcId, bool active);
  void ForceWaveNpc(const std::string& uniqueNpcId) { ForceAnimation(uniqueNpcId, "Wave"); }
  void ForceHappyNpc(const std::string& uniqueNpcId) { ForceAnimation(uniqueNpcId, "Happy"); }
  void FtueStopWumpleMovement(const std::string& uniqueNpcId) { HoldForTutorial(uniqueNpcId, true); }
  void FtueStartWumpleMovement(const std::string& uniqueNpcId) { HoldForTutorial(uniqueNpcId, false); }

  // --- the screen; each move takes a second ---

  engine::ScrollView* ScrollRect() const;
  // Stays where it is for what can be seen there.
  void BringIntoView(engine::Vec2 localPosition);
  // The player can't scroll meanwhile.
  void CenterOnWumple(const std::string& wumpleNpcId);
  void CenterOnDecoration(const std::string& uniqueNpcId);
  // Zero for an item that isn't here, or has no art yet.
  engine::Vec2 GetNpcWorldPos(const std::string& npcId) const;

  void DebugLogToConsole() {}
  void TestTilePositionsAndLocalPositionCalculations() {}

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  using Item = IPlacematNpcViewModel;

  int2 TileOnScreen(engine::Vec2 part, int2 tileSize) const;
  std::optional<int2> FindOpenGround(int2 nearTile, int2 tileSize, bool canWalk);
  // For a villager, who leaves that ground free too.
  std::optional<int2> FindDryTile(int2 nearTile, int2 tileSize, const std::string& villager,
                                  const Footprint& spared = {int2::zero, int2::zero});
  void AddWater();
  // What belongs to the location and doesn't stand in it.
  TileSet PlacesOfWhatIsMissing() const;
  void MakeWay(const Footprint& ground);

  void Repopulate();
  void MoveArrivingVillagersAside();
  bool HasBeenSentElsewhere(const Item& item) const;
  // The placement gets its tile, or goes to the storage. False when it doesn't stand here afterwards.
  bool Settle(NpcPlacematData& placement);
  void ShowItem(NpcPlacematData placement, CollectNpcAnimController* art, bool isNewElement);
  Item& AddItem(const NpcPlacematData& placement, CollectNpcAnimController* art);
  static void ShowWish(Item& item);

  void HandleNpcPropertyChanged(IViewModel& sender, const std::string& propertyName);
  void NpcPickupAction(Item& item);
  void HandleNpcPlacematPositionChanged(Item& item);
  void HandleNpcFinishedStorageAnimation(Item& item);
  void LetGoOf(Item& item);
  void CountGettingStored(int change);

  void ForceAnimation(const std::string& uniqueNpcId, const std::string& animationName);
  void HoldForTutorial(const std::string& uniqueNpcId, bool isHeld);
  void CenterOn(const Item* item);
  void ScrollTo(float normalizedX, bool locksScrolling);

  engine::Ref<engine::RectTransform> m_scaler;
  std::shared_ptr<engine::AudioClip> m_npcDroppedSfx;
  engine::Ref<engine::ScrollView> m_scrollRect;
  bool m_walkingEnabled = true;
  float m_walkingSpeed = 150;
  float m_minIdleTime = 5;
  float m_maxIdleTime = 7;

  std::shared_ptr<IPlacematModel> model_;
  OneToOneDictionary<std::string, std::shared_ptr<Item>> m_npcViewModels;
  std::vector<Item*> inOrder_;
  // An item may be dropped from within its own announcement, so it lives until the next frame.
  std::vector<std::shared_ptr<Item>> dropped_;
  std::unique_ptr<PlacematAiManager> m_aiManager;
  int m_npcsGettingStored = 0;
  TileSet blocked_;
  std::vector<char> taken_;  // By anchor tile, for EvaluateVisibleTiles.
};

}  // namespace game
