# The standard library, from the sources of the compiler. Emscripten's own is too old on Debian 12,
# and makes a larger program on 13. The headers wrap those of the C library, so they must be found first.
set(llvm ${SOURCES}/llvm-toolchain-19)
set(wrappers ${headers}/c++)
file(COPY ${llvm}/libcxx/include/ ${llvm}/libcxxabi/include/ DESTINATION ${wrappers})
configure_file(${llvm}/libcxx/vendor/llvm/default_assertion_handler.in
               ${wrappers}/__assertion_handler COPYONLY)
configure_file(config_site.h ${wrappers}/__config_site COPYONLY)
add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-nostdinc++>
                    "$<$<COMPILE_LANGUAGE:CXX>:SHELL:-isystem ${wrappers}>")

file(GLOB sources ${llvm}/libcxx/src/*.cpp ${llvm}/libcxx/src/filesystem/*.cpp
     ${llvm}/libcxx/src/ryu/*.cpp ${llvm}/libcxxabi/src/*.cpp)
list(FILTER sources EXCLUDE REGEX
     "/libcxx/src/new.cpp|tzdb|time_zone|legacy_pointer|cxa_demangle|cxa_noexception|cxa_thread_atexit")
add_library(standard STATIC ${sources} ${llvm}/libunwind/src/Unwind-wasm.c runtime.c)
target_compile_options(standard PRIVATE -fdeclspec)
target_compile_definitions(standard PRIVATE
  _LIBCPP_BUILDING_LIBRARY _LIBCXXABI_BUILDING_LIBRARY LIBCXX_BUILDING_LIBCXXABI
  _LIBCPP_DISABLE_VISIBILITY_ANNOTATIONS _LIBCXXABI_DISABLE_VISIBILITY_ANNOTATIONS
  LIBCXXABI_NON_DEMANGLING_TERMINATE)
target_include_directories(standard PRIVATE ${llvm}/libcxx/src ${llvm}/libcxxabi/src
                           ${llvm}/libcxxabi/include ${llvm}/libunwind/include)
