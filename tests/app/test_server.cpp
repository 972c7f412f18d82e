// The same small server as for the web requests.
#include "tests/engine/web/test_server.cpp"
