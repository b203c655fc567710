/*
 * Counts arrivals by household for the current day and refuses those beyond the limit.
 */
#include "online/server/Newcomers.h"

#include "online/server/Service.h"

namespace online {

void Newcomers::Admit(std::uint64_t source, engine::DateTime now) {
  const std::uint64_t household = HouseholdOf(source);
  if (household == 0) return;
  const std::int64_t today = now.UnixMilliseconds() / (24 * 60 * 60 * 1000);
  std::lock_guard guard(lock_);
  if (today != day_) counts_.clear();
  day_ = today;
  // Counted before the comparison: of 500 allowed, the 500th passes and the 501st throws.
  if (++counts_[household] > mostADay_)
    throw ServiceError(503, "TooManyNewcomers", "Too many have come anew from this address today");
}

}  // namespace online
