#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/routines/Routine.h"

namespace game {

class CinematicDatabase;

// Which dialogue to play, and how:
//
//   co_await PlayDialogue(database, {.id = "RescueLevelFTUE_Dialog", .popupKey = Dialogue::kBottomPopup});
struct Dialogue {
  static constexpr const char* kPopup = "CinematicPopup";
  static constexpr const char* kBottomPopup = "CinematicBottomPopup";
  static constexpr const char* kForcePlayPopup = "CinematicForcePlayPopup";
  static constexpr const char* kProgressionPopup = "CinematicShowProgressionPopup";
  static constexpr const char* kCoinPopup = "CinematicCoinPopup";
  static constexpr const char* kWumpleBarPopup = "CinematicWumpleBarPopup";

  enum class Opening {
    CloseOthers,
    InFront,
    Beside,  // What is open stays so, below it.
  };

  std::string id;
  std::string popupKey = kPopup;
  Opening opening = Opening::CloseOthers;
  // For the {0} and so on of the first line.
  std::vector<std::string> firstLineData = {};
  // After each line is shown, with its index.
  std::function<void(int)> onLine = {};
  // When the player goes on by a tap on the picture of Play, which kForcePlayPopup has.
  std::function<void()> onPlay = {};
  // With this, it ends when that holds and no sooner: its last line stays, and lets touches through.
  std::function<bool()> until = {};
};

// Over when the player has read or skipped it, and its popup has been told to close. It waits for a popup
// that another dialogue still has, and begins anew after one that pushed it aside. One that the table lacks
// is logged, and opens nothing.
engine::Routine PlayDialogue(std::shared_ptr<CinematicDatabase> database, Dialogue dialogue);
// The same for one that lies over another popup: over when it can't be seen any more.
engine::Routine PlayDialogueOverPopup(std::shared_ptr<CinematicDatabase> database, Dialogue dialogue);

}  // namespace game
