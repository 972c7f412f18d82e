# What ./play, ./test and ./bench share. They set $root, the top folder, and call
#
#   build <preset> <target>
#
# which installs the Debian packages that are missing, configures and builds. All it has to say goes to standard
# error, and it reads nothing: standard input and output belong to the program that is started next.

say() { printf '%s\n' "$*" >&2; }

# Shows what a command prints only when it fails.
quietly() {
  output=$("$@" </dev/null 2>&1) || { say "$output"; return 1; }
}

install_packages() {
  missing=$(dpkg-query --show --showformat '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' |
    grep -vxFf - "$root/tools/packages.txt" | tr '\n' ' ')
  [ "$missing" ] || return 0

  command="apt-get update && apt-get install --yes --no-install-recommends $missing"
  if [ "$(id -u)" = 0 ]; then sudo=; else sudo=sudo; fi
  if [ -z "$sudo" ] || command -v sudo >/dev/null; then
    say "Installing Debian packages, which can take some minutes: $missing"
    quietly $sudo sh -c "export DEBIAN_FRONTEND=noninteractive; $command" && return 0
  fi
  say "Tidewheel is built with Debian packages that are not installed here. Run this as root, then start again:"
  say
  say "  $command"
  exit 1
}

# One for each core, as far as memory goes: each takes up to so many kB, and one of them so many more.
#
#   job_count <kB> <more>
job_count() {
  awk -v cores="$(nproc)" -v each="$1" -v more="$2" '/^MemAvailable/ {
    n = int(($2 - more) / each)
    print n < 1 ? 1 : n < cores ? n : cores
  }' /proc/meminfo
}

build() {
  PATH=$PATH:/usr/local/sbin:/usr/sbin:/sbin  # dpkg wants these, also where root has no full environment
  export PATH
  [ -w "${HOME-}" ] || export CCACHE_DIR="${CCACHE_DIR:-$root/build/ccache}"

  install_packages

  # A checkout that was moved or copied together with its build folder is configured anew.
  tree=$root/build/$1
  grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$tree/CMakeCache.txt" || fresh=--fresh
  (cd "$root" && quietly cmake --preset "$1" ${fresh-})
  shift

  [ -t 2 ] || quiet=--quiet
  # With its memory in large pages, the compiler takes a quarter less time.
  GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864 \
    cmake --build "$tree" --target "$@" --parallel "$(job_count 600000 0)" -- ${quiet-} </dev/null >&2
}
