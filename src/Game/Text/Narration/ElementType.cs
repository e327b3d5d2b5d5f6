namespace Zomvara;

/// <summary>What kind of thing in a menu a spoken text names.</summary>
public enum ElementType
{
    None,
    Button,
    Dropdown,
    Inputfield,
    Toggle,
    Slider,
    Label,
    VerticalMenu,
    HorizontalMenu,
    Selection,
    VerticalList,
    HorizontalList,
    SelectableEntity,
    Tab,
    Link,
}
