// The configuration database, as the latest update brought it. Text columns exist once for each language.
#pragma once
#include "engine/io/database.h"

Database& configuration();
void openConfiguration(std::string_view bytes);  // replaces the open database, and drops all rows read so far

int sumOfTables();  // the packer's checksum; 0: none

void InitDB(std::string_view bytes);  // opens the update's database, unless it is open already

std::string GetLanguageStr();                           // the ending of text columns in the player's language: "_lang_en"
const std::string& GetField(const std::string& table);  // the columns to select: `id`,`name_lang_en` as `name`
bool hasTable(const std::string& table);                // the log names a missing table once
std::string GetFieldLocalization(const std::string& table, const std::string& column);  // the full name of a column: "name_lang_en"

// Changes rows in memory, not in the file. Column names have no language; `more` has values for the condition.
void UpdateDB(const std::string& table, const Json& values, const std::string& condition, std::initializer_list<Json> more = {});
// Changes one column of several rows. values: the new value for each row's key.
void UpdateDB(const std::string& table, const std::string& column, const std::string& keyColumn, const Json& values);
