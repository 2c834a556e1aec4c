#pragma once

#include <array>
#include <limits>
#include <string>
#include <string_view>

#include "model/Snapshot.hpp"
#include "platform/drawing/Filter.hpp"

namespace om {

// The configuration and the look of the application, and what concerns every screen.
struct AppModel {
  // Settings, read at start from settings.json and the environment.
  static inline std::string apiPath;
  static inline std::string assetsPath;
  static inline std::string errorAPIPath;
  static inline std::string devAPIPath;      // an API that begins so is the development server
  static inline std::string filmExtension;   // that the names of films end in
  static inline std::string demoAccessWord;  // typed into all fields of the sign-in, opens the demonstration
  static inline std::string developerCode;   // three letters, one for each of those fields
  static inline std::string administrationSite;
  static inline std::string teacherMaterial;  // where the overviews of the stages lie

  static constexpr std::string_view programVersion = "7.3.35";
  static constexpr std::string_view assetsVersion = "7.3.00";
  static constexpr int serverMaxTries = 5;       // retries after the first try
  static constexpr double serverRetryDelay = 2;  // seconds
  static inline std::string SSOservice;
  static inline bool debugMode = false;  // writes more diagnostic lines

  static inline std::string langDir = "/audio/english/";
  static constexpr std::string_view sfxDir = "/audio/sfx/";
  static inline double volumeLevel = 1;
  static inline double sfxLevel = 0.7;

  static inline std::string currentView;
  static inline std::string background = "space";
  static inline std::string lastBackground;  // the one that the task screen has loaded
  static constexpr std::array<std::string_view, 6> backgroundChoices = {"ocean", "plain", "mountain",
                                                                        "sky",   "night", "space"};
  static constexpr std::array<int, 6> boardStages = {1, 5, 9, 13, 17, 23};  // the first stage of each board
  static constexpr int stages = 26;
  static constexpr int masteryLevels = 11;

  static constexpr double clickDuration = 0.4;  // seconds; a longer press is a drag
  // The width unit of task layouts; set by the tray when it is placed on the stage.
  static inline double sliderItemWidth = std::numeric_limits<double>::quiet_NaN();

  static inline std::string assessmentAPIPath;
  static inline std::string assessmentAssetsPath;
  static constexpr double assessmentWidth = 1022;
  static constexpr double assessmentHeight = 708;

  static inline const Filter btnGlow = glow(0xFFFFFF, 0.6, 16, 2, 3);
  static constexpr std::string_view font = "Open Sans";
  static constexpr std::string_view superscriptFont = "Open Sans";
  // Each names the picture of a message: "assets.emoji." and the word.
  static constexpr std::array<std::string_view, 3> strategySuggestions = {"audio", "qmark", "thinking"};

  // Everything as at the start of the program; the settings are read anew.
  static void reset();

 private:
  // Below all fields, so that it is made after them.
  static inline const Snapshot atStart =
      Snapshot(SSOservice, debugMode, langDir, volumeLevel, sfxLevel, currentView, background, lastBackground,
               sliderItemWidth, assessmentAPIPath, assessmentAssetsPath);
};

}  // namespace om
