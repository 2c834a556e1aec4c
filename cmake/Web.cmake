# Header-only libraries of the system, reached one by one: the rest of its include folder fits another machine.
set(LIBRARIES ${CMAKE_BINARY_DIR}/include)
file(MAKE_DIRECTORY ${LIBRARIES})
foreach(library nlohmann svgpp boost exboost rapidxml_ns stb glm)
  file(CREATE_LINK /usr/include/${library} ${LIBRARIES}/${library} SYMBOLIC)
endforeach()

# The linker's optimizer is a Node.js program that wants a module of the system's.
set(CMAKE_CXX_LINKER_LAUNCHER ${CMAKE_COMMAND} -E env NODE_PATH=/usr/share/nodejs)

add_compile_options(-fwasm-exceptions)
# The desktop's compiler says what is an error; this one, of another make, only warns.
target_compile_options(options INTERFACE -Wno-error)
set(OTHER_MACHINE desktop)
include(cmake/Parts.cmake)
target_include_directories(platform SYSTEM PUBLIC ${LIBRARIES})
target_compile_definitions(platform PUBLIC RESOURCES_FOLDER="/resources")
target_compile_options(platform PRIVATE -msimd128)  # lays four pixels at once

# They are most of what is sent, and the platform does what takes time.
foreach(part application assessments)
  target_compile_options(${part} PRIVATE -Os)
endforeach()

# The site: the page, the resources in one file, and each program that runs in a window.
set(SITE ${CMAKE_BINARY_DIR}/site)
file(MAKE_DIRECTORY ${SITE})
configure_file(web/index.html ${SITE}/index.html COPYONLY)

set(packed)
set(packedFiles)
file(GLOB parts ${RESOURCES}/*)
foreach(part IN LISTS parts)
  get_filename_component(name ${part} NAME)
  file(REAL_PATH ${part} place)
  list(APPEND packed ${place}@/resources/${name})
  if(IS_DIRECTORY ${place})
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${place}/*)
    list(APPEND packedFiles ${found})
  else()
    list(APPEND packedFiles ${place})
  endif()
endforeach()
add_custom_command(
  OUTPUT ${SITE}/resources.js ${SITE}/resources.data
  COMMAND /usr/share/emscripten/tools/file_packager.py resources.data --js-output=resources.js --no-node
          --exclude "*.md" --preload ${packed}
  DEPENDS ${packedFiles}
  WORKING_DIRECTORY ${SITE})
add_custom_target(resources ALL DEPENDS ${SITE}/resources.js)

file(GLOB scripts CONFIGURE_DEPENDS src/platform/web/*.js)
list(TRANSFORM scripts PREPEND --js-library= OUTPUT_VARIABLE scriptOptions)
set(application platform assessments application)
function(add_page_program name)
  cmake_parse_arguments(PARSE_ARGV 1 page "" "" "SOURCES;PARTS")
  add_executable(${name} ${page_SOURCES})
  # Objects rather than libraries: where the linker fetches these one by one, it runs what they do at the start in
  # the wrong order.
  foreach(part IN LISTS page_PARTS)
    target_sources(${name} PRIVATE $<TARGET_OBJECTS:${part}>)
    target_include_directories(${name} PRIVATE $<TARGET_PROPERTY:${part},INTERFACE_INCLUDE_DIRECTORIES>)
  endforeach()
  target_link_options(${name} PRIVATE ${scriptOptions} -fwasm-exceptions -O2 -sALLOW_MEMORY_GROWTH -sFORCE_FILESYSTEM
                      -sENVIRONMENT=web)
  set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${SITE} LINK_DEPENDS "${scripts}")
endfunction()
add_page_program(orvanta SOURCES programs/orvanta.cpp PARTS ${application})
add_page_program(assessment SOURCES programs/assessment.cpp PARTS platform assessments)
add_page_program(samples SOURCES programs/samples.cpp PARTS ${application} sampleScreens)
# For tests, which ask it what is shown and where.
add_page_program(watched SOURCES programs/web/watched.cpp src/playing/Finder.cpp src/playing/Script.cpp PARTS ${application})
