/*
 * Starts the game from the command line, or the tools outside a release build; a std::exception
 * that escapes is printed and gives exit code 1.
 */
#include <cstdio>
#include <exception>

#ifdef RELEASE_BUILD
#include "startup/CommandLine.h"
#else
#include "tools/ToolCommands.h"
#endif

int main(int count, char** words) {
  try {
#ifdef RELEASE_BUILD
    const game::CommandLine options(count, words);
    if (!options.ShowHelp()) options.Play();
#else
    game::RunWithTools(count, words);
#endif
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
