# Up to sixteen sources of a folder are compiled as one, which reads their headers only once.
# Private names, those in anonymous namespaces, must therefore differ within a folder.
set(BATCH_SIZE 16)

# Divides the sources of each folder into batches of about one size, and writes a file for each that
# includes its sources by their paths from the root. So checkouts in different folders have the same
# batches, and the cache of one serves the others.
function(write_batches target sources result)
  list(TRANSFORM sources REPLACE "/[^/]*$" "" OUTPUT_VARIABLE folders)
  list(REMOVE_DUPLICATES folders)
  set(files)
  foreach(folder ${folders})
    set(own ${sources})
    list(FILTER own INCLUDE REGEX "^${folder}/[^/]*$")
    list(LENGTH own count)
    string(REPLACE "/" "_" name ${folder})
    math(EXPR batches "(${count} + ${BATCH_SIZE} - 1) / ${BATCH_SIZE}")
    foreach(batch RANGE 1 ${batches})
      math(EXPR first "((${batch} - 1) * ${count} + ${batches} - 1) / ${batches}")
      math(EXPR end "(${batch} * ${count} + ${batches} - 1) / ${batches}")
      math(EXPR length "${end} - ${first}")
      list(SUBLIST own ${first} ${length} members)
      list(TRANSFORM members REPLACE ".+" "#include \"\\0\"\n")
      list(JOIN members "" includes)
      set(file ${CMAKE_BINARY_DIR}/batches/${target}/${name}_${batch}.cpp)
      file(CONFIGURE OUTPUT ${file} CONTENT "${includes}" @ONLY)
      list(APPEND files ${file})
    endforeach()
  endforeach()
  set(${result} ${files} PARENT_SCOPE)
endfunction()

# Finds all sources below the given folders; a new file needs no entry anywhere. Makes an object
# library, because a static one would drop components that only views name. The target `alone`
# compiles each source by itself, which shows the includes that it lacks.
function(add_sources name optimization)
  list(TRANSFORM ARGN APPEND "/*.cpp" OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${patterns})
  # On the web a source in a folder "web" takes the place of the one of its name beside the folder.
  if(WEB)
    set(replaced ${sources})
    list(FILTER replaced INCLUDE REGEX "/web/")
    list(TRANSFORM replaced REPLACE "/web/" "/")
    list(REMOVE_ITEM sources ${replaced})
  else()
    list(FILTER sources EXCLUDE REGEX "/web/")
  endif()
  write_batches(${name} "${sources}" batches)
  add_library(${name} OBJECT ${batches})
  set_target_properties(${name} PROPERTIES EXPORT_COMPILE_COMMANDS OFF)
  target_link_libraries(${name} PUBLIC libraries)
  # GCC takes the sources in a batch for headers, where a private base class would be a mistake.
  target_compile_options(${name} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
  if(OPTIMIZE AND NOT SANITIZE)
    # What runs only at the start stands together, so that the start reads few pages of the code.
    target_compile_options(${name} PRIVATE ${optimization}
                           $<$<CXX_COMPILER_ID:GNU>:-freorder-functions>)
    target_link_options(${name} INTERFACE -Wl,-z,keep-text-section-prefix)
  endif()

  add_library(${name}_alone OBJECT EXCLUDE_FROM_ALL ${sources})
  target_link_libraries(${name}_alone PRIVATE libraries)
  target_compile_options(${name}_alone PRIVATE -g0)
  if(NOT TARGET alone)
    add_custom_target(alone)
  endif()
  add_dependencies(alone ${name}_alone)
endfunction()

# Compiles the headers that most sources of a library include once for all of them, together with
# the usual ones of the standard library.
function(precompile name)
  list(TRANSFORM ARGN REPLACE ".+" "\"\\0\"" OUTPUT_VARIABLE headers)
  target_precompile_headers(${name} PRIVATE <algorithm> <array> <cmath> <coroutine> <functional>
                            <map> <memory> <optional> <set> <string> <unordered_map> <variant>
                            <vector> <fmt/format.h> ${headers})
endfunction()
