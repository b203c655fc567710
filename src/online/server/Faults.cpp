/*
 * Picks the fault for a request from a list of targets, with one lock around every access.
 */
#include "online/server/Faults.h"

namespace online {

void Faults::Add(Fault fault, Target target) {
  std::lock_guard guard(lock_);
  faults_.emplace_back(fault, std::move(target));
}

void Faults::Clear() {
  std::lock_guard guard(lock_);
  faults_.clear();
}

bool Faults::IsEmpty() const {
  std::lock_guard guard(lock_);
  return faults_.empty();
}

int Faults::Stalls() const {
  std::lock_guard guard(lock_);
  return stalls_;
}

std::optional<Fault> Faults::Take(const std::string& service, const std::string& call,
                                  const std::string& name) {
  std::lock_guard guard(lock_);
  for (auto& [fault, target] : faults_) {
    bool fits = (target.service.empty() || target.service == service) &&
                (target.call.empty() || target.call == call || target.call == name);
    if (!fits || target.times == 0) continue;
    // A target that still waits uses up one request while the search goes on, so a later one may
    // hold meanwhile. With after 2 and times 1, the third fitting request fails and the rest pass.
    if (target.after == 0) {
      --target.times;
      if (fault == Fault::Stall) ++stalls_;
      return fault;
    }
    --target.after;
  }
  return {};
}

}  // namespace online
