#pragma once
#include "platform/http.hpp"
#include "platform/routine.hpp"

#include <cstdint>
#include <optional>
#include <string>

/// One request to the game's server. Make one, start an operation as a routine, wait for its end, and look at the flags:
/// `isTimeout`, then `isError`, then `isDone`.
///
///     OvrelWeb web(URLManager::LoginBaseURL + URLManager::LoginURL);
///     co_await end(start(web.LoginMake(name, language)));
class OvrelWeb {
public:
    enum class HashType { MD5, None };

    explicit OvrelWeb(std::string address);

    bool        isDone = false, isError = false, isTimeout = false;
    std::string error, errorCode;                      ///< "00" no connection, "01" to "05" the server's own words
    HashType    hashType = HashType::MD5;
    static inline float LongestWait = 7;               ///< real seconds
    float       timeOut = LongestWait;

    const std::string& text() const;                   ///< the answer; bytes alike
    const std::string& data() const { return text(); }

    // Shared layouts
    Routine GetSharePropsList(int ver, std::string uid, int pcate, bool CanEdit, std::string language, int PropsCnt, bool OpenListAllow, int sort,
                              int offset, int glength, bool my, std::string SameLanguage, bool sample);
    Routine UploadFileProps(std::string file, bool visible, std::string title, int ver, std::string uid, int ptype, bool CanEdit, std::string language,
                            int PropsCnt, bool OpenListAllow);
    Routine SharePropsLike(std::string pid, std::string uid, std::string pword);
    Routine SharePropsDelete(std::string pid, std::string uid, std::string pword);
    Routine DownloadCheck(int64_t pid, std::string uid, int myappver);
    Routine DownloadProps(int64_t pid, std::string uid, int myappver);

    // The account
    Routine LoginMake(std::string name, std::string language);
    Routine LoginChangeIDName(std::string name, std::string language, std::string id, std::string pass);
    Routine Login(std::string name, std::string language, std::string id, std::string pass);

    // Problem reports
    Routine UploadFileBugData(std::string file, int ver, std::string comment, int dtype);
    Routine DownloadBugdata(std::string key, int dtype);

    bool               getError();                     ///< tells a refusal from an answer
    static std::string StringToMD5(const std::string& text);

private:
    void    CheckRequestUsage() const;
    Form    CreateForm(const char* mode) const;        ///< what every request begins with
    static constexpr size_t Line = 4 << 10, Page = 256 << 10, File = 4 << 20;  ///< the most bytes of an answer
    Routine send(Form form, std::string file, size_t most = Line);     ///< a saved file goes along as "data", if one is named

    std::string                address_;
    std::optional<HttpRequest> request_;
};

/// Packed bytes, as uploads and downloads carry them.
struct GZipCompressor {
    static std::string Compress(const std::string& bytes);
    static std::string DecompressByte(const std::string& packed);      ///< throws on damaged data, or on far too much of it
};
