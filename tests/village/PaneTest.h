#pragma once

#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

namespace game {

// A pane by itself, with all services but no village around it.
class PaneTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }

  // A new player, but for the level that is next and the berries.
  void StartAt(int level, int berries = 1000) {
    StartToPlay();
    Record().highestLevelCompletedIndex = level - 2;
    Record().AddWumpleBerries(berries - Record().GetWumpleBerries());
  }

  template <class T>
  T& Make(const std::string& name) {
    auto& canvas = engine::NewObject("Hub");
    canvas.Add<engine::Canvas>().SetSortOrder(50);
    engine::RectTransform& room = engine::RectTransform::Of(engine::NewObject("Room", &canvas));
    room.Place({54, 300, 972, 1460});
    T& pane = *engine::Instantiate(engine::Load<engine::Template>("Village/Panes/" + name), &room.Object())
                   .Get<T>();
    Play().Frames(2);
    EXPECT_FALSE(pane.Object().IsActive());
    pane.Object().SetActive(true);
    return pane;
  }

  void Tap(const std::string& name) {
    Play().Tap(name);
    Play().Frames(3);
  }

  // Which of these parts of an object are seen.
  std::string Shown(const std::string& object, std::initializer_list<const char*> parts) {
    std::string shown;
    for (const char* part : parts)
      for (auto* rect : Play().Find(object).GetAllInChildren<engine::RectTransform>())
        if (rect->Object().Name() == part) shown += (shown.empty() ? "" : " ") + std::string(part);
    return shown;
  }
};

}  // namespace game
