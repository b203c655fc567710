#pragma once

#include <functional>
#include <string>

#include "engine/base/Json.h"
#include "engine/routines/Task.h"

namespace online {

struct ServiceRequest {
  std::string service;
  std::string call;
  engine::Json body;  // An object, or null for an empty one.
  // Who asks, such as a session's ticket; the service reads it by Call::Token.
  std::string token;
  double timeLimit = 15;  // Seconds.
  // The setting that names the server; see HostOf.
  std::string hostSetting = "SERVER_HOST";
};

struct ServiceAnswer {
  enum class Outcome {
    Success,
    Refused,   // The server said no, and nothing was done.
    NoAnswer,  // No line, a broken one, or too late. The call may have been done all the same.
    Garbled,   // What came is no JSON. The call may have been done all the same.
  };

  bool IsSuccess() const { return outcome == Outcome::Success; }

  Outcome outcome = Outcome::NoAnswer;
  int status = 0;  // Of HTTP; 0 when no server answered.
  engine::Json body;
  // Of a failure: what the ServiceError said, else "NoAnswer", "Garbled" or "HttpError". Fit for the log.
  std::string error;
  int code = 0;
  std::string message;
};

// Calls a JsonService. The answer comes exactly once, on the main thread, in a later frame, and by the time
// limit at the latest; a failure is an answer too.
engine::Task<ServiceAnswer> CallService(ServiceRequest request);
void CallService(ServiceRequest request, std::function<void(const ServiceAnswer&)> onAnswer);

}  // namespace online
