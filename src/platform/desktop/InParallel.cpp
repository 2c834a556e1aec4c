#include "platform/desktop/InParallel.hpp"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace om {

namespace {

struct Task {
  Task(const std::function<void(int)>& what, int times) : job(&what), count(times), left(times) {}

  // Does what nobody has begun.
  void work() {
    for (int i = next++; i < count; i = next++) {
      (*job)(i);
      if (--left == 0) left.notify_one();
    }
  }

  const std::function<void(int)>* job;  // is gone once nothing is left
  int count;
  std::atomic<int> next = 0;
  std::atomic<int> left;
};

// They wait for tasks: to start threads for each picture takes as long as to draw it.
class Workers {
 public:
  Workers() {
    constexpr unsigned MOST = 8;
    const unsigned processors = std::clamp(std::thread::hardware_concurrency(), 1U, MOST);
    for (unsigned i = 1; i < processors; ++i) {
      _threads.emplace_back([this](const std::stop_token& over) { help(over); });
    }
  }

  void run(const std::shared_ptr<Task>& task) {
    {
      const std::lock_guard lock(_mutex);
      _task = task;
    }
    _begun.notify_all();
    task->work();
    for (int left = task->left; left > 0; left = task->left) task->left.wait(left);
  }

 private:
  void help(const std::stop_token& over) {
    std::shared_ptr<Task> task;
    std::unique_lock lock(_mutex);
    while (_begun.wait(lock, over, [&] { return _task != task; })) {
      task = _task;
      lock.unlock();
      task->work();
      lock.lock();
    }
  }

  std::mutex _mutex;
  std::condition_variable_any _begun;
  std::shared_ptr<Task> _task;
  std::vector<std::jthread> _threads;  // last: they end before what they use
};

}  // namespace

void inParallel(int count, const std::function<void(int)>& job) {
  if (count <= 0) return;
  if (count == 1) return job(0);
  static Workers workers;
  workers.run(std::make_shared<Task>(job, count));
}

}  // namespace om
