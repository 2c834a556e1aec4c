# The files that come with the program, gathered in one folder.
set(RESOURCES ${CMAKE_BINARY_DIR}/resources)
file(COPY ${FONTS} DESTINATION ${RESOURCES}/fonts)
foreach(part art sounds settings.json)
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${part} ${RESOURCES}/${part} SYMBOLIC)
endforeach()

find_package(PkgConfig REQUIRED)
pkg_check_modules(DESKTOP REQUIRED IMPORTED_TARGET sdl2 libmpg123 cairo libcurl glesv2)
pkg_check_modules(SPEECH REQUIRED IMPORTED_TARGET espeak-ng)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)
find_package(nlohmann_json REQUIRED)
find_package(glm REQUIRED)
find_package(GTest REQUIRED)
find_package(Threads REQUIRED)

set(OTHER_MACHINE web)
include(cmake/Parts.cmake)
target_link_libraries(platform PUBLIC PkgConfig::DESKTOP nlohmann_json::nlohmann_json glm::glm)
# They go through all pixels of a picture: twice as fast.
set_source_files_properties(src/platform/drawing/FilterEffects.cpp src/platform/drawing/Recolouring.cpp
  PROPERTIES COMPILE_OPTIONS $<$<NOT:$<CONFIG:Debug>>:-O3>)

# Only for those that name it: a path in every command would keep checkouts from sharing what they compile.
add_library(folders INTERFACE)
target_compile_definitions(folders INTERFACE RESOURCES_FOLDER="${RESOURCES}" PRACTICE_CONTENT="${CMAKE_SOURCE_DIR}/server/content")
set_source_files_properties(src/platform/desktop/Program.cpp PROPERTIES COMPILE_DEFINITIONS RESOURCES_FOLDER="${RESOURCES}")

# The practice server; also runs inside tests and scripts.
add_folder_library(practice server)
if(TARGET practice)
  target_link_libraries(practice PUBLIC platform folders PkgConfig::SPEECH mp3lame Threads::Threads
    PRIVATE assessments PkgConfig::HTTPLIB PkgConfig::SQLITE)
endif()

set(parts $<TARGET_NAME_IF_EXISTS:application> $<TARGET_NAME_IF_EXISTS:practice> sampleScreens)

# Runs the program without a window; for tests and tools.
add_folder_library(playing src/playing)
if(TARGET playing)
  target_link_libraries(playing PUBLIC ${parts})
endif()

# Each file in programs/ is a program of that name.
file(GLOB programs CONFIGURE_DEPENDS programs/*.cpp)
foreach(source IN LISTS programs)
  get_filename_component(program ${source} NAME_WE)
  add_executable(${program} ${source})
  target_link_libraries(${program} PRIVATE $<TARGET_NAME_IF_EXISTS:playing> ${parts})
endforeach()

# Each folder in tests/ becomes one test program.
enable_testing()
include(GoogleTest)
file(GLOB testFolders LIST_DIRECTORIES true CONFIGURE_DEPENDS tests/*)
foreach(folder IN LISTS testFolders)
  get_filename_component(name ${folder} NAME)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(sources)
    add_executable(tests-${name} ${sources})
    if(NOT SANITIZE)
      set_target_properties(tests-${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    endif()
    # What is tested is built for real; the tests themselves are better built fast.
    set_source_files_properties(${sources} PROPERTIES COMPILE_OPTIONS "-O0;-g0;-fno-sanitize=all")
    target_link_libraries(tests-${name} PRIVATE $<TARGET_NAME_IF_EXISTS:playing> ${parts} GTest::gmock GTest::gtest_main)
    # Those that are run by hand would be listed one by one.
    # On a busy machine the longest takes minutes with the sanitizers.
    gtest_discover_tests(tests-${name} TEST_PREFIX "${name}." WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      TEST_FILTER "-*DISABLED_*" DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 900)
  endif()
endforeach()
