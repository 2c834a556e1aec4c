/*
 * Gives out one shared list of picture families, which is empty.
 */
#include "platform/PictureLibrary.hpp"

namespace om {

const std::vector<PictureFamily>& pictureFamilies() {
  static const std::vector<PictureFamily> families = {};
  return families;
}

}  // namespace om
