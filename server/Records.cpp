#include "server/Records.hpp"

#include <sqlite3.h>

#include <filesystem>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"

namespace om {

namespace {

constexpr int VERSION = 1;             // of what is in the file
constexpr int PATIENCE = 1000;         // milliseconds, for a server that is just ending
constexpr auto CHANGES = "-wal";       // behind the file's name: the last changes, after a sudden end
constexpr auto PRACTICE = "practice";  // what older files call all that is no test, also beside a test of this name
constexpr auto ASIDE = ".aside-";      // and a number

// With its last changes.
std::string putAside(const std::string& file) {
  std::error_code failed;
  int number = 1;
  while (std::filesystem::exists(file + ASIDE + std::to_string(number), failed)) ++number;
  const std::string aside = file + ASIDE + std::to_string(number);
  std::filesystem::rename(file + CHANGES, aside + CHANGES, failed);
  std::filesystem::rename(file, aside, failed);
  return failed ? "" : aside;
}

// No account could pass for another, whatever its names are: in a class, two children may have the same.
std::string nameOf(const Json& account, const std::string& subject) {
  return jsonText(Json::array({asText(member(account, "accountID")), asText(member(account, "username")),
                               asText(member(account, "userID")), subject}));
}

// In files that were begun before the user's ID was part of it.
std::string olderNameOf(const Json& account, const std::string& subject) {
  return jsonText(Json::array({asText(member(account, "accountID")), asText(member(account, "username")),
                               subject.empty() ? PRACTICE : subject}));
}

}  // namespace

void Records::Closer::operator()(sqlite3* file) const { sqlite3_close(file); }

Records::Records(const std::string& file) : _name(file) {
  if (file.empty()) return;
  std::error_code failed;  // then the file can't be opened either
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), failed);
  open();
  if (const std::string found = fault(); !found.empty()) {
    _file.reset();
    const std::string aside = putAside(file);
    diagnostic(file + " " + found + ". " +
               (aside.empty() ? "It could not be put aside." : "It is now " + aside + ", and all pupils begin anew."));
    if (aside.empty()) return;
    open();
  }
  if (prepare()) return;
  diagnostic("What pupils do can't be kept in " + file + ": " + refusal() + ".");
  _file.reset();  // what could not be read now must not be written over later
}

Json Records::read(const Json& account, const std::string& subject) const {
  if (!keeps(account)) return Json::object();
  if (subject != PRACTICE)
    ask("UPDATE OR IGNORE records SET name = ? WHERE name = ?",
        {nameOf(account, subject), olderNameOf(account, subject)});
  const auto text = ask("SELECT record FROM records WHERE name = ?", {nameOf(account, subject)});
  const auto record = parseJson(text.value_or(""));
  return record && record->is_object() ? *record : Json::object();
}

bool Records::write(const Json& account, const std::string& subject, const Json& record) const {
  if (!keeps(account)) return true;
  // A single statement is a transaction.
  if (ask("INSERT OR REPLACE INTO records VALUES (?, ?)", {nameOf(account, subject), jsonText(record)})) return true;
  // Of a file that could not be opened, the start has told why.
  if (_file) diagnostic("What a pupil has done can't be kept in " + _name + ": " + refusal() + ".");
  return false;
}

bool Records::keeps(const Json& account) const { return !_name.empty() && member(account, "beginsAnew") != true; }

void Records::open() {
  sqlite3* file = nullptr;
  sqlite3_open(_name.c_str(), &file);
  _file.reset(file);
  sqlite3_busy_timeout(file, PATIENCE);
  // What is not yet known to be sound is left as it is.
  sqlite3_db_config(file, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
}

std::string Records::fault() const {
  // Two servers would write over what the other one knows.
  ask("PRAGMA locking_mode = EXCLUSIVE");
  const auto version = ask("PRAGMA user_version");
  if (toInt(version.value_or("")) > VERSION) return "was written by a newer program";
  const auto state = version ? ask("PRAGMA integrity_check") : std::nullopt;
  const int failure = sqlite3_errcode(_file.get());
  const bool damaged = state ? *state != "ok" : failure == SQLITE_CORRUPT || failure == SQLITE_NOTADB;
  return damaged ? "is damaged" : "";
}

bool Records::prepare() const {
  sqlite3_db_config(_file.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
  return ask("PRAGMA journal_mode = WAL") && ask("PRAGMA synchronous = FULL") &&
         ask("CREATE TABLE IF NOT EXISTS records (name TEXT PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID") &&
         ask("PRAGMA user_version = " + std::to_string(VERSION));
}

std::string Records::refusal() const {
  const bool taken = sqlite3_errcode(_file.get()) == SQLITE_BUSY;
  return taken ? "another practice server uses it" : sqlite3_errmsg(_file.get());
}

std::optional<std::string> Records::ask(const std::string& sql, const std::vector<std::string>& values) const {
  if (!_file) return std::nullopt;
  sqlite3_stmt* question = nullptr;
  sqlite3_prepare_v2(_file.get(), sql.c_str(), -1, &question, nullptr);
  int place = 0;
  for (const auto& value : values)
    sqlite3_bind_text(question, ++place, value.data(), static_cast<int>(value.size()), SQLITE_STATIC);
  const int result = question ? sqlite3_step(question) : SQLITE_ERROR;
  const unsigned char* const text = result == SQLITE_ROW ? sqlite3_column_text(question, 0) : nullptr;
  std::string answer = text ? reinterpret_cast<const char*>(text) : "";
  const int ending = sqlite3_finalize(question);
  if (result != SQLITE_ROW && result != SQLITE_DONE) return std::nullopt;
  return ending == SQLITE_OK ? std::optional(std::move(answer)) : std::nullopt;
}

}  // namespace om
