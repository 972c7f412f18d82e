#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tidewheel {

// Names and values in their order: headers, or the parameters of a query or form.
using WebFields = std::vector<std::pair<std::string, std::string>>;

// "a=1&name=x%20y": as a query has them, and a form's body.
std::string WriteFields(const WebFields& fields);
// With codes in place of spaces, control characters and letters outside ASCII. All else stays as it is.
std::string EncodeUrl(std::string_view url);
// An id or a name from outside as one segment of a path: "users/" + PathSegment(id). Whatever it holds, it
// leads nowhere else. Throws std::invalid_argument for "." and "..", which no segment can stand for.
std::string PathSegment(std::string_view id);

enum class WebMethod : uint8_t { Get, Head, Post };

struct WebRequest {
  std::string url;  // http or https
  WebMethod method = WebMethod::Get;
  WebFields headers;
  std::string body;  // of a Post; its Content-Type is one of the headers

  // Shows the cookies that its server has set, at this host and port, and takes new ones. Whoever gets them
  // may act as the player: only for calls to the game server itself.
  bool hasCookies = false;

  // Seconds for all of it. 0 is no limit, but a transfer in which nothing moves for a minute times out.
  double timeout = 0;

  // Where the body of a successful answer goes, instead of into the response. The file is there when it is
  // whole, and not before.
  std::string file;
  // In bytes: a successful answer that has more is a failure. In memory there is room for 100 MB at most.
  int64_t largest = INT64_MAX;
  // What has come of it stays when it breaks off, and the next such request for the file goes on there: only
  // for a body that never changes.
  bool goesOn = false;
  // How many bytes have come, and how many there are: 0 while that is unknown. Of a Post: how many of its
  // body have gone. At most once a frame.
  std::function<void(int64_t received, int64_t total)> progress;
};

WebRequest FormPost(std::string url, const WebFields& fields);

enum class WebFailure : uint8_t { None, Timeout, Network, File };

// An answer, whatever its status; or a failure, and then nothing but that and its error text.
struct WebResponse {
  WebFailure failure = WebFailure::None;
  std::string error;
  bool isUnsent = false;  // no connection came about, so the server knows nothing of it

  int status = 0;
  WebFields headers;
  std::string body;

  bool IsSuccess() const { return status >= 200 && status < 300; }
  // In whatever case the server wrote the name; empty where there is none.
  std::string_view Header(std::string_view name) const;
};

}  // namespace tidewheel
