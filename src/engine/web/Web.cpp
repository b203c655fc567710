/*
 * Sends each request through the worker or, where SendBy has set one, another function. The
 * worker's transfer shares the work, for its counters, and waits on a task that the work's answer
 * fulfils.
 */
#include "engine/web/Web.h"

#include "engine/base/PerRun.h"
#include "engine/web/WebWorker.h"

namespace engine {
namespace {

PerRun<std::function<WebTransfer(WebRequest)>> otherWay;

}  // namespace

std::string WebAnswer::ErrorText() const {
  // Empty for a success; a failure goes before the status.
  return !failure.empty() || IsSuccess() ? failure : "HTTP status " + std::to_string(status);
}

std::int64_t WebTransfer::Received() const {
  return work_->received;
}
std::int64_t WebTransfer::Length() const {
  return work_->length;
}

void Web::TrustOnly(std::string authorities) {
  *trustedAuthorities = std::move(authorities);
}

void Web::SendBy(std::function<WebTransfer(WebRequest)> way) {
  *otherWay = std::move(way);
}

WebTransfer Web::Send(WebRequest request) {
  if (*otherWay) return (*otherWay)(std::move(request));
  const TaskSource<WebAnswer> source;
  auto work = std::make_shared<WebWork>(std::move(request),
                                        [source](WebAnswer answer) { source.Set(std::move(answer)); });
  WebWorker::Instance().Add(work);
  return {std::move(work), source.GetTask()};
}

}  // namespace engine
