#pragma once

namespace engine {

/// Opens what start.json in the content folder names: its bundles, and out of the last one the scene.
void OpenFirstScene();

}  // namespace engine
