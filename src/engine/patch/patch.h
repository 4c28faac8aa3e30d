// Patches: signed Lua chunks that mend described operations without a new version of the game.
//   patch("zelq.ui.mail.Mail", "OneKeyGet", function(self, original)
//     if self.busy then return end
//     original()
//   end)
// A replaced operation is reached by name and through callbacks, not by direct calls.
#pragma once
#include <string>
#include <string_view>

// The first line of a patch is "-- " and the signature of all that follows it, in Base64.
// Throws when the signature isn't that of the key's owner, or the chunk fails; nothing of it stays then.
void loadPatch(const std::string& name, std::string_view bytes, std::string_view openKey);
void unloadPatch(const std::string& name);
std::string signPatch(std::string_view chunk, std::string_view secretKey);  // for the packer
