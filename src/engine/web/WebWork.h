#pragma once

#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "engine/web/DownloadFile.h"
#include "engine/web/Web.h"

namespace engine {

// What Web::TrustOnly was given last; each transfer keeps what it began with.
inline PerRun<std::string> trustedAuthorities;

// One transfer. Once it is sent, all but the two atomic members belongs to the worker's thread.
class WebWork {
 public:
  // The answer comes once, on the worker's thread.
  WebWork(WebRequest request, std::function<void(WebAnswer)> answered);
  ~WebWork() { Release(); }

  std::atomic<std::int64_t> received = 0;
  std::atomic<std::int64_t> length = -1;

  // Null for a transfer that cannot begin; it is then to be ended at once.
  CURL* Begin();
  void End(const std::string& failure);
  // Why the transfer is to be ended before its time.
  std::string FaultNow();
  std::string FailureOf(CURLcode code) const;

 private:
  template <class Value>
  void Set(CURLoption option, Value value) {
    curl_easy_setopt(easy_, option, value);
  }

  void Prepare();
  void PrepareContent();
  void PrepareHeaders();
  void ReceiveHeader(std::string_view line);
  bool Receive(ByteView piece);
  void BeginBody();
  void Store(ByteView piece);
  void FailToWrite();
  void CloseFile();
  void Release();

  WebRequest request_;
  std::string authorities_;
  std::function<void(WebAnswer)> answered_;
  WebAnswer answer_;
  std::optional<DownloadFile> file_;
  std::int64_t offset_ = 0;
  bool begun_ = false;
  curl_off_t moved_ = 0;
  std::chrono::steady_clock::time_point lastMove_ = std::chrono::steady_clock::now();

  CURL* easy_ = nullptr;
  curl_slist* headers_ = nullptr;
  curl_mime* mime_ = nullptr;
  char errorText_[CURL_ERROR_SIZE] = "";
};

}  // namespace engine
