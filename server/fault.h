#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>

#include "server/base/call.h"

namespace tidewheel::server {

enum class Cut { never, before, after };  // acting
BOOST_DESCRIBE_ENUM(Cut, never, before, after)

// What becomes of the next calls of one kind.
struct Fault {
  // The call: the end of its path is enough, and nothing means any. "cable" is the opening of the websocket,
  // and the name of a channel is a subscription to it, which any `answer` rejects.
  std::string on;
  int times = 1;

  double delay = 0;      // this many seconds of game time before all else
  double late = 0;       // and this many between acting and the answer
  Cut cut = Cut::never;  // the line, so that the client gets no answer
  int answer = 0;        // this status instead of acting
  Json body;             // with that answer: a text as it stands, or a value; else {"events":[]}

  PlayerId player = nobody;  // only his calls, not everybody's
};
BOOST_DESCRIBE_STRUCT(Fault, (), (on, times, delay, late, cut, answer, body, player))

}  // namespace tidewheel::server
