#!/usr/bin/env bash
# Prepares the game's art in the folder art/, from three free packages. Does only what is missing, so it can run at every start.
set -euo pipefail
cd "$(dirname "$0")/../.."
made=$(ls tools/art/* | grep -v 'draw-kit\|wagons\|notices\|prepare.sh' | xargs cat | sha1sum | cut -c1-12)
noted=$(sha1sum <tools/art/notices.mjs | cut -c1-12)
[ "$(cat art/made art/noted 2>/dev/null | xargs)" = "$made $noted" ] && [ -d art/music ] && exit

# All checkouts of a user share what was fetched and what was made of it.
packages=${XDG_CACHE_HOME:-$HOME/.cache}/wallmarch
art=$packages/art-$made
mkdir -p "$packages"
exec 9>"$art.lock"
flock 9

fetch() {  # PACKAGE FOLDER FILE SHA256; needs no root
  local file=${3##*/} server
  echo "fetching $2"
  # A newer release doesn't know the package any more, but the servers that this machine asks still have its file.
  (cd "$packages" && apt-get download -qq "$1" 2>/dev/null) || for server in $(apt-get indextargets --no-release-info --format '$(REPO_URI)' | sort -u); do
    /usr/lib/apt/apt-helper -qq download-file "${server}pool/main/$3" "$packages/$file" "SHA256:$4" &>/dev/null && break
    rm -f "$packages/$file"
  done
  [ -n "$(ls "$packages/$1"_*.deb 2>/dev/null)" ] || {
    echo "The art can't be prepared: this machine's package servers can't be reached, or none of them has $file.
Where it is online, fetch that file from any Debian server, type: dpkg -x $file $(printf %q "$packages/$2") and start again." >&2
    exit 1
  }
  rm -rf "$packages/$2.part"
  dpkg -x "$packages/$1"_*.deb "$packages/$2.part"
  mv "$packages/$2.part" "$packages/$2"
  rm "$packages/$1"_*.deb
}

finish() {
  [ -d "$packages/music" ] || fetch lordsawar-data music l/lordsawar/lordsawar-data_0.3.2+frogknows-1_all.deb 6487709d91a8f69f0b9ea05afad86b3a523564dcd277a0174752530fa3934ad8
  [ -d "$art/music" ] || cp -r "$packages/music/usr/share/games/lordsawar/music" "$art/music"
  if [ "$(cat "$art/noted" 2>/dev/null)" != "$noted" ]; then
    node tools/art/notices.mjs "$figures" "$packages/music" "${symbols%/*}" "$art/licences.txt"
    echo "$noted" >"$art/noted"
  fi
  rm -rf art && ln -s "$art" art
}

figures=/
if [ ! -d /usr/share/games/wesnoth/1.16/data/core/images ]; then
  figures=$packages/figures
  [ -d "$figures" ] || fetch wesnoth-1.16-data figures w/wesnoth-1.16/wesnoth-1.16-data_1.16.9-1_all.deb 1012b964bd412a6770685e3324ae3b61e176caff7846192d1ee63d55cd621e26
fi
symbols=$packages/node_modules/@iconify-json/game-icons/icons.json
[ -f "$symbols" ] || npm install --ignore-scripts --loglevel=error --no-update-notifier --no-audit --no-fund --no-package-lock --prefix "$packages" @iconify-json/game-icons@1.2.4 >/dev/null || {
  echo "The art can't be prepared: the npm package @iconify-json/game-icons can't be fetched." >&2
  exit 1
}

if [ -d "$art" ]; then
  finish
  exit
fi

echo "preparing the art"
rm -rf "$art.part"
node tools/art/art.mjs "$figures" "$symbols" "$art.part"
echo "$made" >"$art.part/made"
mv "$art.part" "$art"
finish
find "$packages" -maxdepth 1 -name 'art-*' -mtime +30 -exec rm -rf {} +
