find_package(Qt6 6.4 REQUIRED COMPONENTS Core Gui Widgets Network Test Quick WebEngineWidgets)
# Qt would define the paths of this clone for each test, and no other clone would find the compiled ones in the cache.
set_target_properties(Qt6::Test PROPERTIES INTERFACE_COMPILE_DEFINITIONS QT_TESTLIB_LIB)
find_package(X11)  # where Qt speaks to it
find_package(OpenSSL REQUIRED)
find_package(ICU REQUIRED COMPONENTS i18n uc)
find_package(ZLIB REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(PkgConfig REQUIRED)
pkg_check_modules(PUGIXML REQUIRED IMPORTED_TARGET pugixml)
pkg_check_modules(LZO REQUIRED IMPORTED_TARGET lzo2)
pkg_check_modules(MINIZIP REQUIRED IMPORTED_TARGET minizip)
pkg_check_modules(JSONCPP REQUIRED IMPORTED_TARGET jsoncpp)
