#pragma once

#include <set>
#include <string>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "support/TextsOnPictures.h"
#include "ui/popups/IPopup.h"
#include "ui/texts/BrokenWord.h"
#include "ui/texts/UITextLocalizer.h"

namespace game {

// A layout gives its children their room only while it is shown.
inline bool IsInHiddenLayout(engine::GameObject& object) {
  if (object.IsActive()) return false;
  return object.Get<engine::LayoutGroup>() || (object.Parent() && IsInHiddenLayout(*object.Parent()));
}

// Nobody reads smaller letters on a phone, nor faint ones that are hardly larger.
constexpr float kSmallestLetters = 26;
constexpr float kSmallestFaintLetters = 32;

// As they are drawn, in units of the canvas: what they stand on may be made smaller. A popup's own sheet only
// grows while it opens.
inline float LetterSize(engine::Text& text) {
  float scale = 1;
  for (engine::GameObject* part = &text.Object(); part->Parent(); part = part->Parent())
    if (!part->Parent()->Get<IPopup>() && !part->Get<engine::Canvas>() && part->transform.LocalScale().y > 0)
      scale *= part->transform.LocalScale().y;
  return text.Layout().FontSize() * scale;
}

inline bool HasSmallLetters(engine::Text& text, float smallest) {
  if (text.GetText().empty()) return false;
  const bool isFaint = text.GetColor().a > 0 && text.GetColor().a < 1;
  if (isFaint && smallest == kSmallestLetters) smallest = kSmallestFaintLetters;
  return LetterSize(text) < smallest - 0.1f;
}

// Adds the texts below an object, hidden ones too, that are cut off, run over their edge, break a word or had
// to be made too small to fit.
inline void FindCutOffTexts(engine::GameObject& root, const std::string& place, std::set<std::string>& found,
                            float smallest = kSmallestLetters) {
  // Those that have never been shown have no words yet.
  for (auto* localizer : root.GetAllInChildren<UITextLocalizer>(engine::Inactive::Include))
    if (!localizer->Object().IsActive() && !localizer->Id().empty() && !IsInHiddenLayout(localizer->Object()))
      localizer->RefreshText();
  for (engine::Text* text : root.GetAllInChildren<engine::Text>(engine::Inactive::Include)) {
    const engine::Vec2 needed = text->Layout().Size(), room = text->GetRect().LocalRect().Size();
    if (needed.x > room.x + 1 || needed.y > room.y + 1 || FindBrokenWord(*text) != std::string::npos ||
        HasSmallLetters(*text, smallest))
      found.insert(place + ": " + text->Object().Name() + " in " + Localization::GetLanguage() + ": " +
                   text->GetText());
  }
}

// The same for the whole world, with what lies on a picture.
inline void FindCutOffTexts(const std::string& place, std::set<std::string>& found,
                            float smallest = kSmallestLetters) {
  engine::World::Instance().ForEachRoot(
      [&](engine::GameObject& root) { FindCutOffTexts(root, place, found, smallest); });
  FindTextsOnTheValley(place, found);
}

}  // namespace game
