/*
 * Builds a 16-bit PCM WAV file in memory from given samples and opens it as an AudioClip, so that
 * a test needs no sound file on disk.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/sound/AudioClip.h"

namespace engine {

inline constexpr int kClipRate = 44100;

// A WAV file with these samples.
inline std::string WavOf(const std::vector<std::int16_t>& samples, std::uint16_t channels = 1,
                         std::uint32_t rate = kClipRate) {
  std::string file;
  // The type of the value sets the width of the field. Bytes are copied in the machine's own
  // order, which is right for WAV on little-endian machines.
  auto add = [&file](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
  const std::uint32_t size = samples.size() * sizeof(std::int16_t);
  file += "RIFF";
  // The 36 bytes are "WAVE" (4), the format chunk (24) and the head of the data chunk (8). Two
  // samples give 36 + 4 = 40.
  add(36 + size);
  file += "WAVEfmt ";
  add(std::uint32_t{16});
  add(std::uint16_t{1});
  add(channels);
  add(rate);
  add(rate * 2u * channels);
  add(static_cast<std::uint16_t>(2 * channels));
  add(std::uint16_t{16});
  file += "data";
  add(size);
  file.append(reinterpret_cast<const char*>(samples.data()), size);
  return file;
}

inline std::shared_ptr<AudioClip> ClipOf(const std::vector<std::int16_t>& samples, int rate = kClipRate) {
  return AudioClip::Open("test", WavOf(samples, 1, static_cast<std::uint32_t>(rate)));
}

}  // namespace engine
