#include "engine/objects/Component.h"
#include "engine/web/Web.h"

namespace game {

// From its creation on, a server is believed only with a certificate that is valid today, names the server,
// and comes from an authority that the system trusts.
class SSLCertificateValidation : public engine::Component {
 protected:
  void OnCreate() override { engine::Web::TrustOnly({}); }
};

ENGINE_COMPONENT(SSLCertificateValidation);

}  // namespace game
