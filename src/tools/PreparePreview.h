#pragma once

#include "engine/Routine.h"

/// What previews begin with: a server, the master data and all bundles, for nobody has fetched them before.
engine::Routine PreparePreview();
