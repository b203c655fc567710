/*
 * Threads queue by a Place on their own stack, which waiting_ points to, so a Place leaves the
 * list in the same locked step that ends its waiting. Turn's constructor counts, inserts and
 * waits; its destructor hands the turn on through EndTurn and CallNext. All share one condition
 * variable, hence notify_all: notify_one could wake a thread whose own state has not changed.
 */
#include "online/backend/service/FairQueue.h"

#include <algorithm>

#include "online/backend/service/PlayerCall.h"
#include "online/server/Server.h"

namespace online {
namespace {

constexpr engine::TimeSpan kRemembered{15 * engine::TimeSpan::kMinute};

}  // namespace

FairQueue::Turn::Turn(FairQueue& queue, std::uint64_t source) : queue_(queue) {
  std::unique_lock lock(queue.lock_);
  Place place{queue.CountAsked(source)};
  queue.Insert(place);
  queue.changed_.wait(lock, [&] { return place.state != Place::Waits; });
  Require(place.state == Place::HasTurn, BackendErrorCode::LimitReached,
          "Too many ask for this at once: try again");
  if (!queue.server_.IsEnding()) return;
  // No destructor runs for a constructor that throws, so the turn is given back here, still under
  // the lock.
  queue.EndTurn();
  throw ServiceError(503, "ServerEnds", "The server ends: try again later");
}

FairQueue::Turn::~Turn() {
  std::lock_guard lock(queue_.lock_);
  queue_.EndTurn();
}

int FairQueue::CountAsked(std::uint64_t source) {
  const engine::DateTime now = server_.Now();
  if (!IsRecent(since_, kRemembered, now)) {
    asked_.clear();
    since_ = now;
  }
  return asked_[HouseholdOf(source)]++;
}

void FairQueue::Insert(Place& place) {
  // Of equals the last comes first, or those who all begin at once would fill the queue for a moment.
  waiting_.insert(std::ranges::lower_bound(waiting_, place.askedBefore, {}, &Place::askedBefore), &place);
  CallNext();
  if (waiting_.size() <= mostWaiting_) return;
  waiting_.back()->state = Place::IsRefused;
  waiting_.pop_back();
  changed_.notify_all();
}

void FairQueue::CallNext() {
  if (waiting_.empty() || working_ == mostAtOnce_) return;
  waiting_.front()->state = Place::HasTurn;
  waiting_.pop_front();
  ++working_;
  changed_.notify_all();
}

void FairQueue::EndTurn() {
  --working_;
  CallNext();
}

}  // namespace online
