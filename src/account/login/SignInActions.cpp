/*
 * Graph actions that turn the manager's sign-in results into graph events. The shared Enter
 * subscribes to OnLoggedIn and then calls Begin, which starts a sign-in or, where it is not
 * overridden, just leaves the action waiting. Whichever result comes first decides the event, even
 * if another caller began that sign-in.
 */
#include "account/login/SignInActions.h"

#include "account/login/FirebaseManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_GRAPH_ACTION(FirebaseSignInAction);
ENGINE_GRAPH_ACTION(AnonymousSignInAction);
ENGINE_GRAPH_ACTION(TryAppleSignInAction);
ENGINE_GRAPH_ACTION(TryFacebookSignInAction);
ENGINE_GRAPH_ACTION(FirebaseLoginFailAction);

void AwaitSignInAction::Fields(engine::Fields& f) {
  f("onConnected", onConnected);
  f("onFailed", onFailed);
}

void AwaitSignInAction::Enter() {
  FirebaseManager* manager = FirebaseManager::Instance();
  // An empty result has IsSuccess false, so without a manager onFailed is sent.
  if (!manager) return OnResult({});
  // Subscribed before Begin, because a result can arrive while Begin is still running.
  manager->OnLoggedIn.AddIfNew(this, &AwaitSignInAction::OnResult);
  Begin();
}

void AwaitSignInAction::Exit() {
  if (FirebaseManager* manager = FirebaseManager::Instance())
    manager->OnLoggedIn.Remove(this, &AwaitSignInAction::OnResult);
}

void AwaitSignInAction::OnResult(const FbLoginResult& result) {
  // Unsubscribed first, so that later results, such as those of the manager's retries, send no
  // second event.
  Exit();
  Send(result.IsSuccess ? onConnected : onFailed);
}

void FirebaseSignInAction::Begin() {
  FirebaseManager::Instance()->SignInWithGoogle();
}

void AnonymousSignInAction::Begin() {
  FirebaseManager::Instance()->SignInAnonymous();
}

void FirebaseLoginFailAction::Fields(engine::Fields& f) {
  f("onFacebookIdExits", onFacebookIdExits);
  f("onAppleIdExists", onAppleIdExists);
  f("onFailed", onFailed);
}

void FirebaseLoginFailAction::Enter() {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  const bool hasSocialAccount = saves && saves->IsEnabled() && !saves->playerData.facebookId.empty();
  Send(hasSocialAccount ? onFacebookIdExits : onFailed);
}

}  // namespace game
