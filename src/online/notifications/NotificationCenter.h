#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/data/DateTime.h"
#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace engine {
class Fields;
}

namespace online {

enum class NotificationPermission { NotRequested, Allowed, Denied };
ENGINE_ENUM(NotificationPermission, NotRequested, Allowed, Denied)

struct NotificationChannel {
  std::string id;
  std::string name;
  std::string description;
  int importance = 0;  // 4 is high.
};

struct Notification {
  int id = 0;
  std::string channelId;
  std::string title;
  std::string text;
  engine::Color color;
  engine::DateTime fireTime;

  void Fields(engine::Fields& f);
};

// The platform's reminders: it shows each at its time, while the player is elsewhere.
class NotificationCenter : public Replaceable<NotificationCenter> {
 public:
  static std::unique_ptr<NotificationCenter> MakeOwn();

  virtual void RegisterChannel(const NotificationChannel& channel) = 0;
  // The player is asked once for each device. Answers in a later frame.
  virtual engine::Task<NotificationPermission> RequestPermission() = 0;

  // In place of any with the same id, and also without permission. Throws std::invalid_argument for one
  // without a text, a time or a registered channel.
  virtual void Send(const Notification& notification) = 0;
  // Whether still to come or shown already.
  virtual void Cancel(int id) = 0;
  virtual void CancelAll() = 0;
};

}  // namespace online
