/*
 * Makes engine objects out of the files in a bundle, one function for each type of object. The
 * table at the end ties the makers to file extensions; pictures stand there twice, since one file
 * yields both a texture and a sprite. The sprite's maker doesn't decode anything but asks the
 * bundle for the texture.
 */
#include "engine/assets/bundle.h"
#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/pictures/decode.h"
#include "engine/pictures/material.h"
#include "engine/pictures/sprite.h"
#include "engine/prefab/prefab.h"
#include "engine/sound/audio_clip.h"

namespace engine {
namespace {

Texture* MakeTexture(AssetFile& file) {
    std::optional<Picture> picture = DecodePicture(file.bytes);
    if (!picture) throw FormatError(file.place + ": the picture is damaged");
    file.bytes = {};
    auto* texture = new Texture(std::move(*picture));
    texture->name = file.name;
    return texture;
}

// Without a texture of the same name there is no sprite either: the result is null, not an error.
Sprite* MakeSprite(AssetFile& file) {
    const auto texture = file.bundle.Load<Texture>(file.name);
    if (!texture) return nullptr;
    auto* sprite = new Sprite(texture);
    sprite->name = file.name;
    return sprite;
}

GameObject* MakePrefab(AssetFile& file) {
    // Only a view into file.bytes, which therefore must stay until the text is parsed.
    const std::string_view text(reinterpret_cast<const char*>(file.bytes.data()), file.bytes.size());
    const AssetFinder assets = [&](std::string_view name, const std::type_info& type) -> Object* {
        // Materials are asked for by name alone; other types are sought through the bundle.
        if (type == typeid(Material)) return Material::Shared(name).Get();
        return file.bundle.FindAnywhere(name, type);
    };
    Owned<GameObject> prefab = BuildPrefab(Json::Parse(text, file.place), file.name, assets);
    file.bytes = {};
    return prefab.Release().Get();
}

// The bytes move on undecoded, so file.bytes must not be read afterwards.
AudioClip* MakeClip(AssetFile& file) { return new AudioClip(file.name, std::move(file.bytes)); }
DataAsset* MakeData(AssetFile& file) { return new DataAsset(file.name, std::move(file.bytes)); }

const RegisteredAssets registered{
    AssetKind::Of<MakeTexture>(".png"), AssetKind::Of<MakeSprite>(".png"),
    AssetKind::Of<MakeTexture>(".jpg"), AssetKind::Of<MakeSprite>(".jpg"),
    AssetKind::Of<MakePrefab>(".json"), AssetKind::Of<MakeClip>(".ogg"),
    AssetKind::Of<MakeData>(".bytes"),
};

}  // namespace
}  // namespace engine
