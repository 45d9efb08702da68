# Settings that a build shares with the services and with whoever packs its data. They are seeds of checksums and keys
# of files that every copy of the game can open: no secrets, but all sides must have the same ones.
set(ARDENTIDE_HASH_SUFFIX "TDsMMMc0+31ZRdaD9o1kn-x" CACHE STRING "Ends each text whose hash a save or a record carries")
set(ARDENTIDE_DATA_SALT "dVKeJV4Awf+sxTWyXFgmNpo3RE" CACHE STRING "Ends each unit of packed data when its digest is taken")
set(ARDENTIDE_HASH_STEPS "2, 1, 1, 2" CACHE STRING "How often MD5, SHA-1, MD5 and SHA-1 follow each other in a digest")
set(ARDENTIDE_DATA_KEY "d0XTc51e" CACHE STRING "Enciphers the packed data: 8 characters")
set(ARDENTIDE_RECORD_KEY "pZ4wKt7s" CACHE STRING "Enciphers the records of finished matches: 8 characters")
set(ARDENTIDE_PLATFORM_KEY "n8_ekuy_igqdgni" CACHE STRING "Names this game to the services and to analytics")
set(ARDENTIDE_DISTRIBUTION_KEY "r7Kq2x" CACHE STRING "Enciphers the distribution's configuration and the kit's states")
set(ARDENTIDE_KIT_VECTOR "w4Tn9bLe" CACHE STRING "The vector from which the cipher of the kit's files starts")
set(ARDENTIDE_COMMON_CONFIG_KEY "Hs3vZ8p" CACHE STRING "Enciphers the common configuration")
set(ARDENTIDE_REAL_NAME_KEY "Vq6mR2t" CACHE STRING "Enciphers the settings of the identity check: 7 characters")
set(ARDENTIDE_PROJECT_KEY "quill_meadowpx" CACHE STRING "Enciphers the project's configuration")
set(ARDENTIDE_PURCHASE_LOG_KEY "tidal_lanternbeam" CACHE STRING "Enciphers the log of purchases")
set(ARDENTIDE_PROMOTION_KEY "Kd8Pm3Qz6Ws1Yb4N" CACHE STRING "Deciphers the promotion data of web pages: 16 characters")

if(CMAKE_BUILD_TYPE STREQUAL Debug)
  set(ARDENTIDE_DEBUG_BUILD true)
else()
  set(ARDENTIDE_DEBUG_BUILD false)
endif()

configure_file(${CMAKE_SOURCE_DIR}/cmake/settings.h.in ${CMAKE_BINARY_DIR}/include/engine/settings.h)
