// Downloads a new package of the whole game from the address that the view gets. Continues an interrupted download.
#include "assets/packageOffer.h"
#include "engine/core/answer.h"
#include "engine/core/text.h"
#include "engine/interface/widgets.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/localisation.h"
#include "engine/io/prefs.h"
#include "services/Language.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewController.h"
#include "ui/views/UIViewSwitcher.h"

namespace {

// Divides by 1024 until the value is below that or the last unit is reached: 1536 bytes are
// divided once, to 1.5 with " K". Anything beyond stays in " T".
std::string GetBytesStr(int64_t bytes, int precision) {
  constexpr const char* prefixes[] = {" B", " K", " M", " G", " T"};
  double value = double(bytes);
  size_t step = 0;
  for (; value >= 1024 && step + 1 < std::size(prefixes); ++step) value /= 1024;
  return decimals(value, precision, precision) + prefixes[step];
}

// "404-Not Found". Newer versions of HTTP send only the number.
std::string statusOf(const HttpRequest& reply) {
  // "HTTP/1.1 404 Not Found" gives four words, and those from the third on are the reason. "HTTP/2
  // 404" gives two, so only the number remains.
  const std::vector<std::string> line = split(trimmed(reply.headers.substr(0, reply.headers.find('\n'))), ' ');
  return text(reply.status) + (line.size() > 2 ? "-" + join({line.begin() + 2, line.end()}, " ") : "");
}

// Fetches the package named by Data() and shows one of three panels: progress, error or done. The
// progress is kept in the device's preferences under keys that begin with the address, so a later
// visit can continue, and another address finds no progress and starts anew.
class ApplicationDownloadAndInstallManager : public UIViewController<std::string> {
 public:
  Ref<Text> textNaqme, textProgressData, textError;
  Ref<Slider> sliderProgress;
  Ref<SceneObject> downloadRoot, errorRoot, installRoot;

  void UpdateUI() override { DownloadApplication(Data()); }
  void OnClicDownloadAgain() {
    // Without the saved byte count, DownloadApplication deletes the partial file and starts from
    // 0.
    DeleteKeys();
    DownloadApplication(downloadURL);
  }
  void OnClickInistall() { setName(textNaqme, format(term("Cover/packageLies"), dataFile(package))); }  // there is no installer here
  // Only the request ends. The saved progress stays, so the download continues when the view is
  // shown again.
  void OnBeforeHide() override { abort(); }
  void onDestroy() override { abort(); }

  void onUpdate() override {
    if (!request || request->received == shownBytes) return;
    shownBytes = request->received;
    // This count decides whether the next DownloadApplication keeps the partial file, so it is
    // saved whenever more bytes have arrived.
    devicePrefs().set(downloadURL + "ProcessedBytes", text(shownBytes));
    // The size may not be known yet; a 0 here would replace a length saved earlier.
    if (request->size > 0) devicePrefs().set(downloadURL + "DownloadLength", text(request->size));
    showProgress();
  }

 private:
  static constexpr const char* package = "install.apk";
  // Continues only a download from the same address. "Again" starts from 0.
  void DownloadApplication(std::string url) {
    const std::string file = dataFile(package);
    // The running request must end before the files are removed, as both downloads use the same
    // file name.
    abort();
    // Has to be set before stored(), whose keys begin with it. `url` is a copy, so
    // OnClicDownloadAgain can pass downloadURL itself.
    downloadURL = std::move(url);
    if (stored("ProcessedBytes") < 1) {
      removeFile(file);
      removeFile(file + ".part");
    }
    request = http(downloadURL, {.file = file, .resume = true}, {this, &ApplicationDownloadAndInstallManager::finished});
    shownBytes = 0;
    setName(textNaqme, downloadURL.substr(downloadURL.rfind('/') + 1));
    showOnly(downloadRoot);
    showProgress();
  }
  void finished(const HttpRequest& reply) {
    showOnly(reply.ok() ? installRoot : errorRoot);
    // A completed package needs no saved progress. After a failure the keys stay for continuing.
    if (reply.ok()) DeleteKeys();
    else if (reply.status >= 400) setName(textError, format(term("Cover/packageRefused"), textNaqme->text, statusOf(reply)));
    else setName(textError, term("Cover/packageFailed") + replaced(reply.error, downloadURL, textNaqme->text));
    request = nullptr;
  }
  void abort() {
    // The member is emptied first, so whatever runs during cancel() already finds no request.
    if (request) std::exchange(request, nullptr)->cancel();
  }

  int64_t stored(const char* what) const { return devicePrefs().get(downloadURL + what, int64_t(0)); }
  void DeleteKeys() {
    devicePrefs().remove(downloadURL + "DownloadLength");
    devicePrefs().remove(downloadURL + "ProcessedBytes");
  }
  // Returns a percentage, or -1 if either number is unknown, which showProgress turns into 0. With
  // 30 of 120 bytes it is 25: the bar gets 0.25 and the text 25.0%.
  float GetSavedProgress() const {
    const int64_t done = stored("ProcessedBytes"), all = stored("DownloadLength");
    return done < 1 || all < 1 ? -1 : float(double(done) / double(all) * 100);
  }
  void showProgress() {
    const float percent = std::max(0.f, GetSavedProgress());
    setPart(sliderProgress, percent / 100, decimals(percent, 1, 1) + "%");
    setText(textProgressData, GetBytesStr(stored("ProcessedBytes"), 1));
  }
  void showOnly(const Ref<SceneObject>& panel) {
    for (const Ref<SceneObject>& each : {downloadRoot, errorRoot, installRoot}) show(each, each == panel);
  }

  std::string downloadURL;
  Ref<HttpRequest> request;
  int64_t shownBytes = 0;
};

// Connects downloadPackage with this view: the address becomes the Data() that UpdateUI reads, and
// the view opens under CanvasAlert.
static const Answer fetchesOffers{
    downloadPackage,
    [](const std::string& url) {
      const Ref<SceneObject> above = UIController::canvas("CanvasAlert");
      UIViewSwitcher::LoadToState("PackageDownload", ViewState::Show, {.parent = above, .data = Any(url), .additional = true});
    },
};

}  // namespace

DESCRIBE("ApplicationDownloadAndInstallManager", ApplicationDownloadAndInstallManager, ViewController, textNaqme, downloadRoot,
         sliderProgress, textProgressData, errorRoot, textError, installRoot, OnClicDownloadAgain, OnClickInistall);
