/*
 * Writes log entries to files as CSV, JSON, TSV or plain text. Each FileDebug owns one Writer with
 * an open file; Init opens it and adds it to a shared list, and onDisable removes and closes it. A
 * log sink sends each message to all listed writers, while HandleLog writes to its own file only.
 * One mutex guards the list and the writing.
 */
#include "framework/FileDebug.h"

#include <fcntl.h>
#include <unistd.h>

#include <ctime>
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
  int file;
  int count = 0;
  // Goes to the system without a buffer in the process, so entries already written outlast a
  // crash.
  void write(std::string_view text) const { (void)!::write(file, text.data(), text.size()); }
  void writeText(std::string_view type, std::string_view time, std::string_view log, std::string_view stack) const {
    using namespace std::literals;
    for (const std::string_view piece : {"Type: "sv, type, "\nTime: "sv, time, "\nLog: "sv, log, "\nStack: "sv, stack, "\n"sv})
      write(piece);
  }
};

static std::mutex writing;  // other threads log, too
static std::vector<Writer*>& writers() {
  // Never deleted, so that threads that still log while the program exits find a valid list.
  static auto* all = new std::vector<Writer*>;
  return *all;
}
static std::map<std::string, Ref<FileDebug>>& debugFiles() {
  static std::map<std::string, Ref<FileDebug>> files;
  return files;
}

struct LocalTime {
  char text[40];
  LocalTime(const char* pattern) {
    const std::time_t now = std::time(nullptr);
    std::tm parts;
    localtime_r(&now, &parts);
    // strftime returns 0 if the text doesn't fit, which leaves an empty text here.
    text[std::strftime(text, sizeof text, pattern, &parts)] = 0;
  }
};
constexpr const char* moment = "%Y-%m-%d %H:%M:%S";

static void writeEntry(Writer& writer, const LogOutput& entry) {
  const auto line = [&](char separator) {
    // Keeps an entry on one row with four columns: in a CSV file, the message "a,b" becomes "a b",
    // and line breaks vanish.
    const auto field = [&](const std::string& text) { return replaced(replaced(text, std::string_view(&separator, 1), " "), "\n", ""); };
    return entry.t + separator + entry.tm + separator + field(entry.l) + separator + field(entry.s) + "\n";
  };
  switch (writer.type) {
    case FileType::CSV: writer.write(line(',')); break;
    case FileType::TSV: writer.write(line('\t')); break;
    case FileType::JSON:
      // The comma goes before each entry but the first. With the "[" from Init and the "]" from
      // onDisable, the closed file is one JSON array.
      writer.write((writer.count ? ",\n" : "") + Json({{"t", entry.t}, {"tm", entry.tm}, {"l", entry.l}, {"s", entry.s}}).dump());
      break;
    default: writer.writeText(entry.t, entry.tm, entry.l, entry.s);
  }
  ++writer.count;
}

static void logToFiles(LogLevel level, const std::string& text) {
  // Indexed by the log level, so the order must match LogLevel.
  constexpr const char* types[] = {"Log", "Warning", "Error"};
  const std::lock_guard hold(writing);
  if (writers().empty()) return;
  static std::string latest;  // an error that repeats in each frame gets only one call stack
  // Compares with the latest error only: of the errors A, A, B, A, all but the second get a call
  // stack.
  const bool isNews = level == LogLevel::error && text != latest;
  if (isNews) latest = text;
  const LogOutput entry{types[int(level)], LocalTime(moment).text, text, isNews ? callers() : ""};
  for (Writer* writer : writers()) writeEntry(*writer, entry);
}

// Takes no lock, so it can't hang when the calling thread already holds it. Only text files get
// the entry.
void FileDebug::lastWords(const char* what, const char* callers) {
  for (const Writer* writer : writers())
    if (writer->type == FileType::TXT) writer->writeText("Error", LocalTime(moment).text, what, callers);
}

FileDebug::FileDebug() = default;
FileDebug::~FileDebug() { onDisable(); }

Ref<FileDebug> FileDebug::CreateDebugFile(const std::string& fileName, bool useAbsolutePath, FileType fileType, bool destroyOnLoad) {
  Ref<FileDebug>& known = debugFiles()[fileName];
  // A name that is in use returns its existing log, whatever place and type are asked for now.
  if (known) return known;
  const Ref<SceneObject> object = create("debugFile_" + fileName);
  if (!destroyOnLoad) keep(object);
  known = object->add<FileDebug>();
  known->Init(fileName, useAbsolutePath, fileType);
  return known;
}

void FileDebug::Init(std::string name, bool absolute, FileType type) {
  // Closes the file of an earlier Init, whose writer would otherwise stay in the list.
  onDisable();
  fileName = std::move(name);
  useAbsolutePath = absolute;
  fileType = type;
  // Both tables are indexed by the file type, so they must keep its order.
  constexpr const char* endings[] = {".csv", ".json", ".tsv", ".txt"};
  constexpr const char* beginnings[] = {"type,time,log,stack\n", "[", "type\ttime\tlog\tstack\n", ""};
  const std::string file = fileName + "." + LocalTime("%Y.%m.%d.%H.%M.%S").text + endings[int(type)];
  if (absolute && absolutePath.empty()) absolutePath = dataFile("Logs");
  path = absolute ? absolutePath + "/" + file : dataFile(file);
  try {
    writeFile(path, beginnings[int(type)], true);
  } catch (const FileError& error) {
    // Leaves writer null, so HandleLog then writes nothing.
    return logWarning(std::string("there is no log file: ") + error.what());
  }
  const int made = ::open(path.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
  if (made < 0) return;
  writer = new Writer{type, made};
  // One sink serves all writers; a second would write each message twice.
  static const bool once = (addLogSink(&logToFiles), true);
  (void)once;
  // Taken only now, because the warning above can reach logToFiles, which locks the same mutex.
  const std::lock_guard hold(writing);
  writers().push_back(writer);
}

void FileDebug::HandleLog(const LogOutput& entry) {
  const std::lock_guard hold(writing);
  if (writer) writeEntry(*writer, entry);
}

// Opens the file of a log that is part of a scene.
void FileDebug::onStart() {
  // CreateDebugFile has already run Init, so a log made there ends here.
  if (!path.empty()) return;
  Ref<FileDebug>& known = debugFiles()[fileName];
  // Another log has this name already, so this object goes.
  if (known && known.get() != this) return destroy(Ref<SceneObject>(&object()));
  Init(fileName, useAbsolutePath, fileType);
  known = this;
}

void FileDebug::onDisable() {
  // Waits until no other thread is writing, since the file is closed and the writer deleted below.
  // A second call finds no writer and does nothing.
  const std::lock_guard hold(writing);
  if (!writer) return;
  std::erase(writers(), writer);
  if (writer->type == FileType::JSON) writer->write("\n]\n");
  ::close(writer->file);
  delete std::exchange(writer, nullptr);
}

void FileDebug::startLog() {
  static bool started = false;
  if (std::exchange(started, true)) return;  // a logout doesn't begin a new run
  // Must run before the new log is created, whose name would match, too. The first old log listed
  // becomes DebugLog-prev.txt and the others are removed; that name has no dot after "DebugLog",
  // so it is passed over here.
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
