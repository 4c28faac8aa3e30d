// What the game knows of the device it runs on, and asks of it. Replaced by tests and by each platform.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class Device {
 public:
  virtual ~Device() = default;
  virtual std::string version();   // of the game: "1.5.0". It grows whenever an older one can't show what is new
  virtual std::string id();        // made once and kept
  virtual std::string platform();  // "Linux", "Android"
  virtual std::string hardware();  // maker and model
  virtual std::string software();  // system and version
  virtual std::string processor();
  virtual int cores();
  virtual int64_t frequency();     // kilohertz, 0: not known
  virtual int64_t memory();        // kilobytes
  virtual std::string network();   // "wifi", "4g", … or "none"; on the desktop the preference "network"
  virtual std::string carrier();   // "none" where there is no telephone
  virtual std::string locale();    // "en_GB"
  virtual std::string currency();  // "GBP"
  virtual std::string meta(
      const std::string& key);  // what the package was built with, on the desktop the preference "meta_key"; else "[key]"
  virtual bool silent() { return false; }
  virtual bool savesPower() { return false; }

  virtual std::string clipboard();
  virtual void setClipboard(const std::string& text);
  virtual bool open(const std::string& address);  // http and https, nothing else; false: it can't

  // Shown in so many seconds, on the desktop while the game runs or when it is next started. One with the same id takes the older one's
  // place.
  virtual void notify(int id, double seconds, const std::string& title, const std::string& text, double every = 0);  // every: 0 for once
  virtual void cancelNotifications();
  virtual void nameNotifications(int, const std::string&) {}             // where the player may switch each kind off
  virtual void show(const std::string& title, const std::string& text);  // a notification that is due
};

bool isWebAddress(std::string_view address);  // http or https, in one piece

Device& device();
void setDevice(Device* other);  // null: this machine's own again
