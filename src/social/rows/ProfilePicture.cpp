/*
 * Draws pictures made of a background, a frame and an inner image, and separately the picture of a
 * reward. ShowPlayer and ShowTeam differ in the lists they name: both pass through ShowFrom, which
 * turns three numbers into sprites and tints and hands them to SetData.
 */
#include "social/rows/ProfilePicture.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"
#include "social/profile/PictureLists.h"

namespace game {

ENGINE_COMPONENT(ProfilePicture);
ENGINE_COMPONENT(RewardPicture);

namespace {

// The lists are template arguments, so players and teams share one path. Each list interprets its
// own number, which is why a player's numbers must not go to ShowTeam or the other way round.
template <class Backgrounds, class Frames, class Avatars>
void ShowFrom(ProfilePicture& picture, int background, int frame, int avatar) {
  const SpriteData around = QzScriptableObject::Get<Frames>()->PictureOf(frame);
  const SpriteData within = QzScriptableObject::Get<Avatars>()->PictureOf(avatar);
  // The background gives only its sprite, while frame and inner image bring a colour too.
  picture.SetData(QzScriptableObject::Get<Backgrounds>()->PictureOf(background).sprite, around.sprite,
                  within.sprite, around.color, within.color);
}

}  // namespace

void ProfilePicture::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("backgroundImage", backgroundImage);
  f("frameImage", frameImage);
  f("profileImage", profileImage);
}

void ProfilePicture::SetData(Sprite background, Sprite frame, Sprite avatar, engine::Color frameColor,
                             engine::Color avatarColor) {
  backgroundImage->SetSprite(std::move(background));
  frameImage->SetSprite(std::move(frame));
  profileImage->SetSprite(std::move(avatar));
  frameImage->SetColor(frameColor);
  profileImage->SetColor(avatarColor);
}

void ProfilePicture::Clear() {
  // Takes away the sprites but leaves the tints, which the next SetData overwrites.
  for (const auto& layer : {backgroundImage, frameImage, profileImage}) layer->SetSprite(nullptr);
}

void ProfilePicture::ShowPlayer(int background, int frame, int avatar) {
  ShowFrom<PlayerProfileBackgroundList, PlayerProfileFrameList, PlayerProfileAvatarList>(*this, background,
                                                                                         frame, avatar);
}

void ProfilePicture::ShowTeam(int background, int frame, int icon) {
  ShowFrom<ProfileBackgroundList, ProfileFrameList, ProfileList>(*this, background, frame, icon);
}

void RewardPicture::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("rewardPicture", rewardPicture);
}

void RewardPicture::Show(std::shared_ptr<engine::Sprite> picture) {
  // Must come before the move below, after which the pointer is null and the object would be
  // hidden even with a picture.
  Object().SetActive(picture != nullptr);
  rewardPicture->SetSprite(std::move(picture));
}

}  // namespace game
