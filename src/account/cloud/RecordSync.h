#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"

namespace game {

class VuvavedSaveService;
struct VuvavedPlayerData;

// Brings the player's record and its copy in the cloud together: when the game asks for it, and again for as
// long as that fails. CloudSync is one try.
//
// What a sync has brought is there when the village opens next: nothing changes under the player's hand. In
// the title it is there at once, and so is another game, with which the village opens anew.
class RecordSync : public engine::Component {
 public:
  using Callback = std::function<void(bool success, const std::string& message)>;

  // One has succeeded. What it has brought may wait for the next scene.
  static inline engine::Event<> Synced;
  // What was put into play at once has won more levels, or fewer.
  static inline engine::Event<> LevelsChanged;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;

 private:
  VuvavedSaveService& Saves() const;
  bool MaySync() const;
  // Answers false at once without a network, and while another sync runs, after which this one follows.
  void Begin(Callback callback);
  engine::Routine Run(Callback callback);
  void Receive(std::shared_ptr<const VuvavedPlayerData> synced);
  engine::Routine PrepareScene(std::string sceneName);
  void PutIntoPlay();

  std::shared_ptr<const VuvavedPlayerData> received_;  // For the next scene.
  bool isInPlay_ = false;                              // The title is over.
  double next_ = 0;                                    // In real time, for what is due.
  engine::DateTime pausedAt_;
};

}  // namespace game
