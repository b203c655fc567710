/*
 * Lists the symbols that need no entry, spelt as an entry would spell them, and tells which
 * characters an entry may define.
 */
#include "tools/levels/LevelTextForm.h"

#include <cstring>

namespace game::level_text {

std::vector<std::pair<char, std::string>> BuiltInSymbols() {
  std::vector<std::pair<char, std::string>> symbols;
  for (shooter::BubbleColorMask color : shooter::kBubbleColorMasks)
    if (HasColor(color))
      symbols.emplace_back(engine::EnumName(color)[0], "NormalColored colorMask=" + engine::EnumName(color));
  for (char digit = '1'; digit <= '9'; ++digit)
    symbols.emplace_back(digit, std::string("NormalColored isRandomizable randomType=r") + digit);
  return symbols;
}

bool CanBeSymbol(char c) {
  // These signs already mean something in a line: no bubble, a note, a separator or a quote.
  return c > ' ' && c <= '~' && !std::strchr("./+=:\"", c);
}

}  // namespace game::level_text
