#pragma once

#include <deque>
#include <vector>

#include "engine/task/waits.h"
#include "engine/web/web_client.h"

namespace tidewheel::net {

// Answers at once, or after some game time, what it is told to; the last answer over and over.
class FakeWeb : public IWebClient, public Scoped {
 public:
  struct Sent {
    WebRequest request;
    double at;
  };

  Task<WebResponse> SendAsync(WebRequest request, CancelToken token) override {
    token.ThrowIfCancelled();
    sent.push_back({std::move(request), Time::Now()});
    WebResponse answer = answers.front();
    if (answers.size() > 1) answers.pop_front();
    if (delay > 0) co_await Seconds(delay).With(token);
    co_return answer;
  }

  std::deque<WebResponse> answers = {{.status = 200}};
  double delay = 0;
  std::vector<Sent> sent;
};

}  // namespace tidewheel::net
