// The configuration database that came with the update. Texts stand in it once for each language.
#pragma once
#include "engine/io/database.h"

Database& configuration();
void openConfiguration(std::string_view bytes);  // in place of the one that is open; rows are read again

int sumOfTables();  // which the packer has noted there; 0: it hasn't

void InitDB(std::string_view bytes);  // what the update brought; nothing happens when that is open already

std::string GetLanguageStr();                           // what ends the names of text columns in the player's language: "_lang_en"
const std::string& GetField(const std::string& table);  // what is selected of a table: `id`,`name_lang_en` as `name`
bool hasTable(const std::string& table);                // one that is missing is logged once
std::string GetFieldLocalization(const std::string& table, const std::string& column);  // the column that stands for a plain one

// Only the copy in memory changes. The columns are plain names, the condition is required.
void UpdateDB(const std::string& table, const Json& values, const std::string& condition, std::initializer_list<Json> more = {});
// One column of several rows: each member of the values is a row's key and what the column becomes there.
void UpdateDB(const std::string& table, const std::string& column, const std::string& keyColumn, const Json& values);
