# Sourced by play and check: installs what is missing, then builds. Says in one line what takes long.
root=$(cd "$(dirname "$0")" && pwd)
build=${BUILD:-$root/build}

packages='clang-19 mold binutils ccache cmake ninja-build pkg-config
libsdl2-dev libsdl2-image-dev libfreetype-dev libsdl2-mixer-dev libbox2d-dev libcurl4-openssl-dev nlohmann-json3-dev
libfribidi-dev libprotobuf-dev protobuf-compiler libgtest-dev libgmock-dev libbenchmark-dev
ca-certificates fonts-lato fonts-noto-ui-core fonts-noto-cjk'

install_missing() {
  missing=
  for p in $packages; do
    dpkg-query -W -f='${Status}' "$p" 2>/dev/null | grep -q 'ok installed' || missing="$missing $p"
  done
  [ -n "$missing" ] || return 0
  echo "Installing packages:$missing"
  sudo=; [ "$(id -u)" = 0 ] || sudo=sudo
  log=$(mktemp)
  if ! { $sudo apt-get update && DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y --no-install-recommends $missing; } >"$log" 2>&1; then
    tail -n 20 "$log" >&2
    echo "These packages could not be installed:$missing" >&2
    exit 1
  fi
  rm -f "$log"
}

# compile TARGET...: quiet unless something fails.
compile() {
  export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
  export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
  if [ ! -f "$build/build.ninja" ]; then
    cmake -S "$root" -B "$build" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 -DCMAKE_CXX_COMPILER_LAUNCHER=ccache \
      ${SANITIZE:+-DSANITIZE=ON} >"${build}.log" 2>&1 || { cat "${build}.log" >&2; exit 1; }
    rm -f "${build}.log"
  fi
  work=$(ninja -C "$build" -n "$@" 2>/dev/null | grep -c '^\[')
  [ "$work" -lt 3 ] || echo "Building ($work steps) ..."
  # Even when quiet, it tells that there is nothing to do and how it looked for files.
  { ninja -C "$build" --quiet ${JOBS:+-j "$JOBS"} "$@" || : >"$build/failed"; } 2>&1 |
    grep -v '^ninja: no work to do\|^-- '
  [ ! -f "$build/failed" ] || { rm "$build/failed"; exit 1; }
}
