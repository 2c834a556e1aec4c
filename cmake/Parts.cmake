# The libraries that the program is made of. OTHER_MACHINE: the folder of src/platform/ for which this build is not.
file(GLOB_RECURSE platformSources CONFIGURE_DEPENDS src/platform/*.cpp src/pictures/*.cpp)
list(FILTER platformSources EXCLUDE REGEX /platform/${OTHER_MACHINE}/)
add_library(platform STATIC ${platformSources})
target_link_libraries(platform PUBLIC options)

# The assessment knows nothing of the program around it, so that it can stand alone.
add_folder_library(assessments src/assessment)
target_link_libraries(assessments PUBLIC platform)

add_folder_library(application src/event src/model src/constants src/utils src/controller src/view src/start)
target_link_libraries(application PUBLIC assessments)

add_folder_library(sampleScreens samples)
target_link_libraries(sampleScreens PUBLIC application)
