#pragma once

#include "controller/task/types/AbstractType.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// The smallest kind of task there can be: a sentence with blanks. Drops, the verdict, hints that fill in, the score and
// the end are the base's.
class SentenceTask : public AbstractType {
 public:
  using AbstractType::AbstractType;

 protected:
  void init() override;
  void taskCheckingSequence() override { check(); }
  [[nodiscard]] bool hintAvailable() override { return false; }  // of its own; so the base fills values in

 private:
  Sequence check();
};

}  // namespace om
