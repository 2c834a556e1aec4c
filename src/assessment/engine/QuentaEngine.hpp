#pragma once

#include <functional>
#include <memory>
#include <string>

#include "assessment/engine/AssessmentServer.hpp"
#include "assessment/engine/ItemCycle.hpp"
#include "assessment/engine/StartParameters.hpp"
#include "assessment/engine/TestSession.hpp"
#include "assessment/quentaUI/quentaProgMeter.hpp"
#include "assessment/sound/Orientation.hpp"

namespace om::assessment {

// Runs one test for one pupil: opens or resumes it on the server, gives the lesson about its buttons, then one item
// after the other until enough is known. Everything that it shows lies in the area of Area.hpp.
class QuentaEngine : public Sprite {
 public:
  enum class Mode : char {
    Application,
    StandAlone,  // also gives reading items, and screeners, after which the test itself begins
  };

  explicit QuentaEngine(Mode mode = Mode::Application, QuestionMaker makeQuestion = assessment::makeQuestion);

  std::function<void()> done;    // the test has ended
  std::function<void()> closed;  // the pupil has left it, or it can't go on; it has left the stage

  void assessmentStart(StartParameters parameters);
  // Shows one item to its author, then what the answer is worth, and closes. The parameters are the author's; `code`
  // opens the server's tool.
  void getQuestionPreview(StartParameters parameters, const std::string& questionID, const std::string& code);
  // Only after the end.
  void displayDoneButton();

 protected:
  void onRemovedFromStage() override;  // ends the test

 private:
  [[nodiscard]] bool standsAlone() const { return _mode == Mode::StandAlone; }
  [[nodiscard]] bool isReadingTest() const { return standsAlone() && _parameters.assessmentType == "ela"; }
  [[nodiscard]] Fields request(const std::string& name) const;
  [[nodiscard]] ItemSurroundings surroundings(const Item& item);
  [[nodiscard]] bool narrates(const Item& item, bool reading) const;

  void connect(StartParameters parameters);
  void startTestingEvent();
  bool onStarted(const Fields& reply);
  void giveOrientation(const Fields& firstItem);
  Fields withStory(Fields item);
  bool onItem(const Fields& reply);
  void showItem(const Item& item);
  void meetSharedItems(const Item& item);
  Ref<passage> createPassage(const std::string& text, const PassageStyle& style);
  void destroyPassageIfNecessary();
  void mDisposePassage();
  void recordAnswer(const std::string& answer);
  void showScore(const Item& item, const std::string& answer);
  void finishTest();
  void displayAssessOver();
  void closeTheAssessment();

  void showProgress(const std::string& line = "");
  void showLoading(double fraction);
  void tell(const std::string& text, std::function<void()> then = nullptr);
  void fail(const std::string& text);
  template <class Part>
  Ref<Part> place(const Ref<Part>& part);

  Mode _mode;
  QuestionMaker _makeQuestion;
  StartParameters _parameters;
  std::unique_ptr<AssessmentServer> _server;
  std::unique_ptr<TestSession> _session;
  Ref<Orientation> _orientation;
  Ref<ItemCycle> _item;
  Ref<quentaProgMeter> _meter;
  Ref<quentaDialog> _dialog;
  Ref<quentaBtn> _doneButton;
  bool _orientationGiven = false;
  bool _previews = false;
  bool _screened = false;
  bool _ended = false;
  int _skipped = 0;
  int _sharing = 0;  // items so far that share a passage with others
  Ref<passage> _passage;
  bool _passageWanted = false;  // by the item that shows
  std::string _sharedItems;     // who share it
  std::string _story;           // that they share
  std::string _storySound;      // reads it aloud
  std::size_t _sharedItemsGiven = 0;
};

}  // namespace om::assessment
