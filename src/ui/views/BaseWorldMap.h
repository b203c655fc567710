#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "ui/views/IMapLevelButton.h"

namespace game {

// A screen of numbered levels, with its music. A map of the game derives from it and says what a click does.
// None does yet: the map of an event is MinimapPrefab.
class BaseWorldMap : public engine::Component {
 public:
  // Once, by the map's owner, when the buttons stand.
  virtual void Init();
  const std::vector<engine::Ref<IMapLevelButton>>& MapLevelButtons() const { return mapLevelButtons; }

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnMapLevelButtonClicked(IMapLevelButton& button) = 0;

 private:
  std::shared_ptr<engine::AudioClip> worldmapBgm;
  std::vector<engine::Ref<IMapLevelButton>> mapLevelButtons;
};

}  // namespace game
