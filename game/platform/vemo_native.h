#pragma once

#include "engine/app/import.h"
#include "game/foundation/prelude.h"
#include "plugin.native/vemo.Shared.lib/inc/head/vemo_exports.h"

/// What the game calls of the native plug-in. Each function is bound at its first call.
namespace mirelane::VemoNative {

#define VEMO_IMPORT(name) inline constinit Import<decltype(vemo_##name)> name("vemo", "vemo_" #name)

VEMO_IMPORT(SystemCreate);
VEMO_IMPORT(SystemDestroy);
VEMO_IMPORT(SystemUpdate);
VEMO_IMPORT(SystemLateUpdate);

VEMO_IMPORT(SaveDataCallback);
VEMO_IMPORT(SaveDataWrite);
VEMO_IMPORT(SaveDataRead);
VEMO_IMPORT(SaveDataDelete);
VEMO_IMPORT(SaveDataUnmount);
VEMO_IMPORT(SetSaveDataThumbnail);

VEMO_IMPORT(DirectoryCallback);
VEMO_IMPORT(DirectoryOpen);

VEMO_IMPORT(FileLoadOpen);
VEMO_IMPORT(FileLoadRequest);
VEMO_IMPORT(FileLoadIsFinish);
VEMO_IMPORT(FileLoadClose);

VEMO_IMPORT(ScreenShotEnable);
VEMO_IMPORT(ScreenShotCopyright);

#undef VEMO_IMPORT

}  // namespace mirelane::VemoNative
