// What the FirebaseHelper learns from a storage itself.

#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/web/Web.h"
#include "foundation/downloads/FirebaseHelper.h"
#include "foundation/texts/Strings.h"
#include "online/Hosts.h"

namespace game {

using engine::Task;
using engine::Web;
using engine::WebAnswer;

namespace {

// ParseDataToTocElement puts a slash before its names and DownloadFiles hands them back to this,
// so "/Production/a.json" and "Production/a.json" must give the same address.
std::string ReferenceTo(std::string_view name) {
  while (name.starts_with('/')) name.remove_prefix(1);
  return online::HostOf("CONTENT_STORAGE_HOST") + engine::EscapeForm(name);
}

}  // namespace

Task<std::string> FirebaseHelper::GetJson(std::string url) {
  const WebAnswer answer = co_await Web::Send({.url = url});
  co_return answer.IsSuccess() ? answer.body : std::string();
}

Task<DataStorage> FirebaseHelper::GetData(std::string url) {
  const std::string text = co_await GetJson(url);
  co_return engine::FromJson<DataStorage>(engine::Json::Parse(text));
}

Task<TocResponse> FirebaseHelper::CreateDataList(DataStorage data) {
  TocResponse response;
  for (const DataStorage::Items& item : data.items) {
    // The requests run one after another, which keeps the order of the items.
    TocElement element = co_await ParseDataToTocElement(ReferenceTo(item.name), item);
    if (item.name.find("Production") != item.name.npos) response.TOC.push_back(std::move(element));
  }
  co_return response;
}

// Takes its arguments by value, since the coroutine still needs them after it has been suspended.
Task<TocElement> FirebaseHelper::ParseDataToTocElement(std::string reference, DataStorage::Items item) {
  const WebAnswer answer = co_await Web::Send({.url = reference, .method = "HEAD"});
  // "Production/a.json" gives the file name "/Production/a.json" and the short name "a.json".
  TocElement element{.fileName = "/" + item.name,
                     .CDNURL = Replace(Replace(item.name, "Staging/", ""), "Production/", "")};
  // An item whose headers can't be had is still returned, with a time of 0 and an empty mark.
  if (!answer.IsSuccess()) co_return element;
  if (auto changed = engine::DateTime::Parse(answer.headers.Get("Last-Modified"), engine::Zone::Utc))
    element.lastModifiedOn = changed->Ticks();
  element.VersionedCDNURL = answer.headers.Get("ETag");
  co_return element;
}

Task<> FirebaseHelper::DownloadFiles(TocElement toc, DownloadPriority priority,
                                     std::string targetDownloadPathOnDisk, OnDownloaded callback) {
  const WebAnswer answer =
      co_await Web::Send({.url = ReferenceTo(toc.fileName), .file = targetDownloadPathOnDisk});
  FbDownloadResult result{.IsSuccess = answer.IsSuccess()};
  if (!result.IsSuccess) {
    // Only a 404 says that the file doesn't exist; other failures count as trouble with the
    // network.
    result.isNetworkError = answer.status != 404;
    result.ErrorMessage =
        result.isNetworkError ? online::FailureOf(answer) : "Object does not exist at location.";
  }
  // Called after failures as well, and with the short name, not the path that was requested.
  if (callback) callback(result, toc.CDNURL, priority);
}

}  // namespace game
