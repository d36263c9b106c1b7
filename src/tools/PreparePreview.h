#pragma once

#include <string>

#include "engine/Routine.h"

/// What previews begin with: a server, the master data and all bundles, for nobody has fetched them before. The server
/// counts where none was chosen yet; without a name it is the usual one.
engine::Routine PreparePreview(std::string serverName = "Dev01");
