/*
 * Plays one dialogue from the table in a cinematic popup and suspends the caller until it ends.
 * PlayDialogue waits until the popup is free, hooks up the callbacks, hands over the data, opens
 * the popup and then watches for the end, for a closing from elsewhere or for the popup's
 * destruction. If it was pushed aside it goes round again, except when it was opened beside
 * others.
 */
#include "story/cinematics/Dialogue.h"

#include "foundation/logging/LogIt.h"
#include "story/cinematics/CinematicPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

using engine::Ref;
using engine::Routine;
using engine::Until;

namespace {

IPopupService& Popups() {
  return *NewPopupService::Instance();
}

// Who closes all popups drops those that are about to open, and a village that closes takes along whoever has
// asked for one.
bool IsDropped(const CinematicPopup& popup) {
  return !popup.IsGameObjectActive() && !Popups().IsOnStack(popup) && !Popups().IsTransitioning();
}

// A hidden popup that still holds a cinematic counts as taken, because another dialogue may be
// waiting for it to open. Only when that opening was dropped may the popup be used again.
bool IsIdle(const CinematicPopup& popup) {
  const bool isFree = !popup.IsGameObjectActive() && Popups().ActivePopup() != &popup;
  return isFree && (!popup.HasCinematic() || IsDropped(popup));
}

void Open(CinematicPopup* popup, Dialogue::Opening opening) {
  switch (opening) {
    case Dialogue::Opening::CloseOthers:
      return Popups().OpenAndCloseOthers(popup);
    case Dialogue::Opening::InFront:
      return Popups().OpenAndGoToFrontOfQueue(popup);
    case Dialogue::Opening::Beside:
      return Popups().OpenPopupOnly(popup);
  }
}

}  // namespace

Routine PlayDialogue(std::shared_ptr<CinematicDatabase> database, Dialogue dialogue) {
  const CinematicData* found = database ? database->GetCinematicData(dialogue.id) : nullptr;
  if (!found) co_return LogIt::Error("DoDialogueAction", "null cData for m_forcedDialogueId " + dialogue.id);
  if (!NewPopupService::Instance()) co_return;
  // A copy, so that the first line's data can be replaced without changing the table. It lives as
  // long as this routine, so the popup can be given its address in each round.
  CinematicData data = *found;
  if (!dialogue.firstLineData.empty() && !data.dialogueLines.empty())
    data.dialogueLines.front().data = dialogue.firstLineData;

  const Ref<CinematicPopup> popup = Popups().GetPopup<CinematicPopup>(dialogue.popupKey, true);
  while (true) {
    co_await Until([&] { return !popup || IsIdle(*popup); });
    if (!popup) co_return;
    Latch done(popup->DoneEvent);
    if (dialogue.onLine) popup->NextDialogueEvent.Add(&done, dialogue.onLine);
    if (dialogue.onPlay) popup->PlayTappedEvent.Add(&done, dialogue.onPlay);
    popup->ResetPopup();
    popup->ForgetCinematic();
    popup->LetTouchesThrough(bool(dialogue.until));
    popup->RunCinematic(&data);
    Open(popup.Get(), dialogue.opening);

    const auto isOver = [&] { return dialogue.until ? dialogue.until() : bool(done); };
    // A popup that is switched off forgets what it was playing.
    const auto isClosed = [&] { return !popup->HasCinematic() && !popup->IsOn(); };
    // The null test comes first because the other tests dereference the popup, which may be
    // destroyed during the wait.
    co_await Until([&] { return !popup || isOver() || isClosed() || IsDropped(*popup); });
    if (!popup) co_return;
    Popups().ClosePopup(popup.Get());
    // Getting past this line means the dialogue was cut short, so the loop plays it again from its
    // first line once the popups have settled.
    if (isOver() || dialogue.opening == Dialogue::Opening::Beside) co_return;
    co_await Until(ArePopupsAtRest);
  }
}

Routine PlayDialogueOverPopup(std::shared_ptr<CinematicDatabase> database, Dialogue dialogue) {
  dialogue.opening = Dialogue::Opening::Beside;
  co_await PlayDialogue(std::move(database), std::move(dialogue));
  // PlayDialogue ends as soon as the popup is told to close, so the closing transition is waited
  // for here.
  co_await Until([] { return !NewPopupService::Instance() || !Popups().IsTransitioning(); });
}

}  // namespace game
