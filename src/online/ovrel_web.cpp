/*
 * Sends one form to the server as a routine and turns what comes back into flags and an error
 * text. The operations differ in mode, fields, file and the length of answer they accept, and all
 * end in send, which packs a saved file, checks the address, waits frame by frame and lets
 * getError judge the answer. Flags, error texts and request_ are shared by the whole object and
 * overwritten by the next send, so one object carries one request at a time. Set hashType and
 * timeOut before starting an operation, since they are read on the way.
 */
#include "online/ovrel_web.hpp"

#include "platform/ciphers.hpp"
#include "platform/deployment.hpp"
#include "platform/files.hpp"
#include "platform/gzip.hpp"
#include "platform/log.hpp"
#include "start/version.hpp"

// ---- The way there and back ----

OvrelWeb::OvrelWeb(std::string address) : address_(std::move(address)) {}

const std::string& OvrelWeb::text() const {
    // Before the first request there is no answer to refer to, so callers get this lasting empty
    // string.
    static const std::string nothing;
    return request_ ? request_->answer() : nothing;
}

std::string OvrelWeb::StringToMD5(const std::string& text) { return md5(text); }

void OvrelWeb::CheckRequestUsage() const {
    // It only writes to the log; send goes on and replaces the request.
    if (request_ && !isDone && !isTimeout) logError("This request is still on its way: make a new object for the next one");
}

// The arguments are copies because the routine goes on over many frames, long after the caller's
// own strings may be gone.
Routine OvrelWeb::send(Form form, std::string file, size_t most) {
    // This must come before the flags are cleared, or a request that ended properly would look as
    // if it were still running.
    CheckRequestUsage();
    isDone = isError = isTimeout = false;
    if (!file.empty()) {
        try {
            form.push_back({"data", GZipCompressor::Compress(files::read(file)), true});
        } catch (const std::exception& problem) {
            // A file that can't be read or packed ends the operation before anything is sent, with
            // the reason in error and no code.
            isError = true;
            error = problem.what();
            co_return;
        }
    }
    if (!isPrivate(address_)) {                        // passwords travel with it
        // Nothing is sent here either, but the operation counts as done, with the code for no
        // connection. An address without "://" is taken for one that was never set.
        isError = isDone = true;
        errorCode = "00";
        error = address_.find("://") == address_.npos ? "No service is set" : "Only https is safe";
        co_return;
    }
    request_.emplace(address_, form, timeOut, most);
    while (request_->state() == HttpState::Waiting) co_await nextFrame();
    // After a timeout isError and isDone both stay false, which is why callers look at isTimeout
    // first.
    isTimeout = request_->state() == HttpState::TimedOut;
    if (isTimeout) co_return;
    getError();
    isDone = true;
}

// The whole answer must equal one of these codes. Anything else, even a text that merely begins
// with "01", gives null and so counts as a real answer.
static const char* meaning(const std::string& code) {
    return code == "01"   ? "the service does not reach its data"
           : code == "02" ? "the web user is not known to the service"
           : code == "03" ? "the service received nothing"
           : code == "04" ? "the service has no such table"
           : code == "05" ? "there is no such data"
                          : nullptr;
}

// Needs a request that has been made, because it reads request_ without looking whether there is
// one.
bool OvrelWeb::getError() {
    constexpr int good = 2;                            // hundred and something; whoever sends us elsewhere is not the server
    isError = false;
    error = errorCode = "";
    // Dividing whole numbers drops the rest: 204 / 100 is 2 and passes, while 302 / 100 is 3 and
    // counts as a failure.
    if (request_->state() == HttpState::Failed || request_->status() / 100 != good) {
        isError = true;
        errorCode = "00";
        error = "Nothing came through: " + (request_->error().empty() ? "status " + std::to_string(request_->status()) : request_->error());
    } else if (const char* known = meaning(text())) {
        isError = true;
        errorCode = text();
        error = known;
    }
    return isError;
}

std::string GZipCompressor::Compress(const std::string& bytes) { return gzip(bytes); }
std::string GZipCompressor::DecompressByte(const std::string& packed) { return gunzip(packed); }

// ---- The forms. The server takes the last of two fields of one name ----

static std::string number(auto value) { return std::to_string(static_cast<int64_t>(value)); }

static Form operator+(Form form, const Form& more) {
    form.insert(form.end(), more.begin(), more.end());
    return form;
}

// These fields come first so that an operation can replace one by adding the same name later, as
// the uploads do with "filename".
Form OvrelWeb::CreateForm(const char* mode) const {
    std::string password = deployment("password");
    return {{"filename", deployment("file")},
            {"tag", ""},
            {"gname", GameIdentifier},
            {"username", deployment("user")},
            {"password", hashType == HashType::MD5 ? StringToMD5(password) : password},
            {"mode", mode}};
}

Routine OvrelWeb::GetSharePropsList(int ver, std::string uid, int pcate, bool CanEdit, std::string language, int PropsCnt, bool OpenListAllow, int sort,
                                    int offset, int glength, bool my, std::string SameLanguage, bool sample) {
    // Own layouts and public ones differ only in the mode. Flags travel as 0 or 1, and the answer
    // may take up to 256 KiB, since a list outgrows the usual 4 KiB.
    return send(CreateForm(my ? "showmypropslist" : "showopenlist") +
                    Form{{"ver", number(ver)}, {"uid", uid}, {"ptype", number(pcate)}, {"canedit", number(CanEdit)}, {"language", language},
                         {"PropsCnt", number(PropsCnt)}, {"openlist", number(OpenListAllow)}, {"gname", GameIdentifier}, {"sort", number(sort)},
                         {"offset", number(offset)}, {"glength", number(glength)}, {"samelanguage", SameLanguage}, {"sample", number(sample)}}, "", Page);
}

/// No longer than the server keeps, in the units it counts in: signs beyond the first plane are two.
static std::string cut(const std::string& title) {
    // Letters of one to three bytes count as one unit and those of four bytes as two. After 63
    // plain letters a four-byte sign would make 65, so the title is returned with its first 63
    // bytes; the cut never falls inside a sign.
    constexpr int most = 64;
    int           units = 0;
    for (size_t at = 0; at < title.size();) {
        auto   first = static_cast<unsigned char>(title[at]);
        // The first byte of a UTF-8 sign tells its length, so the title has to be valid UTF-8 for
        // the steps to land on first bytes.
        size_t bytes = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        units += bytes == 4 ? 2 : 1;
        if (units > most) return title.substr(0, at);
        at += bytes;
    }
    return title;
}

Routine OvrelWeb::UploadFileProps(std::string file, bool visible, std::string title, int ver, std::string uid, int ptype, bool CanEdit, std::string language,
                                  int PropsCnt, bool OpenListAllow) {
    // The path is used twice: as the "filename" field, and by send, which reads and packs the file
    // itself.
    return send(CreateForm("upload") + Form{{"visible", number(visible)}, {"title", cut(title)}, {"ver", number(ver)}, {"uid", uid}, {"ptype", number(ptype)},
                                            {"canedit", number(CanEdit)}, {"language", language}, {"PropsCnt", number(PropsCnt)},
                                            {"openlist", number(OpenListAllow)}, {"gname", GameIdentifier}, {"filename", file}}, file);
}

Routine OvrelWeb::SharePropsLike(std::string pid, std::string uid, std::string pword) {
    return send(CreateForm("like") + Form{{"pid", pid}, {"uid", uid}, {"pword", pword}, {"gname", GameIdentifier}}, "");
}
Routine OvrelWeb::SharePropsDelete(std::string pid, std::string uid, std::string pword) {
    return send(CreateForm("delete") + Form{{"pid", pid}, {"uid", uid}, {"pword", pword}, {"gname", GameIdentifier}}, "");
}
Routine OvrelWeb::DownloadCheck(int64_t pid, std::string uid, int myappver) {
    // Asks with the same fields as DownloadProps, but with type "tag" and room for a short answer
    // only.
    return send(CreateForm("dlcheck") + Form{{"type", "tag"}, {"pid", number(pid)}, {"uid", uid}, {"gname", GameIdentifier}, {"ver", number(myappver)}}, "");
}
Routine OvrelWeb::DownloadProps(int64_t pid, std::string uid, int myappver) {
    return send(CreateForm("download") + Form{{"type", "file"}, {"pid", number(pid)}, {"uid", uid}, {"gname", GameIdentifier}, {"ver", number(myappver)}}, "", File);
}

Routine OvrelWeb::LoginMake(std::string name, std::string language) {
    return send(CreateForm("makeid") + Form{{"name", name}, {"language", language}, {"gname", GameIdentifier}}, "");
}
Routine OvrelWeb::LoginChangeIDName(std::string name, std::string language, std::string id, std::string pass) {
    return send(CreateForm("changenameid") + Form{{"name", name}, {"language", language}, {"uid", id}, {"pword", pass}, {"gname", GameIdentifier}}, "");
}
// Name and language are accepted but not sent; the id and the password alone decide.
Routine OvrelWeb::Login(std::string, std::string, std::string id, std::string pass) {
    return send(CreateForm("login") + Form{{"uid", id}, {"pword", pass}, {"gname", GameIdentifier}}, "");
}

Routine OvrelWeb::UploadFileBugData(std::string file, int ver, std::string comment, int dtype) {
    // Uses the same mode as UploadFileProps. The game's name isn't repeated, so the one from
    // CreateForm stands.
    return send(CreateForm("upload") + Form{{"ver", number(ver)}, {"comment", comment}, {"dtype", number(dtype)}, {"filename", file}}, file);
}
Routine OvrelWeb::DownloadBugdata(std::string key, int dtype) {
    // The key travels in the field "date".
    return send(CreateForm("download") + Form{{"type", "file"}, {"date", key}, {"dtype", number(dtype)}}, "", File);
}
