/*
 * Joins the deployment's addresses into the ones that the game opens.
 */
#include "online/url_manager.hpp"

#include "platform/deployment.hpp"
#include "platform/device.hpp"

// Keep this first: statics in one file are set from top to bottom, and the next two copy it.
std::string URLManager::BaseURL = deployment("reports");
std::string URLManager::BugReportURL = BaseURL + "huguairepos.php?gname=";
std::string URLManager::BugReportDataBase = BaseURL;
std::string URLManager::SharePropsBaseURL = deployment("sharing");
std::string URLManager::LoginBaseURL = SharePropsBaseURL;
std::string URLManager::ReviewAndroidURL = deployment("review");

bool URLManager::OpenURL(const std::string& address) { return openInBrowser(address); }
