#pragma once

/// Presses the key of the uppermost window, as a finger would, if it has but one. False if there is no such window.
bool PressOnlyKey();
