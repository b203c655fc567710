#pragma once

#include "story/mapscreen/IMinimapViewModel.h"
#include "ui/views/BaseView.h"

namespace game {

class CollectionHudManager;
class Quest;

class MonoMinimapHudView : public BaseView<IMinimapHudViewModel>, public IMinimapHudView {};

// The bar above the event map. Its counters, and the popups behind them, are the village's.
class VuvavedMinimapHudView : public MonoMinimapHudView {
 public:
  void OpenNoHeartsPopup() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override { RefreshView(); }
  void RefreshView() override;
  void RefreshProperty(const std::string& key) override;

 private:
  void OnQuestProgressChanged(const Quest& quest, int oldProgress, int newProgress);

  engine::Ref<CollectionHudManager> m_collectionHudManager;
};

}  // namespace game
