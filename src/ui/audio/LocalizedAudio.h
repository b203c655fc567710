#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {
class AudioClip;
class Fields;
}  // namespace engine

namespace game {

// A sound with a clip for each language; the first stands in for the others.
struct LocalizedAudio {
  struct Coupling {
    std::string language;
    std::shared_ptr<engine::AudioClip> clip;

    void Fields(engine::Fields& f);
  };
  std::vector<Coupling> locationClips;

  std::shared_ptr<engine::AudioClip> audio() const;
  void Fields(engine::Fields& f);
};

}  // namespace game
