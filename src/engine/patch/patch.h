// Patches: signed Lua chunks that mend described operations without a new version of the game.
//   patch("zelq.ui.mail.Mail", "OnClickGet", function(self, original, id)
//     if id == 0 then return end       -- what it was called with comes after "original"
//     original()                       -- with the same again; original(7) with others
//     self.label.text = "Collected"    -- described fields, and operations: self:Refresh(1)
//     port("MailBLL"):Reload()
//     log("collected " .. id)
//   end)
// A replaced operation is reached by name and through callbacks, not by direct calls. Patches have no files, processes or
// loaders, and only so much time and memory.
#pragma once
#include <string>
#include <string_view>

// The first line of a patch is "-- " and the signature of all that follows it, in Base64. It takes the place of an older one of its name.
// Throws when the signature isn't that of the key's owner or the chunk fails; then nothing of it is there, and the older one stays.
void loadPatch(const std::string& name, std::string_view bytes, std::string_view openKey);
void unloadPatch(const std::string& name);
std::string signPatch(std::string_view chunk, std::string_view secretKey);
