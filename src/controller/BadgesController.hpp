#pragma once

#include "platform/Owner.hpp"

namespace om {

class BadgesController : public Owner {};

}  // namespace om
