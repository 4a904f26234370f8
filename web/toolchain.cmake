# Compiles for the browser with the system's clang 19. Emscripten has the C library, and links.
set(WEB ON)
set(CMAKE_SYSTEM_NAME Generic)
set(CMAKE_SYSTEM_PROCESSOR wasm32)
set(EMSCRIPTEN_FOLDER /usr/share/emscripten)
set(CMAKE_SYSROOT ${EMSCRIPTEN_FOLDER}/cache/sysroot)
foreach(language C CXX)
  set(CMAKE_${language}_COMPILER_TARGET wasm32-unknown-emscripten)
endforeach()
set(CMAKE_C_COMPILER /usr/bin/clang-19)
set(CMAKE_CXX_COMPILER /usr/bin/clang++-19)
set(CMAKE_AR /usr/bin/llvm-ar-19)
set(CMAKE_RANLIB /usr/bin/llvm-ranlib-19)
set(CMAKE_TRY_COMPILE_TARGET_TYPE STATIC_LIBRARY)

# Debian 12's optimizer for WebAssembly knows no newer features than these.
set(flags "-mcpu=mvp -msign-ext -mmutable-globals -mbulk-memory -mnontrapping-fptoint")
string(APPEND flags " -fwasm-exceptions -DEMSCRIPTEN -Xclang -iwithsysroot/include/compat")
set(CMAKE_C_FLAGS_INIT "${flags}")
set(CMAKE_CXX_FLAGS_INIT "${flags}")
set(CMAKE_CXX_LINK_EXECUTABLE
    "env EM_LLVM_ADD_VERSION=19 EM_CLANG_ADD_VERSION=19 NODE_PATH=/usr/share/nodejs \
emcc <LINK_FLAGS> <OBJECTS> -o <TARGET> <LINK_LIBRARIES>")
