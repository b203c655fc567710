/*
 * Init readies the level buttons found below its object, listens to their clicks and starts the
 * map's music.
 */
#include "ui/views/BaseWorldMap.h"

#include "engine/objects/GameObject.h"
#include "ui/audio/AudioManager.h"

namespace game {

void BaseWorldMap::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("worldmapBgm", worldmapBgm);
}

void BaseWorldMap::Init() {
  for (IMapLevelButton* button : Object().GetAllInChildren<IMapLevelButton>()) {
    button->Init();
    button->ClickEvent.Add(this, &BaseWorldMap::OnMapLevelButtonClicked);
    // A second Init would list the same buttons again.
    mapLevelButtons.emplace_back(button);
  }
  AudioManager::Instance().PlayBackgroundMusic(worldmapBgm);
}

}  // namespace game
