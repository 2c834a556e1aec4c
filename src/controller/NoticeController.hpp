/*
 * An Owner under a name of its own, with nothing added.
 */
#pragma once

#include "platform/Owner.hpp"

namespace om {

class NoticeController : public Owner {};

}  // namespace om
