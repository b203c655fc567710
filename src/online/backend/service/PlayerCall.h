#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "online/backend/BackendError.h"
#include "online/server/Service.h"

namespace online {

// What a handler of the back-end works with, inside the transaction of its call.
struct PlayerCall {
  Transaction& db;
  engine::DateTime now;
  // The session's player; empty in a sign-in.
  std::string playerId;
  // Set by a server function whose answer needs slow work, but no database: that is done after the
  // transaction, where it holds up nobody else.
  std::function<void(engine::Json& result)> afterwards;
};

// Whether it began less than so long ago. What a clock that ran ahead has put as far into the future is over,
// but not what began while the caller was waiting, or just before the clock was put right by a second.
inline bool IsRecent(engine::DateTime began, engine::TimeSpan length, engine::DateTime now) {
  return began < now + length && now < began + length;
}

// Ends a call and undoes all that it wrote. The message goes to the caller: no secret belongs in it.
class Refusal : public ServiceError {
 public:
  Refusal(BackendErrorCode code, const std::string& message);
};

inline constexpr std::size_t kLongestKey = 128;

// Each throws a Refusal.
void Require(bool condition, BackendErrorCode otherwise, std::string_view message);
void RequireSize(std::string_view what, std::size_t size, std::size_t most);
// A name, id or key: UTF-8 without control characters, of so many characters.
void RequireText(std::string_view what, std::string_view text, std::size_t least = 1,
                 std::size_t most = kLongestKey,
                 BackendErrorCode otherwise = BackendErrorCode::MalformedCall);

// Whether nothing of a name would be seen: it has only spaces, or characters that have no shape.
bool IsBlank(std::string_view text);

// Whether a request's list of keys asks for this one: an empty list asks for all.
bool Selects(const std::vector<std::string>& keys, std::string_view key);

// Members that the record lacks are ignored; one of the wrong kind is refused.
template <class T>
T ReadRequest(const engine::Json& json) {
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  T request{};
  engine::FieldType<T>::Read(request, json, reader);
  if (!reader.Problems().empty()) throw Refusal(BackendErrorCode::MalformedCall, reader.Problems().front());
  return request;
}

// Of a list or record that travels as JSON text inside a member of a function's parameter.
engine::Json ParseMember(const engine::Json& parameter, const char* member);

}  // namespace online
