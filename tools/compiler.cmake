# The compiler of every build: clang 19, or the system's own where that is newer.
find_program(CLANG NAMES clang++-19 clang++ REQUIRED)
set(CMAKE_CXX_COMPILER "${CLANG}")
