/*
 * Shows a dialogue line by line and goes on at a press. RunCinematic stores a copy, OnIntroStart
 * starts Play on it, and for each line Play fills one side of the picture, raises the event with
 * the line's index and waits. Both the last line and a skip end in Finish, which clears the state
 * and then raises DoneEvent. ForgetCinematic and disabling the popup drop the dialogue without
 * that event.
 */
#include "story/cinematics/CinematicPopup.h"

#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/OptionalParts.h"
#include "village/locations/LocationGoalHud.h"
#include "village/panes/VuvavedCollectionMissionManager.h"

namespace game {

ENGINE_COMPONENT(CinematicPopup);

namespace {

constexpr const char* kReporter = "CinematicPopup";

// A missing text id gives an empty string, and a text whose placeholders don't fit the data is
// shown unformatted; both are logged. For example, "{0} of {1}" with the data "3" and "5" becomes
// "3 of 5".
std::string TextOf(const DialogueData& line) {
  if (!Localization::HasTextId(line.dialogue)) {
    LogIt::Error(kReporter, "Missing TextId for " + line.dialogue);
    return {};
  }
  const std::string text = Localization::GetText(line.dialogue);
  if (line.data.empty()) return text;
  try {
    return engine::Format(text, std::vector<engine::FormatValue>(line.data.begin(), line.data.end()));
  } catch (const engine::DataError& error) {
    LogIt::Error(kReporter, line.dialogue + ": " + error.what());
    return text;
  }
}

}  // namespace

void CinematicPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_leftDialogueText", left_.dialogueText);
  f("m_rightDialogueText", right_.dialogueText);
  f("m_leftCharacterNameText", left_.nameText);
  f("m_rightCharacterNameText", right_.nameText);
  f("cinemaAnimator", cinemaAnimator);
  f("leftRightPropertyName", leftRightPropertyName);
  f("leftPortrait", left_.portrait);
  f("rightPortrait", right_.portrait);
  f("subject", subject);
  f("m_dialogueAdvanceSfx", m_dialogueAdvanceSfx);
  f("m_wumpleDb", m_wumpleDb);
  f("m_thumbnailDatabase", m_thumbnailDatabase);
  f("m_leftAvatarImage", left_.avatar);
  f("m_rightAvatarImage", right_.avatar);
  f("playButton", playButton);
  f("playButtonNumber", playButtonNumber);
  f("hand", hand);
  f("locationGoalHud", locationGoalHud);
  f("barImage", barImage);
  f("barText", barText);
  f("m_skipDelayInSeconds", m_skipDelayInSeconds);
  f("m_skipDelayForEachStep", m_skipDelayForEachStep);
}

void CinematicPopup::Methods(engine::Methods& m) {
  AnimatorPopup::Methods(m);
  m("SkipCinematicRoutine", &CinematicPopup::SkipCinematicRoutine);
  m("OnPlayPressed", &CinematicPopup::OnPlayPressed);
}

// The animator's parameter is the only place where the side is kept, so reading it back gives what
// the animation uses.
int CinematicPopup::portraitPosition() const {
  return cinemaAnimator->GetInt(leftRightPropertyName);
}

void CinematicPopup::SetPortraitPosition(int side) {
  cinemaAnimator->SetInt(leftRightPropertyName, side);
}

// --- playing ---

void CinematicPopup::RunCinematic(const CinematicData* data) {
  if (!data) {
    LogIt::Error(kReporter, "Cannot display a null cinemaData");
    // Whoever waits for DoneEvent would wait forever if nothing were raised here.
    return DispatchDoneEvent();
  }
  // The running dialogue goes on undisturbed, and the refused one raises no DoneEvent.
  if (HasCinematic()) return LogIt::Error(kReporter, "Cannot run a cinematic when one is already running");
  m_readyToSkip = false;
  m_cinematicData = *data;
}

void CinematicPopup::ForgetCinematic() {
  playing_.Stop();
  m_cinematicData.reset();
}

void CinematicPopup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  // The intro may start with nothing to play, and a second start must not run Play twice over the
  // same dialogue.
  if (!HasCinematic() || playing_) return;
  m_readyToSkip = false;
  playing_ = StartRoutine(Play());
}

engine::Routine CinematicPopup::Play() {
  // The loop walks its own copy, so its lines stay valid even when a listener makes the popup
  // forget the dialogue.
  const CinematicData data = *m_cinematicData;
  FtueManager::TrackStart(data.cinematicId);
  SetShown(subject, bool(data.subject));
  if (data.subject) subject->SetSprite(data.subject);
  int shown = 0;
  for (const DialogueData& line : data.dialogueLines) {
    ShowLine(line);
    // Listeners get the index from 0, while the tracking below sees it already raised: the first
    // line is 0 here and step 1 there.
    DispatchNextDialogueEvent(shown++);
    FtueManager::TrackStep(data.cinematicId, shown);
    // OnIntroStart has cleared the flag, so the first line has the delay in any case. Later lines
    // have it only with this setting; otherwise a press counts for them almost at once.
    if (m_skipDelayForEachStep) m_readyToSkip = false;
    SetShown(hand, m_readyToSkip);
    if (!m_readyToSkip) co_await engine::Seconds(m_skipDelayInSeconds);
    m_readyToSkip = true;
    SetShown(hand, true);
    // Lets the frame of the last press pass. Without this, one press could run through several
    // lines, as it would still count for the next one.
    co_await engine::NextFrame();
    co_await engine::Until(engine::Input::AnythingPressed);
  }
  Finish(false);
}

void CinematicPopup::SkipCinematicRoutine() {
  // A skip counts only once the delay has passed, just like a tap.
  if (!playing_ || !m_readyToSkip) return;
  // Stops Play first, since it would otherwise go on after Finish has dropped the dialogue.
  playing_.Stop();
  Finish(true);
}

void CinematicPopup::OnPlayPressed() {
  if (m_readyToSkip) PlayTappedEvent();
}

void CinematicPopup::Finish(bool skipped) {
  // Needs the dialogue's id, so it must come before the reset below.
  FtueManager::TrackFTUEEvent(
      skipped ? FtueManager::CINEMATIC_SKIP_EVENT_ID : FtueManager::CINEMATIC_FINISH_EVENT_ID,
      {FtueManager::CINEMATIC_ID_PARAM, m_cinematicData->cinematicId});
  // Cleared before DoneEvent, so that a listener can call RunCinematic at once without being
  // refused. The handle is only emptied here, because Finish may be running inside Play itself.
  playing_ = {};
  m_cinematicData.reset();
  DispatchDoneEvent();
}

void CinematicPopup::OnDisable() {
  for (const Side* side : {&left_, &right_})
    if (side->avatar) side->avatar->SetEnabled(false);
  ForgetCinematic();
  AnimatorPopup::OnDisable();
}

// --- one line ---

void CinematicPopup::ShowLine(const DialogueData& line) {
  if (m_dialogueAdvanceSfx) AudioManager::Instance().PlaySoundEffect(m_dialogueAdvanceSfx);
  SetPortraitPosition(static_cast<int>(line.portraitSide));
  ShowExtras();

  // The side is read back from the animator after it was set above; a value other than Right means
  // the left.
  const Side& side = portraitPosition() == static_cast<int>(LeftRight::Right) ? right_ : left_;
  SetLabel(side.dialogueText, TextOf(line));
  if (const WumpleData* speaker = m_wumpleDb->TryGetWumpleData(line.npcId)) {
    SetLabel(side.nameText, Localization::GetText(speaker->nameLocalizationId));
  } else {
    LogIt::Error(kReporter, "wumpleData is null");
  }
  ShowPortrait(line);
}

void CinematicPopup::ShowPortrait(const DialogueData& line) {
  if (line.portraitSide != LeftRight::Left && line.portraitSide != LeftRight::Right)
    return LogIt::Error(kReporter, "Wow something went really wrong. currentDialogue.portraitSide: " +
                                       engine::EnumName(line.portraitSide));
  Side& side = line.portraitSide == LeftRight::Right ? right_ : left_;
  // Notes the new speaker and compares with the one before, so the picture is looked up only when
  // the speaker on this side changes. An unknown id gets no sprite, and the avatar is then
  // switched off below.
  if (std::exchange(side.loadedNpcId, line.npcId) != line.npcId)
    side.avatar->SetSprite(m_wumpleDb->HasWumpleData(line.npcId) ? m_thumbnailDatabase->GetSprite(line.npcId)
                                                                 : nullptr);
  // Also for who spoke last in the dialogue before, whose picture was switched off with the popup.
  side.avatar->SetEnabled(side.avatar->GetSprite() != nullptr);
}

void CinematicPopup::ShowExtras() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;
  if (playButton && playButtonNumber) {
    playButton->SetActive(true);
    // The next level's number is two above the highest completed index: 6 gives 8.
    playButtonNumber->SetText(std::to_string(record->highestLevelCompletedIndex + 2));
  }
  if (locationGoalHud) locationGoalHud->SetElement(true);
  if (barImage && barText) ShowCharacterBar();
}

void CinematicPopup::ShowCharacterBar() {
  const int count = VuvavedCollectionMissionManager::CountCharacters();
  const auto* missions = VuvavedCollectionMissionManager::Instance();
  const WumpleCollectionMissionData* mission = missions ? missions->GetWumpleMission(count) : nullptr;
  // A maximum of zero would make the division below fail, so the bar is then left as it is.
  if (!mission || mission->maxAmount <= 0) return;
  barText->SetText(engine::Format("{0}/{1}", count, mission->maxAmount));
  // The cast keeps the fraction: 3 of 12 fills 0.25, where whole numbers would give 0.
  barImage->SetFillAmount(static_cast<float>(count) / mission->maxAmount);
}

}  // namespace game
