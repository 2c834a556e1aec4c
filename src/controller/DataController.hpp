#pragma once

#include <optional>
#include <string>

#include "controller/ErrorReports.hpp"
#include "controller/ServerCalls.hpp"
#include "event/DataEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

// The only one who talks to the server: answers the requests that the others raise on the bus (see hearRequests), and
// opens web pages.
class DataController : public Owner {
 public:
  DataController();

 private:
  struct Function {
    std::string name;
    EventName<Json> reply = {};  // raised with the reply
    std::string member = {};     // or with this member of it alone
    bool needed = false;         // see ServerCall
    std::string proof = {};      // a member without which the reply is none
    bool awaited = true;         // see ServerCall
  };

  void hearRequests();
  // The record that is sent comes from `body`, which is called with the data of the request.
  template <class Data, class Body>
  void serve(EventName<Data> request, const Function& function, Body body);

  void call(const Function& function, const Json& body);
  [[nodiscard]] static std::optional<Json> read(const Function& function, const std::string& text);
  [[nodiscard]] static const Json& dataOf(const Function& function, const Json& reply);
  void onReply(const Function& function, const Json& reply, bool overtaken);
  [[nodiscard]] bool checkData(const Function& function, const Json& reply);  // whether it is no error
  void leadBack(const Function& function);
  void enterDemonstration();
  void showError(const std::string& error, const std::string& text);

  void onSetTaskScore();
  void onLaunchWebPage(const std::string& url);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  ServerCalls _calls;
  ErrorReports _errorReports;
};

}  // namespace om
