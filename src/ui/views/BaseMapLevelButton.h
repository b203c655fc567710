/*
 * Declares a map button that keeps its level's state beside the widgets that show it. The setters
 * store a value even where the widget for it is missing, so the getters answer the same either
 * way.
 */
#pragma once

#include <vector>

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "ui/views/IMapLevelButton.h"

namespace game {

class BaseMapLevelButton : public engine::Component, public IMapLevelButton {
 public:
  int levelIndex() const override { return m_levelIndex; }
  void SetLevelIndex(int index) override;
  bool locked() const override { return m_locked; }
  void SetLocked(bool locked) override;
  int starCount() const override { return m_starCount; }
  void SetStarCount(int count) override;
  void Init() override;

  void Fields(engine::Fields& f) override;

 private:
  void OnClicked();

  int m_levelIndex = 0;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Text> levelNumberText;
  std::vector<engine::Ref<engine::GameObject>> stars;  // The picture for one star, for two, ...
  // Not in Fields, so a button is unlocked until SetLocked says otherwise.
  bool m_locked = false;
  int m_starCount = 0;
};

}  // namespace game
