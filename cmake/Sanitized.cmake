# Core and simulation once more, under the address and undefined-behaviour sanitizers whatever the build is. They are
# built only when their tests run, which all have the label "sanitized".
set(SANITIZE -fsanitize=address,undefined -fno-sanitize=vptr,alignment -fno-sanitize-recover=undefined
             -fsanitize-recover=float-cast-overflow -fno-sanitize-trap=array-bounds)

function(tolvaran_sanitize target)
  # -Og compiles as fast as -O0, and checks as calls faster than checks in place. Warnings are the usual build's matter.
  target_compile_options(${target} PRIVATE -Og -w ${SANITIZE}
    "SHELL:-mllvm -asan-instrumentation-with-call-threshold=0")
  target_compile_definitions(${target} PRIVATE TOLVARAN_CHECK_THREADS)
  target_link_options(${target} PRIVATE ${SANITIZE})
  # Without the allocator that other programs use: the sanitizer has its own.
  set_target_properties(${target} PROPERTIES LINK_LIBRARIES "PkgConfig::LIBS;Threads::Threads" EXCLUDE_FROM_ALL ON)
endfunction()

# tolvaran_gathered(NAME COUNT PRELUDE MODULE ...): the objects of these modules, compiled as COUNT large sources.
function(tolvaran_gathered name count prelude)
  set(sources)
  foreach(module ${ARGN})
    get_target_property(own ${module} SINGLE_SOURCES)
    list(APPEND sources ${own})
  endforeach()
  tolvaran_gather(${name} batches ${count} ${sources})
  add_library(${name} OBJECT ${batches})
  tolvaran_sanitize(${name})
  target_precompile_headers(${name} PRIVATE <${prelude}>)
  tolvaran_compile_gathered(${name})
endfunction()

set(simulation ${GAME_MODULES})
list(REMOVE_ITEM simulation view ui debug)
tolvaran_gathered(sanitized_core 6 core/prelude.h core)
tolvaran_gathered(sanitized_simulation 40 game/common.h ${simulation})

# The readers of core/, fed with damaged input
tolvaran_describe(fuzz records "tests/fuzz/samples.h" "")
add_executable(fuzz $<TARGET_OBJECTS:sanitized_core> ${records} tests/fuzz/fuzz.cpp)
tolvaran_sanitize(fuzz)
target_precompile_headers(fuzz REUSE_FROM sanitized_core)

# Definitions name enumerations of the folders that are left out.
block(PROPAGATE enumerations)
  set(GENERATED ${GENERATED}/left_out)
  file(GLOB headers CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ui/enums/*.h view/enums/*.h debug/enums/*.h)
  tolvaran_describe(left_out enumerations "${headers}" "")
endblock()

# The game without pictures and windows. That it links shows that the simulation needs none of them.
add_executable(tolvaran_sanitized $<TARGET_OBJECTS:sanitized_core> $<TARGET_OBJECTS:sanitized_simulation>
  $<TARGET_OBJECTS:engine> ${enumerations} tests/sanitized/main.cpp game/app/options.cpp game/app/driving.cpp game/app/driver.cpp
  game/app/driver_saves.cpp game/app/driver_pictures.cpp game/app/driver_probes.cpp game/app/driver_surface.cpp)
tolvaran_sanitize(tolvaran_sanitized)
target_precompile_headers(tolvaran_sanitized REUSE_FROM sanitized_simulation)

# tolvaran_sanitized_test(NAME PROGRAM ARGUMENT ...). Lists give their memory back as for a player; without
# TOLVARAN_AT_REST the program finds who keeps a place in one while it changes.
function(tolvaran_sanitized_test name)
  add_test(NAME ${name} COMMAND ${ARGN} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
  set_tests_properties(${name} PROPERTIES LABELS sanitized FIXTURES_REQUIRED sanitized TIMEOUT 7200
    ENVIRONMENT "UBSAN_OPTIONS=print_stacktrace=1:halt_on_error=1;TOLVARAN_AT_REST=1")
endfunction()

add_test(NAME sanitized_build COMMAND ${CMAKE_COMMAND} --build ${CMAKE_BINARY_DIR} --target fuzz tolvaran_sanitized)
# Its cost lets it begin first: the tests that wait for it are the longest.
set_tests_properties(sanitized_build PROPERTIES LABELS sanitized FIXTURES_SETUP sanitized TIMEOUT 7200 COST 1000)

set(scripts ${CMAKE_SOURCE_DIR}/tests/sanitized)
tolvaran_sanitized_test(fuzz fuzz)
tolvaran_sanitized_test(soak tolvaran_sanitized --headless ${scripts}/soak.lua)
foreach(share RANGE 2)
  tolvaran_sanitized_test(damaged_saves_${share} tolvaran_sanitized --headless ${scripts}/damaged_saves.lua ${share} 3)
  tolvaran_sanitized_test(surface_${share} tolvaran_sanitized --headless ${scripts}/surface.lua ${share} 3)
  # With the largest numbers, a fraction may be beyond all whole ones.
  set_tests_properties(surface_${share} PROPERTIES
    ENVIRONMENT "UBSAN_OPTIONS=print_stacktrace=1;TOLVARAN_AT_REST=1")
endforeach()
