/*
 * Turns the JSON of a prefab into a tree of objects that are still asleep. New makes an object, or
 * clones another prefab for it, and Read applies the keys to it and goes down into the children.
 * Anchors, layers and transform fields take effect on the way, but the JSON of each component is
 * only queued. Build reads that queue once the tree is complete, so a component can refer to an
 * object that comes later in the file.
 */
#include <algorithm>
#include <deque>

#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/prefab/repeat.h"
#include "engine/scene/scene.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

// One of these keys is enough to make a new object a rectangle, even at the top or under a plain
// parent.
constexpr std::string_view rectKeys[] = {"size", "anchor", "fill", "pivot", "anchorMin", "anchorMax"};

struct NamedPoint {
    std::string_view name;
    Vector2 point;
};
constexpr NamedPoint anchors[] = {
    {"center", {0.5f, 0.5f}}, {"left", {0, 0.5f}},     {"right", {1, 0.5f}},
    {"bottom", {0.5f, 0}},    {"top", {0.5f, 1}},      {"top-left", {0, 1}},
    {"top-right", {1, 1}},    {"bottom-left", {0, 0}}, {"bottom-right", {1, 0}}};

/// "anchor" ties all of a rectangle to one point of its parent, "fill" makes it cover the parent.
void ReadAnchors(GameObject& object, std::string_view key, const Json& json) {
    auto* rect = dynamic_cast<RectTransform*>(&object.GetTransform());
    if (!rect) json.Fail("this object has no rectangle");
    if (key == "anchor" && json.Is(Json::Kind::Array)) {
        const auto& parts = json.Items();
        if (parts.size() != 2) json.Fail("expected parts of the parent's width and height");
        const Vector2 point{parts[0].AsFloat(), parts[1].AsFloat()};
        rect->SetAnchors(point, point);
    } else if (key == "anchor") {
        const auto known = std::ranges::find(anchors, json.AsString(), &NamedPoint::name);
        if (known == std::end(anchors)) json.Fail("there is no anchor \"" + json.AsString() + "\"");
        rect->SetAnchors(known->point, known->point);
    } else if (json.Is(Json::Kind::Array)) {
        const auto& margins = json.Items();
        if (margins.size() != 4) json.Fail("expected the margins left, bottom, right and top");
        rect->Fill({margins[0].AsFloat(), margins[1].AsFloat(), margins[2].AsFloat(), margins[3].AsFloat()});
    } else if (json.AsBool()) {
        // Only for true: "fill": false leaves the anchors as they were.
        rect->Fill();
    }
}

/// First the whole tree is made, then the components' values are read: they may refer to any object of it.
class Builder {
public:
    // The finder is kept by reference and must outlive the builder.
    explicit Builder(const AssetFinder& assets) : assets(assets) {}

    Owned<GameObject> Build(const Json& file, std::string name) {
        Owned<GameObject> top = New(file, std::move(name), nullptr);
        Read(*top, file);
        // The queue is read in the order in which it was filled. If a value raises an error, top
        // still owns the tree and takes it down.
        for (std::size_t i = 0; i < values.size(); ++i) ReadValues(*values[i].component, values[i].json);
        return top;
    }

private:
    struct Values {
        Component* component;
        // Points into the file's JSON or into kept. Both must stay where they are until Build has
        // read the queue.
        const Json& json;
    };

    // Makes the object but reads none of its other keys; Read must follow. The parent is null for
    // the top.
    Owned<GameObject> New(const Json& json, std::string name, const GameObject* parent) {
        if (const Json* prefab = json.Find("prefab")) {
            // The finder is asked for a GameObject by type, which the static_cast below relies on.
            Object* original = assets(prefab->AsString(), typeid(GameObject));
            if (!original) prefab->Fail("there is no prefab \"" + prefab->AsString() + "\"");
            // The clone brings its own transform, components and children, so rectKeys and the
            // parent have no say in its kind. Read then applies the remaining keys on top of it.
            Owned<GameObject> clone = CloneAsleep(static_cast<GameObject&>(*original));
            clone->name = std::move(name);
            return clone;
        }
        // Being a rectangle is passed down: a child of a rectangle is one without any of the keys.
        const bool isRect = (parent && dynamic_cast<RectTransform*>(&parent->GetTransform())) ||
                            std::ranges::any_of(rectKeys, [&](auto key) { return json.Find(key); });
        return Owned<GameObject>(&GameObject::NewAsleep(
            std::move(name), isRect ? GameObject::Kind::Rect : GameObject::Kind::Plain));
    }

    // Keys take effect in the order of Members(). One with a capital first letter names a
    // component class, and one that no branch knows is taken for a field of the transform, where
    // ReadField refuses it if there is no such field.
    void Read(GameObject& object, const Json& json) {
        for (const auto& [key, value] : json.Members()) {
            // New has dealt with "prefab", and the keys of a repeat concern ReadChildren, not the
            // single object.
            if (key == "prefab" || Repeat::IsKey(key)) continue;
            if (key == "active")
                object.SetActive(value.AsBool());
            else if (key == "layer")
                object.layer = ReadLayer(value);
            else if (key == "anchor" || key == "fill")
                ReadAnchors(object, key, value);
            else if (key == "children")
                ReadChildren(object, value);
            else if (key[0] >= 'A' && key[0] <= 'Z')
                ReadComponents(object, key, value);
            else
                ReadField(object.GetTransform(), key, value);
        }
    }

    static int ReadLayer(const Json& json) {
        const int layer = Scene::LayerNumber(json.AsString());
        if (layer < 0) json.Fail("there is no layer \"" + json.AsString() + "\"");
        return layer;
    }

    void ReadChildren(GameObject& parent, const Json& children) {
        for (const auto& [name, json] : children.Members()) {
            if (Transform* there =
                    parent.GetTransform().Find(name)) {  // came with the prefab, or by a repeat
                // These keys make new objects, while an object that is there can only be changed.
                if (json.Find("prefab") || json.Find("repeat"))
                    json.Fail("there is a \"" + name + "\" already");
                // Goes through the same keys as for a new object, so only what is stated here
                // changes.
                Read(*there->gameObject, json);
            } else if (!json.Find("repeat")) {
                AddChild(parent, name, json);
            } else {
                const Repeat repeat(json);
                for (int i = 0; i < repeat.Count(); ++i) {
                    // The queue keeps references into this JSON. A deque leaves its elements in
                    // place when it grows at the end; a vector would move them and break those
                    // references.
                    const Json& one = kept.emplace_back(repeat.Fill(json, i));
                    Transform& child = AddChild(parent, repeat.Fill(name, i), one).GetTransform();
                    // Added after AddChild has read the position, so the offset counts from the
                    // stated place: x = 10 with an offset of 40 gives 50.
                    child.SetLocalPosition(child.LocalPosition() + repeat.Offset(i));
                }
            }
        }
    }

    GameObject& AddChild(GameObject& parent, std::string name, const Json& json) {
        // A name with a slash, such as "panel/title", can serve to change an object that exists,
        // but not to make one.
        if (name.empty() || name.find('/') != name.npos)
            json.Fail("there is no object \"" + name + "\" to change");
        GameObject& child = *New(json, std::move(name), &parent).Release();
        // Attached before Read, so that anchors and position are set with the parent in place.
        child.GetTransform().SetParent(&parent.GetTransform());
        Read(child, json);
        return child;
    }

    /// One component, or a list of several of the same class. Those that came with a prefab are changed.
    void ReadComponents(GameObject& object, const std::string& className, const Json& json) {
        const ComponentType* type = ComponentType::Find(className);
        if (!type) json.Fail("there is no component class " + className);
        // Gathered before any are added, so that the loop below pairs entries only with components
        // that were there before. With one there and a list of three, the first entry changes it
        // and the other two add components. An empty list adds none.
        std::vector<Component*> there;
        for (const auto& component : object.Components())
            if (&component->Type() == type) there.push_back(component.get());

        const bool several = json.Is(Json::Kind::Array);
        const std::size_t count = several ? json.Items().size() : 1;
        for (std::size_t i = 0; i < count; ++i)
            values.push_back({i < there.size() ? there[i] : &object.AddComponent(*type),
                              several ? json.Items()[i] : json});
    }

    void ReadValues(Component& component, const Json& json) {
        for (const auto& [name, value] : json.Members()) {
            // The switch that components have in common, unless the class lists a field of that
            // name itself: then the field wins.
            if (name == "enabled" && !component.Type().description().FindField(name))
                component.SetEnabled(value.AsBool());
            else
                ReadField(component, name, value);
        }
    }

    void ReadField(Component& component, const std::string& name, const Json& json) {
        const FieldRecord* field = component.Type().description().FindField(name);
        // The name must be one that the class lists in its description; a misspelt key ends the
        // build instead of being passed over.
        if (!field) json.Fail(std::string(component.ClassName()) + " has no field \"" + name + "\"");
        PrefabScope scope(assets, component.gameObject);
        try {
            field->Read(component, json, scope);
        } catch (const FormatError& error) {
            // Raised anew to add the class and the field to the message, as in "...
            // (Transform.size)". Errors of other types pass through unchanged.
            throw FormatError(std::string(error.what()) + " (" + component.Type().name + "." + name + ")");
        }
    }

    const AssetFinder& assets;
    std::vector<Values> values;
    std::deque<Json> kept;  // what repeats made of the file's values
};

}  // namespace

// The result has no parent and has not entered the scene; that is left to the caller.
Owned<GameObject> BuildPrefab(const Json& file, std::string name, const AssetFinder& assets) {
    return Builder(assets).Build(file, std::move(name));
}

}  // namespace engine
