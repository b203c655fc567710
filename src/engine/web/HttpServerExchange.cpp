/*
 * Takes one request from its head to its queued answer. The constructor splits the target, then
 * Proceed goes by what is already there: the first call reads and checks the headers, later ones
 * collect the body, and the one with an empty piece asks the handler. A refusal sets the answer
 * early, and from then on Proceed just sends that. The answer stays in the exchange because the
 * library reads its body from there until the request ends.
 */
#include "engine/web/HttpServerExchange.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/data/Crypto.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"

namespace engine {
namespace {

constexpr const char* kTooLarge = "The request is too large";

// Without the mark it takes all and leaves the text empty. "a/b" with "/" gives "a" and leaves
// "b".
std::string_view TakeUntil(std::string_view& text, std::string_view mark) {
  std::size_t end = std::min(text.find(mark), text.size());
  std::string_view taken = text.substr(0, end);
  text.remove_prefix(std::min(end + mark.size(), text.size()));
  return taken;
}

// Goes by whole steps: "/a/../b" climbs, "/a..b" does not.
bool ClimbsOut(std::string_view path) {
  while (!path.empty())
    if (TakeUntil(path, "/") == "..") return true;
  return false;
}

// Cuts a whole body down to what the request asks for: "bytes=5-9", "bytes=5-" or "bytes=-5".
void ApplyRange(const HttpRequest& request, HttpAnswer& answer) {
  if (answer.status != 200 || request.method != "GET") return;
  // Made from the whole body, before the cut, so that parts of the same content carry the same
  // tag.
  if (!answer.headers.Has("ETag")) answer.headers.Add("ETag", "\"" + ToHex(Md5(answer.body)) + "\"");
  answer.headers.Add("Accept-Ranges", "bytes");

  std::string range = request.headers.Get("Range"), condition = request.headers.Get("If-Range");
  // A condition that is not this very tag, such as a date, gets the whole body with 200.
  if (!range.starts_with("bytes=") || (!condition.empty() && condition != answer.headers.Get("ETag"))) return;
  std::size_t dash = range.find('-');
  auto size = static_cast<std::int64_t>(answer.body.size());
  std::optional<std::int64_t> first = ParseInt64(std::string_view(range).substr(6, dash - 6)),
                              last = ParseInt64(std::string_view(range).substr(dash + 1));
  if (dash == range.npos || (!first && !last) || last.value_or(0) < 0) return;
  // Of 100 bytes, "bytes=-5" gives 95-99, "bytes=-500" gives 0-99 and "bytes=90-200" gives 90-99;
  // "bytes=100-" starts behind the end and gets 416.
  std::int64_t from = first ? *first : std::max<std::int64_t>(size - *last, 0);
  std::int64_t to = first && last ? std::min(*last, size - 1) : size - 1;
  if (from > to) {
    answer.status = 416;
    answer.headers.Add("Content-Range", "bytes */" + std::to_string(size));
    answer.body = {};
    return;
  }
  answer.status = 206;
  answer.headers.Add("Content-Range", Format("bytes {0}-{1}/{2}", from, to, size));
  answer.body = answer.body.substr(static_cast<std::size_t>(from), static_cast<std::size_t>(to - from + 1));
}

}  // namespace

HttpServerExchange::HttpServerExchange(MHD_Connection* connection, std::string_view target,
                                       HttpServerDesk& desk)
    : connection_(connection), desk_(desk) {
  // Split before the escapes go, so a "%3F" stays in the path.
  request_.path = UnescapeUrl(TakeUntil(target, "?"));
  request_.query = target;
}

MHD_Result HttpServerExchange::Proceed(const char* method, std::string_view piece) {
  if (answer_) return Send();
  if (request_.method.empty()) return Begin(method);
  if (!piece.empty()) return Receive(piece);
  if (received_ > desk_.options.bodyLimit) return Refuse(413, kTooLarge);
  answer_ = Ask();
  return Send();
}

MHD_Result HttpServerExchange::Begin(const char* method) {
  request_.method = method;
  MHD_get_connection_values(
      connection_, MHD_HEADER_KIND,
      [](void* headers, MHD_ValueKind, const char* name, const char* value) {
        static_cast<WebHeaders*>(headers)->Add(name, value ? value : "");
        return MHD_YES;
      },
      &request_.headers);
  const std::string& path = request_.path;
  // Checked without escapes, so "%2e%2e" is caught as "..".
  if (!path.starts_with('/') || ClimbsOut(path) || path.find('\0') != path.npos)
    return Refuse(400, "The path is not allowed");
  // Without a length, as in chunks, this is 0 and Receive keeps the limit. A negative one becomes
  // huge and is refused.
  auto size = static_cast<std::size_t>(ParseInt64(request_.headers.Get("Content-Length")).value_or(0));
  if (size > desk_.options.bodyLimit) return Refuse(413, kTooLarge);
  // It takes memory only as it is filled.
  request_.body.reserve(size);
  return MHD_YES;
}

// A body in chunks can be answered only at its end. What is too much is dropped, and soon the line with it.
MHD_Result HttpServerExchange::Receive(std::string_view piece) {
  // With a limit of 8 MiB, a chunked body of 10 MiB is read to its end and gets 413; past some 16
  // MiB the line is closed.
  received_ += piece.size();
  if (received_ <= desk_.options.bodyLimit) request_.body += piece;
  return received_ / 2 <= desk_.options.bodyLimit ? MHD_YES : MHD_NO;
}

HttpAnswer HttpServerExchange::Ask() const {
  try {
    HttpAnswer answer = desk_.handler(request_);
    ApplyRange(request_, answer);
    return answer;
  } catch (const std::exception& error) {
    // Escaped, so that a line break in the path cannot start a new line of the log.
    Log::Error("The web server cannot answer " + EscapeUrl(request_.path) + ": " + error.what());
    return {.status = 500};
  }
}

MHD_Result HttpServerExchange::Refuse(int status, const char* reason) {
  answer_ = {.status = status, .body = reason};
  return Send();
}

MHD_Result HttpServerExchange::Send() {
  if (!answer_->headers.Has("Date"))
    answer_->headers.Add("Date", DateTime::UtcNow().Format(kHttpDatePattern));
  // The library only reads the body, which stays until all is sent.
  std::string& body = answer_->body;
  MHD_Response* response = MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_PERSISTENT);
  if (!response) return MHD_NO;
  for (const auto& [name, value] : answer_->headers)
    MHD_add_response_header(response, name.c_str(), value.c_str());
  MHD_Result queued = MHD_queue_response(connection_, static_cast<unsigned>(answer_->status), response);
  // The queue holds a reference of its own; this drops ours, also when queueing failed.
  MHD_destroy_response(response);
  return queued;
}

}  // namespace engine
