#pragma once
#include <string>

/// Every address that the game uses outside itself. Bases end in a slash and come with the deployment; a folder follows.
class URLManager {
public:
    static std::string BaseURL, BugReportURL, BugReportDataBase;       ///< problem reports
    static std::string SharePropsBaseURL, LoginBaseURL;                ///< shared layouts and accounts
    static std::string ReviewAndroidURL;

    static constexpr const char *SharePropsUploadURL = "Props/", *SharePropsListURL = "Props/", *SharePropsLikeURL = "Props/",
                                *SharePropsDeleteMyPropsURL = "Props/", *LoginURL = "uid/";
    static constexpr const char *BugReportDataStatus = "bugdata/", *BugReportDataCostume = "bugdata/", *BugReportDataProps = "bugdata/";

    static bool OpenURL(const std::string& address);   ///< true if a browser took it
};
