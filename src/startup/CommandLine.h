#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/app/Application.h"

namespace game {

// The options that the program was started with, and the game as they ask for it.
class CommandLine {
 public:
  // The lines of further help name further options. Throws for a word that no help names.
  CommandLine(int count, char** words, std::string_view furtherHelp = {});

  bool Has(std::string_view name) const { return options_.contains(name); }
  std::string Text(std::string_view name, std::string otherwise = {}) const;
  int Number(std::string_view name, int otherwise) const;

  // True if the help was asked for.
  bool ShowHelp() const;
  void ApplyLanguage() const;
  // Until the window is closed. A game that is only tried out has a record of its own, which isn't kept.
  void Play(engine::Application::Options window = {.scene = "Title"}, bool isTriedOut = false) const;

 private:
  std::string help_;
  std::map<std::string, std::string, std::less<>> options_;
};

}  // namespace game
