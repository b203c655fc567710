#pragma once

#include <memory>

#include "content/characters/BaseCollectionController.h"

namespace engine {
class AudioClip;
class StateGraph;
}  // namespace engine

namespace game {

class ChallengeModeHUD;
class CollectionHudManager;
class Quest;

// Sets the village up and then lets its state graph run. After a long absence it opens the village anew, so
// that the player meets whatever has happened meanwhile.
class CollectionController : public BaseCollectionController {
 public:
  static constexpr const char* kScene = "Collection";
  static constexpr const char* LASTTIMEPAUSEGAME = "LASTTIMEPAUSE";
  static constexpr int MINUTESTORELOAD = 30;

  engine::StateGraph* CollectionFSM() const;
  // Also has the graph congratulate, once, who has played all levels.
  void InitializeChallengesMode();
  void InitializeAreaChallengesMode();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void OnPause(bool isPaused) override;
  void OnFocus(bool hasFocus) override { OnPause(!hasFocus); }

 private:
  void CheckTimePaused();
  void QuestManagerOnQuestProgressChangeEvent(const Quest& quest, int oldProgress, int newProgress);

  std::shared_ptr<engine::AudioClip> m_defaultMusic;
  engine::Ref<CollectionHudManager> m_hud;
  engine::Ref<engine::StateGraph> m_collectionFSM;
  engine::Ref<ChallengeModeHUD> m_challengeModeHUD;
};

}  // namespace game
