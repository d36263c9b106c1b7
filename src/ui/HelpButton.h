#pragma once

#include "ui/FlipButton.h"

/// Stands below what an empty list says, and leads to where something for it is found.
class HelpButton : public FlipButton {};
