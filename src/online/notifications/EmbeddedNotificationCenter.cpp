/*
 * Keeps the reminders and the player's permission in one file, and shows the latest due one on a
 * strip while the window lacks the focus. Changes go to kept_ and are then written by Save, while
 * a component made in the constructor asks LatestDue at its updates. Channels are held in memory
 * only, so each run has to register them before it sends.
 */
#include "online/notifications/EmbeddedNotificationCenter.h"

#include <stdexcept>

#include "engine/base/Fields.h"
#include "engine/canvas/Text.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "online/platform/PlatformSheet.h"

namespace online {
namespace {

using engine::Files;

std::string FilePath() {
  return Files::PathOf(Files::Folder::Persistent, "Notifications.json");
}

// Keeps the strip up to date. The strip takes no input: a click gives the window the focus, which ends it.
class NotificationShade : public engine::Component {
 public:
  engine::Ref<EmbeddedNotificationCenter> center;

  void OnFocus(bool hasFocus) override { hasFocus_ = hasFocus; }

  void OnUpdate() override {
    // Asked anew at each update, so the strip also goes when its reminder is cancelled, and
    // changes when a later one falls due.
    const Notification* due = !hasFocus_ && center ? center->LatestDue() : nullptr;
    if (due) return Show(*due);
    if (strip_) engine::Destroy(strip_.Get());
  }

 private:
  void Show(const Notification& notification) {
    // Nothing clears strip_ after Destroy: the test relies on the Ref being empty once its object
    // is gone.
    if (!strip_) {
      strip_ = &engine::Instantiate(engine::Load<engine::Template>("Platform/NotificationStrip"));
      strip_->SetName("NotificationStrip");
      engine::KeepAcrossScenes(*strip_);
    }
    strip_->Find("Plate/Title")->Get<engine::Text>()->SetText(notification.title);
    strip_->Find("Plate/Message")->Get<engine::Text>()->SetText(notification.text);
  }

  // True at first, so that no strip shows until the window has reported losing the focus.
  bool hasFocus_ = true;
  engine::Ref<engine::GameObject> strip_;
};

}  // namespace

void Notification::Fields(engine::Fields& f) {
  f("id", id);
  f("channelId", channelId);
  f("title", title);
  f("text", text);
  f("color", color);
  f("fireTime", fireTime);
}

std::unique_ptr<NotificationCenter> NotificationCenter::MakeOwn() {
  return std::make_unique<EmbeddedNotificationCenter>();
}

EmbeddedNotificationCenter::EmbeddedNotificationCenter() : file_(FilePath()) {
  try {
    // A missing file reads as "{}" and is no error. If the text cannot be read, the assignment is
    // never reached and kept_ stays at its defaults.
    kept_ = engine::FromJson<Kept>(engine::Json::Parse(Files::ReadText(FilePath()).value_or("{}")));
  } catch (const std::runtime_error&) {
    Files::SetAside(FilePath());
  }

  auto& shade = engine::NewObject<NotificationShade>("NotificationShade");
  shade.center = this;
  engine::KeepAcrossScenes(shade.Object());
}

void EmbeddedNotificationCenter::Kept::Fields(engine::Fields& f) {
  // The file calls the answer "permission", unlike the field.
  f("permission", answer);
  f("notifications", notifications);
}

void EmbeddedNotificationCenter::Save() {
  file_.Write(engine::ToJson(kept_).Write());
}

void EmbeddedNotificationCenter::RegisterChannel(const NotificationChannel& channel) {
  channels_.insert(channel.id);
}

NotificationPermission EmbeddedNotificationCenter::Permission() const {
  NotificationPermission permission = kept_.answer;
  // The kept answer stands unless the setting names a permission. What the setting says is not
  // saved.
  engine::ParseEnum(engine::Settings::Get("NOTIFICATION_PERMISSION"), permission);
  return permission;
}

engine::Task<NotificationPermission> EmbeddedNotificationCenter::RequestPermission() {
  using enum NotificationPermission;
  co_await engine::NextFrame();
  if (Permission() != NotRequested) co_return Permission();

  // One question at a time.
  co_await engine::Until([] { return !engine::FindFirst<PlatformSheet>(); });
  PlatformSheet* sheet = PlatformSheet::Show("Platform/NotificationSheet");
  // Nothing is saved here, so a later request can still ask.
  if (!sheet) co_return NotRequested;
  // Any answer but "Allow", an empty one included, is kept as Denied, and the player is not asked
  // again.
  kept_.answer = co_await sheet->Answer() == "Allow" ? Allowed : Denied;
  Save();
  co_return kept_.answer;
}

void EmbeddedNotificationCenter::Send(const Notification& notification) {
  // Both checks come before the first change, so a refused notification leaves an older one with
  // its id in place.
  if (!channels_.contains(notification.channelId))
    throw std::invalid_argument("There is no channel \"" + notification.channelId + "\"");
  if (notification.text.empty() || !notification.fireTime)
    throw std::invalid_argument("A notification needs a text and a time");
  // The replacement goes to the end: after 1, 2, 3 and again 2, the order is 1, 3, 2.
  std::erase_if(kept_.notifications, [&](const Notification& each) { return each.id == notification.id; });
  kept_.notifications.push_back(notification);
  Save();
}

void EmbeddedNotificationCenter::Cancel(int id) {
  if (std::erase_if(kept_.notifications, [&](const Notification& each) { return each.id == id; })) Save();
}

void EmbeddedNotificationCenter::CancelAll() {
  // The list is emptied first, and what it held then tells whether there is anything to save.
  if (!std::exchange(kept_.notifications, {}).empty()) Save();
}

const Notification* EmbeddedNotificationCenter::LatestDue() const {
  const engine::DateTime now = engine::DateTime::UtcNow();
  const Notification* latest = nullptr;
  // Of equal times the one sent last wins: at 10:06, with 10:00, 10:05, 10:05 and 10:07 on the
  // list, it is the third. Shown ones stay on the list until they are cancelled or replaced.
  for (const Notification& each : kept_.notifications)
    if (each.fireTime <= now && (!latest || each.fireTime >= latest->fireTime)) latest = &each;
  // Points into the list, so it holds only until the next Send or Cancel.
  return latest && Permission() == NotificationPermission::Allowed ? latest : nullptr;
}

}  // namespace online
