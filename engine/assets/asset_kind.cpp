/*
 * Makes assets out of the files of a bundle, with one function for each kind and a table that ties
 * the functions to extensions. The table registers itself while the program's static objects are
 * set up, and a bundle calls a function when such an asset is first asked for. Files that name
 * other assets have them looked up through `AssetFile::Find`, so making one asset can lead to
 * making others. A function reports failure by throwing.
 */
#include "engine/assets/bundle.h"
#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/pictures/material.h"
#include "engine/pictures/packed_picture.h"
#include "engine/pictures/sprite.h"
#include "engine/prefab/prefab.h"
#include "engine/sound/audio_clip.h"

namespace engine {
namespace {

// Takes the file's bytes for good, so it can work only once for a file; the bundle sees to that by
// keeping the result.
Texture* MakeTexture(AssetFile& file) {
    auto picture = PackedPicture::Of(std::move(file.bytes));
    if (!picture) throw FormatError(file.place + ": the picture is damaged");
    auto* texture = new Texture(std::move(picture));
    texture->name = file.name;
    return texture;
}

/// A whole picture.
Sprite* MakeSprite(AssetFile& file) {
    // Asks the bundle rather than decoding the file, as the texture may have taken the bytes
    // already. Both then share one texture, and if that is missing, so is the sprite.
    const auto texture = file.bundle.Load<Texture>(file.name);
    if (!texture) return nullptr;
    auto* sprite = new Sprite(texture);
    sprite->name = file.name;
    return sprite;
}

/// A part of a picture, or one with an outline.
struct SpriteFile {
    Ref<Texture> texture;
    // Without one, the sprite shows the whole picture.
    std::optional<Rect> rect;
    Vector2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    std::vector<std::vector<Vector2>> outlines;

    // The names are those in the file; a field that isn't listed here isn't read.
    static void Describe(auto& v) {
        v.Field("texture", &SpriteFile::texture);
        v.Field("rect", &SpriteFile::rect);
        v.Field("pivot", &SpriteFile::pivot);
        v.Field("pixelsPerUnit", &SpriteFile::pixelsPerUnit);
        v.Field("outlines", &SpriteFile::outlines);
    }
};

Sprite* MakeSpriteFromFile(AssetFile& file) {
    auto told = file.AsRecord<SpriteFile>();
    const Rect whole{0, 0, told.texture->Size().x, told.texture->Size().y};
    // With no `rect`, a picture of 64 by 32 gives (0, 0, 64, 32).
    auto* sprite = new Sprite(told.texture, told.rect.value_or(whole), told.pivot, told.pixelsPerUnit);
    sprite->name = file.name;
    sprite->outlines = std::move(told.outlines);
    return sprite;
}

/// `{"shader": "fade", "colour": "#ff8000", "amount": 0.5, "mask": "clouds"}`
Material* MakeMaterial(AssetFile& file) {
    using enum MaterialValueInfo::Kind;
    const Json json = file.AsJson();
    const auto shader = Shader::Find(json["shader"].AsString());
    if (!shader) json["shader"].Fail("there is no such shader");
    // Owned until all values are read, as any of them may throw; `Release` then hands it over.
    auto material = MakeOwned<Material>(shader);
    material->name = file.name;
    for (const auto& [name, value] : json.Members()) {
        if (name == "shader") continue;
        const auto place = FindMaterialValue(name);
        const MaterialValueInfo* info = place ? &materialValues[static_cast<std::size_t>(*place)] : nullptr;
        // Refuses names that no material value has, and values that are arrays. The error is
        // raised on the value, not on the whole file.
        if (!info || info->count != 1) value.Fail("a material can't be given \"" + name + "\"");
        const AssetFinder assets = std::bind_front(&AssetFile::Find, &file);
        PrefabScope scope(assets);
        // Because of the `using enum`, plain `Texture` is the kind here, and the class needs its
        // namespace.
        if (info->kind == Texture) {
            Ref<engine::Texture> texture;
            ValueTypeOf<Ref<engine::Texture>>().Read(&texture, value, scope);
            material->SetTexture(*place, texture);
        } else if (info->kind == Vector) {
            // Vectors can only be written as colours. In the example above, "colour" comes here,
            // and "amount" ends up in `SetFloat`.
            Color colour;
            ValueTypeOf<Color>().Read(&colour, value, scope);
            material->SetColor(*place, colour);
        } else {
            material->SetFloat(*place, value.AsFloat());
        }
    }
    return material.Release().Get();
}

GameObject* MakePrefab(AssetFile& file) {
    const AssetFinder assets = std::bind_front(&AssetFile::Find, &file);
    Owned<GameObject> prefab = BuildPrefab(file.AsJson(), file.name, assets);
    // Nothing needs the JSON any more. Assigning a new vector gives the memory back, which `clear`
    // would not.
    file.bytes = std::vector<std::uint8_t>();
    return prefab.Release().Get();
}

AudioClip* MakeClip(AssetFile& file) { return new AudioClip(file.name, std::move(file.bytes)); }
DataAsset* MakeData(AssetFile& file) { return new DataAsset(file.name, std::move(file.bytes)); }

// The order counts: a ".png" asked for as plain `Object` is a texture, as that stands before the
// sprite. Extensions have to be in small letters, because the bundle lowers a file's own before
// comparing.
const RegisteredAssets registered{
    AssetKind::Of<MakeTexture>(".png"),
    AssetKind::Of<MakeSprite>(".png"),
    AssetKind::Of<MakeTexture>(".jpg"),
    AssetKind::Of<MakeSprite>(".jpg"),
    AssetKind::Of<MakeSpriteFromFile>(".sprite"),
    AssetKind::Of<MakeMaterial>(".material"),
    AssetKind::Of<MakeClip>(".ogg"),
    AssetKind::Of<MakeClip>(".wav"),
    AssetKind::Of<MakePrefab>(".json"),
    AssetKind::Of<MakeData>(".bytes"),
};

}  // namespace

// Parses the bytes where they lie, so it has to come before anything takes them.
Json AssetFile::AsJson() const {
    return Json::Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, place);
}

Object* AssetFile::Find(std::string_view assetName, const std::type_info& type) const {
    if (Object* own = bundle.Find(assetName, type)) return own;
    if (Object* other = Bundle::FindInAll(assetName, type)) return other;
    if (type == typeid(Material)) return Material::Shared(assetName).Get();
    return type == typeid(Shader) ? Shader::Find(assetName).Get() : nullptr;
}

}  // namespace engine
