#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace game {

// Keeps envelopes of personal data in the preferences until a server has accepted them.
class UploadQueue : public engine::Component {
 public:
  const std::vector<std::string>& Entries() const { return entries_; }
  // The first that is equal.
  void Remove(const std::string& json);
  // Removes the entry when the answer is a success.
  engine::Routine TransmitEvent(std::string body);

  void LoadFromPrefs();
  void SaveToPrefs() const;

  void Fields(engine::Fields& f) override;

  // Puts the entries into the log.
  bool loggingEnabled = false;

 protected:
  // What it writes into the log.
  struct Lines {
    const char* notInitialized;
    const char* sent;
    const char* failed;
    const char* received;
  };

  explicit UploadQueue(const Lines& lines) : lines_(lines) {}

  // It is on the disk when this returns.
  void Append(const std::string& json);
  void TransmitAll();

  std::string prefsKey;
  std::string endpoint;

 private:
  Lines lines_;
  std::vector<std::string> entries_;
};

// Sends sweepstakes entries to the publisher's gateway. One that fails waits for the next Init.
class SweepsEntrySender : public UploadQueue {
 public:
  SweepsEntrySender();

  void Init(bool isSandboxEnvironment);
  void Add(const std::string& json);

 protected:
  void OnCreate() override;
};

// Sends all that it holds at regular times, to any address.
class EventStore : public UploadQueue {
 public:
  EventStore();

  void Init(std::string prefsKey, std::string endpoint);
  // After Init.
  void Add(const std::string& json);
  engine::Routine MonitorQueuedEvents();

  void Fields(engine::Fields& f) override;

  float batchSendDelaySeconds = 30;

 private:
  engine::RoutineHandle monitor_;
};

}  // namespace game
