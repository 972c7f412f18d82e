#pragma once

namespace tidewheel {

class Types;

namespace slots {

// Lets scenes name the components of every title. The build finds the titles: each is a folder beside this
// file, with a function `AddTypes(Types&)` in the namespace `tidewheel::<folder>`.
void AddTitleTypes(Types& types);

}  // namespace slots
}  // namespace tidewheel
