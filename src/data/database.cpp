#include "data/database.h"

Database& configuration() {
  static Database database;
  return database;
}
