#pragma once

#include <set>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/files/FileWriter.h"
#include "online/notifications/NotificationCenter.h"

namespace online {

// Keeps the reminders and the player's answer in a file, and shows the latest that is due as a strip while
// the window lacks the focus. The setting NOTIFICATION_PERMISSION can answer for the player.
class EmbeddedNotificationCenter : public NotificationCenter, public engine::Trackable {
 public:
  EmbeddedNotificationCenter();

  void RegisterChannel(const NotificationChannel& channel) override;
  engine::Task<NotificationPermission> RequestPermission() override;
  void Send(const Notification& notification) override;
  void Cancel(int id) override;
  void CancelAll() override;

  // In the order in which they were sent.
  const std::vector<Notification>& All() const { return kept_.notifications; }
  // Null when there is nothing to show.
  const Notification* LatestDue() const;

 private:
  struct Kept {
    NotificationPermission answer = NotificationPermission::NotRequested;
    std::vector<Notification> notifications;

    void Fields(engine::Fields& f);
  };

  NotificationPermission Permission() const;
  void Save();

  Kept kept_;
  std::set<std::string> channels_;
  engine::FileWriter file_;
};

}  // namespace online
