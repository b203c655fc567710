/*
 * Fills one row of the member list from a MemberInfo. SetData stores the tap delegate and the
 * place in the list, then writes texts, picture and background from the record's entry. OnCreate
 * attaches a single button handler, which looks up the stored delegate at the moment of the tap,
 * so refilling the row redirects later taps.
 */
#include "social/rows/MemberRow.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "social/rows/ListRecords.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownName.h"

namespace game {

ENGINE_COMPONENT(MemberRow);

void MemberRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("textRank", textRank);
  f("textDisplayName", textDisplayName);
  f("textScore", textScore);
  f("role", role);
  f("profilePicture", profilePicture);
  f("background", background);
  f("m_selectButton", m_selectButton);
  f("isPlayerColor", isPlayerColor);
  f("defaultColor", defaultColor);
}

void MemberRow::OnCreate() {
  // Captures the row, not a delegate: SetData can replace selectedMember without touching the
  // button, and an empty delegate leaves the tap without effect.
  m_selectButton->Clicked.Add(this, [this] {
    if (selectedMember) selectedMember(*this);
  });
}

void MemberRow::SetData(const MemberInfo& data, int dataIndex, SelectedMemberDelegate cellViewSelected) {
  selectedMember = std::move(cellViewSelected);
  DataIndex = dataIndex;
  const PlayerLeaderboardEntry& entry = data.entry;
  textScore->SetText(Localization::ConvertInt(entry.score));
  textRank->SetText(std::to_string(entry.rank));
  role->SetText(ClanRoleUtils::ToLocalizedString(entry.role));
  textDisplayName->SetText(ShownName(entry.playerName));
  profilePicture->ShowPlayer(entry.backgroundIndex, entry.frameIndex, entry.avatarIndex);
  // Sets one colour or the other on each fill, so a reused row doesn't keep the highlight of the
  // player it showed before.
  background->SetColor(entry.isPlayer ? isPlayerColor : defaultColor);
}

}  // namespace game
