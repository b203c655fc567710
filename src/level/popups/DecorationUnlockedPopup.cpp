#include "level/popups/DecorationUnlockedPopup.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WardrobeDatabase.h"
#include "content/placeables/PlaceableData.h"
#include "engine/animation/SkeletonRenderer.h"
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
  engine::Ref<DecorationUnlockedPopup> popup;
  ~Guest() {
    if (popup) engine::Destroy(&popup->Object());
  }
};

template <class Thing>
engine::Routine Tell(Thing thing) {
  const auto popup = engine::Load<engine::Template>("Village/DecorationUnlockedPopup");
  const Guest made{
      engine::Instantiate(popup, &NewPopupService::Instance()->AttachPoint()).Get<DecorationUnlockedPopup>()};
  made.popup->Init(thing);
  made.popup->Play();
  co_await engine::Until(
      [&] { return !made.popup || !made.popup->isPlaying() || engine::Input::WasPressed(); });
}

}  // namespace

void DecorationUnlockedPopup::Fields(engine::Fields& f) {
  AnimatorOneShotAnimation::Fields(f);
  f("m_unlockedText", m_unlockedText);
  f("m_decorationSpriteRenderer", m_decorationSpriteRenderer);
  f("figure", figure);
  f("m_sfxDecorationUnlock", m_sfxDecorationUnlock);
}

void DecorationUnlockedPopup::Methods(engine::Methods& m) {
  AnimatorOneShotAnimation::Methods(m);
  m("PlayUnlockSFX", &DecorationUnlockedPopup::PlayUnlockSFX);
}

engine::Routine DecorationUnlockedPopup::Announce(DecorationData decorationData) {
  return Tell(std::move(decorationData));
}

engine::Routine DecorationUnlockedPopup::Announce(CostumeData costume) {
  return Tell(std::move(costume));
}

void DecorationUnlockedPopup::Init(const DecorationData& decorationData) {
  SetLabel(m_unlockedText, engine::Format(Localization::GetText("You_Unlocked_Item"),
                                          Localization::GetText(decorationData.nameLocalizationId)));
  const auto thumbnail = CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(decorationData.id);
  // Without its bundle, the template's picture stays.
  if (thumbnail) m_decorationSpriteRenderer->SetSprite(thumbnail);
}

void DecorationUnlockedPopup::Init(const CostumeData& costume) {
  SetLabel(m_unlockedText, engine::Format(Localization::GetText("You_Unlocked_Costume"),
                                          Localization::GetText(costume.localizedKey)));
  SetShown(m_decorationSpriteRenderer, false);
  SetShown(figure, true);
  ShowCostume(*figure, costume);
}

void DecorationUnlockedPopup::PlayUnlockSFX() {
  AudioManager::Instance().PlaySoundEffect(m_sfxDecorationUnlock);
}

}  // namespace game
