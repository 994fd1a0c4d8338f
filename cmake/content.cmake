# For a program that reads the content when it runs. Where it can be, that is built while the program compiles:
# only the link waits for it, through one of its files.
function(reads_content target)
    if(CMAKE_GENERATOR MATCHES Ninja)
        set_property(TARGET ${target} APPEND PROPERTY LINK_DEPENDS ${PROJECT_BINARY_DIR}/content/start.json)
    else()
        add_dependencies(${target} content)
    endif()
endfunction()
