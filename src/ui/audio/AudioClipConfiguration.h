#pragma once

#include <memory>
#include <string>

#include "engine/sound/AudioClip.h"

namespace game {

// How a clip is played.
struct AudioClipConfiguration {
  float volume = 1;
  bool loop = false;
  bool stopBgm = false;  // The music fades out when the clip begins.
  bool isSting = false;  // The music is lower while the clip plays.
  int channel = 0;       // Clips of one channel can be turned down together.

  void Fields(engine::Fields& f) {
    f("volume", volume);
    f("loop", loop);
    f("stopBgm", stopBgm);
    f("isSting", isSting);
    f("channel", channel);
  }
};

struct AudioConfigPair {
  std::string note;  // For whoever authors it.
  std::shared_ptr<engine::AudioClip> audioClip;
  AudioClipConfiguration config;

  void Fields(engine::Fields& f) {
    f("note", note);
    f("audioClip", audioClip);
    f("config", config);
  }
};

}  // namespace game
