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
target_compile_definitions(platform PUBLIC RESOURCES_FOLDER="")
target_compile_options(platform PRIVATE -msimd128 -mbulk-memory)  # lays four pixels at once, and copies rows

# They are most of what is sent, and the platform does what takes time.
foreach(part application assessments)
  target_compile_options(${part} PRIVATE -Os)
endforeach()

# The site: the page, the resources in one file, and each program that runs in a window.
set(SITE ${CMAKE_BINARY_DIR}/site)
file(MAKE_DIRECTORY ${SITE} ${CMAKE_BINARY_DIR}/sign-in/fonts ${CMAKE_BINARY_DIR}/others/fonts)
configure_file(web/index.html ${SITE}/index.html COPYONLY)

# The fonts and libraries that the site passes on ask for their licences to go with them.
set(licences "")
foreach(package fonts-open-sans fonts-dejavu-core nlohmann-json3-dev libsvgpp-dev libstb-dev libglm-dev emscripten)
  file(READ /usr/share/doc/${package}/copyright licence)
  string(APPEND licences "${package}\n\n${licence}\n\n")
endforeach()
file(READ /usr/share/common-licenses/Apache-2.0 licence)
string(APPEND licences "${licence}")
file(WRITE ${SITE}/licences.txt "${licences}")
set(COMPRESS node ${CMAKE_SOURCE_DIR}/tools/compress.mjs)

# Whole fonts would be half of what is sent: only the letters of languages that are written with Latin ones, Greek ones
# and the signs of texts and arithmetic. What shapes letters by other rules than the program's is left out too.
set(LETTERS U+0020-036F,U+0391-03C9,U+1E00-1EFF,U+2000-22FF,U+25A0-25FF)
# The sign-in needs one font, and is shown before the others have come.
foreach(font IN LISTS FONTS)
  get_filename_component(name ${font} NAME)
  set(for others)
  if(name STREQUAL OpenSans-Bold.ttf)
    set(for sign-in)
  endif()
  add_custom_command(
    OUTPUT ${for}/fonts/${name}
    COMMAND pyftsubset ${font} --output-file=${for}/fonts/${name} --unicodes=${LETTERS} --notdef-outline --legacy-kern
            --no-hinting --drop-tables+=GPOS,GSUB,GDEF,MATH,DSIG --name-IDs=)
  list(APPEND fonts-${for} ${for}/fonts/${name})
endforeach()

file(GLOB_RECURSE art CONFIGURE_DEPENDS art/*)
file(GLOB sounds CONFIGURE_DEPENDS sounds/*)
function(add_pack name)
  cmake_parse_arguments(PARSE_ARGV 1 pack "" "" "OF;FILES")
  add_custom_command(
    OUTPUT ${SITE}/${name}
    COMMAND node ${CMAKE_SOURCE_DIR}/tools/pack.mjs ${SITE}/${name} ${pack_OF}
    COMMAND ${COMPRESS} ${SITE}/${name}
    DEPENDS ${pack_FILES} tools/pack.mjs)
endfunction()
add_pack(resources.data OF sign-in/fonts ${CMAKE_SOURCE_DIR}/art ${CMAKE_SOURCE_DIR}/settings.json
  FILES ${fonts-sign-in} ${art} settings.json)
add_pack(letters.data OF others/fonts FILES ${fonts-others})
add_pack(sounds.data OF ${CMAKE_SOURCE_DIR}/sounds FILES ${sounds})
add_custom_target(resources ALL DEPENDS ${SITE}/resources.data ${SITE}/letters.data ${SITE}/sounds.data)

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
  target_link_options(${name} PRIVATE ${scriptOptions} -fwasm-exceptions -O2 -sALLOW_MEMORY_GROWTH -sENVIRONMENT=web)
  set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${SITE} LINK_DEPENDS "${scripts}")
endfunction()

add_page_program(orvanta SOURCES programs/orvanta.cpp PARTS ${application})
add_page_program(assessment SOURCES programs/assessment.cpp PARTS platform assessments)
foreach(program orvanta assessment)
  add_custom_command(TARGET ${program} POST_BUILD COMMAND ${COMPRESS} ${SITE}/${program}.js ${SITE}/${program}.wasm)
endforeach()
add_page_program(samples SOURCES programs/samples.cpp PARTS ${application} sampleScreens)
# For tests, which ask it what is shown and where.
add_page_program(watched SOURCES programs/web/watched.cpp src/playing/AskedProgram.cpp src/playing/Finder.cpp
  src/playing/Script.cpp PARTS ${application})
