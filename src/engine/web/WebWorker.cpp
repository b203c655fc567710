/*
 * Runs web transfers on one background thread through a curl multi handle. Add only appends to a
 * locked queue and wakes the thread; the loop moves the queue into its own map, ends transfers
 * that report a fault, lets curl advance the rest and ends those it calls done. The map belongs to
 * that thread until the destructor has joined it.
 */
#include "engine/web/WebWorker.h"

namespace engine {

WebWorker& WebWorker::Instance() {
  static WebWorker worker;
  return worker;
}

WebWorker::WebWorker() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  lines_ = curl_multi_init();
  thread_ = std::thread([this] { Run(); });
}

WebWorker::~WebWorker() {
  stopping_ = true;
  // Cuts short a poll that could otherwise hold up the join for a minute.
  Wake();
  thread_.join();
  while (!active_.empty()) End(active_.begin(), "The game has ended");
  curl_multi_cleanup(lines_);
}

void WebWorker::Add(Work work) {
  {
    std::lock_guard guard(lock_);
    added_.push_back(std::move(work));
  }
  Wake();
}

void WebWorker::Run() {
  while (!stopping_) {
    BeginAdded();
    EndFaulty();
    int running = 0, left = 0;
    curl_multi_perform(lines_, &running);
    while (CURLMsg* message = curl_multi_info_read(lines_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      CURLcode result = message->data.result;
      auto ended = active_.find(message->easy_handle);
      End(ended, ended->second->FailureOf(result));
    }
    // Sleeps until something moves or the game wants something; silence is looked for four times a second.
    curl_multi_poll(lines_, nullptr, 0, active_.empty() ? 60'000 : 250, nullptr);
  }
}

void WebWorker::BeginAdded() {
  std::vector<Work> added;
  {
    std::lock_guard guard(lock_);
    // With the lock free again, Begin and End may themselves call Add without a deadlock.
    added.swap(added_);
  }
  for (Work& work : added) {
    if (CURL* line = work->Begin()) {
      curl_multi_add_handle(lines_, line);
      active_.emplace(line, std::move(work));
    } else {
      work->End({});
    }
  }
}

void WebWorker::EndFaulty() {
  for (auto at = active_.begin(); at != active_.end();) {
    std::string fault = at->second->FaultNow();
    at = fault.empty() ? std::next(at) : End(at, fault);
  }
}

WebWorker::Active::iterator WebWorker::End(Active::iterator at, const std::string& failure) {
  curl_multi_remove_handle(lines_, at->first);
  at->second->End(failure);
  return active_.erase(at);
}

}  // namespace engine
