/*
 * Tries the engine's file, preference, secret, hash, signature, term and device functions for
 * real: the cases write to disk, start a child process and lower a system limit. Those about
 * stored data work in a Folder of their own and often judge a store by opening a second object on
 * the same path, so what counts is what reached the disk. State of the whole process, such as the
 * file size limit, XDG_CONFIG_HOME and the current device, is put back afterwards. Cases that
 * count logged errors empty the log with takeErrors() first.
 */
#include <doctest/doctest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/io/localisation.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"
#include "engine/scene/loop.h"
#include "tests/folder.h"

// Gives "" if nothing was thrown, so comparing the result with a real message also proves that
// run() failed.
static std::string whatFails(auto run) {
  try {
    run();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST_CASE("files are written whole, found again and removed") {
  const Folder folder;
  const std::string big(3 << 20, 'x');
  // The first round has to create deep/er, the later ones replace a file. The length 3 is passed
  // because a string made from the bare literal would end at its zero byte.
  for (const std::string& bytes : {std::string(), std::string("a\0b", 3), big}) {
    writeFile(folder / "deep/er/save", bytes);
    CHECK(readFile(folder / "deep/er/save") == bytes);
    CHECK(fileSize(folder / "deep/er/save") == int64_t(bytes.size()));
  }
  writeFile(folder / "b", "1");
  writeFile(folder / "a", "1");
  // Without the second argument only files directly in the folder are listed: deep/er/save is left
  // out, and so is the folder deep itself.
  CHECK(listFiles(folder.path) == std::vector<std::string>{"a", "b"});
  CHECK(listFiles(folder.path, true) == std::vector<std::string>{"a", "b", "deep/er/save"});
  CHECK(listFiles(folder / "nowhere").empty());
  moveFile(folder / "a", folder / "new/b");
  removeFile(folder / "deep");
  // Removing what is already gone has to pass silently; an exception here would end the case.
  removeFile(folder / "deep");
  CHECK(listFiles(folder.path, true) == std::vector<std::string>{"b", "new/b"});
  CHECK(freeSpace(folder / "not/there/yet") > 0);
  CHECK(claimFile(folder / "home/lock"));
  CHECK(!claimFile(folder / "home/lock", .05));  // only the first claim succeeds

  // The / binds tighter than ==, so the path and the rest of the message are joined into one
  // string before the comparison.
  CHECK(whatFails([&] { readFile(folder / "gone"); }) == folder / "gone can't be read: No such file or directory");
  CHECK(whatFails([&] { readFile(folder.path); }) == folder.path + " can't be read: Is a directory");
  // b is a file, so nothing can be created below it. Only the start of the message is compared;
  // the system's reason that follows is left open.
  CHECK(whatFails([&] { writeFile(folder / "b/c", "1"); }).starts_with(folder / "b/c can't be written: "));
  CHECK(whatFails([&] { dataFile("bundles/../../secrets"); }).ends_with("leads out of the player's own folder"));
}

TEST_CASE("a full disk is reported, and the old file stays") {
  const Folder folder;
  writeFile(folder / "save", "old");
  // Writing past the limit raises SIGXFSZ, which ends the process by default. While it is ignored,
  // the write fails with an error code instead, and writeFile can report that.
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  rlimit limit, small{1000, RLIM_INFINITY};
  getrlimit(RLIMIT_FSIZE, &limit);
  // The hard limit stays as it was, because a process without privileges can't raise it again.
  // Only the soft limit drops to 1000 bytes, so the 5000 bytes written below don't fit.
  small.rlim_max = limit.rlim_max;
  setrlimit(RLIMIT_FSIZE, &small);
  bool full = false;
  std::string why;
  try {
    writeFile(folder / "save", std::string(5000, 'n'));
  } catch (const FileError& error) {
    full = error.full;
    why = error.what();
  }
  // The limit is lifted before the checks, since it holds for every file this process writes.
  setrlimit(RLIMIT_FSIZE, &limit);
  std::signal(SIGXFSZ, before);
  CHECK(full);
  CHECK(why == "there is no room left for " + folder / "save");
  CHECK(readFile(folder / "save") == "old");
  // One file means that the failed attempt left no partial file beside the old one.
  CHECK(listFiles(folder.path).size() == 1);
}

TEST_CASE("a game killed while it writes loses nothing") {
  const Folder folder;
  // The two contents differ in length and in every byte, so a mixture or a shortened file equals
  // neither of them.
  const std::string sides[] = {std::string(200000, 'a'), std::string(300000, 'b')};
  writeFile(folder / "save", sides[0]);
  for (int round = 0; round < 10; ++round) {
    const pid_t child = fork();
    // The child never leaves this loop and SIGKILL gives it no chance to tidy up. The parent waits
    // from 1 ms in the first round to 7.3 ms in the last, so the kill lands at different points of
    // a write.
    if (!child)
      for (int i = 0;; ++i) writeFile(folder / "save", sides[i % 2]);
    ::usleep(useconds_t(1000 + round * 700));
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    // The child has been waited for by now, so nobody is still writing while the file is read.
    const std::string left = readFile(folder / "save");
    CHECK((left == sides[0] || left == sides[1]));
  }
  writeFile(folder / "save", "after");  // a half-written file left behind doesn't block the next one
  CHECK(readFile(folder / "save") == "after");
}

TEST_CASE("preferences keep their types and survive a broken file") {
  const Folder folder;
  const std::string path = folder / "preferences.json";
  takeErrors();
  {
    // The inner block matters: the values reach the file when prefs is destroyed at its end, and
    // the next block reads them back with a new object.
    Preferences prefs(path);
    CHECK(prefs.get("volume", 0.7f) == 0.7f);
    prefs.set("volume", 0.25f);
    prefs.set("level", 3);
    prefs.set("place", "-388,0");
    prefs.set("on", true);
    prefs.set("gone", 1);
    prefs.remove("gone");
    CHECK(!isFile(path));  // set() alone doesn't write the file
  }
  {
    Preferences prefs(path);
    CHECK(prefs.get("volume", 0.7f) == 0.25f);
    CHECK(prefs.get("level", 0) == 3);
    CHECK(prefs.get("place") == "-388,0");
    CHECK(prefs.get("on", false));
    // A value of another type counts as missing: "-388,0" is a text, so asking for a number gives
    // the default 7.
    CHECK(prefs.get("place", 7) == 7);
    CHECK(!prefs.has("gone"));
  }
  // In turn: an empty file, one that breaks off, valid JSON that isn't an object, and bytes that
  // aren't UTF-8.
  for (const char* broken : {"", "{\"volume\": 0.", "[1]", "\xff\xfe"}) {
    // Without the previous copy there is nothing to fall back on, so the default .7 has to come
    // back, with one error logged and the refused bytes kept in .broken.
    removeFile(path + ".before");
    writeFile(path, broken);
    Preferences prefs(path);
    CHECK(prefs.get("volume", 0.7f) == 0.7f);
    CHECK(takeErrors().size() == 1);
    CHECK(readFile(path + ".broken") == broken);
    prefs.set("volume", 0.5f);
    prefs.save();
    CHECK(Preferences(path).get("volume", 0.7f) == 0.5f);
    // A second save puts a good earlier state into the previous copy, which is needed once the
    // main file is broken again below.
    prefs.set("level", 4);
    prefs.save();
    writeFile(path, broken);
    CHECK(Preferences(path).get("volume", 0.7f) == 0.5f);  // the previous copy is used
    CHECK(Preferences(path).get("volume", 0.7f) == 0.5f);
    // Two objects were opened on the broken file but only one error was logged: the first one to
    // open it settles the damage, and the second finds nothing to complain about.
    CHECK(takeErrors().size() == 1);
  }
}

namespace {
// The member before is initialised ahead of the constructor's body, so it still sees the old
// value. A variable that wasn't set ends up as an empty text. Declare it ahead of the Secrets that
// depend on it, so that it is destroyed after them.
struct SettingsIn {  // puts the folder for settings elsewhere during a test
  const std::string before = getenv("XDG_CONFIG_HOME") ? getenv("XDG_CONFIG_HOME") : "";
  explicit SettingsIn(const std::string& folder) { setenv("XDG_CONFIG_HOME", folder.c_str(), 1); }
  ~SettingsIn() { setenv("XDG_CONFIG_HOME", before.c_str(), 1); }
};
}  // namespace

TEST_CASE("secrets are encrypted, for this device and this player only") {
  const Folder folder;
  // The key's place follows from XDG_CONFIG_HOME, which points at the test's folder here; the
  // secrets themselves lie under player.
  const std::string place = folder / "player/secrets", key = folder / "wallmarch/secrets.key";
  const SettingsIn settings(folder.path);
  takeErrors();
  {
    Secrets secrets(place);
    secrets.set("password", "correct horse");
    secrets.set("session", "battery");
    // Setting an empty text deletes a secret; reading it afterwards gives "", just like one that
    // never existed.
    secrets.set("session", "");
  }
  CHECK(Secrets(place).get("password") == "correct horse");
  CHECK(Secrets(place).get("session") == "");
  const std::vector<std::string> files = listFiles(folder / "player");
  REQUIRE(files.size() == 2);  // the key isn't among them
  const std::string path = folder / ("player/" + files[0]);
  CHECK(readFile(path).find("horse") == std::string::npos);
  CHECK(readFile(path).find("password") == std::string::npos);
  // Both files may be read and written by their owner and by nobody else; the mask 0777 cuts the
  // file type out of st_mode.
  for (const std::string& file : {path, key}) {
    struct stat about;
    REQUIRE(::stat(file.c_str(), &about) == 0);
    CHECK((about.st_mode & 0777) == 0600);
  }
  moveFile(path, place);                    // the name in older versions
  writeFile(path + ".new/in the way", "");  // so that no new file can be written
  {
    // With the way blocked, the file under the old name must still be readable, and the value set
    // now must not get lost: a new object finds "staple" once the obstacle is gone.
    Secrets secrets(place);
    CHECK(secrets.get("password") == "correct horse");
    secrets.set("session", "staple");
  }
  removeFile(path + ".new");
  CHECK(Secrets(place).get("session") == "staple");
  CHECK(listFiles(folder / "player") == std::vector{files[0]});
  CHECK(takeErrors().empty());

  const auto alter = [](const std::string& file) {
    std::string bytes = readFile(file);
    // One flipped bit is enough: the damage has to be noticed rather than decrypted into something
    // else.
    bytes[30] ^= 1;
    writeFile(file, bytes);
  };
  Secrets(place).set("session", "");
  for (const std::string& file : {path, key}) {  // if the disk damages either file, its copy saves the guest's account
    alter(file);
    Secrets after(place);
    CHECK(after.get("password") == "correct horse");
    CHECK(after.get("session") == (file == path ? "" : "battery"));  // a deleted secret doesn't come back
    CHECK(takeErrors().size() == 1);
    after.set("session", "battery");
  }
  // With the file and its copy both damaged nothing can be recovered. The store then starts empty,
  // logs one error and accepts new secrets.
  alter(path);
  alter(path + ".before");
  Secrets after(place);
  CHECK(after.get("password") == "");
  CHECK(takeErrors().size() == 1);
  after.set("password", "staple");
  CHECK(Secrets(place).get("password") == "staple");
  CHECK_FALSE(isFile(path + ".broken"));  // it could hold secrets that were deleted since
}

TEST_CASE("playing in a player's folder with another key or an older game doesn't change the player's own secrets") {
  const Folder folder;
  writeFile(folder / "older", "");  // if the key can't be in a separate folder, a game keeps it as older versions did
  // Opens the same secrets with the key from the given settings folder, stores a name if there is
  // one, and reads the result through a second object. Without becomes it just looks.
  const auto player = [&](const char* settings, const char* becomes = nullptr) {
    const SettingsIn in(folder / settings);
    Secrets secrets(folder / "player/secrets");
    if (becomes) secrets.set("player", becomes);
    return Secrets(folder / "player/secrets").get("player");
  };
  takeErrors();
  CHECK(player("older", "Mara") == "Mara");
  CHECK(player("home") == "Mara");                  // the player continues in the current version
  CHECK(listFiles(folder / "player").size() == 1);  // the key is no longer beside the secrets
  CHECK(player("elsewhere") == "");                 // the folder was copied without the key
  CHECK(player("elsewhere", "Orin") == "Orin");
  CHECK(player("older", "Tarn") == "Tarn");
  // Neither Orin, stored with another key, nor Tarn, stored by the older game, has replaced the
  // value that belongs to the key in home.
  CHECK(player("home") == "Mara");
  {
    const SettingsIn home(folder / "home");
    // What the older game stored meanwhile is kept too, under the same name with "older " in
    // front.
    CHECK(Secrets(folder / "player/secrets").get("older player") == "Tarn");
  }
  CHECK(player("elsewhere") == "Orin");
  CHECK(player("older") == "Tarn");
  CHECK(takeErrors().empty());
}

TEST_CASE("digests, base64 and compression follow their standards") {
  // A crc of 0 means that none is given, and base64 is compared only for texts under 4 bytes. The
  // 56 letters sit on an edge: with the end mark and the 8 bytes of length they need 65 bytes, one
  // more than a block of 64, so the padding spills into a second block.
  const struct {
    std::string text, md5, sha256, base64;
    uint32_t crc;
  } all[] = {
      {"", "d41d8cd98f00b204e9800998ecf8427e", "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855", "", 0},
      {"abc", "900150983cd24fb0d6963f7d28e17f72", "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad", "YWJj", 0x352441c2},
      {std::string(56, 'a'), "3b0c8ac703f828b04c6c197006d17218", "b35439a4ac6f0948b6d6f9e3c6af0f5f590ce20f1bde7090ef7970686ec6738a", "", 0},
      {"12345678901234567890123456789012345678901234567890123456789012345678901234567890", "57edf4a22be3c955ac49da2e2107b67a",
       "f371bc4a311f2b009eef952dd83ca80e2b60026c8e935592d0f9c308453c813e", "", 0x7ca94a72},
  };
  for (const auto& one : all) {
    CHECK(md5(one.text) == one.md5);
    CHECK(sha256(one.text) == one.sha256);
    if (one.crc) CHECK(crc32(one.text) == one.crc);
    // A checksum can be continued: the crc of "a", passed along with "bc", must give the crc of
    // "abc".
    if (one.crc) CHECK(crc32(one.text.substr(1), crc32(one.text.substr(0, 1))) == one.crc);
    if (one.text.size() < 4) CHECK(base64(one.text) == one.base64);
    CHECK(fromBase64(base64(one.text)) == one.text);
    CHECK(gunzip(gzip(one.text)) == one.text);
  }
  CHECK(base64("a") == "YQ==");
  // In turn: padding missing, a single character that holds just 6 bits, data after the padding,
  // and a character outside the alphabet.
  for (const char* wrong : {"YQ", "Y===", "YQ==YQ==", "Ä"}) CHECK_THROWS_AS(fromBase64(wrong), std::invalid_argument);
  // Guards the leading zero of 0f and bytes above 127: Ä is c3 84 in UTF-8, which a signed char
  // would turn into negative numbers.
  CHECK(hex("a\x0fÄ") == "610fc384");

  const std::string packed = gzip(std::string(10 << 20, '0'));  // 10 kB that unpack to 10 MB
  // The limit itself is still allowed: 10485760 bytes pass with a limit of 10485760 and fail with
  // one less.
  CHECK_THROWS_AS(gunzip(packed, (10 << 20) - 1), std::length_error);
  CHECK(gunzip(packed, 10 << 20).size() == 10 << 20);
  // GZIP allows several packed parts in a row, which unpack to one joined text.
  CHECK(gunzip(gzip("one ") + gzip("two")) == "one two");
  CHECK(whatFails([&] { gunzip(packed.substr(0, 5000)); }) == "what is packed here breaks off");
  CHECK(whatFails([] { gunzip("no gzip at all"); }) == "this isn't packed with GZIP, or it is broken");
}

TEST_CASE("only a signature with the owner's key counts") {
  const SigningKeys keys = makeSigningKeys(std::string(32, '1')), others = makeSigningKeys();
  const std::string mark = signature("patch", keys.secret);
  CHECK(isSigned("patch", mark, keys.open));
  CHECK(!isSigned("patcH", mark, keys.open));
  CHECK(!isSigned("patch", mark, others.open));
  CHECK(!isSigned("patch", mark.substr(1), keys.open));
  // An empty signature and key must give false, not an exception.
  CHECK(!isSigned("patch", "", ""));
  CHECK(guid() != guid());
  const std::string id = guid();
  CHECK(id.size() == 36);
  CHECK((id[8] == '-' && id[14] == '4' && id[23] == '-'));
}

TEST_CASE("texts shown before the first bundle are in the player's language") {
  setTermLanguage("en");
  addTerms("en", Json::parse(R"({"Early/115": "Retry", "Early/96": "No connection"})"));
  addTerms("ko", Json::parse(R"({"Early/115": "재시도"})"));
  CHECK(term("Early/115") == "Retry");
  setTermLanguage("ko");
  CHECK(term("Early/115") == "재시도");
  // A term missing in the chosen language gives "", not the English text.
  CHECK(term("Early/96") == "");
  setTermLanguage("en");
  // The C++ literal holds a backslash and an n, which must come out as a real line break. Adding
  // terms again replaces those named and leaves the others, so Early/115 stays.
  addTerms("en", {{"Early/96", "The line is gone.\\nTry again."}});
  CHECK(term("Early/96") == "The line is gone.\nTry again.");
  CHECK(term("Early/115") == "Retry");
}

TEST_CASE("the device reports its real data, and opens only web pages") {
  struct Phone : Device {
    std::string shown;
    void show(const std::string& title, const std::string& text) override { shown += title + "=" + text + " "; }
  } phone;
  const std::string id = device().id();
  CHECK(id.size() == 36);
  CHECK(device().id() == id);
  CHECK(readFile(dataFile("device")) == id);
  CHECK(device().cores() > 0);
  CHECK(device().memory() > 100000);
  for (const std::string& text : {device().version(), device().hardware(), device().software(), device().processor(), device().locale()})
    CHECK(text != "");
  CHECK(device().meta("sdkid") == "[sdkid]");
  device().setClipboard("G-4711");
  CHECK(device().clipboard() == "G-4711");

  // The scheme may be in capitals but needs both slashes. A blank or line break refuses the
  // address even if its start is fine, as in the last entry.
  const struct {
    std::string address;
    bool web;
  } all[] = {{"https://example.org/?a=1", true},
             {"HTTP://example.org", true},
             {"file:///etc/passwd", false},
             {"javascript:alert(1)", false},
             {"", false},
             {"example.org", false},
             {"https://a b", false},
             {"-https://x", false},
             {"http:/x", false},
             {"https://x\n--help", false}};
  for (const auto& one : all) CHECK(isWebAddress(one.address) == one.web);
  CHECK(!device().open("file:///etc/passwd"));

  // phone is a local variable, so the device has to be reset at the end of the case, before phone
  // is gone.
  setDevice(&phone);
  device().notify(1, 0, "Stamina", "is full");
  device().notify(2, 3600, "Later", "much");
  device().notify(3, 0, "Old", "text");
  // The same number 3 replaces the earlier notification, so "Old" never shows.
  device().notify(3, 0, "Tower", "is open", 60);
  loop.step(1);
  loop.step(1);
  CHECK(phone.shown == "Stamina=is full Tower=is open ");
  // Two are left: Later, which isn't due yet, and Tower, which stays after being shown because of
  // its 60. Stamina was shown once and is gone.
  CHECK(Json::parse(readFile(dataFile("notifications.json"))).size() == 2);
  device().cancelNotifications();
  CHECK(Json::parse(readFile(dataFile("notifications.json"))).size() == 0);
  setDevice(nullptr);
}
