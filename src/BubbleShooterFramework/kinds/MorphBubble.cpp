/*
 * Gives the bubble a new colour at the start of each turn, out of those that other bubbles on the
 * board still have. OnTurnStart asks GetNextColor, which walks a shuffled list of the level's
 * colours, and SetBubbleColorMask then updates the art and plays the sound. The board's colours
 * and the sound's id are shared between all morph bubbles.
 */
#include "BubbleShooterFramework/kinds/MorphBubble.h"

#include <algorithm>
#include <array>
#include <bit>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "engine/animation/Tween.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(MorphBubble);

namespace {

// The colours of everything else on the board. All morph bubbles ask in the same frame, once a turn.
BubbleColorMask GetOtherColorsOnBoard(const IBoard& board) {
  static engine::Ref<const IBoard> askedBoard;
  static long long askedFrame = -1;
  static BubbleColorMask colors;
  // The answer holds for one board and one frame, so the board is gone through once however many
  // morph bubbles ask.
  if (askedBoard == &board && askedFrame == engine::Time::Frame()) return colors;
  askedBoard = &board;
  askedFrame = engine::Time::Frame();
  colors = BubbleColorMask::colorless;
  // Morph bubbles are left out, or they would keep a colour going among themselves after the last
  // real bubble of it has gone.
  for (IBubble* bubble : BoardSnapshot(board))
    if (!bubble->IsLeaving() && !As<MorphBubble>(bubble)) colors |= bubble->GetBubbleColorMask();
  return colors;
}

}  // namespace

void MorphBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("morphSfx", morphSfx);
}

void MorphBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  // Emptied so that the list is built anew from the board of its next use.
  colorSequence_.clear();
  currentColorIndex_ = 0;
  // Calls the base directly, since the override would play the sound and the punch if the colour
  // changed.
  BaseBubble::SetBubbleColorMask(BubbleColorMask::colorless);
  ShowColor();
}

void MorphBubble::OnTurnStart() {
  SetBubbleColorMask(GetNextColor());
}

BubbleColorMask MorphBubble::GetNextColor() {
  if (!Board()) {
    game::LogIt::Error(this, "null board");
    return GetBubbleColorMask();
  }
  if (colorSequence_.empty()) {
    colorSequence_ = Split(Board()->levelBubbleColors);
    const int count = static_cast<int>(colorSequence_.size());
    // Each bubble shuffles its own list, so that they don't all turn the same colour together.
    for (int i = 0; i < count; ++i)
      std::swap(colorSequence_[i], colorSequence_[engine::Random::Shared().Int(i, count)]);
  }
  const BubbleColorMask onBoard = GetOtherColorsOnBoard(*Board());
  for (std::size_t tried = 0; tried < colorSequence_.size(); ++tried) {
    // Steps on before it looks, so the present colour comes last. With three colours and index 0
    // it tries 1, 2 and then 0, and keeps its colour only if no other is on the board.
    currentColorIndex_ = (currentColorIndex_ + 1) % colorSequence_.size();
    if (HasAtLeastOneColor(onBoard, colorSequence_[currentColorIndex_]))
      return colorSequence_[currentColorIndex_];
  }
  // Reached when none of the colours is left on the board, or the list is empty.
  return GetBubbleColorMask();
}

void MorphBubble::SetBubbleColorMask(BubbleColorMask mask) {
  const bool isNew = mask != GetBubbleColorMask();
  BaseBubble::SetBubbleColorMask(mask);
  ShowColor();
  if (!isNew) return;
  PlayMorphSfx();
  if (BubbleArt()) engine::PunchScale(*BubbleArt(), {0.25f, 0.25f}, 0.35f, 4, 0.5f);
}

void MorphBubble::ShowColor() const {
  constexpr std::array kNames = {"Red", "Yellow", "Green", "Blue", "Purple", "Teal"};
  const engine::GameObject* colors = BubbleArt() ? BubbleArt()->Find("BubbleMask") : nullptr;
  if (!colors) return;
  const BubbleColorMask mask = GetBubbleColorMask();
  // The position of the mask's one bit picks the name: a mask of 4 has bit 2 set and gives
  // "Green". The order of the names must therefore follow that of the bits, and a single colour
  // beyond bit 5 would have no name.
  const char* shown =
      IsSingleColor(mask) ? kNames[std::countr_zero(static_cast<unsigned>(mask))] : "Colorless";
  for (engine::GameObject* color : colors->Children()) color->SetActive(color->Name() == shown);
}

void MorphBubble::PlayMorphSfx() const {
  // One sound for all that turn together.
  static int morphSfxId = -1;
  auto& audio = game::AudioManager::Instance();
  // The id is that of the last sound started by any morph bubble, so the rest stay silent while it
  // plays.
  if (!IsOnScreen() || audio.IsSoundEffectPlaying(morphSfxId)) return;
  if (int id; audio.PlaySoundEffect(morphSfx, id)) morphSfxId = id;
}

}  // namespace shooter
