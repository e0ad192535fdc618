#pragma once
#include <optional>
#include <string>

// Fills the data folder of a new major version with the user's own files from the folder of an older one: settings, own
// databases of materials, hold-downs, and lists of floors, loads and standard walls. Standard databases are never
// copied: the new version brings its own, with corrected design values. `installedDatabases`: the folder of these.
// Returns nothing if `folder` exists already. Otherwise returns why a file is missing, or an empty text.
std::optional<std::string> TakeOverOwnFiles(const std::string& former, const std::string& folder,
                                            const std::string& installedDatabases);
