#pragma once

#include <string>
#include <vector>

namespace game {

struct WonPoints;

// The points for the weekly rankings that were won in the game in play on this device. They are in its
// record, and go where it goes. Whoever its player turns out to be is sent all of them, at each sign-in: the
// server knows which are new, so none is lost or counted twice, whatever was cut off before.
namespace WeeklyPoints {

void Win(int points);
// The server here counts the weeks in the series of that name, which it takes along to a new address. Points
// that were won elsewhere wait until that is known. Answers whether it is new.
bool MeetSeries(const std::string& series);
bool HasMetSeries();
// What the server is to be sent; nothing while the game in play isn't that of who is signed in.
std::vector<WonPoints> ToSend();
// Of this week or an earlier one, sent or not.
bool HasAny();
// So many in all, as far as the device knows.
int NotCounted();
// Once the server has counted so many under the receipt, in the week of that number.
void Settle(const std::string& receipt, int points, int week);
// What an older version has left in the preferences for the game in play, whose player the back-end knows by
// that id.
void TakeUpFromOlder(const std::string& playerId);

}  // namespace WeeklyPoints
}  // namespace game
