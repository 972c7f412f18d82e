#include "server/events.h"

namespace tidewheel::server {

Json Events(std::initializer_list<Json> events) { return Json::Object({{"events", Json::Array(events)}}); }

Json ErrorEvent(std::string_view term) { return Event("error", Json::Object({{"msg", term}})); }

}  // namespace tidewheel::server
