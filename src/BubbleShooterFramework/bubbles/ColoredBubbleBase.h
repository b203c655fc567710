#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/queue/RandomColor.h"

namespace shooter {

// A bubble that matches others of its colour when it lands, and whose colour a level may leave to chance.
class ColoredBubbleBase : public BaseBubble, public IRandomizable {
 public:
  static constexpr int BIG_DROP_THRESHOLD = 10;

  ColoredBubbleBase() { hasToGo = true; }

  // Before a match of at least that many cells pops.
  engine::Event<IBubble*> WouldTriggerBigDropEvent;
  void DispatchWouldTriggerBigDropEvent() { WouldTriggerBigDropEvent(this); }

  // Whether the level editor recolours it in place, as it does a plain coloured bubble.
  virtual bool IsLayer() const { return false; }

  virtual bool IsRandomizable() const { return random.isRandomizable; }
  virtual void SetIsRandomizable(bool isRandomizable) { random.isRandomizable = isRandomizable; }
  RandomColor random;

  // Draws its colour, if that is left to chance and there is a randomizer.
  void Randomize() override;
  // Draws anew what the randomizer's bubbles share.
  void Randomize(bool forced);
  // Shows the randomizer's name in place of a colour.
  void Normalize() override;

  // When a level begins: gets a randomizer of its type and draws.
  void TakeColor(const ColorRandomizers& randomizers);
  // When a board is restored for editing: the colour stays open.
  void TakePlaceholder(const ColorRandomizers& randomizers);

  void SetBubbleColorMask(BubbleColorMask mask) override;
  void Activate() override;
  void KeyAndPropertyNameMapping(BubbleProperties& p) override;
  void OnSpawn() override;

 protected:
  virtual void TakeRandomizers(const ColorRandomizers& randomizers) { random.TakeRandomizer(randomizers); }
};

}  // namespace shooter
