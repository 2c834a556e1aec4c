# Header-only libraries of the system, reached one by one: the rest of its include folder fits another machine.
set(LIBRARIES ${CMAKE_BINARY_DIR}/include)
file(MAKE_DIRECTORY ${LIBRARIES})
foreach(library nlohmann svgpp boost exboost rapidxml_ns stb glm)
  file(CREATE_LINK /usr/include/${library} ${LIBRARIES}/${library} SYMBOLIC)
endforeach()

# The linker's optimizer is a Node.js program that wants a module of the system's.
set(CMAKE_CXX_LINKER_LAUNCHER ${CMAKE_COMMAND} -E env NODE_PATH=/usr/share/nodejs)

add_compile_options(-fexceptions)
file(GLOB platformSources CONFIGURE_DEPENDS src/platform/*.cpp src/platform/pictures/*.cpp src/platform/web/*.cpp)
add_library(platform STATIC ${platformSources})
target_link_libraries(platform PUBLIC options)
target_include_directories(platform SYSTEM PUBLIC ${LIBRARIES})
target_compile_definitions(platform PUBLIC RESOURCES_FOLDER="/resources")

add_folder_library(application src/event src/model src/constants src/utils src/controller src/view src/start)
if(TARGET application)
  target_link_libraries(application PUBLIC platform)
endif()

add_folder_library(sampleScreens samples)
target_link_libraries(sampleScreens PUBLIC platform)
