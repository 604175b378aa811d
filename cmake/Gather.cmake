# Sources that are compiled together share their templates, and take a third of the time. This is for builds from
# nothing: after one edit the whole batch is compiled again.
option(TOLVARAN_GATHER "Compile the sources in batches" OFF)
set(GATHER ${CMAKE_SOURCE_DIR}/tools/gather)

# tolvaran_gather(NAME RESULT COUNT FILE ...): RESULT holds COUNT sources in place of those among the files.
function(tolvaran_gather name result count)
  set(sources ${ARGN})
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  set(folder ${GENERATED}/gathered/${name})
  set(batches)
  foreach(i RANGE 1 ${count})
    list(APPEND batches ${folder}/${i}.cpp)
  endforeach()
  list(JOIN sources "\n" lines)
  file(CONFIGURE OUTPUT ${folder}.list CONTENT "${lines}\n" @ONLY)
  add_custom_command(
    OUTPUT ${folder}.stamp
    BYPRODUCTS ${batches}
    COMMAND /usr/bin/python3 ${GATHER}/gather.py ${folder}.list ${folder} ${count}
    COMMAND ${CMAKE_COMMAND} -E touch ${folder}.stamp
    DEPENDS ${ARGN} ${folder}.list ${GATHER}/gather.py
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Gathering the sources of ${name}" VERBATIM)
  set(${result} ${batches} ${folder}.stamp PARENT_SCOPE)
endfunction()

# A source that doesn't compile in its batch is compiled by itself.
function(tolvaran_compile_gathered target)
  set_property(TARGET ${target} PROPERTY CXX_COMPILER_LAUNCHER
    /usr/bin/python3 ${GATHER}/compile.py ${CMAKE_CXX_COMPILER_LAUNCHER})
endfunction()

# tolvaran_sources(TARGET FILE ...): in batches, if this build gathers.
function(tolvaran_sources target)
  set(files ${ARGN})
  set_target_properties(${target} PROPERTIES SINGLE_SOURCES "${files}")
  if(TOLVARAN_GATHER)
    list(LENGTH files count)
    math(EXPR count "${count} / 28 + 1")
    tolvaran_gather(${target} files ${count} ${files})
    tolvaran_compile_gathered(${target})
  endif()
  target_sources(${target} PRIVATE ${files})
endfunction()
