/*
 * Separates what users of a score text need, a score, Play and an end event, from the pooled
 * component that does it with an animator and a text mesh.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "foundation/pool/BasePoolable.h"

namespace engine {
class Animator;
class AudioClip;
class TextMesh;
}  // namespace engine

namespace shooter {

class IScoreTextEffect {
 public:
  virtual ~IScoreTextEffect() = default;
  // Passes the effect itself, so one handler can serve several. ScoreTextEffect drops its handlers
  // on despawn, so subscribe again for each use.
  engine::Event<IScoreTextEffect*> AnimationEndEvent;

  virtual int Score() const = 0;
  virtual void SetScore(int score) = 0;
  virtual void Play() = 0;
};

// Points that rise from where they were won.
class ScoreTextEffect : public BasePoolable, public IScoreTextEffect {
 public:
  int Score() const override { return m_score; }
  void SetScore(int score) override;
  void Play() override { StartRoutine(PlaySequence()); }

  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Routine PlaySequence();

  std::string playParameter;
  std::shared_ptr<engine::AudioClip> sfx;
  engine::Ref<engine::Animator> animator_;
  engine::Ref<engine::TextMesh> textMesh_;
  int m_score = 0;
};

}  // namespace shooter
