#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

class MinimapViewModel;

// One level on the event map.
class MinimapPrefabButton : public engine::Component {
 public:
  void Init(MinimapViewModel* model, int levelNumber);
  void OpenLevel();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // Only a checkpoint has one.
  engine::Ref<engine::GameObject> rewardPrizePanelPivot;

 private:
  std::vector<engine::Ref<engine::Text>> levelNumberTexts;

  engine::Ref<MinimapViewModel> _model;
  int _levelNumber = 0;
};

}  // namespace game
