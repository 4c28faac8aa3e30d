// Patches: signed Lua chunks that repair described operations without a new version of the game.
//   patch("zelq.ui.dig.DigAstar", "OnClickBox", function(self, original, index)
//     if index == 0 then return end     -- the arguments of the call follow "original"
//     original()                        -- with the same arguments; original(7) passes others
//     self.txtKey.text = "No key yet"   -- described fields, and operations: self:OnClickEnter()
//     port("Port_DigAStar"):TipBuySholvel()
//     log("tapped chest " .. index)
//   end)
// A replacement runs when the operation is called by name or as a callback, but not in direct calls. Patches can't reach files or processes
// or load code, and their time and memory are limited.
#pragma once
#include <string>
#include <string_view>

// Loads a patch, in place of an older one of the same name. Its first line is "-- " and the signature of everything after it, in Base64.
// Throws if the signature doesn't fit the key, or if the patch fails while loading. Then the older one stays.
void loadPatch(const std::string& name, std::string_view bytes, std::string_view openKey);
void unloadPatch(const std::string& name);
std::string signPatch(std::string_view chunk, std::string_view secretKey);
