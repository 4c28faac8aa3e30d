#include "framework/FileDebug.h"

#include <ctime>
#include <fstream>
#include <map>
#include <mutex>

#include "engine/core/callers.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"

DESCRIBE_ENUM("FileType", FileType, CSV, JSON, TSV, TXT);
DESCRIBE("LogOutput", LogOutput, void, t, tm, l, s);
DESCRIBE("M.Common.FileDebug", FileDebug, void, fileName, absolutePath, fileType, useAbsolutePath);

struct Writer {
  FileType type;
  std::ofstream file;
  int count = 0;
};

static std::mutex writing;  // workers log too
static std::vector<Writer*>& writers() {
  static auto* all = new std::vector<Writer*>;
  return *all;
}
static std::map<std::string, Ref<FileDebug>>& debugFiles() {
  static std::map<std::string, Ref<FileDebug>> files;
  return files;
}

static std::string localTime(const char* pattern) {
  const std::time_t now = std::time(nullptr);
  std::tm parts;
  localtime_r(&now, &parts);
  char text[40];
  return {text, std::strftime(text, sizeof text, pattern, &parts)};
}

static void writeEntry(Writer& writer, const LogOutput& entry) {
  const auto line = [&](char separator) {
    const auto field = [&](const std::string& text) { return replaced(replaced(text, std::string_view(&separator, 1), " "), "\n", ""); };
    return entry.t + separator + entry.tm + separator + field(entry.l) + separator + field(entry.s) + "\n";
  };
  switch (writer.type) {
    case FileType::CSV: writer.file << line(','); break;
    case FileType::TSV: writer.file << line('\t'); break;
    case FileType::JSON:
      writer.file << (writer.count ? ",\n" : "") << Json({{"t", entry.t}, {"tm", entry.tm}, {"l", entry.l}, {"s", entry.s}}).dump();
      break;
    default: writer.file << "Type: " << entry.t << "\nTime: " << entry.tm << "\nLog: " << entry.l << "\nStack: " << entry.s << "\n";
  }
  writer.file.flush();
  ++writer.count;
}

static void logToFiles(LogLevel level, const std::string& text) {
  constexpr const char* types[] = {"Log", "Warning", "Error"};
  const std::lock_guard hold(writing);
  if (writers().empty()) return;
  const LogOutput entry{types[int(level)], localTime("%Y-%m-%d %H:%M:%S"), text, level == LogLevel::error ? callers() : ""};
  for (Writer* writer : writers()) writeEntry(*writer, entry);
}

FileDebug::FileDebug() = default;
FileDebug::~FileDebug() { onDisable(); }

Ref<FileDebug> FileDebug::CreateDebugFile(const std::string& fileName, bool useAbsolutePath, FileType fileType, bool destroyOnLoad) {
  Ref<FileDebug>& known = debugFiles()[fileName];
  if (known) return known;
  const Ref<SceneObject> object = create("debugFile_" + fileName);
  if (!destroyOnLoad) keep(object);
  known = object->add<FileDebug>();
  known->Init(fileName, useAbsolutePath, fileType);
  return known;
}

void FileDebug::Init(std::string name, bool absolute, FileType type) {
  onDisable();
  fileName = std::move(name);
  useAbsolutePath = absolute;
  fileType = type;
  constexpr const char* endings[] = {".csv", ".json", ".tsv", ".txt"};
  constexpr const char* beginnings[] = {"type,time,log,stack\n", "[", "type\ttime\tlog\tstack\n", ""};
  const std::string file = fileName + "." + localTime("%Y.%m.%d.%H.%M.%S") + endings[int(type)];
  if (absolute && absolutePath.empty()) absolutePath = dataFile("Logs");
  path = absolute ? absolutePath + "/" + file : dataFile(file);
  auto* made = new Writer{type, {}};
  try {
    writeFile(path, beginnings[int(type)], true);
    made->file.open(path, std::ios::app | std::ios::binary);
  } catch (const FileError& error) {
    logWarning(std::string("there is no log file: ") + error.what());
  }
  if (!made->file.is_open()) return delete made;
  writer = made;
  static const bool once = (addLogSink(&logToFiles), true);
  (void)once;
  const std::lock_guard hold(writing);
  writers().push_back(writer);
}

void FileDebug::HandleLog(const LogOutput& entry) {
  const std::lock_guard hold(writing);
  if (writer) writeEntry(*writer, entry);
}

// One that stands in a scene begins here.
void FileDebug::onStart() {
  if (!path.empty()) return;
  Ref<FileDebug>& known = debugFiles()[fileName];
  if (known && known.get() != this) return destroy(Ref<SceneObject>(&object()));
  Init(fileName, useAbsolutePath, fileType);
  known = this;
}

void FileDebug::onDisable() {
  const std::lock_guard hold(writing);
  if (!writer) return;
  std::erase(writers(), writer);
  if (writer->type == FileType::JSON) writer->file << "\n]\n";
  delete std::exchange(writer, nullptr);
}

void FileDebug::startLog() {
  static bool started = false;
  if (std::exchange(started, true)) return;  // coming back after a logout isn't another run
  guarded("log", [] {
    bool kept = false;
    for (const std::string& name : listFiles(dataFile())) {
      if (!name.starts_with("DebugLog.") || !name.ends_with(".txt")) continue;
      if (!std::exchange(kept, true)) moveFile(dataFile(name), dataFile("DebugLog-prev.txt"));
      else removeFile(dataFile(name));
    }
  });
  CreateDebugFile("DebugLog", false, FileType::TXT, false);
}
