#pragma once

#include "server/base/casino.h"

namespace tidewheel::server {

// Who holds a subscription card finds its "daily" in the lobby, for each day that he is here, the first one
// too, with a calendar of the month. Nothing comes of it when he has that of today.
void DeliverDailyOfCard(Casino& casino);

}  // namespace tidewheel::server
