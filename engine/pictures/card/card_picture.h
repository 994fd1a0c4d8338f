#pragma once

namespace engine {

struct CardPicture {};

}  // namespace engine
