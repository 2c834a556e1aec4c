/*
 * Turns a request into a reply by looking at its method first and then at how its path begins.
 * Posts go to the school's functions or its assessments; everything else is looked up among
 * overviews, sounds, films, pictures and the site's files. Each handler returns a whole reply, and
 * a missing result becomes one of two shared error replies. The school holds state that changes
 * between requests, and nothing here locks it, so HttpServer makes its calls one at a time.
 */
#include "server/PracticeServer.hpp"

#include <filesystem>

#include "platform/Numbers.hpp"
#include "platform/network/Form.hpp"
#include "server/Content.hpp"
#include "server/StageOverview.hpp"
#include "server/assessment/ItemPictures.hpp"

namespace om {

namespace {

const PracticeServer::Reply NOT_FOUND{404, "text/plain", "Not found."};
const PracticeServer::Reply NOT_KEPT{500, "text/plain", "This could not be saved."};
const std::string ASSESSMENT = "/assessment/";
const std::string OVERVIEW = "/extras/v7/OMTeacherOverviewStage";  // and its number

}  // namespace

PracticeServer::PracticeServer(const Folders& folders)
    : _school(folders.content, folders.records),
      _audio({.content = folders.content, .kept = folders.kept, .effects = folders.effects}),
      _films(folders.content),
      _site(folders.web) {}

// Any method but POST is treated as a request for a file. The site's files come last because they
// take whatever no other prefix has claimed. The log may be unset, so it is tested before each
// use.
PracticeServer::Reply PracticeServer::answer(const Request& request) {
  if (request.method == "POST")
    return request.path.ends_with("/quenta_cl.php") ? assess(request) : callFunction(request);
  if (request.path.starts_with(OVERVIEW)) return overview(request.path);
  Reply reply = request.path.starts_with("/audio/")     ? sound(request.path)
                : request.path.starts_with("/notices/") ? notice(request.path)
                : request.path.starts_with(ASSESSMENT)  ? assessmentFile(request.path)
                                                        : page(request);
  if (log && reply.status == 404) log("not found: " + request.path);
  return reply;
}

// Wherever the settings put the functions, their name comes last.
PracticeServer::Reply PracticeServer::callFunction(const Request& request) {
  // "/a/b/login" gives "login". Without a slash, rfind yields npos, which wraps to 0 when one is
  // added, and the whole path is the name.
  const std::string function = request.path.substr(request.path.rfind('/') + 1);
  const auto body = parseJson(request.body);
  // Logged before any check, so that calls which are then refused show up too, and only after
  // withoutSecrets has gone over the body.
  if (log) log(function + " " + (body ? withoutSecrets(*body).dump() : "(no JSON)"));
  if (!body) return {400, "text/plain", "The body is no JSON."};
  if (function == "errors") return {.body = "{}"};  // a report; the line above has told it
  if (!_school.has(function)) return {404, "text/plain", "There is no function of this name."};
  const auto reply = _school.call(function, *body);
  // An empty result means that the school could not save, and is answered with 500 rather than as
  // a success.
  return reply ? Reply{.body = reply->dump()} : NOT_KEPT;
}

// Speaks in forms, both ways.
PracticeServer::Reply PracticeServer::assess(const Request& request) {
  constexpr auto FORM = "application/x-www-form-urlencoded";
  const auto fields = readForm(request.body);
  if (log) log("assessment " + jsonText(withoutSecrets(Json(fields))));
  // Tested before the school is asked, so an empty form is a 400, while an empty reply further
  // down stands for a failure to save.
  if (fields.empty()) return {400, "text/plain", "The body is no form."};
  const auto reply = _school.assessments().answer(fields);
  return reply.empty() ? NOT_KEPT : Reply{.type = FORM, .body = formText(reply)};
}

// "/assessment/img/pie-3-8.png", "/assessment/aud/Tryitnow.mp3", "/assessment/audSpa/ELA/Orient_1.mp3"
PracticeServer::Reply PracticeServer::assessmentFile(const std::string& path) {
  // "/assessment/audSpa/ELA/Orient_1.mp3" becomes "audSpa/ELA/Orient_1.mp3" here; the folder is
  // then "audSpa" and the name "ELA/Orient_1", without the ending.
  const std::filesystem::path file = std::filesystem::path(path).lexically_relative(ASSESSMENT);
  const std::string folder = file.begin()->string();
  const std::string name = file.lexically_relative(folder).replace_extension().generic_string();
  if (folder == "img" && file.extension() == ".png") {
    // Only the last part of the path counts for a picture; folders between "img" and the file are
    // ignored.
    const auto png = itemPicture(file.stem());
    return png ? Reply{.type = "image/png", .body = *png} : NOT_FOUND;
  }
  const auto& bank = _school.assessments().bank();
  // Reading tests ask in a folder of their own, which has some words of its own.
  const auto words = bank.said(name).empty() ? bank.said(file.stem()) : bank.said(name);
  if (words.empty() || (folder != "aud" && folder != "audSpa") || file.extension() != ".mp3") return NOT_FOUND;
  // The second entry holds the Spanish words. Where there is none, even "audSpa" gets the first
  // entry in the English voice. The test for empty words above makes index 0 valid.
  const bool isSpanish = folder == "audSpa" && words.size() > 1;
  const auto mp3 = _audio.spoken(isSpanish ? "spanish" : "english", file.stem(), words[isSpanish ? 1 : 0]);
  return mp3 ? Reply{.type = "audio/mpeg", .body = *mp3} : NOT_FOUND;
}

// "/notices/stageintros/Stage7.film", and the same with ".mp3"
PracticeServer::Reply PracticeServer::notice(const std::string& path) const {
  const std::filesystem::path file(path);
  // "/notices/stageintros/Stage7.film" gives "stageintros/Stage7", the same name for the film and
  // its sound. Any ending other than ".mp3" asks for the film.
  const std::string name = file.lexically_relative("/notices").replace_extension().generic_string();
  const bool isSound = file.extension() == ".mp3";
  const auto body = isSound ? _films.soundtrack(name) : _films.film(name);
  return body ? Reply{.type = isSound ? "audio/mpeg" : "application/json", .body = *body} : NOT_FOUND;
}

// "/audio/english/pre_7.mp3"
PracticeServer::Reply PracticeServer::sound(const std::string& path) const {
  const std::filesystem::path file(path);
  // The folder just above the file is the language and the stem is the name: "english" and
  // "pre_7".
  const auto mp3 = file.extension() == ".mp3" ? _audio.mp3(file.parent_path().filename(), file.stem()) : std::nullopt;
  return mp3 ? Reply{.type = "audio/mpeg", .body = *mp3} : NOT_FOUND;
}

PracticeServer::Reply PracticeServer::overview(const std::string& path) const {
  // Whatever follows the prefix is read as the stage's number, so "Stage7" at the end asks for
  // stage 7.
  const auto pdf = stageOverview(_school.course(), toInt(path.substr(OVERVIEW.size())));
  return pdf ? Reply{.type = "application/pdf", .body = *pdf} : NOT_FOUND;
}

PracticeServer::Reply PracticeServer::page(const Request& request) {
  const auto* const file = _site.find(request.path);
  if (!file) return NOT_FOUND;
  // The browser already has this very file: 304 goes out without a body, but with the tag.
  if (request.tag == file->tag) return {.status = 304, .type = file->type, .tag = file->tag};
  // Packed bytes need both a visitor that can unpack them and a file that has a packed form. The
  // flag must match the body that is sent, as HttpServer sets the Content-Encoding header from it.
  const bool packed = request.unpacks && !file->packed.empty();
  return {.type = file->type, .body = packed ? file->packed : file->bytes, .tag = file->tag, .packed = packed};
}

}  // namespace om
