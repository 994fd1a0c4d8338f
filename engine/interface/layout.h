#pragma once

#include "engine/interface/rectangle.h"

// Rows and columns. Axis 0 is the width, 1 the height.
namespace engine {

/// Tells a row or column how much room its object wants. Of several on one object that with the highest
/// priority counts. An object without any keeps its size.
class ILayoutElement {
public:
    virtual ~ILayoutElement() = default;
    virtual float MinSize(int axis) const = 0;
    virtual float PreferredSize(int axis) const = 0;
    /// Its share of what is left over.
    virtual float FlexibleSize(int axis) const = 0;
    virtual int LayoutPriority() const { return 0; }
};

/// Sizes stated by hand.
class LayoutElement final : public Component, public ILayoutElement {
public:
    Vector2 minSize, preferredSize, flexibleSize;
    int priority = 1;

    float MinSize(int axis) const override { return axis == 0 ? minSize.x : minSize.y; }
    float PreferredSize(int axis) const override { return axis == 0 ? preferredSize.x : preferredSize.y; }
    float FlexibleSize(int axis) const override { return axis == 0 ? flexibleSize.x : flexibleSize.y; }
    int LayoutPriority() const override { return priority; }

    static void Describe(auto& v) {
        v.Field("minSize", &LayoutElement::minSize);
        v.Field("preferredSize", &LayoutElement::preferredSize);
        v.Field("flexibleSize", &LayoutElement::flexibleSize);
        v.Field("priority", &LayoutElement::priority);
    }
};

/// Places the active children of its object side by side, before each picture. Its sizes are worked out when
/// asked, so they are right as soon as the last child is in.
class LayoutGroup : public Component, public ILayoutElement {
public:
    Margins padding;
    float spacing = 0;
    /// Where the children go if they leave room: parts of it, from the lower left corner.
    Vector2 alignment{0, 1};
    /// Whether its own rectangle grows and shrinks with the children, along the row or column.
    bool fitsChildren = false;

    float MinSize(int along) const override { return WishOf(Children(), along).min; }
    float PreferredSize(int along) const override { return WishOf(Children(), along).preferred; }
    float FlexibleSize(int along) const override { return WishOf(Children(), along).flexible; }

    /// At once, for those who can't wait for the next picture.
    void Arrange();
    /// The loop's step. Only a group whose children or sizes changed is arranged, so children may be moved on
    /// from the places it gave them.
    static void ArrangeAll();

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& v) {
        v.Field("padding", &LayoutGroup::padding);
        v.Field("spacing", &LayoutGroup::spacing);
        v.Field("alignment", &LayoutGroup::alignment);
        v.Field("fitsChildren", &LayoutGroup::fitsChildren);
    }

protected:
    explicit LayoutGroup(int axis) : axis(axis) {}

private:
    struct Wish {
        float min = 0, preferred = 0, flexible = 0;
        bool operator==(const Wish&) const = default;
    };
    struct Child {
        Ref<RectTransform> rectangle;
        std::array<Wish, 2> wishes;  // by axis
        bool operator==(const Child&) const = default;
    };
    struct Span {
        float start, size;  // from the left or from the top
    };

    std::vector<Child> Children() const;
    /// What they want together, with everything between and around them.
    Wish WishOf(const std::vector<Child>& children, int along) const;
    std::vector<Span> Places(const std::vector<Child>& children, int along) const;

    const int axis;
    std::vector<Child> arranged;  // as they were then
    Vector2 arrangedSize;
};

/// From left to right.
class RowLayout final : public LayoutGroup {
public:
    RowLayout() : LayoutGroup(0) {}
};

/// From top to bottom.
class ColumnLayout final : public LayoutGroup {
public:
    ColumnLayout() : LayoutGroup(1) {}
};

}  // namespace engine
