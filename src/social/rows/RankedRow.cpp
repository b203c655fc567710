/*
 * Shows what rankings have in common: the place, as a medal or a numbered square, and the colours
 * of the player's own row. Derived rows call ShowPlace while filling themselves and answer taps
 * through OnSelected, which OnCreate ties to the button once.
 */
#include "social/rows/RankedRow.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/render/Sprite.h"
#include "social/rows/ProfilePicture.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void RankedRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("textRank", textRank);
  f("textDisplayName", textDisplayName);
  f("textScore", textScore);
  f("profilePicture", profilePicture);
  f("background", background);
  f("squareRank", squareRank);
  f("medal", medal);
  f("medalRank", medalRank);
  f("medals", medals);
  f("m_selectButton", m_selectButton);
  f("playerBackgroundColor", playerBackgroundColor);
  f("playerRankSquareColor", playerRankSquareColor);
  f("_defaultColor", _defaultColor);
  f("_defaultSquareColor", _defaultSquareColor);
}

void RankedRow::OnCreate() {
  m_selectButton->Clicked.Add(this, &RankedRow::OnSelected);
}

void RankedRow::ShowPlace(int rank, bool isOwn) {
  // Medals are stored from the first place on: with three of them, rank 3 takes index 2, while
  // ranks 4 and 0 get the square. A row without a medal image uses the square for every rank.
  const bool hasMedal = medal && rank >= 1 && rank <= std::ssize(medals);
  textRank->SetText(std::to_string(rank));
  SetShown(squareRank, !hasMedal);
  SetShown(medal, hasMedal);
  if (hasMedal) {
    medal->SetSprite(medals[static_cast<std::size_t>(rank - 1)]);
    // Reads back the text set above, so the rank has to be written first.
    SetLabel(medalRank, textRank->GetText());
  }
  background->SetColor(isOwn ? playerBackgroundColor : _defaultColor);
  squareRank->SetColor(isOwn ? playerRankSquareColor : _defaultSquareColor);
}

}  // namespace game
