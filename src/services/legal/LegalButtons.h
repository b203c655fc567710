#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// On a button: opens one of the publisher's legal pages, as it is written for the device's region. A page is
// a setting such as TERMS_OF_USE_PAGE. In Europe TERMS_OF_USE_PAGE_EU goes before it, and in GB, FR, DE, ES
// and IT the likes of TERMS_OF_USE_PAGE_DE before both, unless they are empty.
class LegalButton : public engine::Component {
 public:
  void HandleButtonClick();

 protected:
  explicit LegalButton(const char* page) : page_(page) {}

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::string Address() const;

  const char* page_;
  engine::Ref<engine::Button> m_button;
};

// Has another label in Europe.
class PrivacyPolicyButton : public LegalButton {
 public:
  PrivacyPolicyButton() : LegalButton("PRIVACY_POLICY_PAGE") {}

  static bool IsInEU();
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  engine::Ref<engine::Text> m_buttonText;
  std::string m_textKey;
  std::string m_euTextKey;
};

class TermsOfUseButton : public LegalButton {
 public:
  TermsOfUseButton() : LegalButton("TERMS_OF_USE_PAGE") {}
};

class ChildrenPrivacyButton : public LegalButton {
 public:
  ChildrenPrivacyButton() : LegalButton("CHILDREN_PRIVACY_PAGE") {}
};

class AdNetworkPartnersButton : public LegalButton {
 public:
  AdNetworkPartnersButton() : LegalButton("AD_PARTNERS_PAGE") {}
};

}  // namespace game
