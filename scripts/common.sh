# What all scripts share. Source it first: it goes to the project's root and installs and builds on demand.
set -euo pipefail
called_from=$PWD
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export LC_ALL=C.UTF-8

fail() {
  printf '\n%s\n' "$*" >&2
  exit 1
}

# install_packages PACKAGE …
install_packages() {
  local installed missing as_root=()
  # On other systems the packages have other names: there the build says what it misses.
  command -v dpkg-query >/dev/null && command -v apt-get >/dev/null || return 0
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
  missing=$(printf '%s\n' "$@" | sort -u | comm -23 - <(echo "$installed"))
  [ -n "$missing" ] || return 0
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo >/dev/null || fail "Some packages are missing. Call this script as root, or install sudo first."
    as_root=(sudo)
  fi
  echo "Installing:" $missing
  # One list that can't be read, of somebody else's packages, must not keep ours away.
  "${as_root[@]}" apt-get update -qq || true
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y -qq -o DPkg::Lock::Timeout=300 --no-install-recommends $missing >/dev/null ||
    fail "The packages could not be installed; apt says why above. Check the network and apt's sources, then call again."
}

# One compiler for each core, as far as there is a gigabyte for each.
compilers() {
  awk -v cores="$(nproc)" '/^MemAvailable:/ { n = int($2 / 1048576) } END { print (n < 1 ? 1 : n < cores ? n : cores) }' /proc/meminfo
}

# Reads the build's messages, and counts its steps for whoever watches.
show_progress() {
  local step rest
  while read -r step rest; do
    [[ -t 1 && $step == \[*/*\] ]] && printf '\rBuilding … %s\033[K' "$step"
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

# need_writable FOLDER: whoever has built here as root has left files that nobody else can replace.
need_writable() {
  local foreign=.
  [ ! -w . ] || foreign=$(find "$1" ! -writable ! -user "$(id -u)" -print -quit 2>/dev/null || true)
  [ -z "$foreign" ] || fail "$(realpath "$foreign") belongs to $(stat -c %U "$foreign"), and you may not write there.
Work in a folder of your own, or make this one yours and call again: sudo chown -R $(id -un) '$PWD'"
}

# forget_other_place FOLDER: a build that was moved or copied here still names the files of its old place.
forget_other_place() {
  local source
  source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2>/dev/null || true)
  [ -z "$source" ] || [ "$source" -ef . ] || rm -rf "$1/CMakeCache.txt" "$1/CMakeFiles" "$1/build.ninja"
}

# build FOLDER [-DOPTION=… …] [-- TARGET …]
build() {
  local folder=$1 options=()
  shift
  while [ $# -gt 0 ] && [ "$1" != -- ]; do options+=("$1"); shift; done
  [ $# -eq 0 ] || shift
  need_writable "$folder"
  install_packages $(sed 's/#.*//' scripts/packages.txt)
  forget_other_place "$folder"
  if [ ! -f "$folder/build.ninja" ]; then
    echo "The first build takes some minutes."
    mkdir -p "$folder"
    cmake -G Ninja -S . -B "$folder" "${options[@]}" >"$folder/configure.log" 2>&1 ||
      fail "$(tail -n 20 "$folder/configure.log")

The build could not be set up. Install what is missed above (scripts/packages.txt has Debian's names), delete $folder and call again."
  fi
  cmake --build "$folder" --parallel "${CMAKE_BUILD_PARALLEL_LEVEL:-$(compilers)}" --target "${@:-all}" 2>&1 |
    tee "$folder/build.log" | show_progress ||
    fail "$(grep -aE -m 20 'error|FAILED|undefined reference' "$folder/build.log" || tail -n 20 "$folder/build.log")

The program does not build. Mend what is named above and call again; all messages are in $folder/build.log."
}

# build_sanitized TARGET …: with AddressSanitizer and UndefinedBehaviorSanitizer, whose first report ends a program.
build_sanitized() {
  build build-sanitize -DHALVEX_SANITIZE=ON -- "$@"
  # The web engine frees some of its own objects as another type.
  export ASAN_OPTIONS=detect_leaks=0:new_delete_type_mismatch=0:handle_abort=1
  export UBSAN_OPTIONS=halt_on_error=1:print_stacktrace=1
}

# The names of the programs whose sources lie in a folder.
programs_in() {
  basename -s .cpp "$1"/*.cpp | xargs
}
