/*
 * Plays effects and music through audio sources borrowed from one pool. An effect is looked up by
 * clip for its configuration, gets a source and is kept in soundEffects under its id; music sits
 * in activeBgm and moves to stoppingBgms when it is stopped or replaced. Recycle returns finished
 * sources to the pool once a second, working from soundEffects and stoppingBgms. OnUpdate watches
 * the stings and sets the music volume anew when the first begins or the last ends. The two user
 * volumes are kept in Preferences, channel volumes in memory.
 */
#include "ui/audio/AudioManager.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioSourcePool.h"

namespace game {

ENGINE_COMPONENT(AudioManager);

namespace {

constexpr const char* kName = "AudioManager";
constexpr const char* kSfxVolume = "sfxVolume";
constexpr const char* kBgmVolume = "bgmVolume";
constexpr float kMusicFade = 1;

engine::Ref<AudioManager> s_instance;
// Counts up and is not reset, so the id of a recycled effect doesn't reach a newer one.
int idGenerator = 0;

}  // namespace

void AudioManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("configurations", configurations);
  f("stingVolumeMultiplier", stingVolumeMultiplier);
}

AudioManager& AudioManager::Instance() {
  if (s_instance) return *s_instance;
  // OnCreate of the new object fills s_instance. If there is no template, or it brings no manager,
  // the next line makes a bare one without authored configurations.
  if (auto authored = engine::Load<engine::Template>(kName)) engine::Instantiate(authored).SetName(kName);
  return s_instance ? *s_instance : engine::NewObject<AudioManager>(kName);
}

void AudioManager::OnCreate() {
  // A second manager removes its whole object and leaves the first one in charge.
  if (s_instance) return engine::Destroy(&Object());
  s_instance = this;
  engine::KeepAcrossScenes(Object());
  for (const AudioConfigPair& pair : configurations) {
    // try_emplace keeps the first entry for a clip; a later pair for the same clip is reported and
    // ignored.
    if (!pair.audioClip || audioClipConfigurations.try_emplace(pair.audioClip, pair.config).second) continue;
    LogIt::Warn(
        this, "Found duplicate audio clip configuration. Audio Clip: " + std::string(pair.audioClip->Name()));
  }
}

void AudioManager::OnStart() {
  // A duplicate given up in OnCreate must not start recycling too.
  if (s_instance == this) StartRoutine(Recycle());
}

AudioSourcePool& AudioManager::audioSourcePool() const {
  return Object().GetOrAdd<AudioSourcePool>();
}

// --- effects ---

bool AudioManager::PlaySoundEffect(const Clip& clip) {
  int id;
  return PlaySoundEffect(clip, id);
}

bool AudioManager::PlaySoundEffect(const Clip& clip, int& storeId) {
  storeId = -1;
  if (!clip) return false;
  auto found = audioClipConfigurations.find(clip);
  if (found != audioClipConfigurations.end()) return PlaySoundEffect(clip, found->second, storeId);
  LogIt::Warn(this, "Couldn't find configuration for " + std::string(clip->Name()) +
                        " AudioClip. Setting to default.");
  // This overload stores a configuration for the clip, so the warning comes once: the next call
  // finds the entry.
  return PlaySoundEffect(clip, 1, false, storeId);
}

bool AudioManager::PlaySoundEffect(const Clip& clip, float volume) {
  int id;
  return PlaySoundEffect(clip, volume, false, id);
}

bool AudioManager::PlaySoundEffect(const Clip& clip, float volume, bool looping, int& storeId) {
  storeId = -1;
  if (!clip) return false;
  // Only volume and loop are overwritten. stopBgm, isSting and channel stay as authored, or at
  // their defaults for a clip that is new here.
  AudioClipConfiguration& config = audioClipConfigurations[clip];
  config.volume = volume;
  config.loop = looping;
  return PlaySoundEffect(clip, config, storeId);
}

bool AudioManager::PlaySoundEffect(const Clip& clip, const AudioClipConfiguration& config, int& storeId) {
  storeId = -1;
  if (!clip) return false;
  // Starts of one clip within a frame would add up to a single louder sound. Asked for twice in
  // frame 120, it begins once and the second call gets false and -1.
  auto [last, isNew] = soundEffectsLastPlayed.try_emplace(clip.get());
  if (!isNew && last->second == engine::Time::Frame()) return false;
  last->second = engine::Time::Frame();

  engine::AudioSource& source = audioSourcePool().GetInstance();
  source.SetClip(clip);
  source.SetVolume(VolumeOf(config));
  source.SetLoop(config.loop);
  storeId = idGenerator++;
  soundEffects[storeId] = &source;
  source.Play();
  if (config.stopBgm) StopBackgroundMusic(kMusicFade);
  if (config.isSting) stingsPlaying.emplace_back(&source);
  return true;
}

// The set holds the clip for the second. Asked again after 0.9 s it is refused, after 1.1 s it
// plays; a refused call doesn't prolong the block.
bool AudioManager::PlaySFXOnceWithinOneSecond(const Clip& sfx) {
  if (!sfx || !m_playOnceClipsPlaying.insert(sfx).second) return false;
  StartRoutine(BlockForOneSecond(sfx));
  PlaySoundEffect(sfx);
  return true;
}

// The clip is taken by value because the routine outlives the call that started it.
engine::Routine AudioManager::BlockForOneSecond(Clip sfx) {
  co_await engine::Seconds(1);
  m_playOnceClipsPlaying.erase(sfx);
}

// The entry stays in soundEffects until RecycleFinishedSound finds the source silent. Unknown ids,
// -1 among them, do nothing.
void AudioManager::StopSoundEffect(int id) {
  auto effect = soundEffects.find(id);
  if (effect != soundEffects.end() && effect->second) effect->second->Stop();
}

bool AudioManager::IsSoundEffectPlaying(int id) const {
  auto effect = soundEffects.find(id);
  return effect != soundEffects.end() && effect->second && effect->second->IsPlaying();
}

// The three factors are multiplied: channel 0.5, clip 0.8 and user volume 0.5 give 0.2. A channel
// that was never set counts as 1.
float AudioManager::VolumeOf(const AudioClipConfiguration& config) const {
  auto channel = channelVolumes.find(config.channel);
  return (channel == channelVolumes.end() ? 1 : channel->second) * config.volume * sfxVolume();
}

float AudioManager::sfxVolume() const {
  return engine::Preferences::GetFloat(kSfxVolume, 1);
}

void AudioManager::SetSoundEffectsVolume(float volume) {
  engine::Preferences::SetFloat(kSfxVolume, engine::Clamp01(volume));
  RefreshSfxVolume();
}

void AudioManager::SetChannelVolume(int channel, float volume) {
  channelVolumes[channel] = volume;
  RefreshSfxVolume();
}

// Reaches effects that are already playing. One whose clip has no stored configuration keeps the
// volume it started with.
void AudioManager::RefreshSfxVolume() {
  for (auto& [id, source] : soundEffects) {
    if (!source || !source->Clip()) {
      LogIt::Error(this, "null audioSource or clip");
      continue;
    }
    auto config = audioClipConfigurations.find(source->Clip());
    if (config != audioClipConfigurations.end()) source->SetVolume(VolumeOf(config->second));
  }
}

// --- music ---

void AudioManager::PlayBackgroundMusic(const Clip& clip) {
  // Compared by name, so another clip object of the same name doesn't restart the music.
  Clip present = GetActiveBackgroundMusic();
  if (clip && present && present->Name() == clip->Name()) return;
  PlayBackgroundMusic(clip, 1);
}

void AudioManager::PlayBackgroundMusic(const Clip& clip, float volume) {
  PlayBackgroundMusic(clip, AudioClipConfiguration{.volume = volume});
}

void AudioManager::PlayBackgroundMusic(const Clip& clip, const AudioClipConfiguration& config) {
  if (!clip || clip == GetActiveBackgroundMusic()) return;
  engine::AudioSource& source = audioSourcePool().GetInstance();
  source.SetClip(clip);
  // Music loops whatever config.loop says.
  source.SetLoop(true);
  // Read before StopBackgroundMusic empties activeBgm. With music playing the new clip waits 1 s,
  // just as long as the old one fades; otherwise it begins at once. activeBgm is set after the
  // stop, or the new source would be the one faded out.
  float delay = activeBgm ? kMusicFade : 0;
  StopBackgroundMusic(kMusicFade);
  activeBgm = &source;
  activeBgmVolume = config.volume;
  fadeInCoroutine = StartRoutine(FadeIn(&source, delay));
}

void AudioManager::StopBackgroundMusic(float fadeDuration) {
  if (!activeBgm) return;
  // A fade-in left running would raise the volume, or start the clip, while FadeOut lowers it.
  fadeInCoroutine.Stop();
  Source stopping = std::exchange(activeBgm, nullptr);
  stoppingBgms.push_back({stopping, StartRoutine(FadeOut(stopping, fadeDuration))});
}

engine::Routine AudioManager::FadeIn(Source source, float delay) {
  if (delay > 0) co_await engine::RealSeconds(delay);
  source->SetVolume(0);
  source->Play();
  // Worked out anew at each use, so a volume change or a sting during the fade moves the goal.
  auto target = [this] { return activeBgmVolume * bgmVolume() * StingFactor(); };
  while (source->Volume() < target()) {
    co_await engine::NextFrame();
    // For a target of 0.6 a frame of 0.02 s adds 0.012, so the rise takes about kMusicFade. The
    // line after the loop takes back what the last step overshoots.
    source->SetVolume(source->Volume() + target() / kMusicFade * engine::Time::RealDelta());
  }
  source->SetVolume(target());
}

engine::Routine AudioManager::FadeOut(Source source, float duration) {
  const float volume = source->Volume();
  // A duration of 0 skips the loop, and with it the division, and stops the source at once. From
  // volume 0.8 over 1 s, 0.6 is left after 0.25 s.
  for (float passed = 0; passed < duration && volume > 0; passed += engine::Time::RealDelta()) {
    source->SetVolume(volume * (1 - passed / duration));
    co_await engine::NextFrame();
  }
  source->Stop();
}

AudioManager::Clip AudioManager::GetActiveBackgroundMusic() const {
  return activeBgm ? activeBgm->Clip() : nullptr;
}

float AudioManager::bgmVolume() const {
  return engine::Preferences::GetFloat(kBgmVolume, 1);
}

void AudioManager::SetBackgroundMusicVolume(float volume) {
  volume = engine::Clamp01(volume);
  engine::Preferences::SetFloat(kBgmVolume, volume);
  // A fade-in follows by itself. Squared, nearer to how the ear takes it.
  if (activeBgm && !fadeInCoroutine) activeBgm->SetVolume(activeBgmVolume * volume * volume * StingFactor());
}

// --- every frame, every second ---

bool AudioManager::IsSting(const engine::AudioSource& source) const {
  auto config = audioClipConfigurations.find(source.Clip());
  return config != audioClipConfigurations.end() && config->second.isSting;
}

void AudioManager::OnUpdate() {
  std::erase_if(stingsPlaying, [this](const Source& sting) {
    if (!sting) LogIt::Error(this, "null sting");
    // A recycled source may be playing another clip by now, so the clip it holds at present has to
    // be a sting as well.
    return !sting || !sting->IsPlaying() || !IsSting(*sting);
  });
  // The optional starts empty and differs from both true and false, so the first update sets the
  // music volume too.
  if (stingPlayingLastFrame == stingPlaying()) return;
  stingPlayingLastFrame = stingPlaying();
  // The user's volume stays the same; the call is made to apply the new StingFactor.
  SetBackgroundMusicVolume(bgmVolume());
}

engine::Routine AudioManager::Recycle() {
  while (true) {
    // Counted in real time, so sources come back even while game time stands still.
    co_await engine::RealSeconds(1);
    RecycleFinishedSound();
  }
}

void AudioManager::RecycleFinishedSound() {
  // Answering true also hands the source back to the pool, so the entry has to be erased with it:
  // the pool may give the source out again. A source that no longer exists is just dropped.
  auto isDone = [this](const Source& source) {
    if (source && source->IsPlaying()) return false;
    if (source) audioSourcePool().Pool(*source);
    return true;
  };
  std::erase_if(soundEffects, [&](const auto& effect) { return isDone(effect.second); });
  // Music stopped during its start delay isn't playing yet, though FadeOut still works on its
  // source; checking fading keeps it out of the pool until then.
  std::erase_if(stoppingBgms, [&](const StoppingBgm& bgm) { return !bgm.fading && isDone(bgm.source); });
}

}  // namespace game
