/*
 * Draws the colour of a bubble, or half of one, from the level's randomizer for its type, and
 * labels it while the colour is open. TakeRandomizer has to find one before Draw or ShowName,
 * which use it unchecked; CanDraw tells whether it did.
 */
#include "BubbleShooterFramework/RandomColor.h"

#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/render/TextMesh.h"

namespace shooter {

void RandomColor::Fields(engine::Fields& f) {
  f("randomBubbleText", randomBubbleText);
}

void RandomColor::TakeRandomizer(const ColorRandomizers& randomizers) {
  auto found = randomizers.find(randomType);
  colorRandomizer = isRandomizable && found != randomizers.end() ? found->second : nullptr;
}

BubbleColorMask RandomColor::Draw() const {
  if (!isRandomComplement) return colorRandomizer->GetRandomColor();
  // Any method other than notOnce, undefined included, draws as "each".
  return randomComplementMethod == RandomComplementMethod::notOnce
             ? colorRandomizer->GetRandomComplementOnce()
             : colorRandomizer->GetRandomComplementEach();
}

void RandomColor::ShowName() const {
  if (!randomBubbleText) return engine::Log::Error("Cannot find randomBubbleText on a bubble");
  std::string name = engine::EnumName(static_cast<RandomType>(colorRandomizer->randomType));
  for (char& letter : name) letter = static_cast<char>(std::toupper(letter));
  // The first letter gives way to a mark for the complement: O for notOnce, E otherwise.
  if (isRandomComplement) name[0] = randomComplementMethod == RandomComplementMethod::notOnce ? 'O' : 'E';
  randomBubbleText->text = name;
}

void RandomColor::ClearName() const {
  if (randomBubbleText) randomBubbleText->text.clear();
}

}  // namespace shooter
