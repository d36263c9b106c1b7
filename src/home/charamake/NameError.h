#pragma once

/// Tells why the server has just refused a name or a greeting; nothing when it was for another reason.
void TellNameError();
