#pragma once

namespace tidewheel {

class Container;
class Types;

namespace tasks {

// The player's daily tasks.
void InstallTasks(Container& game);
void AddTaskTypes(Types& types);

}  // namespace tasks
}  // namespace tidewheel
