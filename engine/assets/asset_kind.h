#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/json.h"
#include "engine/prefab/prefab_scope.h"
#include "engine/prefab/value_type.h"

namespace engine {

class Bundle;
class GameObject;

/// A file of a bundle, while an asset is made of it.
struct AssetFile {
    std::string name;                 // without folder and extension
    std::string place;                // what errors call it
    std::vector<std::uint8_t> bytes;  // an asset may take them for good
    Bundle& bundle;

    Json AsJson() const;
    /// What the files in it name: assets of its bundle, then of all other open ones. Materials and shaders go
    /// by the name of a shader, too.
    Object* Find(std::string_view assetName, const std::type_info& type) const;
    /// For a file in JSON that tells one described record.
    template <class T>
    T AsRecord() const {
        T record;
        const AssetFinder assets = std::bind_front(&AssetFile::Find, this);
        PrefabScope scope(assets);
        ValueTypeOf<T>().Read(&record, AsJson(), scope);
        return record;
    }
};

/// What the files with one extension become. Whoever owns an asset class says so in its source:
///
///     Font* MakeFont(AssetFile& file) { return new Font(file.name, std::move(file.bytes)); }
///     const RegisteredAssets registered{AssetKind::Of<MakeFont>(".ttf")};
///
/// An extension may give several kinds; the first one is what the file is when nobody asks for a type.
struct AssetKind {
    std::string_view extension;  // in small letters
    const std::type_info* type;
    Object* (*make)(AssetFile&);  // an error is logged, and the asset is missing

    template <auto make>
    static AssetKind Of(std::string_view extension) {
        using Asset = std::remove_pointer_t<std::invoke_result_t<decltype(make), AssetFile&>>;
        return {extension, &typeid(Asset), [](AssetFile& file) -> Object* { return make(file); }};
    }
};

class RegisteredAssets {
public:
    RegisteredAssets(std::initializer_list<AssetKind> kinds);
};

}  // namespace engine
