#pragma once

#include "core/credentials.h"

namespace tidewheel::net {

using core::IsCredential;
using core::WithoutCredentials;

}  // namespace tidewheel::net
