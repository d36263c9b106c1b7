#pragma once

/// Tells why the server has just refused a name or a greeting; false when it was for another reason.
bool TellNameError();
