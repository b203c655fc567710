/*
 * Keeps a list of texts in memory, mirrors it in one preference and posts each entry until a
 * success removes it. The two queues differ in when they send: SweepsEntrySender on Init and on
 * each Add after that, EventStore in rounds from a loop that Init starts. Both need their prefsKey
 * before they load or store, and TransmitEvent sends nothing while the endpoint is empty.
 */
#include "services/personaldata/UploadQueues.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/web/Web.h"
#include "online/Hosts.h"

namespace game {
namespace {

using engine::Log;
using engine::Preferences;

// Follows each entry in the preferences.
constexpr std::string_view kSeparator = "|?";

constexpr const char* kStoreNotInitialized = "[QOLMA PII]\nEventStore not initialized, but given an event.";

}  // namespace

ENGINE_COMPONENT(SweepsEntrySender);
ENGINE_COMPONENT(EventStore);

void UploadQueue::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("loggingEnabled", loggingEnabled);
}

// Saves at once, because an entry lost here could not be made again. Remove can leave saving for
// later: if that is lost, the entry is merely sent once more.
void UploadQueue::Append(const std::string& json) {
  entries_.push_back(json);
  SaveToPrefs();
  Preferences::Save();
}

void UploadQueue::Remove(const std::string& json) {
  auto entry = std::ranges::find(entries_, json);
  if (entry == entries_.end()) return;
  entries_.erase(entry);
  SaveToPrefs();
  Preferences::SaveSoon();
}

void UploadQueue::LoadFromPrefs() {
  entries_.clear();
  const std::string text = Preferences::GetText(prefsKey);
  // "a|?b|?" gives "a" from 0 to 1 and "b" from 3 to 4, and ends at 6. A last entry without its
  // separator is still read, and empty ones are skipped. An entry that held the separator itself
  // would come back in pieces.
  for (std::size_t begin = 0, end; begin < text.size(); begin = end + kSeparator.size()) {
    end = std::min(text.find(kSeparator, begin), text.size());
    if (end > begin) entries_.push_back(text.substr(begin, end - begin));
  }
}

void UploadQueue::SaveToPrefs() const {
  std::string text;
  for (const std::string& entry : entries_) text.append(entry).append(kSeparator);
  Preferences::SetText(prefsKey, text);
}

void UploadQueue::TransmitAll() {
  // Goes through a copy, since TransmitEvent takes entries out of the list.
  for (const std::string& entry : std::vector(entries_)) StartRoutine(TransmitEvent(entry));
}

// Takes the body by value: the routine outlives the caller's text while it waits for the answer,
// and needs it afterwards to find the entry.
engine::Routine UploadQueue::TransmitEvent(std::string body) {
  if (endpoint.empty()) co_return Log::Error(lines_.notInitialized);
  if (loggingEnabled) Log::Info(lines_.sent + body);
  const engine::WebAnswer answer = co_await engine::Web::Send(
      {.url = endpoint, .headers = {{"Content-Type", "application/json"}}, .body = body});
  // The entry stays in the list and in the preferences, ready for the next TransmitAll.
  if (!answer.IsSuccess()) co_return Log::Warning(lines_.failed + online::FailureOf(answer));
  if (loggingEnabled) Log::Info(lines_.received);
  Remove(body);
}

// --- sweepstakes ---

SweepsEntrySender::SweepsEntrySender()
    : UploadQueue({
          .notInitialized =
              "[QOLMA Sweeps] SweepsEntrySender not initialized (no selected endpoint/environment), "
              "but trying to send event.",
          .sent =
              "[QOLMA Sweeps]\nSweepstakes entry request sent. A receipt log should follow this message.\n"
              "Event Body: ",
          .failed = "[QOLMA Sweeps]\nSweepstakes entry request error: ",
          .received = "[QOLMA Sweeps]\nSweepstakes entry received.",
      }) {}

void SweepsEntrySender::OnCreate() {
  prefsKey = "QOLMA_SWEEPS";
  LoadFromPrefs();
}

void SweepsEntrySender::Init(bool isSandboxEnvironment) {
  endpoint = online::HostOf("PUBLISHER_GATEWAY_HOST") +
             (isSandboxEnvironment ? "prod/sweepstakes-test" : "prod/sweepstakes");
  // Sends what earlier sessions left behind as well as what was added before there was an
  // endpoint.
  TransmitAll();
}

void SweepsEntrySender::Add(const std::string& json) {
  Append(json);
  if (!endpoint.empty()) StartRoutine(TransmitEvent(json));
}

// --- other events ---

EventStore::EventStore()
    : UploadQueue({
          .notInitialized = kStoreNotInitialized,
          .sent = "[QOLMA PII]\nPII request sent. A receipt log should follow this message.\nEvent Body: ",
          .failed = "[QOLMA PII]\nPII request error: ",
          .received = "[QOLMA PII]\nPII request received.",
      }) {}

void EventStore::Fields(engine::Fields& f) {
  UploadQueue::Fields(f);
  f("batchSendDelaySeconds", batchSendDelaySeconds);
}

void EventStore::Init(std::string newPrefsKey, std::string newEndpoint) {
  prefsKey = std::move(newPrefsKey);
  endpoint = std::move(newEndpoint);
  LoadFromPrefs();
  // Ends the loop of an earlier Init, or two would send the same entries side by side.
  monitor_.Stop();
  monitor_ = StartRoutine(MonitorQueuedEvents());
}

// Nothing is sent from here; the entry waits for the next round of MonitorQueuedEvents.
void EventStore::Add(const std::string& json) {
  if (prefsKey.empty()) return Log::Error(kStoreNotInitialized);
  Append(json);
}

engine::Routine EventStore::MonitorQueuedEvents() {
  while (true) {
    TransmitAll();
    co_await engine::Seconds(batchSendDelaySeconds);
  }
}

}  // namespace game
