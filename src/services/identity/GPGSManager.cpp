#include "services/identity/GPGSManager.h"

#include "engine/graphs/StateGraph.h"
#include "online/identity/client/GamesPlatform.h"
#include "services/identity/FbAuth.h"
#include "services/identity/FirebaseManager.h"

namespace game {

ENGINE_COMPONENT(GPGSManager);

void GPGSManager::SignInWithGoogle() {
  StartRoutine(SignIn());
}

engine::Routine GPGSManager::SignIn() {
  using online::GamesPlatform;
  std::string code;
  if (GamesPlatform::Instance() &&
      co_await GamesPlatform::Instance()->Authenticate() == GamesPlatform::Status::Success)
    code = co_await GamesPlatform::Instance()->RequestServerSideAccess();
  if (code.empty()) {
    if (FirebaseManager* manager = FirebaseManager::Instance()) manager->SignInAnonymous();
    co_return;
  }
  authCode = code;
  engine::StateGraph::Broadcast("OnGPGSLogged");
}

void GPGSManager::FirebaseSignInWithGoogle(OnFbResult result) {
  FbModule::Get<FbAuth>().SignInWithGamesCode(authCode, std::move(result));
}

}  // namespace game
