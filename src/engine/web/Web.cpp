#include "engine/web/Web.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <future>
#include <mutex>
#include <optional>
#include <thread>
#include <unordered_map>

#include "engine/base/PerRun.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "engine/objects/World.h"
#include "engine/web/DownloadFile.h"
#include "engine/web/WebSimulation.h"

namespace engine {
namespace {

// What an answer may at most hold in memory.
constexpr std::size_t kBodyLimit = 64 << 20;
constexpr std::string_view kFileScheme = "file://";
constexpr const char* kSilent = "The line has been silent for too long";

std::string EncodeForm(const WebRequest& request) {
  std::string text;
  for (const auto& [name, value] : request.form)
    text += (text.empty() ? "" : "&") + EscapeForm(name) + "=" + EscapeForm(value);
  return text;
}

bool HasLineBreak(const WebHeaders& headers) {
  return std::ranges::any_of(headers, [](const WebHeaders::Entry& entry) {
    return (entry.first + entry.second).find_first_of("\r\n") != std::string::npos;
  });
}

// What a server says that tells one state of its content from another.
std::string MarkOf(const WebHeaders& headers) {
  std::string tag = headers.Get("ETag");
  return tag.empty() || tag.starts_with("W/") ? headers.Get("Last-Modified") : tag;
}

PerRun<std::string> trustedAuthorities;

}  // namespace

// One transfer. All but the counts and the wish to end it belongs to the worker's thread once it is sent.
class WebWork {
 public:
  explicit WebWork(WebRequest request) : request_(std::move(request)), authorities_(*trustedAuthorities) {
    if (!request_.file.empty()) file_.emplace(request_.file);
  }
  ~WebWork() { Release(); }

  TaskSource<WebAnswer> source;
  // Takes the answer in the source's place.
  std::optional<std::promise<WebAnswer>> intercepted;
  std::atomic<std::int64_t> received = 0;
  std::atomic<std::int64_t> length = -1;
  std::atomic<bool> isUseless = false;

  // Null for a transfer that needs no line or cannot begin; it is then to be ended at once.
  CURL* Begin() {
    if (request_.url.starts_with(kFileScheme)) {
      ReadLocalFile();
    } else if (HasLineBreak(request_.headers)) {
      answer_.failure = "A header holds a line break";
    } else {
      Prepare();
    }
    return easy_;
  }

  void End(const std::string& failure) {
    if (answer_.failure.empty()) answer_.failure = failure;
    if (!begun_) BeginBody();
    if (file_) CloseFile();
    Release();
    if (intercepted) return intercepted->set_value(std::move(answer_));
    source.Set(std::move(answer_));
  }

  // Why the transfer is to be ended before its time.
  std::string FaultNow() {
    if (isUseless) return kSilent;
    curl_off_t sent = 0, got = 0;
    long head = 0;
    curl_easy_getinfo(easy_, CURLINFO_SIZE_UPLOAD_T, &sent);
    curl_easy_getinfo(easy_, CURLINFO_SIZE_DOWNLOAD_T, &got);
    curl_easy_getinfo(easy_, CURLINFO_HEADER_SIZE, &head);
    auto now = std::chrono::steady_clock::now();
    if (sent + got + head != moved_) lastMove_ = now;
    moved_ = sent + got + head;
    bool silent = now - lastMove_ > std::chrono::duration<double>(request_.silenceLimit);
    return silent ? kSilent : "";
  }

  std::string FailureOf(CURLcode code) const {
    if (code == CURLE_OK) return {};
    return *errorText_ ? errorText_ : curl_easy_strerror(code);
  }

 private:
  template <class Value>
  void Set(CURLoption option, Value value) {
    curl_easy_setopt(easy_, option, value);
  }

  void Prepare() {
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
    if (request_.url.starts_with("http://127.0.0.1:") || request_.url.starts_with("https://127.0.0.1:"))
      Set(CURLOPT_PROXY, "");
    if (!authorities_.empty()) {
      curl_blob blob{authorities_.data(), authorities_.size(), CURL_BLOB_COPY};
      Set(CURLOPT_CAINFO_BLOB, &blob);
      Set(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
    }
    if (!file_ && !request_.headers.Has("Range")) Set(CURLOPT_ACCEPT_ENCODING, "");

    Set(CURLOPT_WRITEDATA, this);
    Set(
        CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, void* work) {
          return static_cast<WebWork*>(work)->Receive({reinterpret_cast<std::uint8_t*>(data), size}) ? size
                                                                                                     : 0;
        });
    Set(CURLOPT_HEADERDATA, this);
    Set(
        CURLOPT_HEADERFUNCTION, +[](char* data, std::size_t, std::size_t size, void* work) {
          static_cast<WebWork*>(work)->ReceiveHeader({data, size});
          return size;
        });
    PrepareContent();
    PrepareHeaders();
  }

  void PrepareContent() {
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
        request_.headers.Add("Content-Type", "application/octet-stream");
      }
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body.size()));
      Set(CURLOPT_POSTFIELDS, request_.body.c_str());
    }
    if (method == "HEAD") {
      Set(CURLOPT_NOBODY, 1L);
    } else if (!method.empty() && method != "POST") {
      // Not for POST: a redirection then asks for the new place with GET, as everywhere.
      Set(CURLOPT_CUSTOMREQUEST, method.c_str());
    }
  }

  void PrepareHeaders() {
    if (file_ && request_.resume) offset_ = file_->PartSize();
    if (offset_ > 0) {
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

  void ReadLocalFile() {
    std::string path = request_.url.substr(kFileScheme.size());
    auto content = Files::ReadBytes(path);
    if (!content) content = Files::ReadBytes(UnescapeUrl(path));
    if (!content) {
      answer_.failure = "Cannot read " + request_.url;
      return;
    }
    answer_.status = 200;
    length = static_cast<std::int64_t>(content->size());
    Receive(*content);
  }

  void ReceiveHeader(std::string_view line) {
    // A redirected request gets several heads; the last one counts.
    if (line.starts_with("HTTP/")) answer_.headers.Clear();
    answer_.headers.AddLine(line);
  }

  bool Receive(ByteView piece) {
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

  void BeginBody() {
    begun_ = true;
    if (easy_) {
      long status = 0;
      curl_off_t size = -1;
      curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
      curl_easy_getinfo(easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
      answer_.status = static_cast<int>(status);
      if (status != 206) offset_ = 0;
      std::string from = "bytes " + std::to_string(offset_) + "-";
      if (offset_ > 0 && !answer_.headers.Get("Content-Range").starts_with(from))
        answer_.failure = "The server sent another part than it was asked for";
      received = offset_;
      if (size >= 0 && !answer_.headers.Has("Content-Encoding")) length = offset_ + size;
    }
    if (!file_ || !answer_.IsSuccess()) return;
    bool open =
        offset_ > 0 ? file_->GoOn() : file_->StartAnew(request_.resume ? MarkOf(answer_.headers) : "");
    // One that can't fit would fill the disk for nothing, and a save might fail meanwhile.
    if (!open || !file_->HasRoomFor(length - offset_)) FailToWrite();
  }

  void Store(ByteView piece) {
    if (file_ && answer_.status / 100 == 2) {
      if (!file_->Write(piece)) FailToWrite();
    } else if (answer_.body.size() + piece.size() > kBodyLimit) {
      answer_.failure = "The answer is too large";
    } else {
      answer_.body += ToText(piece);
    }
  }

  void FailToWrite() {
    answer_.failure = "Cannot write " + request_.file;
    isDiskFull_ = true;
  }

  void CloseFile() {
    if (answer_.IsSuccess()) {
      if (!file_->Finish()) FailToWrite();
    } else if (!request_.resume || answer_.status == 416 || isDiskFull_) {
      // The last room is for what the player must save.
      file_->Discard();
    }
    file_.reset();
  }

  void Release() {
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
    curl_mime_free(mime_);
    easy_ = nullptr;
    headers_ = nullptr;
    mime_ = nullptr;
  }

  WebRequest request_;
  std::string authorities_;
  WebAnswer answer_;
  std::optional<DownloadFile> file_;
  bool isDiskFull_ = false;
  std::int64_t offset_ = 0;
  bool begun_ = false;
  curl_off_t moved_ = 0;
  std::chrono::steady_clock::time_point lastMove_ = std::chrono::steady_clock::now();

  CURL* easy_ = nullptr;
  curl_slist* headers_ = nullptr;
  curl_mime* mime_ = nullptr;
  char errorText_[CURL_ERROR_SIZE] = "";
};

namespace {

// The one thread that all transfers share.
class Worker {
 public:
  using Work = std::shared_ptr<WebWork>;

  static Worker& Instance() {
    static Worker worker;
    return worker;
  }

  void Add(Work work) {
    {
      std::lock_guard guard(lock_);
      added_.push_back(std::move(work));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(lines_); }

 private:
  Worker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    lines_ = curl_multi_init();
    thread_ = std::thread([this] { Run(); });
  }
  ~Worker() {
    stopping_ = true;
    Wake();
    thread_.join();
    while (!active_.empty()) End(active_.begin(), "The game has ended");
    curl_multi_cleanup(lines_);
  }

  void Run() {
    while (!stopping_) {
      BeginAdded();
      EndFaulty();
      int running = 0, left = 0;
      curl_multi_perform(lines_, &running);
      while (CURLMsg* message = curl_multi_info_read(lines_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURLcode result = message->data.result;
        auto ended = active_.find(message->easy_handle);
        End(ended, ended->second->FailureOf(result));
      }
      // Sleeps until something moves or the game wants something; silence is looked for four times a second.
      curl_multi_poll(lines_, nullptr, 0, active_.empty() ? 60'000 : 250, nullptr);
    }
  }

  void BeginAdded() {
    std::vector<Work> added;
    {
      std::lock_guard guard(lock_);
      added.swap(added_);
    }
    for (Work& work : added) {
      if (CURL* line = work->Begin()) {
        curl_multi_add_handle(lines_, line);
        active_.emplace(line, std::move(work));
      } else {
        work->End({});
      }
    }
  }

  void EndFaulty() {
    for (auto at = active_.begin(); at != active_.end();) {
      std::string fault = at->second->FaultNow();
      at = fault.empty() ? std::next(at) : End(at, fault);
    }
  }

  using Active = std::unordered_map<CURL*, Work>;
  Active::iterator End(Active::iterator at, const std::string& failure) {
    curl_multi_remove_handle(lines_, at->first);
    at->second->End(failure);
    return active_.erase(at);
  }

  CURLM* lines_;
  std::mutex lock_;
  std::vector<Work> added_;
  Active active_;
  std::atomic<bool> stopping_ = false;
  std::thread thread_;
};

// Carries out transfers as WebSimulation tells.
class Simulator {
 public:
  explicit Simulator(WebSimulation rules) : rules_(std::move(rules)) {}

  Worker::Work Send(WebRequest request) {
    const bool connects = request.url.starts_with(kFileScheme) || rules_.connects(request);
    const double limit =
        request.totalLimit > 0 ? std::min(request.totalLimit, request.silenceLimit) : request.silenceLimit;
    request.connectLimit = request.silenceLimit = kPatience;
    request.totalLimit = 0;
    auto work = std::make_shared<WebWork>(std::move(request));
    if (connects) {
      CarryOut(work, limit);
    } else {
      work->source.Set({.failure = "There is no connection"});
    }
    return work;
  }

  void EndOverdue() {
    std::erase_if(hanging_, [](Hanging& one) {
      if (Time::Real() < one.until) return false;
      one.answer.failure = kSilent;
      one.work->source.Set(std::move(one.answer));
      return true;
    });
  }

 private:
  // Real seconds: a server that is silent for so long without having said so is broken.
  static constexpr double kPatience = 120;

  struct Hanging {
    Worker::Work work;
    WebAnswer answer;
    double until;
  };

  void CarryOut(const Worker::Work& work, double limit) {
    std::future<WebAnswer> answer = work->intercepted.emplace().get_future();
    const int stalls = rules_.stalls();
    Worker::Instance().Add(work);
    while (rules_.stalls() == stalls)
      if (answer.wait_for(std::chrono::milliseconds(1)) == std::future_status::ready &&
          rules_.stalls() == stalls)
        return work->source.Set(answer.get());

    work->isUseless = true;
    Worker::Instance().Wake();
    hanging_.push_back({work, answer.get(), Time::Real() + limit});
  }

  WebSimulation rules_;
  std::vector<Hanging> hanging_;
};

std::optional<Simulator> simulator;

const bool endsOverdue = AddFrameStep(FramePhase::Input, 0, [] {
  if (simulator) simulator->EndOverdue();
});

}  // namespace

void WebSimulation::Begin(WebSimulation simulation) {
  simulator.emplace(std::move(simulation));
  WhenRunEnds([] { simulator.reset(); });
}

std::string WebAnswer::ErrorText() const {
  return !failure.empty() || IsSuccess() ? failure : "HTTP status " + std::to_string(status);
}

WebTransfer::WebTransfer(std::shared_ptr<WebWork> work, Task<WebAnswer> answer)
    : work_(std::move(work)), answer_(std::move(answer)) {}

std::int64_t WebTransfer::Received() const {
  return work_->received;
}
std::int64_t WebTransfer::Length() const {
  return work_->length;
}

void Web::TrustOnly(std::string authorities) {
  *trustedAuthorities = std::move(authorities);
}

WebTransfer Web::Send(WebRequest request) {
  if (simulator) {
    Worker::Work work = simulator->Send(std::move(request));
    return {work, work->source.GetTask()};
  }
  auto work = std::make_shared<WebWork>(std::move(request));
  WebTransfer transfer(work, work->source.GetTask());
  Worker::Instance().Add(std::move(work));
  return transfer;
}

}  // namespace engine
