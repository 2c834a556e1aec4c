/*
 * Turns words into sound samples with eSpeak NG and packs samples into MP3 with LAME. For an
 * English voice the text is first rewritten, so that teens stand in it as phoneme codes. The
 * engine then hands its samples piece by piece to a callback, which appends them to the vector of
 * the result; there the ends are trimmed before the loudness is set. The engine is started once
 * for the whole process, while voice and parameters are set anew at each call.
 */
#include "server/Speech.hpp"

#include <espeak-ng/speak_lib.h>
#include <lame/lame.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <utility>

#include "platform/Numbers.hpp"

namespace om {

namespace {

// "Thirteen" is spoken like "thirty" with a weak n at its end, which a child misses. Its end is to be stressed.
constexpr std::array<const char*, 7> TEENS = {"T3:t'i:n",   "fo@t'i:n", "fIft'i:n", "sIkst'i:n",
                                              "sEv@nt'i:n", "eIt'i:n",  "naInt'i:n"};
// In the order of TEENS: index i stands for 13 + i in both, so "fifteen" at index 2 gives 15.
constexpr std::array<const char*, 7> TEEN_WORDS = {"thirteen",  "fourteen", "fifteen", "sixteen",
                                                   "seventeen", "eighteen", "nineteen"};

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }
bool isTeen(int number) { return number >= 13 && number <= 19; }

// Double brackets make eSpeak read phonemes: 15 becomes "[[fIft'i:n]]". Outside 13 to 19 at()
// throws, so callers check first.
std::string teen(int number) { return "[[" + std::string(TEENS.at(static_cast<std::size_t>(number - 13))) + "]]"; }

// A word as the voice is to say it: "13", "thirteen" and the end of "115".
std::string clearly(const std::string& word, bool british) {
  std::string small = word;
  for (char& letter : small) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  const auto* const written = std::find(TEEN_WORDS.begin(), TEEN_WORDS.end(), small);
  if (written != TEEN_WORDS.end()) return teen(13 + static_cast<int>(written - TEEN_WORDS.begin()));
  // all_of is true for an empty word, hence the first test. Whatever isn't one to six digits
  // counts as 0, which is no teen, and comes back unchanged.
  const bool isWhole = !word.empty() && word.size() < 7 && std::all_of(word.begin(), word.end(), isDigit);
  const int number = isWhole ? toInt(word) : 0;
  if (!isTeen(number % 100)) return word;
  // 115 is split into 100 and 15: "100 and [[fIft'i:n]]" for a British voice, "100 [[fIft'i:n]]"
  // for others.
  const std::string before = number < 100 ? "" : std::to_string(number - number % 100) + (british ? " and " : " ");
  return before + teen(number % 100);
}

// Numbers with a point, a comma or a colon in them stay as they are.
std::string clearTeens(const std::string& words, bool british) {
  // A sign between two digits belongs to the word, so "3.13" is one word and no teen. Space and
  // hyphen part even there: "12-13" gives 12 and 13.
  const auto isInWord = [&](std::size_t i) {
    const auto isDigitAt = [&](std::size_t at) { return at < words.size() && isDigit(words[at]); };
    return std::isalnum(static_cast<unsigned char>(words[i])) != 0 ||
           (i > 0 && isDigitAt(i - 1) && isDigitAt(i + 1) && words[i] != ' ' && words[i] != '-');
  };
  std::string text;
  std::string word;
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (isInWord(i)) {
      word += words[i];
    } else {
      // The exchange empties the word for the next one. Between two separators it is empty and
      // adds nothing.
      text += clearly(std::exchange(word, ""), british) + words[i];
    }
  }
  // The last word has no separator after it that would have flushed it.
  return text + clearly(word, british);
}

constexpr int WORDS_PER_MINUTE = 135;
constexpr int PITCH = 58;
constexpr int LIVELINESS = 65;
// Samples up to this size count as quiet, both at the ends and for the mean.
constexpr int SILENT = 250;
constexpr double LOUDNESS = 4000;
constexpr double LOUDEST = 30000;

// eSpeak calls this with each piece of sound; user_data is the pointer given to espeak_Synth. At
// the end values is null. Returning 0 lets the synthesis go on.
int collect(short* values, int count, espeak_EVENT* event) {
  auto* const all = static_cast<std::vector<std::int16_t>*>(event->user_data);
  if (values && all) all->insert(all->end(), values, values + count);
  return 0;
}

// A hundredth of a second of quiet stays at both ends.
void trim(Samples& sound) {
  auto& values = sound.values;
  const auto heard = [](std::int16_t value) { return std::abs(value) > SILENT; };
  // At a rate of 22050 these are 220 samples. Sound without any loud sample shrinks to at most
  // that many.
  const auto quiet = sound.rate / 100;
  const auto last = std::find_if(values.rbegin(), values.rend(), heard);
  values.erase(last.base() + std::min<std::ptrdiff_t>(quiet, last - values.rbegin()), values.end());
  const auto first = std::find_if(values.begin(), values.end(), heard);
  values.erase(values.begin(), first - std::min<std::ptrdiff_t>(quiet, first - values.begin()));
}

// What the ear goes by is the mean, without the pauses; no peak is cut.
void makeEquallyLoud(std::vector<std::int16_t>& values) {
  // Starting at 1 keeps both divisions below from dividing by zero when nothing is loud.
  int peak = 1;
  int heard = 1;
  double sum = 1;
  for (const int value : values) {
    peak = std::max(peak, std::abs(value));
    if (std::abs(value) <= SILENT) continue;
    ++heard;
    sum += static_cast<double>(value) * value;
  }
  // The smaller factor wins: a mean of 2000 would allow 2, a peak of 20000 allows 1.5, so 1.5 is
  // taken and the result fits 16 bits.
  const double factor = std::min(LOUDNESS / std::sqrt(sum / heard), LOUDEST / peak);
  for (auto& value : values) value = static_cast<std::int16_t>(value * factor);
}

}  // namespace

Samples speak(const std::string& words, const std::string& voice) {
  // Synchronous output gives the samples to the callback instead of playing them. DONT_EXIT keeps
  // the process running when the voice data is not found; the rate is then not positive.
  static const int rate = espeak_Initialize(AUDIO_OUTPUT_SYNCHRONOUS, 0, nullptr, espeakINITIALIZE_DONT_EXIT);
  Samples sound{.rate = rate, .values = {}};
  if (rate <= 0 || espeak_SetVoiceByName(voice.c_str()) != EE_OK) return {};
  espeak_SetSynthCallback(collect);
  espeak_SetParameter(espeakRATE, WORDS_PER_MINUTE, 0);
  espeak_SetParameter(espeakPITCH, PITCH, 0);
  espeak_SetParameter(espeakRANGE, LIVELINESS, 0);
  // The phoneme codes are English, so text for other voices goes through untouched.
  const std::string text = voice.starts_with("en") ? clearTeens(words, voice.starts_with("en-gb")) : words;
  // The size includes the closing zero. espeakPHONEMES is what makes the double brackets work.
  espeak_Synth(text.c_str(), text.size() + 1, 0, POS_CHARACTER, 0, espeakCHARS_UTF8 | espeakPHONEMES, nullptr,
               &sound.values);
  espeak_Synchronize();
  trim(sound);
  makeEquallyLoud(sound.values);
  return sound;
}

std::string encodeMp3(const Samples& samples) {
  const std::unique_ptr<lame_global_flags, int (*)(lame_global_flags*)> lame(lame_init(), lame_close);
  lame_set_in_samplerate(lame.get(), samples.rate);
  lame_set_num_channels(lame.get(), 1);
  lame_set_mode(lame.get(), MONO);
  lame_set_brate(lame.get(), 40);
  lame_set_bWriteVbrTag(lame.get(), 1);
  if (lame_init_params(lame.get()) < 0) return "";

  // LAME may need 1.25 bytes per sample and some thousands more: 22050 samples get 27562 + 16384 =
  // 43946 bytes.
  std::vector<unsigned char> bytes(samples.values.size() * 5 / 4 + 16384);
  const int count = static_cast<int>(samples.values.size());
  int length = lame_encode_buffer(lame.get(), samples.values.data(), nullptr, count, bytes.data(),
                                  static_cast<int>(bytes.size()));
  if (length < 0) return "";
  // The flush writes behind what is there already, and must come before the tag is fetched.
  length += std::max(0, lame_encode_flush(lame.get(), bytes.data() + length, static_cast<int>(bytes.size()) - length));
  // The first frame was left free for what is known only now: the exact length.
  lame_get_lametag_frame(lame.get(), bytes.data(), bytes.size());
  return {bytes.begin(), bytes.begin() + length};
}

}  // namespace om
