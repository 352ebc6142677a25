#pragma once
#include "events/switch_select_trigger.hpp"

/// An area whose scenery comes from the server.
class DownloadAssetTrigger : public SwitchSelectTrigger {
public:
    void StartDownload();
};
