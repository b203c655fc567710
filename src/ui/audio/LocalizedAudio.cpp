/*
 * Picks the clip for the current language, taking the first coupling that matches.
 */
#include "ui/audio/LocalizedAudio.h"

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "foundation/texts/Localization.h"

namespace game {

void LocalizedAudio::Coupling::Fields(engine::Fields& f) {
  f("language", language);
  f("clip", clip);
}

void LocalizedAudio::Fields(engine::Fields& f) {
  f("locationClips", locationClips);
}

std::shared_ptr<engine::AudioClip> LocalizedAudio::audio() const {
  // A matching coupling without a clip gives null; the first clip steps in only for languages that
  // aren't listed.
  for (const Coupling& coupling : locationClips)
    if (coupling.language == Localization::GetLanguage()) return coupling.clip;
  return locationClips.empty() ? nullptr : locationClips.front().clip;
}

}  // namespace game
