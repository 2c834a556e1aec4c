#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "model/BadgeRecord.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class BadgesView;

// Keeps the pupil's badges, announces new ones, and opens, pages and closes the badge book.
class BadgesController : public Owner {
 public:
  BadgesController();

 private:
  void onViewReady(const Ref<BadgesView>& view);
  void onChangeView(const std::string& view);
  void announce();
  void hideUnused();

  void toggleBook();
  void openBook();
  void closeBook();
  void turnPage(int sheets);
  void showSheet();
  void markEnds();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<BadgesView> _view;
  BadgeRecord _record;
  Connection _announcement;  // until its badge is gone
  int _sheet = 0;
  bool _open = false;
};

}  // namespace om
