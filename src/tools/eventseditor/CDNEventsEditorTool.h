#pragma once

#include <functional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "foundation/downloads/TocElement.h"

namespace game {

class EventsEditorMessages;

enum class CDNEnvironment { Sandbox, Staging, Production };
ENGINE_ENUM(CDNEnvironment, Sandbox, Staging, Production);

// The events editor's line to the content server: remembers which environment the designer works in, fetches
// that one's manifest and files, and uploads to it. Addresses and account stand in Data/Tools/settings.json.
class CDNEventsEditorTool : public engine::Component {
 public:
  static constexpr const char* PlayerPrefsKeyCDNEnvironment = "CurrentCdnEnvironmentForEventsEditor";

  // With the file's text, or else with the reason, if there is one to tell.
  using TextCallback = std::function<void(bool successful, const std::string& text)>;

  // At the end of a fetch of the manifest, also of one that failed; not for one that a newer has overtaken.
  engine::Event<> TOCDownloaded;
  // Whatever has come from the environment before must not be taken for this one's.
  engine::Event<> EnvironmentChanged;

  CDNEnvironment CurrentCdnEnvironment() const { return m_currentCdnEnvironment; }
  // Fetches its manifest, also if it is the current one.
  void SetCurrentCdnEnvironment(CDNEnvironment environment);
  void FetchLatestData();

  // Calls back for each entry of that name, or once if there is none; no more once the environment changes.
  void GetTextFromFile(const std::string& fileName, const TextCallback& callback);
  void UploadFileToCDN(const std::string& filePath);

  static void ShowLoadingIndicator(bool isShown);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;
  void OnDisable() override { ShowLoadingIndicator(false); }

 private:
  engine::Routine FetchTOCFromUrlRoutine(std::string url);
  engine::Routine FetchTextRoutine(std::string fileUrl, TextCallback callback);
  engine::Routine UploadFileRoutine(std::string filePath);
  // False for what is no manifest.
  bool ReadManifest(const std::string& text);
  void FailUpload(const std::string& filePath, const std::string& reason);

  engine::Ref<EventsEditorMessages> messages_;

  bool m_isFetchingData = false;
  TocResponse m_cdnElements;
  CDNEnvironment m_currentCdnEnvironment = CDNEnvironment::Sandbox;
  engine::RoutineHandle manifestFetch_;
  int environmentChanges_ = 0;
};

}  // namespace game
