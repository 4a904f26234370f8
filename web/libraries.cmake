# Compiles for the browser, for size. LIBRARIES is what web/libraries/build prints.
set(CMAKE_CXX_FLAGS_RELEASE "-Oz")
set(OPTIMIZE OFF)
add_compile_options(-w "SHELL:-Xclang -fno-pch-timestamp")
# A page ends without calling destructors, and nothing asks a std::function for its callback's type.
add_compile_options("SHELL:-Xclang -fno-c++-static-destructors" -D_LIBCPP_HAS_NO_RTTI)

add_library(libraries INTERFACE)
target_include_directories(libraries INTERFACE src ${CMAKE_SOURCE_DIR})
target_compile_options(libraries INTERFACE -nostdinc++)
target_include_directories(libraries SYSTEM INTERFACE ${LIBRARIES}/include/c++ ${LIBRARIES}/include)
target_compile_definitions(libraries INTERFACE FMT_HEADER_ONLY)
