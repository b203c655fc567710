#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "tools/generator/Sketch.h"

// Puts on a sketch all that isn't a plain bubble. The goal comes first (Pombles, a captive or a boss), then
// the special kinds, which leave it alone. Colours come last, since the goal adds and removes cells.
namespace game::generator {

// Every special kind that a level can hold, in the order in which players meet them.
std::span<const shooter::BubbleType> SpecialKinds();
// Whether it is on the player's side. A level of obstacles only is a dull one.
bool IsHelpful(shooter::BubbleType kind);

// How much stands in the player's way.
enum class Pressure { light, medium, heavy };

// Throws std::invalid_argument for a kind that isn't among the special ones.
void PlaceKinds(Sketch& sketch, std::span<const shooter::BubbleType> kinds, Pressure pressure,
                engine::Random& random);

// Over the whole height, so that the last one is freed near the ceiling.
void PlacePombles(Sketch& sketch, Pressure pressure, engine::Random& random);

// In a nest under the ceiling, which takes the place of what was in the middle there.
void PlaceCaptive(Sketch& sketch, engine::Random& random);

struct BossFight {
  Sketch sketch;
  std::string settings;  // The lines "freezeBalls" and "attack" of the level's text.
};

// A segment of each panel, with freeze balls and the kinds; three or four panels make a level of the usual
// length. In the last one a captive may wait instead of the balls. The boss attacks with the level's colours.
BossFight StageBossFight(std::span<const Sketch> panels, bool hasCaptive,
                         std::span<const shooter::BubbleType> kinds,
                         std::span<const shooter::BubbleColorMask> colors, Pressure pressure,
                         engine::Random& random);

// Gives plain hearts a colour that is drawn anew each time the level is played, and is none of what lies
// beside them. Answers the line "random" of the level's text; nothing where that leaves no choice.
std::string HideHearts(Sketch& sketch, const std::vector<shooter::BubbleColorMask>& colors);

// What a level's text says of a filled cell, dressed or not: "r", "r + FogBubble". Some kinds show a second
// colour, which is to be another one of the level's.
std::string WordsOf(const Cell& cell, shooter::BubbleColorMask color, shooter::BubbleColorMask second);

}  // namespace game::generator
