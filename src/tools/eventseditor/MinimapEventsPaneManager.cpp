/*
 * Loads the table of the chosen environment and keeps it for the pane. A button sets the
 * environment in the tool, whose change event drops the old table; its TOCDownloaded event starts
 * the fetch, and the answer is parsed and shown through a fresh view-model. The view refers to the
 * view-model and that to the table, so they are taken down in this order and built up in reverse.
 */
#include "tools/eventseditor/MinimapEventsPaneManager.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "tools/eventseditor/EventsEditorMessages.h"
#include "tools/eventseditor/MinimapEventsPaneView.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {

ENGINE_COMPONENT(MinimapEventsPaneManager);

void MinimapEventsPaneManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_cdnTools", m_cdnTools);
  f("m_minimapEventPaneView", m_minimapEventPaneView);
  f("m_sandboxButton", m_sandboxButton);
  f("m_stagingButton", m_stagingButton);
  f("m_productionButton", m_productionButton);
  f("heading", heading_);
  f("uploadLabel", uploadLabel_);
  f("messages", messages_);
}

template <class Visit>
void MinimapEventsPaneManager::ForEachEnvironment(Visit visit) {
  if (m_sandboxButton) visit(*m_sandboxButton, CDNEnvironment::Sandbox);
  if (m_stagingButton) visit(*m_stagingButton, CDNEnvironment::Staging);
  if (m_productionButton) visit(*m_productionButton, CDNEnvironment::Production);
}

void MinimapEventsPaneManager::OnEnable() {
  ForEachEnvironment([this](engine::Button& button, CDNEnvironment environment) {
    button.Clicked.Add(this, [this, environment] { m_cdnTools->SetCurrentCdnEnvironment(environment); });
  });
  m_cdnTools->TOCDownloaded.Add(this, &MinimapEventsPaneManager::InitializeData);
  // This one also while the pane is closed.
  m_cdnTools->EnvironmentChanged.AddIfNew(this, &MinimapEventsPaneManager::HandleEnvironmentChanged);
  ShowEnvironment();
}

void MinimapEventsPaneManager::OnDisable() {
  ForEachEnvironment([](engine::Button& button, CDNEnvironment) { button.Clicked.Clear(); });
  // EnvironmentChanged stays attached, so a closed pane doesn't keep the table of an environment
  // that was left. AddIfNew in OnEnable prevents a second handler at the next opening.
  if (m_cdnTools) m_cdnTools->TOCDownloaded.Remove(this, &MinimapEventsPaneManager::InitializeData);
}

void MinimapEventsPaneManager::ShowEnvironment() {
  const CDNEnvironment current = m_cdnTools->CurrentCdnEnvironment();
  heading_->SetText(
      engine::Format("Event maps in {0}{1}", engine::EnumName(current),
                     current == CDNEnvironment::Production ? " (edited in Sandbox or Staging)" : ""));
  uploadLabel_->SetText(engine::Format("Upload to {0}", engine::EnumName(current)));
}

void MinimapEventsPaneManager::HandleEnvironmentChanged() {
  DropTable();
  ShowEnvironment();
}

void MinimapEventsPaneManager::DropTable() {
  // Closes the form and removes the rows while the events they refer to still exist.
  m_minimapEventPaneView->SetViewModel(nullptr);
  viewModel_.reset();
  m_eventsDatabase = MinimapEventDatabase();
}

void MinimapEventsPaneManager::InitializeData() {
  CDNEventsEditorTool::ShowLoadingIndicator(true);
  // The answer may come after the pane is gone; the Ref lets the callback notice that and do
  // nothing.
  m_cdnTools->GetTextFromFile(MinimapEventDatabase::DEFAULT_JSON_FILENAME,
                              [pane = engine::Ref(this)](bool successful, const std::string& text) {
                                if (pane) pane->OnDataFetched(successful, text);
                              });
}

// The text is the table on success and otherwise the reason, which may be empty. A failed fetch
// leaves the present table in place.
void MinimapEventsPaneManager::OnDataFetched(bool successful, const std::string& outputText) {
  CDNEventsEditorTool::ShowLoadingIndicator(false);
  if (successful) return LoadTable(outputText);
  Fail(outputText);
  NetworkServiceErrorHandler::CallGenericNoInternetEvent();
}

void MinimapEventsPaneManager::LoadTable(const std::string& served) {
  // Parsed into a local table first, so damaged text leaves the present one and its open form
  // untouched.
  MinimapEventDatabase loaded;
  try {
    loaded.LoadFromJsonString(served);
  } catch (const std::exception& error) {
    return Fail(std::string("It is damaged. ") + error.what());
  }
  DropTable();
  m_eventsDatabase = std::move(loaded);
  // Only after the move, because the constructor keeps a reference to the member and sorts its
  // events.
  viewModel_ = std::make_unique<MinimapEventsPaneViewModel>(m_eventsDatabase, *m_cdnTools, *messages_);
  m_minimapEventPaneView->SetViewModel(viewModel_.get());
  messages_->Tell(
      engine::Format("Loaded the table of {0}.", engine::EnumName(m_cdnTools->CurrentCdnEnvironment())));
}

void MinimapEventsPaneManager::Fail(const std::string& reason) {
  LogIt::Error(this, "Fetching data failed due to :" + reason);
  messages_->TellFailure("The table did not load: " +
                         (reason.empty() ? "The server did not send it." : reason));
}

}  // namespace game
