/*
 * Carries out one transfer with libcurl. Begin sets up the handle, and the library then calls back
 * with header lines and pieces of the body. The first piece, or End where none came, runs
 * BeginBody, which fixes the status and opens the file if the answer belongs there. A failure
 * noted in the answer stops further storing and breaks off the transfer. End settles the file,
 * frees the library's objects and passes the answer on, in that order.
 */
#include "engine/web/WebWork.h"

#include <algorithm>
#include <utility>

#include "engine/data/Format.h"

namespace engine {
namespace {

// What an answer may at most hold in memory.
constexpr std::size_t kBodyLimit = 64 << 20;

std::string EncodeForm(const WebRequest& request) {
  std::string text;
  for (const auto& [name, value] : request.form)
    text += (text.empty() ? "" : "&") + EscapeForm(name) + "=" + EscapeForm(value);
  return text;
}

// A break would end the header and let the rest of the value pass as another one.
bool HasLineBreak(const WebHeaders& headers) {
  return std::ranges::any_of(headers, [](const WebHeaders::Entry& entry) {
    return (entry.first + entry.second).find_first_of("\r\n") != std::string::npos;
  });
}

// What a server says that tells one state of its content from another.
std::string MarkOf(const WebHeaders& headers) {
  // A weak tag does not promise the same bytes, which going on with a part needs.
  std::string tag = headers.Get("ETag");
  return tag.empty() || tag.starts_with("W/") ? headers.Get("Last-Modified") : tag;
}

}  // namespace

WebWork::WebWork(WebRequest request, std::function<void(WebAnswer)> answered)
    : request_(std::move(request)), authorities_(*trustedAuthorities), answered_(std::move(answered)) {
  if (!request_.file.empty()) file_.emplace(request_.file);
}

CURL* WebWork::Begin() {
  if (HasLineBreak(request_.headers)) {
    answer_.failure = "A header holds a line break";
  } else {
    Prepare();
  }
  return easy_;
}

void WebWork::End(const std::string& failure) {
  // A reason noted here goes first; the library would just say that writing failed.
  if (answer_.failure.empty()) answer_.failure = failure;
  // An answer without a body has not been through Receive, yet needs its status and perhaps an
  // empty file.
  if (!begun_) BeginBody();
  if (file_) CloseFile();
  Release();
  answered_(std::move(answer_));
}

std::string WebWork::FaultNow() {
  curl_off_t sent = 0, got = 0;
  long head = 0;
  curl_easy_getinfo(easy_, CURLINFO_SIZE_UPLOAD_T, &sent);
  curl_easy_getinfo(easy_, CURLINFO_SIZE_DOWNLOAD_T, &got);
  curl_easy_getinfo(easy_, CURLINFO_HEADER_SIZE, &head);
  auto now = std::chrono::steady_clock::now();
  // Any change counts as a sign of life. With a limit of 30, the first call more than 30 seconds
  // after the last change seen gives the failure.
  if (sent + got + head != moved_) lastMove_ = now;
  moved_ = sent + got + head;
  bool silent = now - lastMove_ > std::chrono::duration<double>(request_.silenceLimit);
  return silent ? "The line has been silent for too long" : "";
}

std::string WebWork::FailureOf(CURLcode code) const {
  if (code == CURLE_OK) return {};
  return *errorText_ ? errorText_ : curl_easy_strerror(code);
}

void WebWork::Prepare() {
  easy_ = curl_easy_init();
  Set(CURLOPT_URL, request_.url.c_str());
  Set(CURLOPT_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_FOLLOWLOCATION, 1L);
  Set(CURLOPT_MAXREDIRS, 10L);
  Set(CURLOPT_NOSIGNAL, 1L);
  // A name server that does not answer must hold up neither other transfers nor the end of the game.
  Set(CURLOPT_QUICK_EXIT, 1L);
  Set(CURLOPT_ERRORBUFFER, errorText_);
  Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request_.connectLimit * 1000));
  Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request_.totalLimit * 1000));
  // A proxy from the environment would look for this address on its own machine.
  if (request_.url.starts_with("http://127.0.0.1:") || request_.url.starts_with("https://127.0.0.1:"))
    Set(CURLOPT_PROXY, "");
  // The path is set to null as well, or the library might also trust the system's directory of
  // authorities.
  if (!authorities_.empty()) {
    curl_blob blob{authorities_.data(), authorities_.size(), CURL_BLOB_COPY};
    Set(CURLOPT_CAINFO_BLOB, &blob);
    Set(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
  }
  // Empty asks for each packing that the library can undo. Offsets into a file or a range count
  // unpacked bytes, so neither gets it.
  if (!file_ && !request_.headers.Has("Range")) Set(CURLOPT_ACCEPT_ENCODING, "");

  Set(CURLOPT_WRITEDATA, this);
  // Returning less than the size makes the library break off.
  Set(
      CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, void* work) {
        return static_cast<WebWork*>(work)->Receive({reinterpret_cast<std::uint8_t*>(data), size}) ? size : 0;
      });
  Set(CURLOPT_HEADERDATA, this);
  Set(
      CURLOPT_HEADERFUNCTION, +[](char* data, std::size_t, std::size_t size, void* work) {
        static_cast<WebWork*>(work)->ReceiveHeader({data, size});
        return size;
      });
  // In this order, as the content may add a header that the list must hold.
  PrepareContent();
  PrepareHeaders();
}

void WebWork::PrepareContent() {
  const std::string& method = request_.method;
  if (!request_.parts.empty()) {
    mime_ = curl_mime_init(easy_);
    for (const WebRequest::Part& part : request_.parts) {
      curl_mimepart* place = curl_mime_addpart(mime_);
      curl_mime_name(place, part.name.c_str());
      curl_mime_data(place, part.content.data(), part.content.size());
      if (!part.fileName.empty()) curl_mime_filename(place, part.fileName.c_str());
    }
    Set(CURLOPT_MIMEPOST, mime_);
  } else if (!request_.form.empty() || !request_.body.empty() || method == "POST" || method == "PUT") {
    if (!request_.form.empty()) {
      request_.body = EncodeForm(request_);
    } else if (!request_.headers.Has("Content-Type")) {
      // Or the library would declare the body a form.
      request_.headers.Add("Content-Type", "application/octet-stream");
    }
    // The library does not copy the body, so request_ must keep it unchanged until Release. The
    // explicit size lets it hold zeros.
    Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body.size()));
    Set(CURLOPT_POSTFIELDS, request_.body.c_str());
  }
  if (method == "HEAD") {
    // With just the method's name changed, the library would wait for the body that the length
    // announces.
    Set(CURLOPT_NOBODY, 1L);
  } else if (!method.empty() && method != "POST") {
    // Not for POST: a redirection then asks for the new place with GET, as everywhere.
    Set(CURLOPT_CUSTOMREQUEST, method.c_str());
  }
}

void WebWork::PrepareHeaders() {
  if (file_ && request_.resume) offset_ = file_->PartSize();
  if (offset_ > 0) {
    // With 1,000 bytes there this asks for "bytes=1000-". If the mark no longer fits, the server
    // sends the whole content with 200.
    request_.headers.Add("Range", "bytes=" + std::to_string(offset_) + "-");
    request_.headers.Add("If-Range", file_->PartMark());
  }
  // Nobody waits for leave to send a body.
  headers_ = curl_slist_append(headers_, "Expect:");
  // The library's way to write an empty header is a semicolon.
  for (const auto& [name, value] : request_.headers)
    headers_ = curl_slist_append(headers_, (value.empty() ? name + ";" : name + ": " + value).c_str());
  Set(CURLOPT_HTTPHEADER, headers_);
}

void WebWork::ReceiveHeader(std::string_view line) {
  // A redirected request gets several heads; the last one counts.
  if (line.starts_with("HTTP/")) answer_.headers.Clear();
  answer_.headers.AddLine(line);
}

bool WebWork::Receive(ByteView piece) {
  // Nothing may be thrown into the library that calls this.
  try {
    if (!begun_) BeginBody();
    if (answer_.failure.empty()) Store(piece);
  } catch (const std::exception& error) {
    answer_.failure = error.what();
  }
  received += static_cast<std::int64_t>(piece.size());
  return answer_.failure.empty();
}

void WebWork::BeginBody() {
  begun_ = true;
  if (easy_) {
    long status = 0;
    curl_off_t size = -1;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    answer_.status = static_cast<int>(status);
    // Without 206 the body does not go on from the part, so counting starts at 0.
    if (status != 206) offset_ = 0;
    // The dash matters: without it, "bytes 1000" would also match a part from 10005.
    std::string from = "bytes " + std::to_string(offset_) + "-";
    if (offset_ > 0 && !answer_.headers.Get("Content-Range").starts_with(from))
      answer_.failure = "The server sent another part than it was asked for";
    received = offset_;
    // A packed answer tells its packed size, while received counts unpacked bytes; the length then
    // stays -1.
    if (size >= 0 && !answer_.headers.Has("Content-Encoding")) length = offset_ + size;
  }
  if (!file_ || !answer_.IsSuccess()) return;
  bool open = offset_ > 0 ? file_->GoOn() : file_->StartAnew(request_.resume ? MarkOf(answer_.headers) : "");
  // One that can't fit would fill the disk for nothing, and a save might fail meanwhile.
  if (!open || !file_->HasRoomFor(length - offset_)) FailToWrite();
}

void WebWork::Store(ByteView piece) {
  // The body of an error goes into memory, not into the file.
  if (file_ && answer_.status / 100 == 2) {
    if (!file_->Write(piece)) FailToWrite();
  } else if (answer_.body.size() + piece.size() > kBodyLimit) {
    answer_.failure = "The answer is too large";
  } else {
    answer_.body += ToText(piece);
  }
}

void WebWork::FailToWrite() {
  answer_.failure = "Cannot write " + request_.file;
  answer_.isUnwritten = true;
}

// What a broken resumable transfer has stays for the next one. After 416 it goes, since asking
// from the same place would fail again.
void WebWork::CloseFile() {
  if (answer_.IsSuccess()) {
    if (!file_->Finish()) FailToWrite();
  } else if (!request_.resume || answer_.status == 416 || answer_.isUnwritten) {
    // The last room is for what the player must save.
    file_->Discard();
  }
  file_.reset();
}

void WebWork::Release() {
  // The handle goes first, as it still refers to the other two. The nulls let both End and the
  // destructor call this.
  curl_easy_cleanup(std::exchange(easy_, nullptr));
  curl_slist_free_all(std::exchange(headers_, nullptr));
  curl_mime_free(std::exchange(mime_, nullptr));
}

}  // namespace engine
