#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// Begins the mail with which a player asks support to delete their account.
class DeleteAccount : public engine::Component {
 public:
  void OpenEmail();
  // With "%20" for a blank: mail programs leave a "+" as it is.
  static std::string MyEscapeURL(std::string_view text);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  std::string emailAddress;  // When empty, the setting SUPPORT_EMAIL.
  std::string subjectKey = "DeleteAccount_Subject";
  std::string bodyKey = "DeleteAccount_Body";  // {0} is the player's id.
};

}  // namespace game
