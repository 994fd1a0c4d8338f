# Every folder takes in the sources it holds, so adding a file needs no change here.
function(folder_sources out)
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
    set(${out} ${found} PARENT_SCOPE)
endfunction()

# The standard headers that nearly every file uses, read once per target.
set(COMMON_HEADERS
    <algorithm> <array> <cmath> <coroutine> <cstdint> <cstring> <deque> <exception> <functional> <map> <memory>
    <optional> <span> <string> <string_view> <type_traits> <unordered_map> <utility> <variant> <vector>)
