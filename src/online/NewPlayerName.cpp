/*
 * Makes up a player's name from two words and a number, with one random byte for each; nothing
 * checks whether the name is taken.
 */
#include "online/NewPlayerName.h"

#include <array>

#include "engine/data/Crypto.h"

namespace online {

std::string NewPlayerName() {
  static constexpr std::array kKinds = {"Brave",  "Bright", "Clever", "Cosy",  "Dandy", "Gentle",
                                        "Happy",  "Jolly",  "Lucky",  "Merry", "Mossy", "Nimble",
                                        "Plucky", "Snug",   "Sunny",  "Witty"};
  static constexpr std::array kThings = {"Acorn", "Badger", "Berry",  "Brook", "Clover", "Daisy",
                                         "Fern",  "Finch",  "Hazel",  "Maple", "Otter",  "Pebble",
                                         "Poppy", "Robin",  "Willow", "Wren"};
  const engine::Bytes dice = engine::RandomBytes(3);
  // Both lists have 16 words, which divides 256, so each word is equally likely. The number has
  // two digits: a byte of 200 gives 10 + 20 = 30.
  return std::string(kKinds[dice[0] % kKinds.size()]) + kThings[dice[1] % kThings.size()] +
         std::to_string(10 + dice[2] % 90);
}

}  // namespace online
