#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "ui/views/IViewModel.h"
#include "village/panes/HelpPopups.h"
#include "village/panes/ItemData.h"

namespace engine {
class StateGraph;
}

namespace game {

class WumpleDatabase;

class IVuvavedPaneViewModel : public virtual IViewModel {
 public:
  virtual const std::vector<VuvavedItemData>& VuvavedList() const = 0;
  // Empty unless a character has come since the pane was last open.
  virtual const std::string& RecentlyUnlockedWumpleId() const = 0;
  virtual bool ShouldBadge() const = 0;
  virtual engine::StateGraph* CollectionFSM() const = 0;
  virtual void PlaceWumple(engine::Vec3 position, const std::string& npcId) = 0;
  virtual void InfoButtonClicked() = 0;
  virtual void ClearRecent() = 0;
  // Lists them anew, after the player has got one.
  virtual void RebuildList() = 0;
};

// The characters that the pane lists: those owned, those that the player's level has reached, and a few for
// sale, but not whom the next mission frees. Making one marks the owned ones as seen, and saves. Who makes it
// keeps it while the pane is open.
class VuvavedPaneViewModel : public BaseViewModel, public IVuvavedPaneViewModel {
 public:
  static constexpr int maxPurchasableVuvaved = 3;
  using PlaceAction = std::function<void(engine::Vec3 position, const std::string& npcId)>;

  VuvavedPaneViewModel(const WumpleDatabase* wumpleDb, bool shouldBadge, engine::StateGraph* collectionFsm,
                       PlaceAction npcPlaceAction);

  const WumpleDatabase* WumpleDb() const { return m_wumpleDb; }
  void SetWumpleDb(const WumpleDatabase* value) { SetProperty(m_wumpleDb, value, "WumpleDb"); }
  const std::vector<VuvavedItemData>& VuvavedList() const override { return m_vuvavedList; }
  const std::string& RecentlyUnlockedWumpleId() const override { return m_recentlyUnlockedWumpleId; }
  bool ShouldBadge() const override { return m_shouldBadge; }
  engine::StateGraph* CollectionFSM() const override;
  void PlaceWumple(engine::Vec3 position, const std::string& npcId) override;
  void InfoButtonClicked() override { help_.Open(); }
  void ClearRecent() override { m_recentlyUnlockedWumpleId.clear(); }
  void RebuildList() override;

 private:
  const WumpleDatabase* m_wumpleDb = nullptr;
  std::vector<VuvavedItemData> m_vuvavedList;
  std::string m_recentlyUnlockedWumpleId;
  engine::Ref<engine::StateGraph> collectionFsm_;
  bool m_shouldBadge;
  PlaceAction NpcPlaceAction;
  PaneHelp help_;
};

}  // namespace game
