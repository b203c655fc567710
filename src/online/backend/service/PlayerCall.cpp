/*
 * Checks what callers send and turns each failed check into a Refusal, which carries a status, the
 * code's name, a message and the code's number. Text is decoded as UTF-8 with ICU, so its limits
 * are in characters, not bytes.
 */
#include "online/backend/service/PlayerCall.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <optional>

namespace online {
namespace {

// Nothing for what is no UTF-8 or holds a control character.
std::optional<std::size_t> CountCharacters(std::string_view text) {
  std::size_t count = 0;
  // U8_NEXT moves on by all bytes of a character, and the count rises once for each: an é of two
  // bytes counts as one.
  for (std::size_t at = 0; at < text.size(); ++count) {
    UChar32 character = 0;
    U8_NEXT(text.data(), at, text.size(), character);
    // For malformed bytes U8_NEXT gives a negative number, which the first comparison catches
    // along with the control characters.
    if (character < 0x20 || (character >= 0x7F && character < 0xA0)) return std::nullopt;
  }
  return count;
}

// The status is only a rough class. Codes not named here, such as LimitReached, answer 400.
int StatusOf(BackendErrorCode code) {
  using enum BackendErrorCode;
  switch (code) {
    case NoSession:
    case InvalidToken:
    case WrongNameOrPassword:
      return 401;
    case Forbidden:
      return 403;
    case UnknownCall:
    case NoSuchAccount:
      return 404;
    default:
      return 400;
  }
}

}  // namespace

Refusal::Refusal(BackendErrorCode code, const std::string& message)
    : ServiceError(StatusOf(code), engine::EnumName(code), message, static_cast<int>(code)) {}

void Require(bool condition, BackendErrorCode otherwise, std::string_view message) {
  if (!condition) throw Refusal(otherwise, std::string(message));
}

void RequireSize(std::string_view what, std::size_t size, std::size_t most) {
  if (size <= most) return;
  throw Refusal(BackendErrorCode::LimitReached,
                std::string(what) + " is over the limit of " + std::to_string(most));
}

// Both bounds are allowed lengths. Malformed text gets the same refusal as text of a wrong length.
void RequireText(std::string_view what, std::string_view text, std::size_t least, std::size_t most,
                 BackendErrorCode otherwise) {
  std::optional<std::size_t> count = CountCharacters(text);
  if (count && *count >= least && *count <= most) return;
  throw Refusal(otherwise, std::string(what) + " must have " + std::to_string(least) + " to " +
                               std::to_string(most) + " printable characters");
}

// Empty text is blank too, and a single visible character is enough to make it not blank.
bool IsBlank(std::string_view text) {
  constexpr UChar32 kEmptyBraille = 0x2800;
  for (std::size_t at = 0; at < text.size();) {
    UChar32 character = 0;
    U8_NEXT(text.data(), at, text.size(), character);
    // An accent is part of a letter.
    const bool isMark = (U_GET_GC_MASK(character) & U_GC_M_MASK) != 0;
    // The empty braille pattern counts as a symbol in Unicode, neither as white space nor as
    // ignorable, so it needs a test of its own.
    const bool isSeen = !isMark && !u_isUWhiteSpace(character) && character != kEmptyBraille &&
                        !u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
    if (isSeen) return false;
  }
  return true;
}

// The member is a text that itself holds JSON. A parse error becomes a Refusal, so that the caller
// learns which member was wrong.
engine::Json ParseMember(const engine::Json& parameter, const char* member) {
  const std::string& text = parameter[member].AsText();
  try {
    return engine::Json::Parse(text);
  } catch (const engine::JsonError&) {
    throw Refusal(BackendErrorCode::MalformedCall, std::string(member) + " is no JSON text");
  }
}

// No keys at all means that everything is wanted.
bool Selects(const std::vector<std::string>& keys, std::string_view key) {
  return keys.empty() || std::ranges::find(keys, key) != keys.end();
}

}  // namespace online
