# Links the game for the browser, without the driver of scripts.
link_libraries(standard)
link_directories(${LIBRARIES}/lib)
add_link_options(-nostdlib++ -Oz -fwasm-exceptions -sALLOW_MEMORY_GROWTH
                 -sEXPORTED_FUNCTIONS=_main,_malloc,_free)
# Debian 13's Emscripten leaves out this function unless it is named, and calls it deprecated.
file(READ ${EMSCRIPTEN_FOLDER}/emscripten-version.txt emscripten)
if(emscripten VERSION_GREATER 3.1.6)
  add_link_options("-sDEFAULT_LIBRARY_FUNCS_TO_INCLUDE=\$allocateUTF8" -Wno-deprecated -Wno-js-compiler)
endif()

target_compile_options(engine PRIVATE -O2)  # runs in every frame

add_executable(vale src/driver/web/Main.cpp src/driver/Application.cpp src/driver/Reset.cpp)
target_link_libraries(vale PRIVATE engine game sandbox freetype webp zstd vorbis pugixml)
# A browser compiles each function as it is first called, and large ones take long.
target_link_options(vale PRIVATE -sBINARYEN_EXTRA_PASSES=--one-caller-inline-max-function-size=100,--reorder-functions)
target_link_options(vale PRIVATE -lidbfs.js -sENVIRONMENT=web -sFORCE_FILESYSTEM -sTOTAL_STACK=1048576
                    -sINITIAL_MEMORY=20971520 -sMEMORY_GROWTH_GEOMETRIC_STEP=0.05)
# What the sources in the folders "web" ask of the browser.
file(GLOB_RECURSE scripts CONFIGURE_DEPENDS src/*.js)
set_target_properties(vale PROPERTIES SUFFIX .js LINK_DEPENDS "${scripts}")
list(TRANSFORM scripts PREPEND "SHELL:--js-library ")
target_link_options(vale PRIVATE ${scripts})

add_executable(decoder web/decoder/Main.cpp src/engine/assets/PageDecoder.cpp
               src/engine/assets/Compress.cpp src/engine/base/web/Memory.cpp)
target_link_libraries(decoder PRIVATE libraries webp zstd)
target_link_options(decoder PRIVATE --no-entry -sENVIRONMENT=worker -sFILESYSTEM=0 -sTOTAL_STACK=262144
                    -sINITIAL_MEMORY=1048576 -sMEMORY_GROWTH_GEOMETRIC_STEP=0.05
                    -sEXPORTED_FUNCTIONS=_malloc,_free
                    "SHELL:--extern-pre-js ${CMAKE_SOURCE_DIR}/web/decoder/worker.js")
set_target_properties(decoder PROPERTIES SUFFIX .js LINK_DEPENDS ${CMAKE_SOURCE_DIR}/web/decoder/worker.js)

# Only texts in certain scripts need this one, and load it.
add_executable(shaper web/shaper/Main.cpp shaper/Shaper.cpp)
target_link_libraries(shaper PRIVATE libraries harfbuzz directions)
target_link_options(shaper PRIVATE --no-entry -sMODULARIZE -sEXPORT_NAME=startShaper -sENVIRONMENT=web
                    -sFILESYSTEM=0 -sTOTAL_STACK=262144 -sINITIAL_MEMORY=2097152
                    -sEXPORTED_FUNCTIONS=_malloc,_free)
set_target_properties(shaper PROPERTIES SUFFIX .js)
