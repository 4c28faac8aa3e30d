#pragma once
#include <string>

std::string rankInWords(int rank);              // "Rank 4"; below 1: "Unranked"
std::string ranksInWords(int best, int worst);  // "Rank 1", "Ranks 2–3"
