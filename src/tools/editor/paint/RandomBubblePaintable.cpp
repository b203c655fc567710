/*
 * Hands clicked cells over to a colour randomizer and lets a palette row edit that randomizer.
 * OnClick either passes the bubbles already in the cell to MakeRandom or has PlaceNew fetch a
 * fresh one first. Init shares one randomizer between the tool and its two complement tools, then
 * ties the fields and the button to it. Edits write to the randomizer, and its change events write
 * the text back.
 */
#include "tools/editor/paint/RandomBubblePaintable.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::ColoredBubbleBase;
using shooter::ColorRandomizer;
using shooter::RandomMethod;
using shooter::VectorHex;

ENGINE_COMPONENT(RandomBubblePaintable);
ENGINE_COMPONENT(RandomComplementBubblePaintable);

namespace {

// True for a layer and for exactly ColoredBubble: typeid compares the dynamic type, so a class
// derived from ColoredBubble fails unless it is a layer. Null fails too, since dynamic_cast passes
// it on as null.
bool KeepsItsKind(const shooter::IBubble* bubble) {
  const auto* colored = dynamic_cast<const ColoredBubbleBase*>(bubble);
  return colored && (colored->IsLayer() || typeid(*colored) == typeid(shooter::ColoredBubble));
}

std::string WeightText(float weight) {
  return engine::Format("{0}", weight);
}

}  // namespace

// --- painting ---

void RandomPaintableBase::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  if (!colorRandomizer) return LogIt::Error(this, "The tool has no randomizer.");
  const std::vector<shooter::IBubble*> bubbles = levelEditor.Board().GetCells(gridPosition);
  // Must come before the test below, because all_of is true for an empty range and the click would
  // then change nothing.
  if (bubbles.empty()) return PlaceNew(levelEditor, gridPosition, WrongKindErrors().emptyCell);
  // One bubble that fails the test sends the whole cell to PlaceNew, even if the others would
  // pass.
  if (!std::ranges::all_of(bubbles, KeepsItsKind))
    return PlaceNew(levelEditor, gridPosition, WrongKindErrors().occupiedCell);
  // The cast to a reference cannot throw here, since KeepsItsKind has already found a
  // ColoredBubbleBase in each entry.
  for (shooter::IBubble* bubble : bubbles) MakeRandom(dynamic_cast<ColoredBubbleBase&>(*bubble));
}

// The caller picks the error text, as it knows whether the cell was empty. The bubble gets its
// random settings before it goes onto the board.
void RandomPaintableBase::PlaceNew(LevelEditor& levelEditor, VectorHex gridPosition, const char* error) {
  auto* bubble = GetBubbleAs<ColoredBubbleBase>(levelEditor);
  if (!bubble) return LogIt::Error(this, error);
  MakeRandom(*bubble);
  SetCell(levelEditor.Board(), gridPosition, *bubble);
}

// The bubble refers to the tool's own randomizer. A tool whose complement method is undefined
// writes isRandomComplement as false, which also clears the mark that a complement tool may have
// left on the same bubble. Normalize comes last, once the settings are complete.
void RandomPaintableBase::MakeRandom(ColoredBubbleBase& bubble) const {
  bubble.SetIsRandomizable(true);
  bubble.random.colorRandomizer = colorRandomizer;
  bubble.random.randomType = colorRandomizer->randomType;
  bubble.random.isRandomComplement = IsComplement();
  bubble.random.randomComplementMethod = ComplementMethod();
  bubble.Normalize();
}

// --- the complement tools ---

void RandomComplementBubblePaintable::Fields(engine::Fields& f) {
  RandomPaintableBase::Fields(f);
  f("randomComplementMethod", randomComplementMethod);
}

RandomPaintableBase::Errors RandomComplementBubblePaintable::WrongKindErrors() const {
  return {"null coloredBubble. Cannot add to the board.",
          "null coloredBubble. Cannot randomize or add to the board."};
}

// --- the randomizer's own tool ---

void RandomBubblePaintable::Fields(engine::Fields& f) {
  RandomPaintableBase::Fields(f);
  // The position of a name decides its colour, because Init binds field i to
  // ColorRandomizer::kColors[i]. Reordering one list alone would show and edit the wrong weights.
  static constexpr std::array kNames = {"blueInputField",   "redInputField",    "greenInputField",
                                        "yellowInputField", "purpleInputField", "tealInputField"};
  for (std::size_t i = 0; i < kNames.size(); ++i) f(kNames[i], inputFields_[i]);
  f("randomMethodButton", randomMethodButton);
  f("randomMethodButtonText", randomMethodButtonText);
  f("randomComplementOnce", randomComplementOnce);
  f("randomComplementEach", randomComplementEach);
}

RandomPaintableBase::Errors RandomBubblePaintable::WrongKindErrors() const {
  return {"Cannot add bubble to the board. Received a null coloredBubble.",
          "null coloredBubble. Cannot randomize it."};
}

void RandomBubblePaintable::Init(std::shared_ptr<ColorRandomizer> randomizer) {
  // The parameter is empty after this move, so everything below has to read the member.
  colorRandomizer = std::move(randomizer);
  randomComplementOnce->Init(colorRandomizer);
  randomComplementEach->Init(colorRandomizer);
  UpdateText();
  for (std::size_t i = 0; i < inputFields_.size(); ++i)
    BindWeight(*inputFields_[i], ColorRandomizer::kColors[i]);
  colorRandomizer->randomMethod.ChangedEvent.Add(this, &RandomBubblePaintable::OnRandomMethodChanged);
  randomMethodButton->Clicked.Add(this, &RandomBubblePaintable::OnRandomMethodClicked);
}

// Links both directions: a typed number is assigned to the weight, and the weight's change event
// writes the formatted value into the field. Text that does not parse leaves the weight as it was.
void RandomBubblePaintable::BindWeight(engine::InputField& field, BubbleColorMask color) {
  colorRandomizer->RandomWeight(color).ChangedEvent.Add(
      &field, [&field](float weight) { field.SetText(WeightText(weight)); });
  field.EditEnded.Add(this, [this, color](const std::string& text) {
    if (const auto weight = engine::ParseFloat(text)) colorRandomizer->RandomWeight(color) = *weight;
  });
}

void RandomBubblePaintable::UpdateText() {
  for (std::size_t i = 0; i < inputFields_.size(); ++i)
    inputFields_[i]->SetText(WeightText(colorRandomizer->RandomWeight(ColorRandomizer::kColors[i])));
  // Called directly, since a method that was set earlier raises no event now.
  OnRandomMethodChanged(colorRandomizer->randomMethod);
}

void RandomBubblePaintable::OnRandomMethodChanged(RandomMethod method) {
  randomMethodButtonText->SetText(engine::ToUpper(engine::EnumName(method)));
  // Both complement tools are shown under once alone, so switching to each hides the pair.
  randomComplementOnce->Object().SetActive(method == RandomMethod::once);
  randomComplementEach->Object().SetActive(method == RandomMethod::once);
}

void RandomBubblePaintable::OnRandomMethodClicked() {
  // Has to be a reference: the assignment must reach the randomizer's own value, whose
  // ChangedEvent then updates the button text and the complement tools.
  auto& method = colorRandomizer->randomMethod;
  method = method == RandomMethod::each ? RandomMethod::once : RandomMethod::each;
}

}  // namespace game
