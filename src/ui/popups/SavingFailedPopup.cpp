/*
 * Picks the title and the text anew at each intro, so a popup that is shown again tells of the
 * state at that moment.
 */
#include "ui/popups/SavingFailedPopup.h"

#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"
#include "ui/texts/UITextLocalizer.h"

namespace game {

ENGINE_COMPONENT(SavingFailedPopup);

void SavingFailedPopup::Fields(engine::Fields& f) {
  ExtraClosePopup::Fields(f);
  f("title", title_);
  f("words", words_);
}

void SavingFailedPopup::OnIntroStart() {
  ExtraClosePopup::OnIntroStart();
  // One failure of either kind is enough to choose the words about saving.
  const bool isUnsaved = engine::Preferences::HasFailed() || engine::FileWriter::HasAnyFailed();
  title_->SetId(isUnsaved ? "SavingFailed_Title" : "Download_Title");
  words_->SetId(isUnsaved ? "SavingFailed_Text" : "Download_NoRoom");
}

}  // namespace game
