/*
 * Writes its level number on its texts and passes that number to the view-model, which decides
 * whether the level may start.
 */
#include "story/mapscreen/MinimapPrefabButton.h"

#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Methods.h"
#include "story/mapscreen/MinimapViewModel.h"

namespace game {

ENGINE_COMPONENT(MinimapPrefabButton);

void MinimapPrefabButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("rewardPrizePanelPivot", rewardPrizePanelPivot);
  f("levelNumberTexts", levelNumberTexts);
}

void MinimapPrefabButton::Methods(engine::Methods& m) {
  Component::Methods(m);
  // The name is a string of its own and doesn't follow when the method is renamed.
  m("OpenLevel", &MinimapPrefabButton::OpenLevel);
}

void MinimapPrefabButton::Init(MinimapViewModel* model, int levelNumber) {
  _model = model;
  _levelNumber = levelNumber;
  for (const auto& text : levelNumberTexts) text->SetText(std::to_string(levelNumber));
}

void MinimapPrefabButton::OpenLevel() {
  // Before Init has set a model, this does nothing.
  if (_model) _model->OpenLevel(_levelNumber);
}

}  // namespace game
