/*
 * Shows one villager's wish together with the dialogue about it. SetNpcInfo stores the wish and
 * places the tick; the end of the intro then starts two independent routines, one that loads the
 * art and one that plays the dialogue. The second decides when the popup is done, and pays for a
 * fulfilled wish if the tick was pressed. Loaded art is kept in two references until the outro has
 * ended.
 */
#include "story/village-tutorials/FtueWumpleDecorationRequestFtueAnimatorPopup.h"

#include "content/characters/CollectNpcAnimController.h"
#include "content/characters/CollectNpcGraphicController.h"
#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/Dialogue.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {

ENGINE_COMPONENT(FtueWumpleDecorationRequestFtueAnimatorPopup);

namespace {

using Popup = FtueWumpleDecorationRequestFtueAnimatorPopup;

constexpr engine::Vec2 kTickAboveVillager{4, 233};
// Decides where the dialogue goes. A villager at local height 100 has his tick at 333, above this
// limit, so the bottom dialogue fits beneath it; at height 50 the tick is at 283 and the other
// dialogue popup is used.
constexpr float kLowestTickOverDialogue = 300;

}  // namespace

void Popup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("m_cinematicDatabase", m_cinematicDatabase);
  f("m_wumpleDatabase", m_wumpleDatabase);
  f("m_requestBubble", m_requestBubble);
  f("m_wumpleContainer", m_wumpleContainer);
  f("m_wumpleFulfilledContainer", m_wumpleFulfilledContainer);
  f("m_wumpleRequestContainer", m_wumpleRequestContainer);
  f("m_checkFulfilledImage", m_checkFulfilledImage);
  f("m_requestFulfillButton", m_requestFulfillButton);
}

void Popup::SetNpcInfo(const std::string& wumpleNpcId, const std::string& requestDecorId,
                       const std::string& cinematicId, bool isRequestfulfilled, engine::Vec2 worldPos) {
  m_wumpleNpcId = wumpleNpcId;
  m_requestDecorId = requestDecorId;
  m_cinematicId = cinematicId;
  m_isFulfilled = isRequestfulfilled;
  // Set on each call, since an open wish returns before the tick's height is looked at and would
  // otherwise keep an earlier answer.
  m_useBelowCinematicPopup = true;
  m_checkFulfilledImage->SetActive(m_isFulfilled);
  if (!m_isFulfilled) return;
  engine::Transform& tick = m_checkFulfilledImage->transform;
  tick.SetPosition(worldPos);
  // The world position is set first and read back as a local one, so the offset counts in the
  // units of the tick's parent.
  tick.SetLocalPosition(engine::Vec2(tick.LocalPosition()) + kTickAboveVillager);
  m_useBelowCinematicPopup = tick.LocalPosition().y > kLowestTickOverDialogue;
}

void Popup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  SetShown(m_requestBubble, false);
}

void Popup::OnIntroEnd() {
  AnimatorPopup::OnIntroEnd();
  if (!IsOn()) return;
  SetShown(m_requestBubble, !m_isFulfilled);
  // Without a villager neither routine starts, and so DoneAction isn't called from here.
  if (m_wumpleNpcId.empty()) return;
  StartRoutine(LoadArt());
  // Not this object's: closed by somebody else, it would leave the dialogue open for ever.
  engine::StartRoutine(Explain());
}

void Popup::OnOutroEnd() {
  engine::Destroy(villager_.Get());
  engine::Destroy(decoration_.Get());
  AnimatorPopup::OnOutroEnd();
}

engine::Routine Popup::LoadArt() {
  // Puts loaded art on the popup's own layer, children included. Art that failed to load is passed
  // on as null.
  const auto adopt = [this](engine::Component* art) -> engine::GameObject* {
    if (!art) return nullptr;
    art->Object().SetLayerOfTree(Object().Layer());
    return &art->Object();
  };
  // A fulfilled wish shows only the decoration, and so does an id that the database doesn't know.
  const BasePlaceableData* villager = m_wumpleDatabase->TryGetBasePlaceableData(m_wumpleNpcId);
  if (villager && !m_isFulfilled) {
    const CollectionNpcAnimationLoader loader(this);
    villager_ = adopt(
        co_await loader.GetAnimInstanceAsync(m_wumpleNpcId, villager->modelData, m_wumpleContainer.Get()));
  }
  const auto& place = m_isFulfilled ? m_wumpleFulfilledContainer : m_wumpleRequestContainer;
  decoration_ =
      adopt(co_await CollectionNpcGraphicLoader::GetGraphicInstanceAsync(m_requestDecorId, place.Get()));
}

engine::Routine Popup::Explain() {
  Dialogue dialogue{.id = m_cinematicId,
                    .popupKey = m_useBelowCinematicPopup ? Dialogue::kBottomPopup : Dialogue::kPopup};
  // Listens before the dialogue starts, because the tick may be pressed while it is still being
  // read.
  const Latch ticked(m_requestFulfillButton->Clicked);
  if (m_isFulfilled) dialogue.until = [&] { return ticked || !IsOn(); };
  co_await PlayDialogueOverPopup(m_cinematicDatabase, dialogue);
  if (m_isFulfilled) {
    // The dialogue can be read to its end before the tick is pressed, so the same condition is
    // awaited once more.
    co_await engine::Until(dialogue.until);
    // The wait also ends when the popup is no longer on. Then nothing is paid, but the popup still
    // reports that it is done.
    if (ticked)
      VuvavedRequestService::Instance()->PayForRequest(m_wumpleNpcId, m_requestDecorId,
                                                       m_checkFulfilledImage->transform.Position());
  }
  DoneAction();
}

}  // namespace game
