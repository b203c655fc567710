/*
 * Keeps the open calls in the record's own list, each under its kind, receipt and server host;
 * those for another host stay there, but match nothing until that host is set again.
 */
#include "playerdata/saving/UnansweredCalls.h"

#include <algorithm>

#include "engine/machine/Settings.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

std::vector<UnansweredCall>& All() {
  // Needs the save service: the record isn't checked for null.
  return VuvavedSaveService::Record()->copy.unanswered;
}

UnansweredCall CallOf(const char* kind, const std::string& receipt) {
  return {kind, receipt, engine::Settings::Get("SERVER_HOST")};
}

}  // namespace

void UnansweredCalls::Add(const std::string& receipt) const {
  AddOnce(All(), CallOf(kind, receipt));
  // Servers forget, too.
  constexpr std::ptrdiff_t kMost = 64;
  const auto isOfKind = [this](const UnansweredCall& call) { return call.kind == kind; };
  // Counts a kind across all hosts. The 65th call pushes out the first of its kind in the list,
  // whichever server that was for.
  if (std::ranges::count_if(All(), isOfKind) > kMost) All().erase(std::ranges::find_if(All(), isOfKind));
}

bool UnansweredCalls::Settle(const std::string& receipt) const {
  return std::erase(All(), CallOf(kind, receipt)) > 0;
}

std::vector<std::string> UnansweredCalls::Receipts() const {
  std::vector<std::string> receipts;
  // The call's own receipt goes into the comparison, so just kind and host decide.
  for (const UnansweredCall& call : All())
    if (call == CallOf(kind, call.receipt)) receipts.push_back(call.receipt);
  return receipts;
}

}  // namespace game
