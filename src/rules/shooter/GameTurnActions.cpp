// What the game adds to the actions of a level's turns.

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "ui/audio/AudioManager.h"

namespace game {

using shooter::BubbleShooter;
using shooter::BubbleShooterAction;
using shooter::InstantAction;

namespace {

// Null when there is no board or it is of another type, so callers have to test it.
WumpleBoard* BoardOf(const BubbleShooter& level) {
  return dynamic_cast<WumpleBoard*>(level.Board.Get());
}

// Says nothing when there is no character, unlike FindCharacter, which suits callers that ask
// repeatedly or for whom none is normal.
BaseNpcAnimationController* CharacterOf(const BubbleShooter& level) {
  const WumpleBoard* board = BoardOf(level);
  return board ? board->wumpleAnim.Get() : nullptr;
}

// The character whom an action is about; where there is none, the log says why.
BaseNpcAnimationController* FindCharacter(const BubbleShooter& level) {
  // Only the first missing link is logged. The shooter's type matters to the log alone: a
  // WumpleBoard under another shooter still yields its character.
  if (!dynamic_cast<const VuvavedBubbleShooter*>(&level)) {
    LogIt::Log("Could not find vuvavedShooter.");
  } else if (!BoardOf(level)) {
    LogIt::Log("Could not find sBoard");
  } else if (!CharacterOf(level)) {
    LogIt::Log("Cannot find sBoard.anim");
  }
  return CharacterOf(level);
}

// What the shot has brought down besides itself.
std::optional<int> HarvestOf(const BubbleShooter& level) {
  // No value means that nothing could be counted, which differs from 0, a shot that brought down
  // nothing else. The character's reaction relies on that: 0 is a miss, no value is no reaction.
  if (const auto* ours = dynamic_cast<const VuvavedBubbleShooter*>(&level))
    return ours->nonThrownBubblesPoppedThisTurn();
  LogIt::Error("BubbleShooterAnimSuperWumpleReaction", "Null vuvavedShooter");
  return std::nullopt;
}

}  // namespace

// --- the board ---

class WumplePreScrollInitialiseAction : public InstantAction {
  void Do() override {
    shooter::BoardSnapshot(*Shooter().Board).Tell<shooter::IHandlePreScrollInitialisation>([](auto& bubble) {
      bubble.OnPreScroll();
    });
  }
};
ENGINE_GRAPH_ACTION(WumplePreScrollInitialiseAction);

class BubbleShooterLevelStartEvent : public InstantAction {
  void Do() override { Analytics::LevelStart_Event(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterLevelStartEvent);

class BubbleShooterShowAdBanner : public InstantAction {
  void Do() override { Advertising::ShowAdBanner(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterShowAdBanner);

class BubbleShooterDropUnanchoredBubblesAction : public InstantAction {
  void Do() override { Shooter().DropUnanchoredBubbles(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterDropUnanchoredBubblesAction);

class BubbleShooterDoBubbleActionsAfterPoppingAll : public InstantAction {
  void Do() override {
    // Another kind of shooter has no such step, and the action then does nothing.
    if (auto* ours = dynamic_cast<VuvavedBubbleShooter*>(&Shooter()))
      ours->CheckBubbleActionsAfterPoppingAll();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterDoBubbleActionsAfterPoppingAll);

// --- praise ---

// Sends the event of the first threshold that the shot has reached.
class PlayFeedbackReaction : public BubbleShooterAction {
 public:
  void Fields(engine::Fields& f) override {
    f("compareTo", compareTo);
    f("sendEvent", sendEvent);
  }
  // An unknown harvest counts as 0 here, which ends the action with an empty event.
  void Enter() override { End(EventFor(HarvestOf(Shooter()).value_or(0))); }

 private:
  std::string EventFor(int harvest) const {
    // The first match wins, so the thresholds have to run from high to low. With compareTo 10, 5,
    // 3 a harvest of 7 fails the 10, meets the 5 and sends the second event; with 3 in front it
    // would send the first. Entries without a partner in the other list are ignored, and a harvest
    // of 0 sends nothing even against a threshold of 0.
    for (std::size_t i = 0; harvest > 0 && i < compareTo.size() && i < sendEvent.size(); ++i)
      if (harvest >= compareTo[i]) return sendEvent[i];
    return {};
  }

  std::vector<int> compareTo;
  std::vector<std::string> sendEvent;
};
ENGINE_GRAPH_ACTION(PlayFeedbackReaction);

// The turn goes on while the word is seen.
class ShowPraiseAction : public InstantAction {
 public:
  void Fields(engine::Fields& f) override {
    f("word", word);
    f("sound", sound);
  }
  void Do() override {
    // Started and not awaited, so Do returns while the word is still up. The sound doesn't depend
    // on there being a word.
    if (word) StartRoutine(Show());
    AudioManager::Instance().PlaySoundEffect(sound);
  }

 private:
  engine::Routine Show() {
    const engine::Ref<engine::GameObject> shown = &engine::Instantiate(word);
    // Lets the shooter reach the word while it is up. It may thus be gone before the routine ends,
    // hence the test before Destroy.
    if (auto* ours = dynamic_cast<VuvavedBubbleShooter*>(&Shooter())) ours->shownPraise = shown;
    // The animation sets how long the word stays: without one the loop is skipped and the word is
    // destroyed at once.
    const engine::Ref<engine::SimpleAnimation> rise = shown->Get<engine::SimpleAnimation>();
    while (rise && rise->IsPlaying()) co_await engine::NextFrame();
    if (shown) engine::Destroy(shown.Get());
  }

  std::shared_ptr<engine::Template> word;
  std::shared_ptr<engine::AudioClip> sound;
};
ENGINE_GRAPH_ACTION(ShowPraiseAction);

// --- the super's character ---

// A level without a super has none.
class BubbleShooterHasSuperWumple : public shooter::DecidingAction {
  // Uses the silent lookup, as the answer no is an ordinary one here.
  bool Decide() override { return CharacterOf(Shooter()); }
};
ENGINE_GRAPH_ACTION(BubbleShooterHasSuperWumple);

class BubbleShooterAnimSuperWumpleReaction : public InstantAction {
  void Do() override {
    if (const std::optional<int> harvest = HarvestOf(Shooter())) React(*harvest);
  }

  void React(int harvest) {
    constexpr int kWorthACheer = 5;
    BaseNpcAnimationController* character = FindCharacter(Shooter());
    if (!character) return LogIt::Warn("Cannot find anim.");
    // A harvest of 5 or more is a hit and 0 is a miss; from 1 to 4 the character does nothing.
    if (harvest >= kWorthACheer) character->Hit();
    if (harvest <= 0) character->Miss();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterAnimSuperWumpleReaction);

class BubbleShooterAnimSuperWumpleWin : public InstantAction {
  void Do() override {
    constexpr const char* kChannel = "BubbleShooterAnimSuperWumpleWin";
    // Character and sound are handled apart: if one is missing, that is logged and the other still
    // plays.
    if (BaseNpcAnimationController* character = FindCharacter(Shooter())) {
      character->Win();
    } else {
      LogIt::Error(kChannel, "null anim on level");
    }
    if (const WumpleBoard* board = BoardOf(Shooter()); board && board->vuvavedSfxWin) {
      AudioManager::Instance().PlaySoundEffect(board->vuvavedSfxWin);
    } else {
      LogIt::Error(kChannel, "null audio on level");
    }
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterAnimSuperWumpleWin);

// Lasts as long as a clip of the character.
class CharacterClipAction : public shooter::WaitingAction {
 protected:
  // The character keeps it, and may call it when the state or the whole graph is gone.
  BaseNpcAnimationController::Callback WhenClipEnds() {
    // A new flag for each clip. A late call from an earlier clip sets the old flag, which its
    // callback still shares, and can't end the present wait.
    hasEnded_ = std::make_shared<bool>(false);
    return [hasEnded = hasEnded_] { *hasEnded = true; };
  }
  // The character is asked for first, because one that has gone may never call back and the turn
  // would hang on the flag.
  bool IsOver() override { return !CharacterOf(Shooter()) || *hasEnded_; }

 private:
  // Made up front so that IsOver can read it even when WhenClipEnds has not been called.
  std::shared_ptr<bool> hasEnded_ = std::make_shared<bool>(false);
};

class BubbleShooterAnimSuperWumpleLose : public CharacterClipAction {
 public:
  void Enter() override {
    // Set before Update below, since IsOver compares with it: left at 0, or at the value of an
    // earlier entry, it would end the wait at once. Entered at 10, the action is over at 13 at the
    // latest.
    latest_ = engine::Time::Now() + kLongestWait;
    if (BaseNpcAnimationController* character = FindCharacter(Shooter())) {
      // WhenClipEnds runs here, while the arguments are made, so the flag is fresh although Lose
      // is only called at the end of the frame.
      StartRoutine(Sulk(character, WhenClipEnds()));
    } else {
      LogIt::Error("BubbleShooterAnimSuperWumpleLose", "null anim on level");
    }
    Update();
  }

 private:
  static constexpr double kLongestWait = 3;

  // After whatever else the character is told in this frame.
  static engine::Routine Sulk(engine::Ref<BaseNpcAnimationController> character,
                              BaseNpcAnimationController::Callback whenDone) {
    // The routine is static and holds its arguments itself, so it needs nothing of the action
    // after the wait. The character may have gone by then and is tested again.
    co_await engine::EndOfFrame();
    if (character) character->Lose(std::move(whenDone));
  }

  // Whichever comes first: the clip's end, the loss of the character or the deadline.
  bool IsOver() override { return CharacterClipAction::IsOver() || engine::Time::Now() >= latest_; }

  double latest_ = 0;
};
ENGINE_GRAPH_ACTION(BubbleShooterAnimSuperWumpleLose);

class PlaySuperWumpleAnimAction : public CharacterClipAction {
 public:
  void Fields(engine::Fields& f) override {
    f("m_clipName", m_clipName);
    f("m_loopAndFinish", m_loopAndFinish);
  }
  void Enter() override {
    BaseNpcAnimationController* character = CharacterOf(Shooter());
    // Only this path waits, until the callback sets the flag. A loop has no end to wait for, so it
    // is started and the action finishes at once, as it does without a character.
    if (character && !m_loopAndFinish) return character->PlaySuperWumpleAnim(m_clipName, WhenClipEnds());
    if (character) character->LoopSuperWumpleAnim(m_clipName);
    Finish();
  }

 private:
  std::string m_clipName;
  bool m_loopAndFinish = false;
};
ENGINE_GRAPH_ACTION(PlaySuperWumpleAnimAction);

class BubbleShooterWinZoomAction : public InstantAction {
  void Do() override {
    if (WumpleBoard* board = BoardOf(Shooter())) {
      board->DoWumpleZoom();
    } else {
      // The two messages tell a board of another type from no board at all.
      LogIt::Error(this, Shooter().Board ? "Could not find a WumpleBoard." : "null bubbleShooter or board");
    }
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterWinZoomAction);

}  // namespace game
