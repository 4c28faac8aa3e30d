// The stand-in server alone, for two players at once. Levers are typed as lines.
#include "world/world.h"

#include <unistd.h>

#include <iostream>
#include <map>

#include "engine/core/json.h"
#include "engine/io/files.h"

static const char help[] =
    "world [--address A] [--web PORT] [--world PORT] [--zone PORT] [--saves FOLDER] [--bundles FOLDER] [--content FOLDER]\n";

int main(int count, char** arguments) {
  WorldOptions options{
      .bundles = "build/content", .saves = "build/world", .webPort = 6080, .worldPort = 6001, .zonePort = 7006, .tutorial = true};
  const std::map<std::string_view, std::string WorldOptions::*> texts{{"--address", &WorldOptions::address},
                                                                      {"--saves", &WorldOptions::saves},
                                                                      {"--bundles", &WorldOptions::bundles},
                                                                      {"--content", &WorldOptions::content}};
  const std::map<std::string_view, int WorldOptions::*> ports{
      {"--web", &WorldOptions::webPort}, {"--world", &WorldOptions::worldPort}, {"--zone", &WorldOptions::zonePort}};
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count) {
      std::cerr << help;
      return 2;
    }
    if (const auto text = texts.find(arguments[i]); text != texts.end()) options.*text->second = arguments[i + 1];
    else if (const auto port = ports.find(arguments[i]); port != ports.end()) options.*port->second = as<int>(Json(arguments[i + 1]));
    else {
      std::cerr << help;
      return 2;
    }
  }
  try {
    if (!options.saves.empty() && !claimFile(options.saves + "/lock", 10))
      throw std::runtime_error("another world keeps its players in " + options.saves);
    World world;
    world.start(options);
    std::cout << "The world is at " << world.url() << ", lines at " << world.worldPort() << " and " << world.zonePort() << "." << std::endl;
    std::string line;
    while (std::getline(std::cin, line) && line != "quit") try {
        std::cout << world.command(line) << std::endl;
        if (World::changesRecords(line)) world.command("push api with api = 'OnApp.onAppHold'");
      } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
      }
    if (!std::cin && !isatty(STDIN_FILENO)) pause();  // nobody types: it runs until it is stopped
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
