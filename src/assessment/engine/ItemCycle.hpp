#pragma once

#include <functional>
#include <string>

#include "assessment/QuestionType.hpp"
#include "assessment/engine/AssetFiles.hpp"
#include "assessment/quentaUI/quentaBtn.hpp"
#include "assessment/quentaUI/quentaDialog.hpp"
#include "assessment/quentaUI/sketchpad.hpp"
#include "assessment/sound/OnDemandAudio.hpp"

namespace om::assessment {

using QuestionMaker = std::function<Ref<QuestionType>(const Item& item, EngineHost& host)>;

// What the test tells an item.
struct ItemSurroundings {
  AssetFolders folders;
  bool reading = false;
  bool narrates = false;  // by itself, for the youngest pupils
  bool scratchPad = true;
  bool staysAtEnd = false;  // the answer is only looked at: nothing fades
  bool maySkip = true;
};

// Shows one item from its files to its answer: loads, fades in, waits for Next, asks before it skips, fades out. There
// is a new one for every item, so that nothing of one reaches the next.
class ItemCycle : public Sprite, public EngineHost {
 public:
  static constexpr int MOST_SKIPPED = 333;  // in a test
  [[nodiscard]] static std::string notLoaded(const std::string& file);

  ItemCycle(const Item& item, ItemSurroundings around, const QuestionMaker& makeQuestion);

  std::function<void(double fraction)> loading;
  std::function<Ref<passage>(const std::string& text, const PassageStyle& style)> passageWanted;
  std::function<void()> shown;                              // its files are there, or it tells of one that is not
  std::function<void()> skipped;                            // told before `answered`
  std::function<void(const std::string& answer)> answered;  // it is out of sight
  std::function<void()> abandoned;                          // nobody is there any more

  [[nodiscard]] bool canBeShown() const { return _question != nullptr; }  // there is such a kind of question
  void begin();
  [[nodiscard]] int loadSeconds() const { return _loadSeconds; }
  [[nodiscard]] bool lacksPicture() const { return !lostPicture().empty(); }

  [[nodiscard]] Ref<Image> picture(const std::string& file) const override { return _files.picture(file); }
  [[nodiscard]] bool isReading() const override { return _around.reading; }
  Ref<passage> createPassage(const std::string& text, const PassageStyle& style) override {
    return passageWanted(text, style);
  }

  void addNarrated(Narrated narrated) override { _audio.add(std::move(narrated)); }
  void showNarrated() override { _audio.show(); }
  void placeNarrated() override { _audio.updateLocations(); }
  [[nodiscard]] bool narratesByItself() const override { return _around.narrates; }
  void narrate(const std::string& label) override { _audio.autoPlay(label); }
  void say(const std::string& file, std::function<void()> then) override { _audio.say(file, std::move(then)); }
  void hush() override { _audio.stop(); }

  void allowNext(bool allow) override;
  void replaceNext(const Ref<Sprite>& button) override;
  void offerSkip() override;
  void finish() override;
  void notice(const std::string& text, double seconds) override;
  void tell(const std::string& text, std::function<void()> then) override;

 private:
  void load();
  [[nodiscard]] std::string lostPicture() const;
  void build();
  void start();
  void next();
  void end();
  void toggleScratchPad();
  void waitForPupil();
  void askWhetherToContinue();
  void ask(const std::string& text, quentaDialog::Type type, std::function<void(quentaDialog::Answer)> closed);
  void goOn();
  void updateNext();

  ItemSurroundings _around;
  AssetFiles _files;
  OnDemandAudio _audio{_files};
  Ref<Sprite> _sheet;  // holds the question
  Ref<QuestionType> _question;
  Ref<quentaBtn> _next;
  Ref<quentaBtn> _padButton;
  Ref<sketchpad> _pad;
  Ref<quentaDialog> _dialog;
  std::weak_ptr<Sprite> _notice;       // leaves by itself
  std::function<void()> _afterDialog;  // what a dialog has interrupted
  Connection _patience;
  bool _lastWait = false;  // until the pupil answers whether to go on
  double _began = 0;
  int _loadSeconds = 0;
  bool _loadedAgain = false;  // after a picture was missing
  bool _nextAllowed = true;
  bool _nextReplaced = false;
  bool _showing = false;  // and neither fading in nor out
};

}  // namespace om::assessment
