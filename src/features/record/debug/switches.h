// Settings that a developer can add to a package. The released package has none of them.
#pragma once
#include "engine/scene/scene.h"

namespace record {

bool debugToolsAreOn();    // "debugTools" is 1
std::string gmPassword();  // "gmPassword"; empty: no password is accepted

// The last lines of output, which the developer's page shows.
struct OutputString {
  static inline int MAX_OUTPUT_LEN = 10;
  static inline std::string strvalue;
  static void SetLineNum(int n) { MAX_OUTPUT_LEN = n < 0 ? 1 : n; }
  static const std::string& Print(const std::string& text);
  static void Log(const std::string& text) { Print(text + "\n"); }
  static void Clear() { strvalue.clear(); }
};

struct ConfigForTest {
  static constexpr const char *UID = "1021", *HOST = "127.0.0.1";
  static constexpr int PORT = 8001;
  static constexpr bool IS_SECRET = true;
};

// The load tester: one request after the other, each as another player. If "debugTools" and "loadTest" are 1, it replaces the login.
class ST : public Component {
 public:
  static bool isOpen();
  static bool T();
  void TestLogin() { run(flood({"Main.test", .01, 200040, 202601})); }
  void TestR() { run(flood({"Main.register", .05, 202744, INT32_MAX})); }
  void TestFS() { run(flood({"Copy.goFight", .05, 202744, 212743})); }
  void TestFE() { run(flood({"Copy.endFight", .05, 202744, 212743})); }

  struct Series {
    const char* request;
    double pause;
    int firstUid, lastUid;
    int after(int uid) const { return uid >= lastUid ? firstUid : uid + 1; }
  };

 private:
  Routine flood(Series series);
};

}  // namespace record
