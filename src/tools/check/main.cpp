#include "engine/content/check.h"
#include "engine/ui/graphic_types.h"

int main(int count, char** arguments) {
  return tidewheel::RunCheck(count, arguments, tidewheel::AddGraphicTypes);
}
