#!/usr/bin/env bash
# Checks that the game can be built in a folder of any name, and that ./play says at once what prevents a build.
set -uo pipefail
cd "$(dirname "$0")/.." || exit
own=$(mktemp -d /tmp/wallmarch_test.XXXXXX) bad=0
chmod 755 "$own"
trap 'rm -rf "$own" build/odd' EXIT
fault() { bad=1 && echo "$*"; }

# --- a folder name that CMake, ninja, the compiler or its cache could misread, below another src
odd="build/odd/My Gämes (1)+/c++/src/wallmarch"
rm -rf build/odd && mkdir -p "$odd"
cp -r --parents CMakeLists.txt tools src spare world tests benchmarks "$odd"
(
  cd "$odd" || exit
  cmake -GNinja -S . -B build -DQUICK=ON && ninja -C build "CMakeFiles/game.dir/joined/$(basename "$(ls -S build/joined/src_* | tail -1)").o"
) >"$own/log" 2>&1 || fault "nothing can be built in $odd: $(grep -i -m1 -A3 error "$own/log")"
twice=$(cat "$odd"/build/joined/*.cpp | grep '^#include' | sort | uniq -d | wc -l)
[ "$twice" = 0 ] || fault "$twice sources are compiled twice in $odd"

# --- for a user who isn't root, problems are reported at once, and everything else works
mine=$own/mine someone=()
mkdir -p "$mine/"{tools,art/music,build/play} && cp tools/setup.sh "$mine/tools"
if [ "$(id -u)" = 0 ]; then
  someone=(setpriv --reuid 65534 --regid 65534 --clear-groups)
  { chown -R 65534 "$mine" && "${someone[@]}" true; } 2>/dev/null || { # some containers don't allow this
    echo "root can't be anybody else here, so what others are told isn't tried"
    exit $bad
  }
fi
while read -r line; do
  before=${line% => *} said=${line#* => }
  found=$(cd "$mine" && "${someone[@]}" env -u XDG_CACHE_HOME HOME=/nonexistent bash -euo pipefail -c \
    ". tools/setup.sh; $before; settle_in build/play; echo goes on, at home in \$HOME" 2>&1)
  [[ $found == *$said ]] || fault "after \"$before\" it should say \"$said\", not \"$found\""
done <<'CASES'
: => goes on, at home in */mine/build/home
HOME=$PWD => goes on, at home in */mine
unset HOME => goes on, at home in /*
mkdir -p 'a [1]/build' && cd 'a [1]' => Any other name will do.
PATH=/nowhere => Debian 12 or 13 will do, also in a container or a virtual machine.
chmod 500 build/play => or type: chmod -R u+w */mine
chmod 700 build/play && chmod 500 . && touch build/play/CMakeCache.txt => goes on, *
[ ! -f build/play/CMakeCache.txt ] => goes on, *
dpkg-query() { :; } && can_be_root() { false; } && install_missing => Let root type: apt-get update && apt-get install --no-install-recommends g++ cmake *
CASES
chmod 700 "$mine"
[ $bad != 0 ] || echo ok
exit $bad
