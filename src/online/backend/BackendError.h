#pragma once

#include <string>

#include "engine/base/Enum.h"

namespace online {

// Why the back-end refused a call. The numbers are shown in logs and compared by the game: they never change.
enum class BackendErrorCode {
  Unknown = 1,
  // Seen by the client alone.
  Unreachable = 2,
  UnreadableAnswer = 3,

  MalformedCall = 10,
  UnknownCall = 11,
  WrongTitle = 12,
  ServerFailure = 13,
  Forbidden = 14,
  LimitReached = 15,

  NoSession = 20,
  NoSuchAccount = 21,
  WrongNameOrPassword = 22,
  UserNameTaken = 23,
  LinkedToAnother = 24,
  AlreadyLinked = 25,
  NotLinked = 26,
  NameRefused = 27,
  RowExists = 28,
  RowChanged = 29,

  NoSuchTeam = 40,
  TeamNameTaken = 41,
  TeamFull = 42,
  AlreadyInTeam = 43,

  ItemNotFound = 1047,
  FunctionFailed = 1210,
  InvalidToken = 1326,
};
ENGINE_ENUM(BackendErrorCode, Unknown, Unreachable, UnreadableAnswer, MalformedCall, UnknownCall, WrongTitle,
            ServerFailure, Forbidden, LimitReached, NoSession, NoSuchAccount, WrongNameOrPassword,
            UserNameTaken, LinkedToAnother, AlreadyLinked, NotLinked, NameRefused, RowExists, RowChanged,
            NoSuchTeam, TeamNameTaken, TeamFull, AlreadyInTeam, ItemNotFound, FunctionFailed, InvalidToken)

struct BackendError {
  BackendErrorCode code = BackendErrorCode::Unknown;
  std::string message;

  // "NoSession" for that code.
  std::string CodeName() const { return engine::EnumName(code); }
};

}  // namespace online
