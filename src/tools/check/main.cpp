#include "app/app.h"
#include "engine/content/check.h"

int main(int count, char** arguments) {
  return tidewheel::RunCheck(count, arguments, tidewheel::app::AddAllTypes);
}
