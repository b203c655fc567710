/*
 * Keeps the open requests under rising numbers and closes each through a routine that waits some
 * frames and then calls back with false. Request also passes its trigger on as a named event. The
 * requests are held outside the component, so the static methods share them.
 */
#include "services/messages/IAM.h"

#include <map>

#include "engine/base/PerRun.h"
#include "engine/routines/Routine.h"
#include "foundation/collections/ActionExtensions.h"
#include "services/publisher/VEZManager.h"

namespace game {
namespace {

constexpr int kFramesOfRequest = 5;

struct Requests {
  int made = 0;
  std::map<int, IAM::OnDismissed> open;
  std::string lastRequestor;
};

engine::PerRun<Requests> requests;

engine::Routine End(int number, int frames) {
  co_await engine::Frames(frames);
  // Taking the entry out before the call makes it run only once: if Dismiss has closed request 3,
  // the End still waiting for 3 finds nothing.
  auto request = requests->open.extract(number);
  if (request && request.mapped()) request.mapped()(false);
}

}  // namespace

ENGINE_COMPONENT(IAM);

void IAM::Init() {
  if (!Instance()) SetInstance(this);
}

void IAM::Request(const std::string& trigger, const Payload& payload, OnDismissed onDismissed,
                  const std::string& requestor) {
  const int number = ++requests->made;
  requests->open[number] = std::move(onDismissed);
  requests->lastRequestor = requestor;
  engine::StartRoutine(End(number, kFramesOfRequest), Instance());
  VEZManager::Instance().SDK.NamedEvent(trigger, payload);
}

engine::Routine IAM::CheckSpecialSales() {
  Dispatch([] { Request("iam.screen.checkVuvavedSale"); });
  for (const char* number : {"", "2", "3", "4", "5"}) {
    co_await engine::Seconds(0.1);
    Dispatch([&] { Request(std::string("iam.screen.checkSales") + number); });
  }
}

void IAM::Dismiss() {
  // The number is fixed now, so a request made before the next frame stays open. Before the first
  // request it is 0, which no entry has.
  engine::StartRoutine(End(requests->made, 1), Instance());
}

IAMState IAM::InAppMessageStatus() {
  return requests->open.empty() ? IAMState::IDLE : IAMState::CHECKING;
}

const std::string& IAM::lastRequestor() {
  return requests->lastRequestor;
}

}  // namespace game
