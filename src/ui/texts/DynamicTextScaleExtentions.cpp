/*
 * Uses best fit for a moment to find a size, then fixes it. UpdateTextScale switches best fit on
 * and starts a routine, which a frame later has ApplyBestFit store the chosen size as the font
 * size and switches best fit off again.
 */
#include "ui/texts/DynamicTextScaleExtentions.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"

namespace game {
namespace {

engine::Routine FitNextFrame(engine::Ref<engine::Text> text) {
  co_await engine::NextFrame();
  // The size has to be taken over before best fit goes off, or the text would fall back to its old
  // font size.
  DynamicTextScaleExtentions::ApplyBestFit(text.Get());
  text->SetBestFit(false);
}

}  // namespace

void DynamicTextScaleExtentions::UpdateTextScale(engine::Text* textObject) {
  if (!textObject) return;
  textObject->SetBestFit(true);
  // One that is off keeps best fit, and so its right size.
  if (textObject->Object().IsActive()) textObject->StartRoutine(FitNextFrame(textObject));
}

void DynamicTextScaleExtentions::UpdateText(engine::Text* myText, std::string_view text) {
  if (!myText) return;
  myText->SetText(text);
  UpdateTextScale(myText);
}

void DynamicTextScaleExtentions::ApplyBestFit(engine::Text* text) {
  if (!text) return;
  const engine::Canvas* canvas = GetHighestCanvas(text);
  // Best fit's size includes the canvas scale, which is divided out here: at a scale of 2, a size
  // of 60 becomes a font size of 30. Without a canvas it stays as it is.
  const float factor = canvas ? 1 / canvas->ScaleFactor() : 1;
  const float size = text->BestFitSize() * factor;
  text->SetMaxSize(text->MaxSize());
  text->SetFontSize(static_cast<float>(engine::RoundToEven(size)));
}

engine::Canvas* DynamicTextScaleExtentions::GetHighestCanvas(const engine::Component* component) {
  engine::Canvas* nearest = component ? component->Object().GetInParents<engine::Canvas>() : nullptr;
  return nearest ? &nearest->Root() : nullptr;
}

}  // namespace game
