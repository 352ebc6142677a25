// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "online/download_asset_trigger.hpp"
#include "online/download_mesh_script.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<DownloadAssetTrigger, SwitchSelectTrigger> downloadAssetTriggerType("DownloadAssetTrigger");
static const Register<DownloadMeshScript> downloadMeshScriptType("DownloadMeshScript");

void DownloadMeshScript::StartLoadAssetMesh(Ref<Object>) { notBuilt("DownloadMeshScript::StartLoadAssetMesh"); }

void DownloadAssetTrigger::StartDownload() { notBuilt("DownloadAssetTrigger::StartDownload"); }
