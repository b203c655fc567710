# cmake -P Sums.cmake DRAWINGS SUMS FOLDER...
# Writes SUMS/<folder>.sums for each folder of drawings: a file that changes only when one of them does.
math(EXPR last "${CMAKE_ARGC} - 1")
foreach(i RANGE 5 ${last})
  set(folder ${CMAKE_ARGV${i}})
  file(GLOB_RECURSE drawings ${CMAKE_ARGV3}/${folder}/*.svg)
  set(sums "")
  foreach(drawing IN LISTS drawings)
    file(MD5 ${drawing} sum)
    string(APPEND sums "${sum}\n")
  endforeach()
  file(CONFIGURE OUTPUT ${CMAKE_ARGV4}/${folder}.sums CONTENT "${sums}" @ONLY)
endforeach()
