# Sourced by play and check: installs what is missing, then builds.
#   JOBS=N       compiles and tests in N processes
#   DEBUG=1      full debug data and no optimisation, in build-debug/
#   SANITIZE=1   address and undefined-behaviour sanitizers, in build-sanitize/
#   UNITS=1      many sources at once, in build-units/: a build from nothing takes half the time, a later one longer
root=$(cd "$(dirname "$0")" && pwd)
build=${BUILD:-$root/build${DEBUG:+-debug}${SANITIZE:+-sanitize}${UNITS:+-units}}

packages='clang-19 clang-format-19 mold binutils ccache cmake ninja-build pkg-config
libsdl2-dev libsdl2-image-dev libfreetype-dev libsdl2-mixer-dev libbox2d-dev libcurl4-openssl-dev nlohmann-json3-dev
libfribidi-dev libicu-dev libmicrohttpd-dev libprotobuf-dev protobuf-compiler libgtest-dev libgmock-dev
libbenchmark-dev ca-certificates fonts-quicksand fonts-lato fonts-noto-ui-core fonts-noto-cjk fonts-noto-color-emoji'
# The linker that finds double definitions: Debian 12 has it in binutils, 13 in a package of its own.
command -v ld.gold >/dev/null || packages="$packages binutils-gold"
if [ -n "${SANITIZE:-}" ]; then
  packages="$packages libclang-rt-19-dev llvm-19"
  export ASAN_SYMBOLIZER_PATH=/usr/bin/llvm-symbolizer-19
  export UBSAN_OPTIONS="${UBSAN_OPTIONS:-print_stacktrace=1:halt_on_error=1}"
fi

install_missing() {
  missing=
  installed=$(dpkg-query -W -f='<${Package} ${db:Status-Status}>' $packages 2>/dev/null)
  for p in $packages; do
    case $installed in *"<$p installed>"*) ;; *) missing="$missing $p" ;; esac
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

# Filters ninja's output for a log: errors without the command line, and the progress every twenty seconds.
progress_lines() {
  due=3
  while IFS= read -r line; do
    case $line in
      'Building: '*)
        seconds=${line#*, }
        seconds=${seconds%%.*}
        [ "$seconds" -ge $due ] || continue
        echo "${line%%,*} ..."
        due=$((seconds + 20))
        ;;
      'ninja: no work to do'* | 'ninja: Entering'* | '-- '* | 'ccache '* | ': && '*) ;;
      *) printf '%s\n' "$line" ;;
    esac
  done
}

# compile TARGET...: exits when the build fails.
compile() {
  # With these, checkouts in different folders share their objects.
  export CCACHE_BASEDIR="$root" CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1
  export CCACHE_SLOPPINESS=pch_defines,time_macros
  [ -w "${HOME:-}" ] || export CCACHE_DIR="${CCACHE_DIR:-$build/ccache}"
  if [ ! -f "$build/build.ninja" ]; then
    cmake -S "$root" -B "$build" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 -DCMAKE_CXX_COMPILER_LAUNCHER=ccache \
      ${SANITIZE:+-DSANITIZE=ON} ${DEBUG:+-DDEBUG=ON} ${UNITS:+-DUNITS=ON} >"${build}.log" 2>&1 || { cat "${build}.log" >&2; exit 1; }
    rm -f "${build}.log"
  fi
  # The compiler runs a tenth faster on huge pages. Two builds in one folder would spoil it, so they take turns.
  set -- flock "$build" env GLIBC_TUNABLES=glibc.malloc.hugetlb=1 ninja -C "$build" -k 3 ${JOBS:+-j "$JOBS"} "$@"
  if [ -t 1 ]; then
    NINJA_STATUS='Building: %f of %t steps. ' "$@" || exit 1
    return
  fi
  { NINJA_STATUS='Building: %f of %t steps, %e s. ' "$@" || : >"$build/failed"; } 2>&1 | progress_lines
  [ ! -f "$build/failed" ] || { rm "$build/failed"; exit 1; }
}
