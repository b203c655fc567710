/*
 * Connects the events editor to the content server of one environment: loads its manifest, fetches
 * the files listed there and uploads files. OnStart restores the stored environment through
 * SetCurrentCdnEnvironment, which on a change drops the old manifest and tells the listeners, and
 * then starts a fetch. GetTextFromFile works from the manifest in memory, so it refuses while a
 * fetch runs or the list is empty. The web requests run in routines, which must allow for the
 * environment changing while they wait.
 */
#include "tools/eventseditor/CDNEventsEditorTool.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/data/Crypto.h"
#include "engine/data/Format.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Methods.h"
#include "engine/web/Web.h"
#include "foundation/logging/LogIt.h"
#include "online/Hosts.h"
#include "online/server/ContentEnvironments.h"
#include "tools/debug/console/DebugConsole.h"
#include "tools/eventseditor/EventsEditorMessages.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(CDNEventsEditorTool);

namespace {

using engine::Routine;
using engine::Settings;
using engine::Web;
using engine::WebAnswer;

struct Place {
  const char* manifestSetting;
  online::ContentEnvironment content;
};

Place PlaceOf(CDNEnvironment environment) {
  if (environment == CDNEnvironment::Production)
    return {"CONTENT_TOC_PRODUCTION", online::kProductionContent};
  if (environment == CDNEnvironment::Staging) return {"CONTENT_TOC_STAGING", online::kStagingContent};
  return {"CONTENT_TOC_SANDBOX", online::kSandboxContent};
}

// A configured address replaces the whole default, path included. Otherwise host and path are
// joined with nothing between them, so the slash has to come from one of the two.
std::string AddressIn(const char* setting, const std::string& pathOnOwnServer) {
  const std::string address = Settings::Get(setting);
  return address.empty() ? online::HostOf("CONTENT_MANIFEST_HOST") + pathOnOwnServer : address;
}

engine::WebRequest UploadRequest(const std::string& filePath, std::string content,
                                 CDNEnvironment environment) {
  // Basic authentication takes user and password joined by a colon, in Base64. The first colon
  // ends the user name, so the name can't contain one.
  const std::string account =
      Settings::Get("CONTENT_UPLOAD_USER") + ":" + Settings::Get("CONTENT_UPLOAD_PASSWORD");
  // The query carries the whole path, escaped, and the part only its last piece: for
  // "events/a.json" the part is named "a.json".
  engine::WebRequest request{
      .url = AddressIn("CONTENT_UPLOAD_ADDRESS", online::kUploadService) +
             "?uploadedFiles=" + engine::EscapeUrl(filePath),
      .headers = {{"Authorization", "Basic " + engine::ToBase64(account)}},
      .parts = {{online::kUploadField, std::move(content), std::filesystem::path(filePath).filename()}}};
  const std::string gameType = PlaceOf(environment).content.gameType;
  if (!gameType.empty()) request.headers.Add("GameType", gameType);
  return request;
}

}  // namespace

void CDNEventsEditorTool::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("messages", messages_);
}

void CDNEventsEditorTool::Methods(engine::Methods& m) {
  m("UploadFileToCDN", &CDNEventsEditorTool::UploadFileToCDN);
}

void CDNEventsEditorTool::ShowLoadingIndicator(bool isShown) {
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isShown);
}

void CDNEventsEditorTool::OnStart() {
  const std::string name = engine::Preferences::GetText(PlayerPrefsKeyCDNEnvironment);
  // A missing or unknown name leaves Sandbox, so a stray preference can't select Production.
  CDNEnvironment stored = CDNEnvironment::Sandbox;
  for (CDNEnvironment other : {CDNEnvironment::Staging, CDNEnvironment::Production})
    if (name == engine::EnumName(other)) stored = other;
  SetCurrentCdnEnvironment(stored);
}

void CDNEventsEditorTool::SetCurrentCdnEnvironment(CDNEnvironment environment) {
  // exchange returns the previous environment, so this block runs only on a real change. The
  // counter and the emptied manifest come before the event, so that listeners already find the new
  // state.
  if (std::exchange(m_currentCdnEnvironment, environment) != environment) {
    ++environmentChanges_;
    m_cdnElements = {};
    EnvironmentChanged();
  }
  engine::Preferences::SetText(PlayerPrefsKeyCDNEnvironment, std::string(engine::EnumName(environment)));
  engine::Preferences::SaveSoon();
  FetchLatestData();
}

// --- the manifest ---

void CDNEventsEditorTool::FetchLatestData() {
  const Place place = PlaceOf(m_currentCdnEnvironment);
  // Keeps a late answer for the previous request from overwriting the newer manifest. The stopped
  // routine no longer clears the fetching flag or hides the indicator; the new one does so at its
  // end.
  manifestFetch_.Stop();
  manifestFetch_ = StartRoutine(FetchTOCFromUrlRoutine(
      AddressIn(place.manifestSetting, std::string(place.content.folder) + "/TOC.json")));
}

Routine CDNEventsEditorTool::FetchTOCFromUrlRoutine(std::string url) {
  ShowLoadingIndicator(true);
  m_isFetchingData = true;
  const WebAnswer answer = co_await Web::Send({.url = url});
  if (answer.IsSuccess() && ReadManifest(answer.body)) {
    LogIt::Dromik("New TOC received.");
  } else {
    LogIt::Error(this, "Fetching events from url :" + url + " failed.");
    messages_->TellFailure(engine::Format("The manifest of {0} did not load: {1}",
                                          engine::EnumName(m_currentCdnEnvironment),
                                          answer.IsSuccess() ? "It is damaged" : online::FailureOf(answer)));
  }
  // Cleared before the event, so that a listener of TOCDownloaded can call GetTextFromFile at once
  // and is not refused.
  m_isFetchingData = false;
  ShowLoadingIndicator(false);
  TOCDownloaded();
}

// The list is assigned only after the conversion has succeeded, so a damaged manifest leaves the
// one loaded earlier in place. An empty array counts as valid.
bool CDNEventsEditorTool::ReadManifest(const std::string& text) try {
  const engine::Json manifest = engine::Json::Parse(text);
  if (!manifest["TOC"].IsArray()) return false;
  m_cdnElements.TOC = engine::FromJson<std::vector<TocElement>>(manifest["TOC"]);
  return true;
} catch (const std::exception&) {
  return false;
}

// --- files ---

void CDNEventsEditorTool::GetTextFromFile(const std::string& fileName, const TextCallback& callback) {
  // Refusals call back before this method returns, so the caller must be ready for the callback by
  // then.
  if (m_isFetchingData) return callback(false, "CDNManager is still fetching the data. Try again later.");
  if (m_cdnElements.TOC.empty()) return callback(false, "TOC elements are absent.");
  bool isListed = false;
  // Goes on after a match: two entries of the same name start two requests, whose answers may come
  // in either order.
  for (const TocElement& element : m_cdnElements.TOC) {
    if (element.fileName != fileName) continue;
    isListed = true;
    StartRoutine(FetchTextRoutine(element.VersionedCDNURL, callback));
  }
  if (!isListed) callback(false, "The manifest does not list " + fileName + ".");
}

// Takes its parameters by value, because it resumes after GetTextFromFile has returned and the
// manifest's entries may have been replaced.
Routine CDNEventsEditorTool::FetchTextRoutine(std::string fileUrl, TextCallback callback) {
  // A count and not the environment itself: after a switch from Staging to Production and back the
  // environment is the same again, but the count has grown by 2 and the old answer is dropped.
  const int changesBefore = environmentChanges_;
  const WebAnswer answer = co_await Web::Send({.url = fileUrl});
  if (environmentChanges_ == changesBefore)
    callback(answer.IsSuccess(), answer.IsSuccess() ? answer.body : "");
}

void CDNEventsEditorTool::UploadFileToCDN(const std::string& filePath) {
  // The question for Production may be answered after this tool is gone, so the action holds a Ref
  // that it tests, and its own copy of the path.
  const auto upload = [tool = engine::Ref(this), filePath] {
    if (tool) tool->StartRoutine(tool->UploadFileRoutine(filePath));
  };
  if (m_currentCdnEnvironment != CDNEnvironment::Production) return upload();
  DebugConsole::Instance()->Ask({.question = "Replace the events of all players?", .action = upload});
}

Routine CDNEventsEditorTool::UploadFileRoutine(std::string filePath) {
  const std::optional<engine::Bytes> content = engine::Files::ReadBytes(filePath);
  if (!content) co_return FailUpload(filePath, "The file can't be read. Has it been published?");
  // Composed before the wait, so that the closing message names the environment that the upload
  // went to, even if another has been chosen meanwhile.
  const std::string what = engine::Format("{0} to {1}", filePath, engine::EnumName(m_currentCdnEnvironment));
  messages_->Tell("Uploading " + what + " ...");
  const WebAnswer answer =
      co_await Web::Send(UploadRequest(filePath, engine::ToText(*content), m_currentCdnEnvironment));
  constexpr int kUnauthorized = 401;
  // Tested before the general failure, to name the account as the cause.
  if (answer.status == kUnauthorized)
    co_return FailUpload(filePath, "The server refuses the user or the password");
  if (!answer.IsSuccess()) co_return FailUpload(filePath, online::FailureOf(answer));
  engine::Log::Info("Successfully uploaded :" + filePath);
  messages_->Tell("Uploaded " + what + ".");
}

void CDNEventsEditorTool::FailUpload(const std::string& filePath, const std::string& reason) {
  const std::string message = filePath + " was not uploaded: " + reason;
  LogIt::Error(this, message);
  messages_->TellFailure(message);
}

}  // namespace game
