# What all scripts share. Source it first: it goes to the project's root and installs and builds on demand.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export LC_ALL=C.UTF-8

fail() {
  printf '\n%s\n' "$*" >&2
  exit 1
}

install_packages() {
  local wanted missing as_root=()
  wanted=$(grep -v '^#' scripts/packages.txt)
  missing=$(comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f='${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii *//p' | sort -u))
  [ -n "$missing" ] || return 0
  command -v apt-get >/dev/null || fail "This is not a Debian or Ubuntu system. Install what matches these packages, then call again:
$missing"
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo >/dev/null || fail "Some packages are missing. Call this script as root, or install sudo first."
    as_root=(sudo)
  fi
  echo "Installing:" $missing
  "${as_root[@]}" apt-get update -qq || fail "The package lists could not be read. Check the network and /etc/apt/sources.list, then call again."
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
    fail "A package could not be installed; apt's message above says which. Mend that, then call again."
}

# build FOLDER [-DOPTION=… …] [-- TARGET …]
build() {
  local folder=$1 options=()
  shift
  while [ $# -gt 0 ] && [ "$1" != -- ]; do options+=("$1"); shift; done
  [ $# -eq 0 ] || shift
  install_packages
  if [ ! -f "$folder/build.ninja" ]; then
    mkdir -p "$folder"
    cmake -G Ninja -S . -B "$folder" "${options[@]}" >"$folder/configure.log" 2>&1 ||
      fail "$(tail -n 20 "$folder/configure.log")

The build could not be set up. If a package is named above, add it to scripts/packages.txt; else delete $folder and call again."
  fi
  echo "Building …"
  cmake --build "$folder" --target "${@:-all}" >"$folder/build.log" 2>&1 ||
    fail "$(grep -E 'error|FAILED|undefined reference' "$folder/build.log" | head -n 20)

The program does not build. All messages are in $folder/build.log."
}
