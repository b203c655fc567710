#pragma once

#include <exception>
#include <string>

namespace online {
struct BackendError;
struct FunctionError;
}  // namespace online

namespace game {

// Why an operation of the back-end failed; with code 0 it didn't.
struct SimpleError {
  int ErrorCode = 0;
  std::string Message;
  std::string Stack;

  static SimpleError FromTemplate(const online::BackendError& error);
  static SimpleError FromTemplate(const online::FunctionError& error);
  static SimpleError FromTemplate(std::string message);
  static SimpleError FromException(const std::exception& exception);
  static SimpleError FailedToGrandPack();
  static SimpleError CredentialNotFound();

  // Whether the server was asked and won't do it. To try again is no use.
  bool IsRefusal() const;
  // Code, message and stack in one line.
  std::string ToString() const;

  bool operator==(const SimpleError&) const = default;
};

}  // namespace game
