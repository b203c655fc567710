/*
 * Tries a social login by hand and shows its course as text. FacebookTester passes the button's
 * call to a service that it knows by its interface; SocialNetworkLogin is such a service and
 * answers through events, since Login returns nothing. The tester is attached to those events
 * while it is enabled, and each one adds a piece to the text.
 */
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "foundation/objects/Listen.h"
#include "online/identity/client/SocialNetwork.h"
#include "tools/debug/popups/IFacebookService.h"

namespace game {

// Asks the social network and nobody else: the player's account and record stay as they are.
class SocialNetworkLogin : public engine::Component, public IFacebookService {
 public:
  void Login(std::vector<std::string> permissions) override {
    // One login at a time: a call during a running one is dropped, together with its permissions.
    if (!login_) login_ = StartRoutine(Ask(std::move(permissions)));
  }

 protected:
  void OnStart() override { FacebookInitDoneEvent(); }

 private:
  // The permissions are taken by value, so they live in the routine's frame and not with the
  // caller.
  engine::Routine Ask(std::vector<std::string> permissions) {
    using Answer = online::SocialNetwork::Answer;
    online::SocialNetwork* network = online::SocialNetwork::Instance();
    LoginStartedEvent();
    // The start has been announced by now, so listeners hear a failure after it. No hide event
    // goes out on this path.
    if (!network) co_return LoginFailedEvent("There is no social network.");
    FacebookHideGameEvent(true);
    const Answer answer = co_await network->Login(std::move(permissions));
    // Pairs with the call before the wait, and comes ahead of the result, so listeners have the
    // game back when they hear how it ended.
    FacebookHideGameEvent(false);
    switch (answer.outcome) {
      case Answer::Outcome::Success:
        co_return LoginSuccessEvent();
      case Answer::Outcome::Cancelled:
        co_return LoginCancelledEvent();
      case Answer::Outcome::Failed:
        co_return LoginFailedEvent(answer.error);
    }
  }

  engine::RoutineHandle login_;
};
ENGINE_COMPONENT(SocialNetworkLogin);

// Tries the login to the social network, and writes down what it hears of it.
class FacebookTester : public engine::Component {
 public:
  void DoLogin() {
    if (fbService) fbService->Login({});
  }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_fbLog", m_fbLog);
    f("fbService", fbService);
  }

  void Methods(engine::Methods& m) override { m("DoLogin", &FacebookTester::DoLogin); }

 protected:
  void OnEnable() override { ListenToService(true); }
  void OnDisable() override { ListenToService(false); }

 private:
  // Attaching and detaching share one list, so the two can't drift apart. A new event of the
  // service needs its line here.
  void ListenToService(bool on) {
    if (!fbService) return;
    Listen(on, fbService->FacebookInitDoneEvent, this, &FacebookTester::OnInitDone);
    Listen(on, fbService->FacebookHideGameEvent, this, &FacebookTester::OnHideGame);
    Listen(on, fbService->LoginStartedEvent, this, &FacebookTester::OnLoginStarted);
    Listen(on, fbService->LoginSuccessEvent, this, &FacebookTester::OnLoginSuccess);
    Listen(on, fbService->LoginCancelledEvent, this, &FacebookTester::OnLoginCancelled);
    Listen(on, fbService->LoginFailedEvent, this, &FacebookTester::OnLoginFailed);
    Listen(on, fbService->FriendsListUpdated, this, &FacebookTester::OnFriendsListUpdated);
  }

  void OnInitDone() { Append("Fb Init done."); }
  void OnHideGame(bool isHidden) { Append(engine::Format("Fb hide game event ({0}).", isHidden)); }
  void OnLoginStarted() { Append("Login started.\n"); }
  void OnLoginSuccess() { Append("Login Success!\n"); }
  void OnLoginCancelled() { Append("Login cancelled."); }
  void OnLoginFailed(const std::string& message) { Append("Login failed. " + message + " \n"); }
  void OnFriendsListUpdated() { Append("Friend list updated."); }

  // Rewrites the whole text and adds no line break; a message that wants one brings it along.
  void Append(const std::string& text) { m_fbLog->SetText(m_fbLog->GetText() + text); }

  engine::Ref<engine::Text> m_fbLog;
  // May be empty; then the button and the listening do nothing.
  engine::Ref<IFacebookService> fbService;
};
ENGINE_COMPONENT(FacebookTester);

}  // namespace game
