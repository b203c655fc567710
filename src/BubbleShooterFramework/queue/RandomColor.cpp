/*
 * Ties a bubble to one of the level's randomizers, draws its colour there and labels it with the
 * randomizer's name. TakeRandomizer has to find a randomizer before Draw or ShowName runs, since
 * both use it without a check; CanDraw tells whether it did.
 */
#include "BubbleShooterFramework/queue/RandomColor.h"

#include <cctype>

#include "engine/objects/World.h"
#include "engine/render/TextMesh.h"
#include "engine/resources/Template.h"

namespace shooter {

void RandomColor::Reset() {
  ClearName();
  RandomColor fixed;
  // The label outlives the reset with its text cleared, so the next ShowName reuses it instead of
  // creating another.
  fixed.randomBubbleText_ = randomBubbleText_;
  *this = fixed;
}

void RandomColor::TakeRandomizer(const ColorRandomizers& randomizers) {
  auto found = randomizers.find(randomType);
  colorRandomizer = isRandomizable && found != randomizers.end() ? found->second : nullptr;
}

BubbleColorMask RandomColor::Draw() const {
  if (!isRandomComplement) return colorRandomizer->GetRandomColor();
  return randomComplementMethod == RandomComplementMethod::notOnce
             ? colorRandomizer->GetRandomComplementOnce()
             : colorRandomizer->GetRandomComplementEach();
}

void RandomColor::ShowName(engine::GameObject& bubble, engine::Vec2 place) {
  // Only the level editor has use for these labels.
  if (!randomBubbleText_) {
    engine::GameObject& label =
        engine::Instantiate(engine::Load<engine::Template>("Bubbles/RandomName"), &bubble);
    // The place counts when the label is created; later calls change just the text.
    label.transform.SetLocalPosition(place);
    randomBubbleText_ = label.Get<engine::TextMesh>();
  }
  std::string name = engine::EnumName(static_cast<RandomType>(colorRandomizer->randomType));
  for (char& letter : name) letter = static_cast<char>(std::toupper(letter));
  // The first letter marks the kind of complement: r10 shows as R10, or as O10 or E10.
  if (isRandomComplement) name[0] = randomComplementMethod == RandomComplementMethod::notOnce ? 'O' : 'E';
  randomBubbleText_->text = name;
}

void RandomColor::ClearName() {
  if (randomBubbleText_) randomBubbleText_->text.clear();
}

}  // namespace shooter
