/*
 * Replaces the engine's way of sending web requests with one that carries out each transfer on the
 * spot and can spoil it with a planned fault. Send picks the fault, adjusts the request to it,
 * waits for the worker and lets Spoil alter the answer. A stalled request never leaves: it is
 * parked in a list, which a step of each frame searches for those whose time is up.
 */
#include "support/WebSimulation.h"

#include <future>
#include <memory>
#include <vector>

#include "engine/base/PerRun.h"
#include "engine/files/Files.h"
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
using online::Fault;

// Real seconds: a server that is silent for so long is broken.
constexpr double kPatience = 120;
constexpr std::string_view kNonsense = "<html>\xFF{\"";

struct Hanging {
  TaskSource<WebAnswer> source;
  double until;
};

engine::PerRun<std::vector<Hanging>> hanging;

void EndOverdue() {
  std::erase_if(*hanging, [](Hanging& one) {
    if (Time::Real() < one.until) return false;
    one.source.Set({.failure = "The line has been silent for too long"});
    return true;
  });
}

const bool endsOverdue = engine::AddFrameStep(engine::FramePhase::Input, 0, EndOverdue);

// The answer passes unchanged without a fault, and also for Stall, which never gets here.
WebAnswer Spoil(WebAnswer answer, std::optional<Fault> fault, const std::string& file) {
  if (fault == Fault::Refuse) {
    answer.status = 503;
    answer.body = R"({"error":"ServiceUnavailable","message":"The service is not available"})";
  }
  if (fault == Fault::Garble) {
    if (file.empty()) {
      answer.body = kNonsense;
    } else if (answer.IsSuccess()) {
      // The transfer has already written the file, so the nonsense must go over it; a failed
      // answer is left alone.
      EXPECT_TRUE(engine::Files::Write(file, kNonsense));
    }
  }
  if (fault == Fault::Cut) {
    answer.body.resize(answer.body.size() / 2);
    answer.failure = "The line broke";
  }
  return answer;
}

WebTransfer Send(const WebSimulation& simulation, WebRequest request) {
  // Taken before the limits are overwritten below. A total of 10 with a silence of 30 gives 10; a
  // total of 0 counts as none and gives 30.
  const double limit =
      request.totalLimit > 0 ? std::min(request.totalLimit, request.silenceLimit) : request.silenceLimit;
  const bool connects = simulation.connects(request);
  const std::optional<Fault> fault = connects ? simulation.faults.Take(request) : std::nullopt;
  // Kept because the request may lose its file below and is then moved away.
  const std::string file = request.file;
  // A server that refuses still tells its time.
  if (fault == Fault::Refuse) request = {.url = request.url.substr(0, request.url.find('/', 8)) + "/"};
  // Nothing of a file that breaks off may take its place.
  if (fault == Fault::Cut) request.file.clear();
  request.connectLimit = request.silenceLimit = kPatience;
  request.totalLimit = 0;

  const auto answered = std::make_shared<std::promise<WebAnswer>>();
  const auto work = std::make_shared<WebWork>(
      std::move(request), [answered](WebAnswer answer) { answered->set_value(std::move(answer)); });
  const TaskSource<WebAnswer> source;
  if (!connects) {
    source.Set({.failure = "There is no connection"});
  } else if (fault == Fault::Stall) {
    hanging->push_back({source, Time::Real() + limit});
  } else {
    engine::WebWorker::Instance().Add(work);
    // Blocks until the worker has called back, so the next request cannot overtake this one.
    source.Set(Spoil(answered->get_future().get(), fault, file));
  }
  return {work, source.GetTask()};
}

}  // namespace

// The sender keeps its own copy of the simulation, but faults is a reference: what it refers to
// must outlive the sender.
void WebSimulation::Begin(WebSimulation simulation) {
  engine::Web::SendBy([simulation = std::move(simulation)](WebRequest request) {
    return Send(simulation, std::move(request));
  });
}

}  // namespace game
