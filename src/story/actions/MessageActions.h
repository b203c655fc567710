#pragma once

#include <string>
#include <vector>

#include "story/actions/CollectionAction.h"

// The steps of the village's graph that show a message, an offer or a dialogue between the others.
namespace game {

class FlashSalePopup;

// Asks for a message once no other is up, and waits until it is dismissed.
class ShowInAppMessageIfAvailableAction : public CollectionAction {
 public:
  struct PayloadEntry {
    std::string key, value;

    void Fields(engine::Fields& f);
  };

  void Enter() override { FinishAfter(Request()); }
  void Fields(engine::Fields& f) override;

  std::string triggerName;
  std::vector<PayloadEntry> payload;

 private:
  engine::Routine Request();
};

// Asks for several messages, each when the one before is over, and with it any purchase that it began.
class ProcessLowItemEventAction : public CollectionAction {
 public:
  void Enter() override { FinishAfter(RequestAll()); }
  void Fields(engine::Fields& f) override;

  std::vector<std::string> eventIds;

 private:
  engine::Routine RequestAll();
};

class CheckActiveFlashSaleAction : public ShowPopupAction {
 public:
  void Enter() override;
  void Exit() override;

 private:
  void HandleDone() { Finish(); }

  engine::Ref<FlashSalePopup> popup_;
};

class OpenAllLevelsCompletedAction : public CollectionAction {
 public:
  void Enter() override;
};

// Plays a dialogue as soon as no popup is up.
class DoDialogueAction : public CollectionAction {
 public:
  void Enter() override { m_hasRun = false; }
  void Update() override;
  void Fields(engine::Fields& f) override;

  // Left empty, it is taken once from the graph's variable "unlockNPCDialog".
  std::string m_forcedDialogueId;

 private:
  bool m_hasRun = false;
};

}  // namespace game
