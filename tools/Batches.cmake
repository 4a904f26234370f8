# Up to sixteen sources of a folder are compiled as one, which reads their headers only once.
# Private names, those in anonymous namespaces, must therefore differ within a folder.
set(BATCH_SIZE 16)

# Writes the batches for all sources below the given folders, and lists them in `result`.
function(write_batches result)
  list(TRANSFORM ARGN APPEND "/*.cpp" OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${patterns})
  # On the web a source in a folder "web" takes the place of the one of its name beside the folder.
  list(FILTER sources EXCLUDE REGEX "/web/")
  list(TRANSFORM sources REPLACE "/[^/]*$" "" OUTPUT_VARIABLE folders)
  list(REMOVE_DUPLICATES folders)
  set(batches)
  foreach(folder ${folders})
    set(own ${sources})
    list(FILTER own INCLUDE REGEX "^${folder}/[^/]*$")
    list(TRANSFORM own REPLACE ".+" "#include \"\\0\"\n")
    # The batches of a folder are of about one size.
    list(LENGTH own count)
    math(EXPR parts "(${count} + ${BATCH_SIZE} - 1) / ${BATCH_SIZE}")
    foreach(part RANGE 1 ${parts})
      math(EXPR first "(${part} - 1) * ${count} / ${parts}")
      math(EXPR length "${part} * ${count} / ${parts} - ${first}")
      list(SUBLIST own ${first} ${length} lines)
      list(JOIN lines "" text)
      set(batch ${CMAKE_BINARY_DIR}/batches/${folder}-${part}.cpp)
      file(CONFIGURE OUTPUT ${batch} CONTENT "${text}")
      list(APPEND batches ${batch})
    endforeach()
  endforeach()
  set(${result} ${batches} PARENT_SCOPE)
endfunction()

# Finds all sources below the given folders; a new file needs no entry anywhere. Makes an object
# library, because a static one would drop screens that only register themselves.
function(add_sources name optimization)
  write_batches(batches ${ARGN})
  add_library(${name} OBJECT ${batches})
  target_link_libraries(${name} PUBLIC libraries)
  # GCC takes the sources in a batch for headers, where a private base class would be a mistake.
  target_compile_options(${name} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
  if(OPTIMIZE AND NOT SANITIZE)
    # What runs only at the start stands together, so that the start reads few pages of the code.
    target_compile_options(${name} PRIVATE ${optimization}
                           $<$<CXX_COMPILER_ID:GNU>:-freorder-functions>)
    target_link_options(${name} INTERFACE -Wl,-z,keep-text-section-prefix)
  endif()
endfunction()

# Compiles the headers that most sources of a library include once for all of them, together with
# the usual ones of the standard library.
function(precompile name)
  list(TRANSFORM ARGN REPLACE ".+" "\"\\0\"" OUTPUT_VARIABLE headers)
  target_precompile_headers(${name} PRIVATE <algorithm> <array> <cmath> <coroutine> <functional>
                            <map> <memory> <optional> <set> <string> <unordered_map> <variant>
                            <vector> <fmt/format.h> ${headers})
endfunction()
