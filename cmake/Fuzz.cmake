# The readers of core/ once more, under the address sanitizer whatever the build is. Built only when the test runs.
get_target_property(checked core SOURCES)
tolvaran_describe(fuzz records "tests/fuzz/samples.h" "")
add_executable(fuzz EXCLUDE_FROM_ALL ${checked} ${records} tests/fuzz/fuzz.cpp)
set(sanitize -fsanitize=address,undefined -fno-sanitize=vptr,alignment -fno-sanitize-recover=undefined)
target_compile_options(fuzz PRIVATE -O1 ${sanitize})
target_link_options(fuzz PRIVATE ${sanitize})
# Without the allocator that other programs use: the sanitizer has its own.
set_target_properties(fuzz PROPERTIES LINK_LIBRARIES "PkgConfig::LIBS;Threads::Threads")
target_precompile_headers(fuzz PRIVATE core/prelude.h)

add_test(NAME fuzz_build COMMAND ${CMAKE_COMMAND} --build ${CMAKE_BINARY_DIR} --target fuzz)
set_tests_properties(fuzz_build PROPERTIES FIXTURES_SETUP fuzz)
add_test(NAME fuzz COMMAND fuzz WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
set_tests_properties(fuzz PROPERTIES FIXTURES_REQUIRED fuzz TIMEOUT 3600)
