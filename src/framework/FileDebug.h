// The log of this run on the player's device, each line written at once so that it survives a crash.
#pragma once
#include "engine/scene/scene.h"

enum class FileType { CSV, JSON, TSV, TXT };

struct LogOutput {
  std::string t, tm, l, s;  // type, time, message, stack
};

class FileDebug : public Component {
 public:
  FileDebug();
  ~FileDebug() override;
  // The one that writes under this name, made when there is none. A file that can't be opened is told once; the game goes on.
  static Ref<FileDebug> CreateDebugFile(const std::string& fileName, bool useAbsolutePath, FileType fileType, bool destroyOnLoad);
  // "DebugLog" of this run; that of the run before is kept beside it.
  static void startLog();
  static void lastWords(const char* what, const char* callers);  // into it, without the heap and without a lock (engine/core/callers.h)

  std::string fileName, absolutePath;
  FileType fileType = FileType::TXT;
  bool useAbsolutePath = false;
  const std::string& filePathFull() const { return path; }

  void Init(std::string fileName, bool useAbsolutePath, FileType fileType);
  void HandleLog(const LogOutput& entry);
  void onStart() override;
  void onDisable() override;

 private:
  std::string path;
  struct Writer* writer = nullptr;
};
