#pragma once

#include "Callers.h"
#include "engine/base/Json.h"

namespace load {

// Calls of the game, as its client writes them.
class Client : public Caller {
 public:
  void OnAnswer(const std::string& body) override;

 protected:
  Call Get(const std::string& path) const;
  Call Post(const std::string& path, const engine::Json& body) const;
  Call Function(const std::string& name, engine::Json parameter) const;
  Call SignInAnonymously() const;
  Call SignIn() const;
  Call Save(const std::string& record) const;

  std::string userId_, identityToken_, playerId_, ticket_;
};

// Starts the game, visits the village, and then plays levels until the time is up.
class Player : public Client {
 public:
  // Begins after so many seconds.
  explicit Player(double start) : pause_(start) {}

  Call Next() override;

 private:
  Call CallAt(int step) const;

  double pause_;
  int step_ = 0;
};

}  // namespace load
