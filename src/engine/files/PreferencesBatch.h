#pragma once

namespace engine {

// Keeps the preferences off the disk for as long as it exists, so that the changes made meanwhile get there
// all in one write or not at all, whoever asks for a save in between. Preferences::Save answers false then.
// Its end saves nothing.
class PreferencesBatch {
 public:
  PreferencesBatch();
  ~PreferencesBatch();
  PreferencesBatch(const PreferencesBatch&) = delete;
};

}  // namespace engine
