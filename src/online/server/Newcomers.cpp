#include "online/server/Newcomers.h"

#include "online/server/Service.h"

namespace online {

void Newcomers::Admit(std::uint64_t source, engine::DateTime now) {
  if (!HasAddress(source)) return;
  // A household may have 256 of the networks by which IPv6 is told apart.
  const std::uint64_t household = source >> 32 == 0 ? source : source >> 8;
  const std::int64_t today = now.UnixMilliseconds() / (24 * 60 * 60 * 1000);
  std::lock_guard guard(lock_);
  if (today != day_) counts_.clear();
  day_ = today;
  if (++counts_[household] > mostADay_)
    throw ServiceError(503, "TooManyNewcomers", "Too many have come anew from this address today");
}

}  // namespace online
