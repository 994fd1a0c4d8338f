# Every folder takes in the sources it holds, so adding a file needs no change here.
function(folder_sources out)
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
    set(${out} ${found} PARENT_SCOPE)
endfunction()

# Headers that all sources of a target get, precompiled where that helps.
function(common_headers target)
    if(MIRELANE_SHARED_CACHE)
        foreach(header ${ARGN})
            string(REGEX REPLACE "[<>]" "" name ${header})
            target_compile_options(${target} PRIVATE "SHELL:-include ${name}")
        endforeach()
    else()
        target_precompile_headers(${target} PRIVATE ${ARGN})
    endif()
endfunction()

# The standard headers that nearly every file uses.
set(COMMON_HEADERS
    <algorithm> <array> <cmath> <coroutine> <cstdint> <cstring> <deque> <exception> <functional> <map> <memory>
    <optional> <span> <string> <string_view> <type_traits> <unordered_map> <utility> <variant> <vector>)
