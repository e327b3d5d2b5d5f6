using System.Reflection;

namespace ZVLevelEditor;

/// <summary>The attributes of a property. They are all fetched at once, because each search is slow.</summary>
internal static class Declarations
{
    [ThreadStatic]
    private static PropertyInfo? last;

    [ThreadStatic]
    private static object[]? found;

    public static T? Of<T>(PropertyInfo property)
        where T : Attribute
    {
        if (!ReferenceEquals(property, last))
        {
            found = property.GetCustomAttributes(inherit: false);
            last = property;
        }
        foreach (var declaration in found!)
            if (declaration is T wanted)
                return wanted;
        return null;
    }
}
