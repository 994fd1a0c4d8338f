#pragma once

#include "vemo_load.h"
#include "vemo_thread_mgr.h"

namespace vemo {

/// Owns all that lives from `vemo_SystemCreate` to `vemo_SystemDestroy`.
class vemo_System : public vemo_New, public vemo_Singleton<vemo_System> {
public:
    vemo_System() : vemo_Singleton(this) {}

    // The slots' workers report to the thread manager until they have ended, so it comes first and goes last.
    const std::unique_ptr<vemo_ThreadMgr> threads = vemo_Make<vemo_ThreadMgr>();
    const std::unique_ptr<vemo_LoadMgr> loads = vemo_Make<vemo_LoadMgr>();
};

}  // namespace vemo
