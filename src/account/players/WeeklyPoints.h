#pragma once

#include <string>
#include <vector>

namespace game {

struct WonPoints;

// The points for the weekly rankings that were won in the game in play, on this device and server. They are
// in its record and go where it goes. The server is sent their total at each sign-in and knows which are new,
// so none is lost or counted twice, whatever was cut off before.
namespace WeeklyPoints {

void Win(int points);
std::vector<WonPoints> ToSend();
// So many in all, as far as the device knows.
int NotCounted();
// Once the server has counted so many under the receipt, in the week of that number.
void Settle(const std::string& receipt, int points, int week);

}  // namespace WeeklyPoints
}  // namespace game
