#pragma once

#include <boost/describe/enum.hpp>

namespace tidewheel::account {

// How the player signs in.
enum class UserType { Device, Facebook, Apple, WeChat, Email };
BOOST_DESCRIBE_ENUM(UserType, Device, Facebook, Apple, WeChat, Email)

}  // namespace tidewheel::account
