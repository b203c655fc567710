/*
 * Shows a one-off animation for an unlocked decoration, laid over the popups. Announce is the way
 * in: it creates the object from its template, fills it through Init, starts it and waits, and its
 * local Guest destroys the object when the routine ends. The sound is started by the animation
 * through the name registered in Methods.
 */
#include "level/popups/DecorationUnlockedPopup.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/placeables/PlaceableData.h"
#include "engine/canvas/ImageView.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/texts/Localization.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(DecorationUnlockedPopup);

namespace {

// The popups outlast the scene; this one must not.
struct Guest {
  // A Ref, because the object may be destroyed by others first; the destructor then has nothing
  // left to do.
  engine::Ref<DecorationUnlockedPopup> popup;
  ~Guest() {
    if (popup) engine::Destroy(&popup->Object());
  }
};

}  // namespace

void DecorationUnlockedPopup::Fields(engine::Fields& f) {
  AnimatorOneShotAnimation::Fields(f);
  f("m_unlockedText", m_unlockedText);
  f("m_decorationSpriteRenderer", m_decorationSpriteRenderer);
  f("m_sfxDecorationUnlock", m_sfxDecorationUnlock);
}

void DecorationUnlockedPopup::Methods(engine::Methods& m) {
  AnimatorOneShotAnimation::Methods(m);
  // The animation finds the method by this string, so the two have to be renamed together.
  m("PlayUnlockSFX", &DecorationUnlockedPopup::PlayUnlockSFX);
}

// Takes the data by value: a routine can outlive the caller's variable, and a reference would then
// dangle.
engine::Routine DecorationUnlockedPopup::Announce(DecorationData decorationData) {
  const auto popup = engine::Load<engine::Template>("Village/DecorationUnlockedPopup");
  const Guest made{
      engine::Instantiate(popup, &NewPopupService::Instance()->AttachPoint()).Get<DecorationUnlockedPopup>()};
  made.popup->Init(decorationData);
  made.popup->Play();
  // The missing popup is tested first, since isPlaying can't be asked of a destroyed one.
  co_await engine::Until(
      [&] { return !made.popup || !made.popup->isPlaying() || engine::Input::WasPressed(); });
}

void DecorationUnlockedPopup::Init(const DecorationData& decorationData) {
  SetLabel(m_unlockedText, engine::Format(Localization::GetText("You_Unlocked_Item"),
                                          Localization::GetText(decorationData.nameLocalizationId)));
  const auto thumbnail = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(decorationData.id);
  // Without its bundle, the template's picture stays.
  if (thumbnail) m_decorationSpriteRenderer->SetSprite(thumbnail);
}

void DecorationUnlockedPopup::PlayUnlockSFX() {
  AudioManager::Instance().PlaySoundEffect(m_sfxDecorationUnlock);
}

}  // namespace game
