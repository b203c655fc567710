#pragma once

#include <functional>

#include "engine/base/Ref.h"
#include "engine/routines/Routine.h"

namespace game {

class ClosePopup;
class LoadingBarPopup;

// Holds the player until the essential files are there: it asks for a connection, or for room on the device,
// shows the loading bar, and begins again when that fails. Whoever needs the files keeps one, and the flow
// ends with its keeper:
//
//   if (gate_.MustWait()) return gate_.StartFlow([this] { Enter(); });
class EssentialCDNFilesPopupFlowController : public engine::Trackable {
 public:
  // The player may close the bar, which then counts as finished.
  bool isDismissableBeforeFinishing = false;

  bool isActive() const { return isActive_; }
  // Whether the player has come so far that the village needs downloaded art.
  static bool AreDecorationAssetBundlesRequired();
  // Asks for what is missing, and tells whether the player can't go on without it.
  static bool MustWait();

  // The call-back may be empty, and may start the flow again.
  void StartFlow(std::function<void()> finishCallback);
  void EndFlow();

 private:
  void OpenQuestion();
  void OnQuestionClosed();
  engine::Routine OpenQuestionWhenCalm();
  void OpenLoadingBar();
  void CloseLoadingBar();
  void OnLoadingBarClosed();
  void OnInternetFailure();

  bool isActive_ = false;
  std::function<void()> FinishEvent;
  engine::Ref<ClosePopup> question_;
  engine::Ref<LoadingBarPopup> loadingBar_;
};

}  // namespace game
