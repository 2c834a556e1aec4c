#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assessment/quentaUI/quentaBtn.hpp"

namespace om::assessment {

// A message in front of the whole area, until it is answered. Add it on top; it leaves by itself before it tells the
// answer, so that another one may follow.
class quentaDialog : public Sprite {
 public:
  enum class Type : char { OK, YesNo, SkipBack };
  enum class Answer : char { Ok, Yes, No, Skip, Back };

  quentaDialog(const std::string& text, Type type, std::function<void(Answer)> closed);

 protected:
  void onAddedToStage() override;

 private:
  struct Choice {
    const char* label;
    Answer answer;
  };
  void addButtons(Sprite& box, const std::vector<Choice>& choices);
  void close(Answer answer);

  std::function<void(Answer)> _closed;
  Ref<Sprite> _screen;  // takes the pointer from all behind
};

}  // namespace om::assessment
