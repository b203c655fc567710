/*
 * Brings back-end errors, function errors, exceptions and plain messages into one record. The code
 * is a `BackendErrorCode` kept as an int, which `IsRefusal` casts back to decide whether trying
 * again makes sense.
 */
#include "account/backend/SimpleError.h"

#include <algorithm>

#include "online/backend/BackendError.h"
#include "online/backend/BackendRecords.h"

namespace game {
namespace {

using enum online::BackendErrorCode;

SimpleError Of(online::BackendErrorCode code, std::string message, std::string stack = {}) {
  return {static_cast<int>(code), std::move(message), std::move(stack)};
}

}  // namespace

// The name of the code takes the place of a stack, so `ToString` shows it in brackets at the end.
SimpleError SimpleError::FromTemplate(const online::BackendError& error) {
  return Of(error.code, error.message, error.CodeName());
}

SimpleError SimpleError::FromTemplate(const online::FunctionError& error) {
  // Every function error gets the same code, `FunctionFailed`, and so counts as a refusal.
  return Of(FunctionFailed, error.message, error.stackTrace);
}

SimpleError SimpleError::FromTemplate(std::string message) {
  // `Unknown` isn't among the refusals, so such an operation may be tried again.
  return Of(Unknown, std::move(message));
}

bool SimpleError::IsRefusal() const {
  static constexpr online::BackendErrorCode kRefusals[] = {Forbidden, NoSuchTeam, TeamFull, AlreadyInTeam,
                                                           FunctionFailed};
  return std::ranges::count(kRefusals, static_cast<online::BackendErrorCode>(ErrorCode)) > 0;
}

std::string SimpleError::ToString() const {
  return "Error " + std::to_string(ErrorCode) + ": " + Message + (Stack.empty() ? "" : " (" + Stack + ")");
}

SimpleError SimpleError::FromException(const std::exception& exception) {
  return Of(Unknown, exception.what());
}

SimpleError SimpleError::FailedToGrandPack() {
  return Of(ItemNotFound, "Failed to grand currency pack");
}

SimpleError SimpleError::CredentialNotFound() {
  return Of(InvalidToken, "Credential Not Found");
}

}  // namespace game
