/*
 * Loads listed files within limits per host and in all. An item begins as Waiting, next moves it
 * to Loading as places allow, and arrive makes it Arrived, Failed, or Waiting again, with Pausing
 * in between if a pause is set. Every reply calls next to fill the place that came free. Callbacks
 * carry the id and look the item up again, because the vector may have moved or dropped it
 * meanwhile.
 */
#include "platform/network/BatchLoader.hpp"

#include <algorithm>

#include "platform/Platform.hpp"

namespace om {

namespace {

// "https://host:port" of an address.
std::string_view hostOf(std::string_view url) {
  // Without a scheme the search starts at 0. Scheme and port belong to the result, so two ports of
  // one machine have separate places.
  const std::size_t scheme = url.find("://");
  const std::size_t host = scheme == std::string_view::npos ? 0 : scheme + 3;
  return url.substr(0, url.find_first_of("/?#", host));
}

// Names of files may have them, addresses may not.
std::string withoutBlanks(std::string url) {
  for (auto at = url.find(' '); at != std::string::npos; at = url.find(' ', at)) url.replace(at, 1, "%20");
  return url;
}

}  // namespace

void BatchLoader::add(const std::string& id, const std::string& url, bool background) {
  if (const auto item = find(id); item != _items.end()) {
    // A second add can take a file out of the background but not put it there, and its url is
    // ignored.
    item->background = item->background && background;
  } else {
    _items.push_back({id, withoutBlanks(url), background});
  }
}

void BatchLoader::start() {
  next();
  // An empty list counts as finished, so starting with nothing to load is announced too.
  if (finished()) tellArrival();
}

void BatchLoader::putForward(const std::set<std::string>& ids) {
  for (auto& item : _items) item.background = !ids.contains(item.id);
  next();
}

void BatchLoader::next() {
  // Files somebody waits for take their places first; background files share what is left.
  fetchWaiting(false);
  fetchWaiting(true);
}

void BatchLoader::fetchWaiting(bool background) {
  // The count below includes both kinds, so with PER_HOST at 2 a background file starts only while
  // its host has nothing else loading.
  const int places = background ? PER_HOST - 1 : PER_HOST;
  for (auto& item : _items) {
    if (item.state != State::Waiting || item.background != background) continue;
    const auto loading = [&](const Item& other) { return other.state == State::Loading; };
    const auto sameHost = [&](const Item& other) { return loading(other) && hostOf(other.url) == hostOf(item.url); };
    // A full total ends the search for all, while a full host merely skips this item.
    if (std::count_if(_items.begin(), _items.end(), loading) >= AT_ONCE) return;
    if (std::count_if(_items.begin(), _items.end(), sameHost) < places) fetch(item);
  }
}

void BatchLoader::fetch(Item& item) {
  item.state = State::Loading;
  ++item.tries;
  const double longest = HttpRequest().patience;
  // With patience 10 the tries wait 10, 20 and 30 seconds; the default of 30 is already the
  // ceiling. The loop in fetchWaiting still holds references into the list, so the reply must come
  // in a later turn.
  send({.url = item.url, .patience = std::min(longest, patience * item.tries)},
       [this, id = item.id](const HttpReply& reply) { arrive(id, reply); });
}

void BatchLoader::tryLater(Item& item) {
  item.state = State::Pausing;
  // A pause of 2 means 2 seconds after the first try and 4 after the second. The lookup does not
  // check for a missing entry, so whatever removes a pausing item must end this timer too.
  after(pause * item.tries, [this, id = item.id] {
    find(id)->state = State::Waiting;
    next();
  });
}

void BatchLoader::arrive(const std::string& id, const HttpReply& reply) {
  const auto item = find(id);
  if (item == _items.end()) return;
  // A 4xx answer uses up a try like any other failure, but is asked for again without a pause.
  const bool refused = reply.status >= 400 && reply.status < 500;
  if (reply.ok()) {
    item->state = State::Arrived;
    item->body.assign(reply.body.begin(), reply.body.end());
  } else if (item->tries == TRIES) {
    item->state = State::Failed;
  } else if (pause > 0 && !refused) {
    tryLater(*item);
  } else {
    item->state = State::Waiting;
  }
  // Copied because the callbacks below may call take or add, after which the iterator is no longer
  // valid.
  const State state = item->state;
  next();
  if (finished()) tellArrival();
  // Progress comes before cameIn: a file taken there leaves both counts. One arrived of four
  // listed gives 0.25.
  if (state == State::Arrived && progress) progress(static_cast<double>(arrived()) / held());
  if (state == State::Arrived && cameIn) cameIn(id);
  if (state == State::Failed && failed) failed(id);
}

void BatchLoader::dropFailed() {
  const auto dropped = std::erase_if(_items, [](const Item& item) { return item.state == State::Failed; });
  if (dropped > 0 && finished()) tellArrival();
}

void BatchLoader::abandon() {
  release();
  _items.clear();
  // Left true after its timer is gone, the flag would make tellArrival return early and silence
  // later batches.
  _arrivalDue = false;
}

void BatchLoader::tellArrival() {
  if (_arrivalDue) return;
  _arrivalDue = true;
  after(0, [this] {
    // Cleared before the callback, so that allArrived can start a new batch and have its end
    // announced as well.
    _arrivalDue = false;
    // More may have been asked for in the meantime; its arrival is told for all.
    if (finished() && allArrived) allArrived();
  });
}

std::vector<std::uint8_t> BatchLoader::take(const std::string& id) {
  const auto item = find(id);
  if (item == _items.end() || item->state != State::Arrived) return {};
  auto body = std::move(item->body);
  _items.erase(item);
  return body;
}

std::vector<BatchLoader::Item>::iterator BatchLoader::find(const std::string& id) {
  return std::find_if(_items.begin(), _items.end(), [&](const Item& item) { return item.id == id; });
}

int BatchLoader::held() const { return static_cast<int>(_items.size()); }

int BatchLoader::arrived() const {
  return static_cast<int>(
      std::count_if(_items.begin(), _items.end(), [](const Item& item) { return item.state == State::Arrived; }));
}

// A failed file is held but not arrived, so it blocks this until dropFailed removes it.
bool BatchLoader::finished() const { return arrived() == held(); }

}  // namespace om
