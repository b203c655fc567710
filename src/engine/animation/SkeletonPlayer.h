#pragma once

#include <deque>

#include "engine/animation/Skeleton.h"
#include "engine/base/Event.h"

namespace engine {

// Plays animations on numbered tracks: a higher track moves over the lower ones what it has keys for. Each
// animation passes smoothly into the next of its track.
class SkeletonPlayer {
 public:
  explicit SkeletonPlayer(std::shared_ptr<const SkeletonData> data) : data_(std::move(data)) {}

  // Both answer false, and nothing changes, for an animation that the data lacks. Play drops what is queued.
  bool Play(int track, std::string_view animation, bool loop = false);
  // Starts when the one before next reaches its end, a looping one the end of its round; at once on an empty
  // track.
  bool Queue(int track, std::string_view animation, bool loop = false);
  // Back to the lower tracks or the skeleton's own pose.
  void Clear(int track);
  void ClearAll();

  // The name of what plays on a track, also after it has reached its end; empty for none.
  std::string_view Playing(int track) const;
  float Time(int track) const;
  void SetTime(int track, float seconds);

  void Step(float seconds);
  // True when another step would change nothing: all has ended and passed over.
  bool IsAtRest() const;
  // Poses the skeleton, which must be of the same data.
  void Apply(Skeleton& skeleton) const;

  // An animation has reached its end, a looping one each time round: its name. A handler may play and queue.
  Event<const std::string&> Completed;

  float speed = 1;

 private:
  using Animation = SkeletonData::Animation;
  struct Entry {
    const Animation* animation = nullptr;  // Null lets the track fade out.
    bool loop = false;
    bool ended = false;
    float time = 0;
    float weight = 1;  // Grows to 1 while it takes over from the entries before it.
    unsigned number = 0;
  };
  struct Next {
    const Animation* animation = nullptr;
    bool loop = false;
  };
  struct Track {
    std::vector<Entry> entries;  // The last one plays; those before it fade.
    std::deque<Next> queue;
  };

  const Entry* Current(int track) const;
  void Start(int track, Next next);
  void StartNext(int track);
  void Begin(int track, Next next);
  void Fade(Track& track, float seconds);
  void Advance(int track, float seconds);
  void Apply(const Track& track, std::size_t index, Skeleton& skeleton) const;

  std::shared_ptr<const SkeletonData> data_;
  std::vector<Track> tracks_;
  unsigned lastNumber_ = 0;
};

}  // namespace engine
