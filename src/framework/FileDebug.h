// This run's log on the player's device. Each line is written immediately, so that it survives a crash.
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
  // Returns the log of this name, or creates it. If its file can't be opened, there is a warning, and the game goes on.
  static Ref<FileDebug> CreateDebugFile(const std::string& fileName, bool useAbsolutePath, FileType fileType, bool destroyOnLoad);
  // Begins this run's "DebugLog", and keeps the previous run's beside it.
  static void startLog();
  static void lastWords(const char* what, const char* callers);  // writes a crash into it, without heap or locks (engine/core/callers.h)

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
