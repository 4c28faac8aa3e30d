#!/usr/bin/env bash
# Prepares the game's art in the folder art/, from two free packages. Does only what is missing, so it can run at every start.
set -euo pipefail
cd "$(dirname "$0")/../.."
made=$(cat tools/art/*.mjs tools/art/prepare.sh | sha1sum)
[ "$(cat art/made 2>/dev/null)" = "$made" ] && exit

cache=build/packages
mkdir -p "$cache"
data=/
if [ ! -d /usr/share/games/wesnoth/1.16/data/core/images ]; then
  data=$cache/wesnoth
  if [ ! -d "$data/usr" ]; then
    echo "fetching figures and pictures (146 MB)"
    # apt-get download needs no root, but a list of packages; only root can fetch a missing one
    fetch() { (cd "$cache" && apt-get download -qq wesnoth-1.16-data) 2>/dev/null; }
    if ! fetch; then
      if [ "$(id -u)" = 0 ]; then apt-get update -qq; else sudo apt-get update -qq; fi
      fetch
    fi
    rm -rf "$data.part"
    dpkg -x "$cache"/wesnoth-1.16-data_*.deb "$data.part"
    mv "$data.part" "$data"
    rm "$cache"/wesnoth-1.16-data_*.deb
  fi
fi
icons=$cache/node_modules/@iconify-json/game-icons/icons.json
[ -f "$icons" ] || npm install --silent --no-audit --no-fund --no-package-lock --prefix "$cache" @iconify-json/game-icons@1 >/dev/null

echo "preparing the art"
rm -rf art.part
node tools/art/art.mjs "$data" "$icons" art.part
echo "$made" >art.part/made
rm -rf art
mv art.part art
