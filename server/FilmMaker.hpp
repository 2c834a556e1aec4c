#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/drawing/Geometry.hpp"
#include "platform/network/Json.hpp"

namespace om {

// Writes a film, scene by scene as a director would tell it: parts come in, move and are spoken about. Its clock only
// goes on with `wait` and `listen`; all that is asked for in between happens together. The format: docs/films.md.
class FilmMaker {
 public:
  using Part = std::size_t;
  struct Line {
    double at;  // seconds
    std::string words;
  };

  // secondsOf: how long it takes to say some words.
  explicit FilmMaker(std::function<double(const std::string& words)> secondsOf) : _secondsOf(std::move(secondsOf)) {}

  void wait(double seconds) { _now += seconds; }
  void say(const std::string& words);  // once the line before is over; what follows a "*" only when it is counted
  void count();                        // what comes behind the next "*" is said now
  void listen();                       // until all is said
  [[nodiscard]] double silentIn() const { return _saidUntil > _now ? _saidUntil - _now : 0; }  // seconds

  // A part of the film with what it shows: add({{"number", "8"}}, {320, 200}). It appears now.
  Part add(Json shown, Point at, double scale = 1);
  [[nodiscard]] Point place(Part part) const { return _parts[part].at; }
  void move(Part part, Point to, double seconds = 0.7);
  void scale(Part part, double to, double seconds = 0.4);
  void fade(Part part, double to, double seconds = 0.3);
  void lift(Part part);                  // up and away
  void draw(Part part, double seconds);  // bit by bit, from its left side; called when it has just been added
  void mirror(Part part);                // left and right change places
  void replace(Part& part, Json shown);  // at the same place

  // A hand that points, presses and drags, always on top. These wait until it has done so.
  void point(Point at);
  void press(Point at);
  void drag(Part part, Point to, double seconds, Point grip = {});  // by the point that lies under the hand
  void rest();                                                      // out of the picture; does not wait

  [[nodiscard]] Json film() const;
  [[nodiscard]] const std::vector<Line>& lines() const { return _lines; }
  [[nodiscard]] double seconds() const { return _now; }

 private:
  struct Track {
    std::string keys;
    std::string last;
  };
  struct Shown {
    Json shown;
    Point at;
    double scale = 1;
    std::map<std::string, Track> tracks = {};
  };

  void speak(const std::string& words);
  void lead(Point to, double seconds);  // the hand; does not wait
  [[nodiscard]] static int frameAt(double seconds);
  void change(Shown& part, const std::string& track, const std::string& to, double seconds) const;
  void begin(Shown& part, const std::string& track, const std::string& from) const;
  [[nodiscard]] static Json written(const Shown& part);

  std::function<double(const std::string&)> _secondsOf;
  double _now = 0;
  double _saidUntil = 0.5;  // it is seen before it is heard
  std::vector<Line> _lines;
  std::deque<std::string> _counts;  // that are still to be said
  std::vector<Shown> _parts;
  std::vector<Shown> _hand;  // one, once it is needed
  double _handArrives = 0;
};

}  // namespace om
