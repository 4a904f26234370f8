#pragma once

#include <functional>
#include <string>

namespace Assets {

// Set where bundles may come later than the game that needs them, as on the web. Returns whether
// the file is there; if not, it is brought soon. Its pictures are left out until then.
inline std::function<bool(const std::string& bundleFile)> IsDelivered;

}  // namespace Assets
