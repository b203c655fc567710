/*
 * Keeps a list of entries for each track, of which the last one plays while those before it give
 * way. Play, Queue and Clear change the lists through Begin, Step moves weights and times, and
 * Apply only reads them to pose a skeleton. Completed is raised in the middle of Step and its
 * handlers may call back in, so tracks are reached by index there and looked up again afterwards.
 */
#include "engine/animation/SkeletonPlayer.h"

#include <algorithm>

namespace engine {

bool SkeletonPlayer::Play(int track, std::string_view animation, bool loop) {
  const Animation* found = data_->FindAnimation(animation);
  if (!found) return false;
  Start(track, {found, loop});
  return true;
}

bool SkeletonPlayer::Queue(int track, std::string_view animation, bool loop) {
  if (Playing(track).empty()) return Play(track, animation, loop);
  const Animation* found = data_->FindAnimation(animation);
  if (!found) return false;
  Track& to = tracks_[track];
  to.queue.push_back({found, loop});
  // What has already ended won't end again.
  if (to.entries.back().ended) StartNext(track);
  return true;
}

void SkeletonPlayer::Clear(int track) {
  // An entry without an animation takes over like any other, which fades the track out; Fade
  // removes it once it stands alone.
  if (!Playing(track).empty()) Start(track, {});
}

void SkeletonPlayer::ClearAll() {
  for (std::size_t i = 0; i < tracks_.size(); ++i) Clear(static_cast<int>(i));
}

const SkeletonPlayer::Entry* SkeletonPlayer::Current(int track) const {
  if (track < 0 || track >= static_cast<int>(tracks_.size()) || tracks_[track].entries.empty())
    return nullptr;
  const Entry& entry = tracks_[track].entries.back();
  return entry.animation ? &entry : nullptr;
}

std::string_view SkeletonPlayer::Playing(int track) const {
  const Entry* entry = Current(track);
  return entry ? std::string_view(entry->animation->name) : std::string_view();
}

float SkeletonPlayer::Time(int track) const {
  const Entry* entry = Current(track);
  return entry ? entry->time : 0;
}

void SkeletonPlayer::SetTime(int track, float seconds) {
  if (!Current(track)) return;
  Entry& entry = tracks_[track].entries.back();
  float length = entry.animation->length;
  // Times before the start count as 0. With a length of 2, 5 seconds become 1 in a loop and 2
  // otherwise.
  entry.time = entry.loop ? std::fmod(std::max(seconds, 0.0f), length) : std::clamp(seconds, 0.0f, length);
  // The end can be reached, and announced, once more from here.
  entry.ended = false;
}

void SkeletonPlayer::Start(int track, Next next) {
  if (track >= static_cast<int>(tracks_.size())) tracks_.resize(track + 1);
  Track& to = tracks_[track];
  to.queue.clear();
  Begin(track, next);
}

void SkeletonPlayer::StartNext(int track) {
  Next next = tracks_[track].queue.front();
  tracks_[track].queue.pop_front();
  Begin(track, next);
}

void SkeletonPlayer::Begin(int track, Next next) {
  std::vector<Entry>& entries = tracks_[track].entries;
  Entry entry{next.animation, next.loop};
  entry.number = ++lastNumber_;
  // A figure that has just appeared shows its first animation at once.
  bool first = track == 0 && entries.empty();
  // Fade divides by mix for weights below 1, so without a mix time an entry must start at 1.
  entry.weight = first || data_->mix <= 0 ? 1.0f : 0.0f;
  if (entry.weight == 1) entries.clear();
  entries.push_back(entry);
}

void SkeletonPlayer::Step(float seconds) {
  seconds *= speed;
  // Handlers may add tracks.
  for (std::size_t i = 0; i < tracks_.size(); ++i) {
    // Fade leaves the time of the last entry to Advance, so that it isn't moved twice.
    Fade(tracks_[i], seconds);
    Advance(static_cast<int>(i), seconds);
  }
}

void SkeletonPlayer::Fade(Track& track, float seconds) {
  std::vector<Entry>& entries = track.entries;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    Entry& entry = entries[i];
    if (entry.weight < 1) entry.weight = std::min(entry.weight + seconds / data_->mix, 1.0f);
    bool last = i + 1 == entries.size();
    if (last || !entry.animation || entry.ended) continue;
    entry.time += seconds;
    if (entry.loop) entry.time = std::fmod(entry.time, entry.animation->length);
  }
  // Whatever lies below one that has taken over entirely is not seen any more.
  auto whole =
      std::find_if(entries.rbegin(), entries.rend(), [](const Entry& entry) { return entry.weight >= 1; });
  // base() - 1 is the whole entry itself, which stays: of the weights 1, 1 and 0.3 only the first
  // goes.
  if (whole != entries.rend()) entries.erase(entries.begin(), whole.base() - 1);
  if (entries.size() == 1 && !entries[0].animation) entries.clear();
}

void SkeletonPlayer::Advance(int track, float seconds) {
  while (const Entry* current = Current(track)) {
    if (current->ended) return;
    Entry& entry = tracks_[track].entries.back();
    entry.time += seconds;
    const Animation& animation = *entry.animation;
    if (entry.time < animation.length) return;

    seconds = entry.time - animation.length;
    // Set before the event, so that a Queue from a handler finds the entry ended and starts the
    // new one at once.
    entry.ended = !entry.loop;
    entry.time = entry.loop ? 0 : animation.length;
    // Copied, because a handler may cause the entries to move in memory. The number also tells a
    // fresh start of the same animation apart.
    unsigned number = entry.number;
    Completed(animation.name);
    // A handler may have started another one, which then has the rest of the time.
    current = Current(track);
    if (current && current->number == number && !tracks_[track].queue.empty()) StartNext(track);
  }
}

bool SkeletonPlayer::IsAtRest() const {
  // A looping entry never counts as ended, so it keeps its track from being at rest.
  return std::ranges::all_of(tracks_, [](const Track& track) {
    return track.entries.empty() ||
           (track.entries.size() == 1 && track.entries[0].ended && track.entries[0].weight >= 1);
  });
}

void SkeletonPlayer::Apply(Skeleton& skeleton) const {
  // Starts from the data's pose each time, so nothing piles up between calls; higher tracks then
  // blend over lower ones.
  skeleton.ResetPose();
  for (const Track& track : tracks_)
    for (std::size_t i = 0; i < track.entries.size(); ++i)
      if (track.entries[i].animation) Apply(track, i, skeleton);
  skeleton.Arrange();
}

void SkeletonPlayer::Apply(const Track& track, std::size_t index, Skeleton& skeleton) const {
  const Entry& entry = track.entries[index];
  // A later entry that moves the same thing passes over from this one's value; one that doesn't lets it fade.
  auto share = [&](auto moves) {
    // Take this entry at 1 and a later one at 0.25. If the later one doesn't move the same thing,
    // this one counts 0.75; if it does, this one keeps 1, and a turn from 40 to 80 degrees stands
    // at 50.
    float weight = entry.weight;
    for (std::size_t i = index + 1; i < track.entries.size(); ++i) {
      const Entry& later = track.entries[i];
      if (later.animation && moves(*later.animation)) break;
      weight *= 1 - later.weight;
    }
    return weight;
  };

  for (const SkeletonData::BoneKeys& keys : entry.animation->bones) {
    BonePose& pose = skeleton.bones[keys.bone];
    // Targets build on the data's pose, not on what lower tracks made of it, so a higher track
    // replaces their values instead of adding to them.
    const BonePose& own = data_->bones[keys.bone].pose;
    auto weigh = [&](SkeletonData::Channel channel) {
      if (!(keys.channels & channel)) return 0.0f;
      return share([&](const Animation& later) { return (later.boneChannels[keys.bone] & channel) != 0; });
    };
    if (float weight = weigh(SkeletonData::Rotate); weight > 0) {
      float target = own.rotation + keys.rotation.Evaluate(entry.time);
      // A partial turn goes the short way: from 350 to 10 the difference of -340 becomes 20, and
      // half of it leads to 360.
      pose.rotation +=
          weight < 1 ? std::remainder(target - pose.rotation, 360.0f) * weight : target - pose.rotation;
    }
    if (float weight = weigh(SkeletonData::Move); weight > 0) {
      Vec2 move{keys.x.Evaluate(entry.time), keys.y.Evaluate(entry.time)};
      pose.position = Lerp(pose.position, own.position + move, weight);
    }
    if (float weight = weigh(SkeletonData::Scale); weight > 0) {
      Vec2 scale{keys.scaleX.Evaluate(entry.time), keys.scaleY.Evaluate(entry.time)};
      pose.scale = Lerp(pose.scale, own.scale * scale, weight);
    }
  }
  // As soon as a newer entry begins, even one without an animation, the pieces of this one no
  // longer count.
  for (const SkeletonData::SlotKeys& keys : entry.animation->slots) {
    Skeleton::SlotState& slot = skeleton.slots[keys.slot];
    // Pieces can't pass into each other: those of the newest animation show.
    if (!keys.pieces.empty() && index + 1 == track.entries.size())
      slot.piece = KeyAt(keys.pieces, entry.time).value;
    if (!keys.color) continue;
    float weight = share([&](const Animation& later) { return later.tintsSlot[keys.slot]; });
    slot.color = Lerp(slot.color, data_->slots[keys.slot].color * keys.color->Evaluate(entry.time), weight);
  }
}

}  // namespace engine
