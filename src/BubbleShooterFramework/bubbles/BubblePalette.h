#pragma once

#include <memory>
#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/resources/Template.h"

namespace engine {
class AudioClip;
}

namespace shooter {

// How bubbles look in each colour, how they burst in it, and how a match sounds.
class BubblePalette : public engine::DataAsset {
 public:
  struct Look {
    std::shared_ptr<engine::Template> art;
    std::shared_ptr<engine::Template> popEffect;

    void Fields(engine::Fields& f);
  };

  // Null, with a warning in the log, for a mask without a look of its own.
  std::shared_ptr<engine::Template> Art(BubbleColorMask color) const;
  std::shared_ptr<engine::Template> PopEffect(BubbleColorMask color) const;

  engine::OrderedMap<BubbleColorMask, Look> colors;
  // One for each ring of a match, from the shot outward.
  std::vector<std::shared_ptr<engine::AudioClip>> matchSfx;

  void Fields(engine::Fields& f) override;
};

}  // namespace shooter
