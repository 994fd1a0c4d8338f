/*
 * Sets up and tears down what the plugin's other functions share. The host's registry has to be
 * noted first, because creation looks up the memory interface there; then comes the allocator, and
 * after it the system, whose objects live in the allocator's memory. Each update clears away
 * threads that ended by themselves.
 */
#include "vemo_system.h"

#include "vemo_exports.h"

namespace vemo {
namespace {

const vemo_HostRegistry* hostRegistry = nullptr;

}  // namespace
}  // namespace vemo

using namespace vemo;

void UnityPluginLoad(const vemo_HostRegistry* registry) { hostRegistry = registry; }

void UnityPluginUnload() { hostRegistry = nullptr; }

bool vemo_SystemCreate() {
    if (vemo_System::instance) return true;
    const void* memory = hostRegistry
                             ? hostRegistry->find(vemo_HostMemory::idFirstHalf, vemo_HostMemory::idSecondHalf)
                             : nullptr;
    if (!memory) return false;

    vemo_Allocator::instance = new vemo_Allocator(*static_cast<const vemo_HostMemory*>(memory));
    try {
        vemo_System::instance = vemo_Make<vemo_System>().release();
        return true;
    } catch (const std::bad_alloc&) {
        // The half-built system has reset its instance to null while unwinding, so only the
        // allocator is deleted.
        vemo_SystemDestroy();
        return false;
    }
}

void vemo_SystemUpdate(float) {
    if (vemo_System::instance) vemo_System::instance->threads->Reap();
}

void vemo_SystemLateUpdate() {}

void vemo_SystemDestroy() {
    // The system goes first, because its memory returns to the allocator.
    delete vemo_System::instance;
    delete vemo_Allocator::instance;
}

void vemo_ScreenShotEnable(bool) {}

void vemo_ScreenShotCopyright(const std::uint8_t*, std::int32_t, std::int32_t, std::int32_t, std::int32_t,
                              std::int32_t) {}
