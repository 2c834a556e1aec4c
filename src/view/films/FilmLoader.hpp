#pragma once

#include <functional>
#include <string>

#include "platform/network/BatchLoader.hpp"
#include "view/films/Film.hpp"

namespace om {

// Fetches one film and its sound. Let go of it, and nothing is heard of them any more.
class FilmLoader : public Owner {
 public:
  // nothing: there is no such film. One whose sound is missing is silent.
  std::function<void(const Ref<Film>& film)> done;
  std::function<void(double fraction)> progress;

  explicit FilmLoader(const std::string& file);  // its path among the notices

 private:
  void onFile(const std::string& id);
  void onFailure(const std::string& id);
  void finish();
  [[nodiscard]] std::string address(const std::string& file) const;

  BatchLoader _loader;
  std::string _folder;
  std::string _query;
  Ref<Film> _film;
};

}  // namespace om
