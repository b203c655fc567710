#include "support/WebSimulation.h"

#include <chrono>
#include <future>
#include <memory>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/objects/World.h"
#include "engine/web/WebWorker.h"

namespace game {
namespace {

using engine::TaskSource;
using engine::Time;
using engine::WebAnswer;
using engine::WebRequest;
using engine::WebTransfer;
using engine::WebWork;
using engine::WebWorker;

// Real seconds: a server that is silent for so long without having said so is broken.
constexpr double kPatience = 120;

struct Hanging {
  TaskSource<WebAnswer> source;
  WebAnswer answer;
  double until;
};

engine::PerRun<std::vector<Hanging>> hanging;

void EndOverdue() {
  std::erase_if(*hanging, [](Hanging& one) {
    if (Time::Real() < one.until) return false;
    one.answer.failure = WebWork::kSilent;
    one.source.Set(std::move(one.answer));
    return true;
  });
}

const bool endsOverdue = engine::AddFrameStep(engine::FramePhase::Input, 0, EndOverdue);

WebTransfer Send(const WebSimulation& simulation, WebRequest request) {
  const bool connects = request.url.starts_with("file://") || simulation.connects(request);
  const double limit =
      request.totalLimit > 0 ? std::min(request.totalLimit, request.silenceLimit) : request.silenceLimit;
  request.connectLimit = request.silenceLimit = kPatience;
  request.totalLimit = 0;
  const auto answered = std::make_shared<std::promise<WebAnswer>>();
  const auto work = std::make_shared<WebWork>(
      std::move(request), [answered](WebAnswer answer) { answered->set_value(std::move(answer)); });
  const TaskSource<WebAnswer> source;
  const WebTransfer transfer(work, source.GetTask());
  if (!connects) {
    source.Set({.failure = "There is no connection"});
    return transfer;
  }

  std::future<WebAnswer> answer = answered->get_future();
  const int stalls = simulation.stalls();
  WebWorker::Instance().Add(work);
  while (simulation.stalls() == stalls) {
    const bool isThere = answer.wait_for(std::chrono::milliseconds(1)) == std::future_status::ready;
    if (!isThere || simulation.stalls() != stalls) continue;
    source.Set(answer.get());
    return transfer;
  }
  work->isGivenUp = true;
  WebWorker::Instance().Wake();
  hanging->push_back({source, answer.get(), Time::Real() + limit});
  return transfer;
}

}  // namespace

void WebSimulation::Begin(WebSimulation simulation) {
  engine::Web::SendBy([simulation = std::move(simulation)](WebRequest request) {
    return Send(simulation, std::move(request));
  });
}

}  // namespace game
