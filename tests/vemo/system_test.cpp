/*
 * Creates and destroys the system against a test host that counts the blocks it hands out. What a
 * create takes must come back through the destroy, or at once when the create fails. The array
 * test lets its fixture set up the system.
 */
#include <cstdint>
#include <string>
#include <vector>

#include "host.h"
#include "vemo_allocator.h"

namespace vemo {
namespace {

TEST(System, NeedsTheHostsMemory) {
    // Finds nothing, whatever is asked for. Update and destroy must bear being called after a
    // create that failed.
    const vemo_HostRegistry without{[](std::uint64_t, std::uint64_t) -> const void* { return nullptr; }};
    for (const auto* registry : {static_cast<const vemo_HostRegistry*>(nullptr), &without}) {
        UnityPluginLoad(registry);
        EXPECT_FALSE(vemo_SystemCreate());
        vemo_SystemUpdate(0);
        vemo_SystemDestroy();
    }
}

TEST(System, IsBuiltAfreshEachTime) {
    Host host;
    for (int run = 1; run <= 2; ++run) {
        ASSERT_TRUE(vemo_SystemCreate());
        // The host's list outlives the system, so the second run expects two equal entries.
        EXPECT_EQ(host.allocators, std::vector<std::string>(run, "vemo_Allocate/main"));
        EXPECT_EQ(vemo_Allocator::instance->blocks.size(), host.held.size());
        vemo_SystemDestroy();
        EXPECT_TRUE(host.held.empty());
        vemo_SystemDestroy();
    }
    for (const auto& request : host.requests)
        EXPECT_TRUE(request.alignment == 64 || request.alignment == 32) << request.alignment;
}

TEST(System, GivesEverythingBackWhenMemoryRunsOut) {
    Host host;
    ASSERT_TRUE(vemo_SystemCreate());
    const auto needed = host.held.size();
    vemo_SystemDestroy();
    // Each round allows one block more, so the create fails at every block in turn.
    for (host.blocksToGive = 0; host.blocksToGive < needed; ++host.blocksToGive) {
        EXPECT_FALSE(vemo_SystemCreate());
        EXPECT_TRUE(host.held.empty());
        EXPECT_EQ(host.openAllocators, 0);
    }
    EXPECT_TRUE(vemo_SystemCreate());
}

TEST_F(WithSystem, ArraysGrowByHalf) {
    vemo_traverse<int> numbers;
    std::vector<std::size_t> capacities;
    for (int i = 0; i < 10; ++i) {
        numbers.Append(i);
        capacities.push_back(numbers.capacity());
    }
    // Half the capacity is added, rounded down but at least one: 1 + 1 = 2, 9 + 4 = 13.
    EXPECT_EQ(capacities, (std::vector<std::size_t>{1, 2, 3, 4, 6, 6, 9, 9, 9, 13}));
    EXPECT_EQ(numbers[9], 9);
}

}  // namespace
}  // namespace vemo
